// The championship after a race: first as it was, then every team moves to its new place while its points
// count up.
#pragma once
#include "game/career/standing.h"
#include "game/screens/scene_screen.h"

class RaceData;
class TeamData;

class Screen_SeasonLeaderboard : public SceneScreen {
public:
    Colour playerPosTextColNotFirst, playerPosTextColFirst, playerSlotBackground, playerSlotText,
        nonPlayerSlotBackground, nonPlayerSlotText;
    Ref<Object> rows;      // a child for each place
    Ref<Object> lastEntry; // always stands behind them
    List<Vec2> originalPositions;
    List<Ref<Object>> originalChildOrder;

    void NextStat() { SwapColumn(); } // points, and how the drivers like the player
    void PrevStat() { SwapColumn(); }
    void ResetSeason(); // for developers

    void OnCreated() override;
    void OnEnabled() override;
    static void Describe(Type<Screen_SeasonLeaderboard>& type);

private:
    struct Slot {
        Standing standing;
        Ref<Object> row;
        int before; // the place up to the last race, from 0
    };
    void SwapColumn();
    void Show();
    void Dress(Object& row, const Standing& standing, int place);
    void ColourPlace(Object& row, bool first);
    Routine Shuffle();
    Routine Move(Slot slot, int place);
    List<Slot> slots;
    List<Vec2> places;
};
