// What the buttons of a pad do on a screen. Of all handlers of a player only the uppermost one that can react
// does: a dialog that opens takes the pad, and the screen below stays quiet.
#pragma once
#include "engine/canvas/canvas.h"
#include "game/input/players.h"

// While one of these holds, no handler reacts.
inline bool consoleOnScreen = false; // the developers' own screen
inline bool keyIsAwaited = false;    // the settings ask for a key: Escape only ends the question

class ControllerButtonEvents : public Component {
public:
    struct ControllerButtonAction {
        // Each is read as the action of the same name.
        enum class VirtualButton {
            DPadLeft,
            DPadRight,
            DPadUp,
            DPadDown,
            LeftShoulder,
            RightShoulder,
            UISelect,
            Upgrades,
            Trophies,
            RightStickUp,
            RightStickDown,
            UIBack,
            UIContinue,
            LineToggle,
            Options,
            LeftStickLeft,
            LeftStickRight,
            LeftStickUp,
            LeftStickDown,
            Pause,
            Count
        };
        List<VirtualButton> buttons; // any of them
        Event actions;
        bool autoRepeat = false; // goes on while a button is held, also in a pause
        float autoRepeatDelay = 0.5f, autoRepeatRate = 0.2f; // real seconds

        static void Describe(Type<ControllerButtonAction>& type);
    };
    using VirtualButton = ControllerButtonAction::VirtualButton;

    bool readAllControllers = false; // serves all four players, through three copies of itself
    bool DebugThisIsActive = false;  // it was the one that looked at its buttons in this frame
    bool debugStop = false;
    int priority = 0; // higher ones lie above; below 0 it reacts whatever lies above
    int playerNumber = 0;
    Ref<ControllerButtonEvents> fallback;                       // asked when none of the own entries fired
    std::array<Ref<ControllerButtonEvents>, 4> handoffByPlayer; // who stands for this one, by player
    List<ControllerButtonAction> buttonActions;

    static std::array<std::vector<Ref<ControllerButtonEvents>>, 4> stack; // the last one lies on top
    static std::uint64_t frameTriggered; // at most one of them fires in a frame

    static void Describe(Type<ControllerButtonEvents>& type);
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

    void ChangePlayerNumber(int number);
    bool ShouldCheckForButtons() const;
    void CheckForButtonPresses();

private:
    using Asked = std::vector<const ControllerButtonEvents*>;
    auto& MyStack() const { return stack.at(static_cast<std::size_t>(playerNumber)); }
    List<ControllerButtonAction>& Entries() { return original ? original->buttonActions : buttonActions; }
    void Join();
    void Leave();
    void ProcessStack();
    bool CheckForButtonPresses(Asked& asked);
    Routine AutoRepeat(std::size_t entry);
    bool Holds(std::size_t entry);

    Ref<ControllerButtonEvents> original; // of a copy: whose entries it serves
    PlayerInputWrapper::Player* player = nullptr;
    Ref<Canvas> containingCanvas;
};
std::vector<Word> Words(ControllerButtonEvents::VirtualButton);
const Action& ActionOf(ControllerButtonEvents::VirtualButton button);
