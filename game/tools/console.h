// A line to type commands into while the game runs: "twk:Bux:5000". Home opens and closes it; "help" lists
// what there is. `./run --tools` brings it along; commands.h has the commands.
#pragma once
#include "engine/canvas/field.h"
#include "engine/canvas/scroll.h"
#include "game/input/button_events.h"
#include "game/tools/commands.h"

class DebugConsole : public Component {
public:
    struct BatchedCommands {
        std::string name;
        List<std::string> commands;
        static void Describe(Type<BatchedCommands>& type);
    };
    static inline Ref<DebugConsole> inst; // the latest
    static inline bool& isOnScreen = consoleOnScreen;

    bool forceToggle = false; // opens or closes it in the next frame
    Ref<Text> output;
    Ref<TextField> inputField;
    Ref<ScrollView> scrollRect;
    Ref<Object> canvas; // the panel: this object's first child
    List<BatchedCommands> batches;
    List<std::string> history; // each line once, the latest last
    int historyIndex = 0;
    DebugCommands commands; // in the order in which "help" lists them

    void LogString(const std::string& text);
    void Clear();
    void OnCommand(const std::string& line);    // only what Return has sent in this frame
    void ForceCommand(const std::string& line); // without history

    void OnCreated() override; // switches itself off: it works when somebody switches it on
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    static void Describe(Type<DebugConsole>& type);

private:
    void Show(bool shown);
    void Recall(int way);
    void Run(const std::string& line);
    Routine ScrollToEnd();
    Listener ended;
    std::string sent; // a line that was ended, until the next frame
};

// For people who work in a debugger: set the fields, then the flag.
class HackInTweaks : public Component {
public:
    std::string tweakName, tweakValue, consoleCommand;
    bool setIt = false, runIt = false;
    void GetTweakValue();
    void OnFrame() override;
    static void Describe(Type<HackInTweaks>& type);
};
