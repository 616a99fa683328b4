// Who drives a car: a player, or one of the computer's drivers. Once in each physics step it decides about
// pedals and wheel, and passes them on to the parts.
//
// The files beside this one hold its halves: player, axles, boost, pit_advice, racer, lateral, pit_stop,
// special.
#pragma once
#include "engine/physics/wheel.h"
#include "game/car/driver/cornering_curve.h"
#include "game/car/parts/part.h"
#include "game/career/team_data.h"
#include "game/input/players.h"
#include "game/presentation/sound/handle.h"
#include "game/presentation/track_weather.h"
#include <array>

class Circuit;
class GhostRecord;
class NetCarSync;
class PitGarage;
class TrackDistanceCounter;
class Tyre;
struct DriveMoment;

struct AxleInfo {
    Ref<Wheel> leftWheel, rightWheel;
    bool motor = false, steering = false; // driven; steered
    float visualOffset = 0; // by which its wheels are drawn higher: they are not all of one size
    static void Describe(Type<AxleInfo>& type);
};

class CarControl : public Component {
public:
    enum class PitStage { None, PickGarage, Approach, DriveIn, Park, Wait, Leave, ReturnToTrack };
    enum class RivalRelativeState { None, Behind, Beside, Ahead };
    // Values of aiVersion; any other one idles.
    enum {
        NoDriver = 1,
        Racer = 2,
        RollingStart = 3,
        RemoteCar = 4,
        RouteLeft = 5,
        RouteRight = 6,
        Ghost = 7
    };

    int playerId = -1; // 0 or more: a player's car
    PlayerInputWrapper::Player* player = nullptr;
    Ref<TeamData> team;
    Ref<Vehicle> vehicle;
    bool selfDrive = false;
    int aiVersion = NoDriver;
    List<AxleInfo> axleInfos;
    float maxSteeringAngle = 20; // degrees
    float downforce = 0, difflock = 1.3f;

    // ---- what it wants of the car ----
    float motor = 0;     // -1 to 1; after the step a torque
    float steer = 0;     // the player's hands, smoothed
    float leftRight = 0; // -1 to 1
    float accelerationIntent = 0, axel_m = 0, axel_s = 0;
    bool forceBrake = false, wasBraking = false;
    float speed = 1, leadGuide = 0;
    float nudgedUpTimer = 0, nudgedDownTimer = 0, nextRevTime = 0;
    int showItPos = 0, bestRacePosition = 9;

    // ---- boost, launch and pit advice of players ----
    bool debugForceBoost = false, blockBoostUntilRelease = false;
    float boostCounter = 0, mouseSteerValue = 0;
    Vec3 boostDownForce{0}, boostForwardForce{0};
    Ref<NoiseHandle> boostNoise;
    bool warnedToPit = false, wantToPit = false;
    int calledIn = 0;        // how often the pit wall has done so in this lap
    double callsInAgain = 0; // when it may do so once more
    float fuelMargin = 0;    // what is left at the end of the next lap, if he goes on like this
    float steerJiggle = 0, helmetlook = 0;
    Ref<Object> helmet, steeringWheel;
    Vec3 helmetPos{0}, helmetJiggle{0}, helmetJiggleVel{0}; // at rest; shaken by speed

    // ---- the racer ----
    Ref<CorneringCurve> handling;
    TrackWeather::Weather tyreWeather = TrackWeather::Sunny; // of the tyres that are fitted
    float targspeed = 0, cachedTargSpeed = 1000, tightness = 0, curveHereOnTrack = 0, brakeFactor = 1,
          aggressionBoost = 0;
    float progressCheck = -1'000'000, progressCheckTime = 0;
    Ref<Object> stuckSmoke;
    bool avoidance = true, tryToImpede = false;
    Ref<Vehicle> blockTarget;
    float predictedBlockTargetLine = 0;
    bool firstOrderBlocking = false, secondOrderBlocking = false;
    float narrowing = 1, exitPitForceToLine = 1;
    std::array<float, 10> delayedRivalLateralPosition{}; // by team of the grid
    Vec3 aim{0}, laneLeft{0}, laneRight{0}; // where he steers to, and the edges that he chose there
    std::array<RivalRelativeState, 10> relativeStates{};

