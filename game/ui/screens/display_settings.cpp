#include "game/ui/screens/display_settings.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "engine/store/store.h"
#include "game/core/data/career.h"
#include "game/core/text/loc.h"
#include "game/core/text/scene_texts.h"
#include <cmath>

void DisplaySettings::Describe(Type<DisplaySettings>& type) {
    using Self = DisplaySettings;
    type.field("displayIndexObject", &Self::displayIndexObject);
    type.field("fullScreenObject", &Self::fullScreenObject)
        .field("resolutionObject", &Self::resolutionObject);
    type.field("vSyncObject", &Self::vSyncObject).field("applyButton", &Self::applyButton);
    type.field("restartButton", &Self::restartButton);
    type.field("displayIndexReadout", &Self::displayIndexReadout);
    type.field("fullScreenReadout", &Self::fullScreenReadout);
    type.field("resolutionReadout", &Self::resolutionReadout).field("vSyncReadout", &Self::vSyncReadout);
    type.field("displaySettingsNavigation", &Self::displaySettingsNavigation);
    type.field("dialogSettingsAccept", &Self::dialogSettingsAccept);
    type.field("confirmationText", &Self::confirmationText);
    type.operation("CycleDisplay", &Self::CycleDisplay).operation("CycleMode", &Self::CycleMode);
    type.operation("CycleResolution", &Self::CycleResolution).operation("CycleVSync", &Self::CycleVSync);
    type.operation("ApplyScreenSettings", &Self::ApplyScreenSettings);
    type.operation("RestartApp", &Self::RestartApp).operation("AcceptReject", &Self::AcceptReject);
}

// ---- what there is ----

Displays& DisplaySettings::Machine() const {
    return Owner().InWorld().Use<Displays>();
}

int DisplaySettings::CountDisplays() const {
    return Machine().count ? Machine().count() : 0;
}

int DisplaySettings::StoredDisplay() const {
    return Owner().InWorld().Use<Store>().Get(Displays::MonitorKey, 0);
}

void DisplaySettings::FindResolution() {
    allResolutions = Machine().forms ? Machine().forms(originalDisplayIndex) : std::vector<DisplayForm>();
    int least = INT_MAX;
    resIndex = 0;
    for (std::size_t i = 0; i < allResolutions.size(); ++i) {
        const DisplayForm& form = allResolutions[i];
        const int far = std::abs(form.width - currentRes.width) + std::abs(form.height - currentRes.height) +
                        std::abs(form.rate - currentRes.rate);
        if (far < least) {
            least = far;
            resIndex = static_cast<int>(i);
        }
    }
}

void DisplaySettings::OnEnabled() {
    const DisplayState now = Machine().now ? Machine().now() : DisplayState();
    currentRes = now.form;
    currentMode = appliedMode = now.mode;
    displayIndex = originalDisplayIndex = StoredDisplay();
    targetFrameRate = Machine().pictureRate > 0 ? Machine().pictureRate : -1;
    FindResolution();
    appliedResIndex = resIndex;
    Ask(false);
    ShowReadouts();
}

void DisplaySettings::OnDisabled() {
    StopRoutines();
    if (trying)
        Revert();
    Ask(false);
}

// ---- what the rows show ----

void DisplaySettings::ShowReadouts() {
    const auto there = [](const Ref<Object>& object, bool on) {
        if (object)
            object->Switch(on);
    };
    const auto show = [](const Ref<Text>& text, const std::string& what) {
        if (text)
            MyExtensions::SetLocalisedText(*text, what);
    };
    const bool inUse = displayIndex == originalDisplayIndex;
    there(displayIndexObject, CountDisplays() > 1);
    there(fullScreenObject, inUse);
    there(resolutionObject, inUse && currentMode == WindowMode::Exclusive && !allResolutions.empty());
    there(vSyncObject, inUse);
    show(displayIndexReadout, std::to_string(displayIndex + 1));
    show(fullScreenReadout,
         MyExtensions::Loc(currentMode == WindowMode::Exclusive ? "[SETTINGS_WINDOW_EXC]"
                           : currentMode == WindowMode::Window  ? "[SETTINGS_WINDOW_WIN]"
                                                                : "[SETTINGS_WINDOW_FULL]"));
    show(resolutionReadout, std::to_string(currentRes.width) + " x " + std::to_string(currentRes.height) +
                                "(" + std::to_string(currentRes.rate) + "HZ)");
    show(vSyncReadout,
         MyExtensions::Loc(targetFrameRate < 0 ? "[SETTINGS_SYSTEM_DEFAULT]" : "[SETTINGS_ON]"));
    if (applyButton) {
        applyButton->Owner().Switch(inUse);
        applyButton->Allow(resIndex != appliedResIndex || currentMode != appliedMode);
    }
    if (restartButton)
        restartButton->Owner().Switch(!inUse);
    if (displaySettingsNavigation)
        displaySettingsNavigation->SelectIndex(displaySettingsNavigation->selectedElement);
}

