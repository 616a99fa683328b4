// The tab of the settings that is about the display. What is chosen there stays only when the player says so
// within 15 seconds: nobody can answer on a display that shows nothing.
#pragma once
#include "engine/canvas/text.h"
#include "engine/stage/displays.h"
#include "game/ui/screens/nav_list.h"

class DisplaySettings : public Component {
public:
    static constexpr double TimeToAccept = 15; // real seconds

    DisplayForm currentRes;
    WindowMode currentMode = WindowMode::Window;
    int displayIndex = 0, originalDisplayIndex = 0; // from 0; the second is the one in use
    std::vector<DisplayForm> allResolutions;
    int resIndex = 0, appliedResIndex = 0;
    WindowMode appliedMode = WindowMode::Window;
    int acceptReject = 0;                   // 0: no answer yet, 1: yes
    static inline int targetFrameRate = -1; // -1: what the system does

    Ref<Object> displayIndexObject, fullScreenObject, resolutionObject, vSyncObject; // the rows
    Ref<Button> applyButton, restartButton;
    Ref<Text> displayIndexReadout, fullScreenReadout, resolutionReadout, vSyncReadout;
    Ref<NavScrollList> displaySettingsNavigation;
    Ref<Object> dialogSettingsAccept;
    Ref<Text> confirmationText;

    void CycleDisplay(int dir);
    void CycleMode(int dir);
    void CycleResolution(int dir);
    void CycleVSync(int dir);
    void ApplyScreenSettings();
    void RestartApp();
    void AcceptReject(int answer) { acceptReject = answer; }

    void OnEnabled() override;
    void OnDisabled() override; // no answer is a no
    static void Describe(Type<DisplaySettings>& type);

private:
    Displays& Machine() const;
    int CountDisplays() const;
    int StoredDisplay() const;
    void FindResolution();
    void ShowReadouts();
    void Ask(bool show);
    Routine Apply();
    void Revert();
    Routine Restart();

    DisplayState before; // the new settings
    bool trying = false; // them, until the player answers
};
