// Everything that belongs to one local player during a race. It answers in the boxes "RC1" to "RC4".
#pragma once
#include "game/car/rewind/snapshot.h"
#include "game/career/team_data.h"
#include "game/core/data/context.h"
#include "game/input/players.h"
#include <map>

class Animator;
class Camera;
class Canvas;
class CarBlip;
class CarControl;
class CarUpgradeSettings;
class DriverInfoTracker;
class FollowCam;
class InRaceFeedback;
class PitMinigame;
class RacingContextManager;
class RepairChoice;
class Text;
class TierContext;
class Vehicle;

class RacingContext : public BaseMonoContext, public ISnapshot {
public:
    int playerIndex = 0; // 0 to 3: which input player
    int driverIndex = 0; // rank among those who race

    // ---- his car as it was built ----
    int speed = 0, acceleration = 0, braking = 0, tyreWear = 0, tyreGrip = 0, efficiency = 0,
        aerodynamics = 0, gearChange = 0; // upgrade levels, 0 to 15
    float downforceHCAP = 0, gripHCAP = 0, wearHCAP = 1;
    int installedBodyShell = 0, installedBodyShellPattern = 0;
    Colour carColAColor, carColBColor;

    // ---- his choices ----
    int* showRelativeTimes = nullptr;
    int* usePitwheelSteerTweak = nullptr;
    bool useSteeringPitwheelStyle = false; // the wheel of repairs turns with the steering
    float* steeringSensitivity = nullptr;

    // ---- his colours on the screen ----
    Colour hudColourBright, hudColourMid, hudColourDark;
    List<Ref<Text>> brightText, midText, darkText;

    // ---- who and what ----
    PlayerInputWrapper::Player* player = nullptr;
    Ref<TeamData> teamData;
    Ref<Vehicle> vehicle;
    Ref<PitMinigame> pitMinigame;
    Ref<FollowCam> raceCamera;
    Ref<Camera> mainCamera, pitCamera, hudCamera;
    Ref<Camera> activeCam; // the one that shows his view now
    Ref<Canvas> transitionCanvas, hudCanvas;
    Ref<InRaceFeedback> feedback;
    Ref<CarBlip> carBlip; // the cars on his map
    Ref<Animator> hudAnim;
    Ref<Object> autoDriveWarn, racingLine;
    Ref<Object> multiplayerHUD; // his read-outs while others are on the screen, too
    Ref<Text> exitCountdownText;
    std::string tla = "YOU";

    // ---- what happens to him ----
    bool shouldPit = false;
    bool playingMinigame = false; // he stands in the pits, or is led in or out
    float engineWear = 0, suspensionWear = 0, brakesWear = 0, gearboxWear = 0; // 100 is critical
    std::map<int, Ref<RepairChoice>> activeRepairs; // the work on his car just now, by its category
    int showReset = 0, showWrongWay = 0, showCarDisabled = 0;
    int pitLightState = 0; // 0 off, 1 busy, 2 free to leave
    int pitHudActive = 0;  // 0 none, 1 without the map, 2 with it
    int pitHintSelect = 0, pitHintAddFuel = 0, pitHintStick = 0, canRepair = 0, repairsActive = 0;

    static Ref<RacingContextManager> RCM();
    Ref<CarControl> Control() const;
    float SteeringSensitivity() const; // 0 to 1
    int Placement() const;             // among the local players
    float FuelFraction() const;
    // The part of his read-outs in which signs over cars hang, below all others; none: he has no read-outs.
    Ref<Object> SignsOverCars() const;

    // ---- his views ----
    // Cameras, read-outs and pit panels keep to his part of the screen, as shares from its lower left.
    void TakePartOfScreen(Vec2 corner, Vec2 extent, bool shared);
    void SwitchToPits(bool forStrategy = false); // whose cards cover the lower half of the picture
    void PitsToPreRace();
    void PreRaceToRace();
    void PitsToRace();

    // ---- how his car is built ----
    void ConfigureFromCareer(); // as it has been upgraded; a race without a career has a new car
    void ConfigureFromUpgradeSettings(const CarUpgradeSettings& settings);
    void ConfigureFromSingleSettingAndHandicap(int setting, int hcap);
    void ConfigureBodyshell();
    void ConfigureFromCareerTier(const TierContext& tier);
    void ConfigureFromAITeam();
    void ReapplyUpgrades();

    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    std::string UID() const override { return "RC" + std::to_string(playerIndex + 1); }

    bool Include() override { return static_cast<bool>(vehicle); }
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;

    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<RacingContext>& type);
};

// Who takes part, and which part of the screen belongs to whom.
class RacingContextManager : public Component {
public:
    struct Viewport { // shares of the screen, from its lower left corner
        Vec2 corner{0}, extent{1};
        static void Describe(Type<Viewport>& type);
    };
    struct ViewportConfigs {
        List<Viewport> viewports; // one a player
        static void Describe(Type<ViewportConfigs>& type);
    };

    static inline Ref<RacingContextManager> inst;
    List<Ref<RacingContext>> racingContexts;       // by player
    List<Ref<RacingContext>> activeRacingContexts; // those who take part
    List<Ref<Object>> outlineOverlays;             // what parts the views, by the number of players less one
    List<ViewportConfigs> viewportConfigs;         // by the number of players
    ViewportConfigs activeViewportConfigs;
    int playerCount = 1;

    Ref<RacingContext> SinglePlayer() const { return racingContexts[0]; }
    Ref<RacingContext> PlayerTwo() const { return racingContexts[1]; }
    Ref<RacingContext> PlayerThree() const { return racingContexts[2]; }
    Ref<RacingContext> PlayerFour() const { return racingContexts[3]; }

    void ConfigureActiveRacingContexts();

    // ---- cameras and read-outs of all who take part ----
    void PrepCamerasForRaceStart();
    void EnableRaceCameras();
    void EnableSeparators() { ShowOverlay(true); }
    void DisableRaceCameras();
    void DisableHUDCameras();
    void Pause();
    void Unpause();

    // ---- tags over cars ----
    // What they are copied from: for the computer's cars, the same among several players, for a player's car.
    Ref<Object> driverInfoTrackerAI, driverInfoTrackerMPAI, driverInfoTrackerPlayer;
    Colour aiBrightColour, aiDarkColour; // of the computer's cars among several players
    std::string champSprite;             // the helmet of who has won the last series among friends
    // One for each player who sees the car from outside, into the canvas of his read-outs.
    List<Ref<DriverInfoTracker>> SpawnDriverInfos(Vehicle& car);

    // ---- colours ----
    void PickUIColours();
    static Colour MakeMidColour(const Colour& colour);
    static Colour MakeDarkColour(const Colour& colour);
    // Magenta when all candidates are too much like those of the first players.
    Colour GetDistinctHudColour(int considerCount, const List<Colour>& candidates) const;
    bool IsDistinctHudColour(int considerCount, const Colour& colour) const;

    void OnCreated() override;
    static void Describe(Type<RacingContextManager>& type);

private:
    void ShowOverlay(bool show);
};
