// The settings screen: what is saved when it closes, and its tabs. Most of its rows change tweaks by
// themselves.
#pragma once
#include "engine/base/signal.h"
#include "engine/canvas/button.h"

class SettingsHandler : public Component {
public:
    static inline Signal<> onSettingsClose;
    int cachedGlobe = 0; // whether the globe behind the menus was there

    // For sliders.
    void CameraLean(float value);
    void MasterVolume(float value);
    void MusicVolume(float value);
    void UIVolume(float value);
    void RaceVolume(float value);

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<SettingsHandler>& type);
};

class Screen_Settings : public Component {
public:
    int tabCount_PC = 5, tabCount_Console = 4, tabCount_Mobile = 5;
    List<Ref<Button>> panelButtons;           // by tab
    std::string privacyPage = "Privacy.html"; // of content/pages
    Ref<Text> gdpr_Text;
    Ref<Object> gdpr_MoreInfoButton, gdpr_ManageButton, gdpr_DisagreeButton;

    void ChooseTab(int tab);
    void NudgeTab(int dir);          // passes over tabs that cannot be used
    void SetIndicatedPlayer(int id); // whose controller the tab is about
    void NudgeControllerType(int dir);
    void GDPR_MoreInfo(); // the whole page about the player's data, in the browser

    void OnEnabled() override;
    void OnFrame() override; // the chosen tab's button shows it
    static void Describe(Type<Screen_Settings>& type);

private:
    int TabCount() const;
};