    // ---- pit stops ----
    bool pitting = false, scriptedMove = false; // scriptedMove: it is being carried, pedals do nothing
    PitStage pitStage = PitStage::None;
    Ref<PitGarage> pitGarage;
    float pitTimer = 0, exitCountdown = 0;
    int lapPittedOn = 0;

    // ---- led along somebody's drive ----
    std::shared_ptr<NetCarSync> netTarget; // by a RemoteCar
    std::shared_ptr<GhostRecord> record;   // by a Ghost
    float lerpStrength = 0;                // how firmly it is drawn there, 0 to 1
    Ref<Object> boostVisual;               // over a ghost that boosts, for who tunes the game

    void ReadyForTrack();
    void ForceFixedUpdate();
    bool AllowRevving() const;
    float GetAcceleration() const;
    float UpdateAxles(float m, float s); // answers the forward speed
    void ApplyRPMBoost();                // at the green light
    bool PressingBoost();
    void ForceLeavePit();
    void FitTyres(Object& set, float wearMod = 1); // four wheels and the curve that goes with them
    bool TyresAreWrong() const;
    float LimitTorque(float torque) const; // to what the team can do; a player's own is his

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLate() override; // the boost, and what pictures show of the wheels
    static void Describe(Type<CarControl>& type);

private:
    friend struct LateralPlan;
    bool rolls = false; // its wheels have been driven: they show how they stand
    Random& Chance() const { return Owner().InWorld().random; }
    float Now() const { return static_cast<float>(Owner().InWorld().clock.Time()); }

    void Rev();
    void DrivePlayer(bool& showsThrottle);
    void SmoothSteer(float input);
    void ChangeGearsByHand();
    void LimitSpeedInPits(float forward);
    void AutoBrake();
    void Actuate(bool showsThrottle, float forward);
    void Brake(float forward);
    void ChangeGears();
    void ShowDriver(float forward);
    void ShowWheels() const;
    static void ApplyLocalPositionToVisuals(const Wheel& wheel, float visualOffset);
    void ApplyMotorTorque(Tyre& tyre, float torque, float proportion);
    void AddFakeWheelForce(Tyre& tyre, float force);
    struct Supplies { // whether they run short
        bool fuel = false, tyres = false;
        std::string Text(std::string key) const; // "[PIT" becomes "[PIT_FUEL]"
    };
    void CheckPitWarning();
    void CallIn(Supplies out, Supplies low);
    void UpdateWheelAndDriver();

    void SelfDrive();
    void SelfDrive2();
    void SelfDrive2_ProgressCheck(int itpos);
    void Impede();
    void SelfDrive2_FollowTrack(int itpos, const Circuit& circuit, Vec3 place);
    float LookAhead(int itpos, const Circuit& circuit, float lateral);
    float CalculateAggressionBoost() const;
    Vec3 BlockingAndAvoidance(const Circuit& circuit, Vec3 place);
    Vec3 AvoidRacingLine(const Circuit& circuit, Vec3 place) const;

    bool SelfDrive2_ShouldPit(int itpos) const;
    bool SelfDrive2_DoPitting(int itpos);
    void AvoidOtherCarsInPit();
    bool MissedItsBox() const;
    void Park();
    void ServeCar();

    void SelfDrive3();
    void SelfDrive4();
    void SelfDrive5(float lateralPosition);
    void SelfDrive7();
    void DrawTo(const DriveMoment& goal);
    void HeadFor(Vec3 aim); // at targspeed
    void ShowBoost();
    float routeStartTime = 0;
    int teleport = 0;
};