// ---- choosing ----

void DisplaySettings::CycleDisplay(int dir) {
    if (const int count = CountDisplays(); count > 0)
        displayIndex = ((displayIndex + dir) % count + count) % count;
    ShowReadouts();
}

// Full screen, alone on the display, in a window, and round again.
void DisplaySettings::CycleMode(int dir) {
    static constexpr WindowMode round[] = {WindowMode::Full, WindowMode::Exclusive, WindowMode::Window};
    const int now = currentMode == WindowMode::Exclusive ? 1 : currentMode == WindowMode::Window ? 2 : 0;
    currentMode = round[(now + (dir > 0 ? 1 : 2)) % 3];
    ShowReadouts();
}

void DisplaySettings::CycleResolution(int dir) {
    const int count = static_cast<int>(allResolutions.size());
    if (count == 0)
        return;
    resIndex = ((resIndex + dir) % count + count) % count;
    currentRes = allResolutions[static_cast<std::size_t>(resIndex)];
    if (targetFrameRate >= 0)
        targetFrameRate = currentRes.rate;
    ShowReadouts();
}

void DisplaySettings::CycleVSync(int) {
    targetFrameRate = targetFrameRate <= 0 ? currentRes.rate : -1;
    Machine().pictureRate = std::max(targetFrameRate, 0);
    Owner().InWorld().Use<Store>().Set(Displays::SmoothKey, targetFrameRate > 0 ? 1 : 0);
    ShowReadouts();
}

// ---- asking ----

void DisplaySettings::Ask(bool show) {
    if (dialogSettingsAccept)
        dialogSettingsAccept->Switch(show);
    acceptReject = 0;
}

void DisplaySettings::ApplyScreenSettings() {
    if (trying || !Machine().set)
        return;
    StopRoutines();
    StartRoutine(Apply());
}

Routine DisplaySettings::Apply() {
    Ask(true);
    before = Machine().now();
    trying = true;
    Machine().set({currentRes, currentMode});
    const Clock& clock = Owner().InWorld().clock;
    const double end = clock.RealTime() + TimeToAccept; // also in a pause
    while (acceptReject == 0 && clock.RealTime() < end) {
        const int left = static_cast<int>(end - clock.RealTime());
        const std::string key = MyExtensions::WithParams("[SETTINGS_ACCEPT_COUNTDOWN]", left);
        if (confirmationText)
            MyExtensions::SetLocalisedText(*confirmationText, MyExtensions::Loc(key));
        co_await NextFrame();
    }
    if (acceptReject == 1) {
        appliedResIndex = resIndex;
        appliedMode = currentMode;
        trying = false;
        if (targetFrameRate > 0)
            Machine().pictureRate = targetFrameRate = currentRes.rate;
        Store& store = Owner().InWorld().Use<Store>();
        store.Set(Displays::ModeKey, static_cast<int>(currentMode));
        store.Set(Displays::RateKey, currentRes.rate);
    } else
        Revert();
    Ask(false);
    ShowReadouts();
}

void DisplaySettings::Revert() {
    trying = false;
    Machine().set(before);
    currentRes = before.form;
    currentMode = before.mode;
    displayIndex = StoredDisplay();
    FindResolution();
}

void DisplaySettings::RestartApp() {
    if (trying || !Machine().restart)
        return;
    StopRoutines();
    StartRoutine(Restart());
}

Routine DisplaySettings::Restart() {
    Ask(true);
    if (confirmationText)
        MyExtensions::SetLocalisedText(*confirmationText, MyExtensions::Loc("[SETTINGS_RESTART_CONFIRM]"));
    while (acceptReject == 0)
        co_await NextFrame();
    if (acceptReject == 1) {
        Store& store = Owner().InWorld().Use<Store>();
        store.Set(Displays::MonitorKey, displayIndex);
        store.Flush();
        if (CareerData::loadAllCareerData.Loaded())
            CareerData::Save("");
        Machine().restart();
    }
    Ask(false);
}
