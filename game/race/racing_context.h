// Everything that belongs to one local player during a race.
#pragma once
#include "game/car/rewind/snapshot.h"
#include "game/career/team_data.h"
#include "game/input/players.h"

class CarControl;
class FollowCam;
class InRaceFeedback;
class Vehicle;

class RacingContext : public Component, public ISnapshot {
public:
    int playerIndex = 0; // 0 to 3: which input player
    int driverIndex = 0; // rank among those who race
    int speed = 0, acceleration = 0, braking = 0, tyreWear = 0, tyreGrip = 0, efficiency = 0,
        aerodynamics = 0,
        gearChange = 0; // upgrade levels that the car was built with, 0 to 15
    float downforceHCAP = 0, gripHCAP = 0, wearHCAP = 1;
    PlayerInputWrapper::Player* player = nullptr;
    Ref<TeamData> teamData;
    Ref<Vehicle> vehicle;
    Ref<FollowCam> raceCamera;
    Ref<InRaceFeedback> feedback;
    std::string tla = "YOU";
    Colour hudColourBright;
    bool shouldPit = false, playingMinigame = false;
    float engineWear = 0, suspensionWear = 0, brakesWear = 0, gearboxWear = 0;
    int showReset = 0, showWrongWay = 0, showCarDisabled = 0;

    Ref<CarControl> Control() const;
    float SteeringSensitivity() const; // 0 to 1
    int Placement() const;             // among the local players
    void ConfigureFromSingleSettingAndHandicap(int setting, int hcap);

    bool Include() override { return static_cast<bool>(vehicle); }
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;

    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<RacingContext>& type);
};

class RacingContextManager : public Component {
public:
    static inline Ref<RacingContextManager> inst;
    List<Ref<RacingContext>> racingContexts;       // by player
    List<Ref<RacingContext>> activeRacingContexts; // those who take part

    Ref<RacingContext> SinglePlayer() const { return racingContexts[0]; }

    void OnCreated() override { inst = this; }
    static void Describe(Type<RacingContextManager>& type);
};
