// Stops the race and asks what next. Any local player may open it; only that player closes it.
#pragma once
#include "engine/animation/animator.h"
#include "game/input/button_events.h"

class RacingContext;

class PauseMenu : public Component {
public:
    bool paused = false;
    bool blockInput = false; // a restart or the end was chosen
    Ref<Canvas> myCanvas;    // the menu: its object is there only in a pause
    Ref<Animator> myEntranceAnim;
    Ref<Object> question;     // asked before a race is given up; none: it ends at once
    List<Ref<Canvas>> hidden; // read-outs that are not there in a pause
    List<Ref<ControllerButtonEvents>> dynamicControllerEvents; // of the menu: they hear who paused
    int playerInControl = -1;                                  // -1: nobody

    void Pause(int pausedBy, bool pause);
    void Resume();
    void AskToQuit(); // says what would be lost
    void Stay();      // in the menu
    void DriveOn();
    void Quit();
    void RestartRace();

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    static void Describe(Type<PauseMenu>& type);

private:
    bool MayPause() const;
    bool HasLeft(int player) const;
    Ref<RacingContext> LostPad(); // of somebody who drove with one and has none any more
    void Belong(int player);      // -1: to everybody
    void Open();
    void Close();
    void Restrict();
    void ForbidRestart(const char* why);
    void Entitle(std::string_view title);
    Routine Restart();

    List<Ref<Canvas>> away; // those of `hidden` that come back after the pause
    std::array<bool, 4> hadPad{};
    std::size_t padsHere = 0;
    std::size_t padsWanted = 0; // until nobody misses his any more
    TimeHold hold;              // hints and messages have their own
    bool cachedMouse = false;
    std::uint64_t answered = 0; // the frame: one press does not close the menu, too
};
