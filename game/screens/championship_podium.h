// The end of a season, or of a cup among friends: the best four, and the winner's car beside them.
#pragma once
#include "engine/animation/animator.h"
#include "game/screens/scene_screen.h"

class RacingContext;
class RacingDriver;
class TeamData;
class WorldEvent_Multiplayer;

class Screen_ChampionshipPodium : public SceneScreen {
public:
    Ref<Animator> introAnim;        // told how many stand there: "MP_NumberOfPodiums"
    Ref<Object> carLocator;         // where the winner's car is parked
    std::string blankTLAMaterial;   // what the computer's drivers wear on their helmets
    List<std::string> tlaMaterials; // and each local player

    void OnEnabled() override;
    void ShowWinnersCar(const Ref<RacingDriver>& driver);
    static void Describe(Type<Screen_ChampionshipPodium>& type);

private:
    void CareerSetUp();
    void TeamsSetUp(WorldEvent_Multiplayer& event);
    void FriendsSetUp(WorldEvent_Multiplayer& event);
    void Stand(int place, const Ref<RacingDriver>& driver, int player, const Ref<RacingContext>& context);
    void Wear(WorldEvent_Multiplayer& event);
    void Finish(const std::string& trophy, int count);
};
