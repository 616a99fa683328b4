// The way from one scene to the next. Nothing else loads scenes while the game runs.
//
//     return Step<F_SaveSlotSegue>()->Scene(MasterSceneIndex::ProfileScene);
#pragma once
#include "game/core/data/tweak.h"
#include "game/core/flow/flow.h"
#include "game/input/triggers.h"
#include <functional>
#include <optional>

namespace MasterSceneIndex { // lines of scenes/Numbers.txt
constexpr int TitleScene = 0, ProfileScene = 1, MainUIScene = 2;
}

struct SegueOptions {
    bool forceMP = false;        // tips for several players
    bool waitToContinue = false; // the new scene begins when the player says so
    bool showControls = false;
};

// Shows the loading screen, changes the scene behind it, and hands over to the first step of the new scene.
class F_Segue : public Flow {
public:
    // Answers the segue itself, to be handed over to. Without it, the segue waits for a scene that others
    // load.
    virtual FlowStep Scene(int index, SegueOptions options = {});
    // Takes the scene in which all variants of a track are together, when there is one.
    virtual FlowStep Scene(std::string name, SegueOptions options = {});
    virtual FlowStep MoveOn() { return Self(); } // the first step of the new scene

    FlowStep Pump() final;

private:
    enum class Stage { JustWaitDontLoad, WaitForLoadingScreen, WaitForNewScene, WaitToContinue };
    FlowStep Prep(SegueOptions options);
    void Load();
    FlowStep HandOver();

    Stage stage = Stage::JustWaitDontLoad;
    int counter = 0; // pumps that the loading screen has had
    int sceneID = -1;
    std::string sceneName;
    bool waitToContinue = false;
    bool lost = false; // there was no such scene, and the career hub is loaded instead
};

// A step in which money is counted up.
class F_CountUp : public Flow {
protected:
    // Adds the amount to the tweak within so many seconds, slowly at first. For StartCoroutine.
    static Routine CountUp(IntTweak& tweak, int amount, float seconds);
};

// Fades to black, then asks what comes next. What the player still presses below the black changes nothing.
class F_Conceal : public Flow {
public:
    using Callback = std::function<FlowStep()>;
    explicit F_Conceal(Callback callback) : callback(std::move(callback)) {}
    FlowStep Pump() override;

private:
    Callback callback;
    std::optional<NoInput> still;
};
