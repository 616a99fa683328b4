// Where the game talks to a store or a console. This edition has neither: the calls stay, and do nothing.
#pragma once
#include "engine/scene/object.h"

// Changing the language makes the scene anew, so that every text in it is.
class SwapLanguage : public Component {
public:
    static inline bool sendLocaleMessage = false; // after each scene load the flow is told
    static inline void (*reopen)() = nullptr;     // the screen with this row, in the scene made anew
    Ref<Object> earlyAccessLanguageMessage;       // a notice to be read first
    List<std::string> languages;                  // those that a player can choose, by code

    static void Describe(Type<SwapLanguage>& type);
    void Nudge(int dir); // to the next one, round and round
    void SelectArrow();  // the one that was pressed, in the scene made anew: to go on choosing
    void SwapTo();
    void EAWarnSwap();
    static void DebugSwap(World& world, const std::string& code);
    static void OnSceneLoaded();

private:
    void Change();
    Routine WarnAndSwap();
};

class RichPresence {
public:
    static void SimpleRP(const std::string& /*id*/) {} // what the player is doing: "EnterGP"
    static void FakeRP() {}
    static void ShowRateAndReviewPrompt() {}
    static void RateReviewCompleted(int /*result*/, bool /*changed*/) {}
};

// Made with the root object: reports what the machine has.
class SteamManager : public Component {
public:
    static inline bool isSteamDeck = false;
    static void Describe(Type<SteamManager>&) {}
    void OnCreated() override;
    static bool Initialized() { return false; }
    static void AwardAchievement(const std::string& /*id*/) {}
};

class SuspendHandler : public Component {
public:
    static void Describe(Type<SuspendHandler>&) {}
};

class PS4Utility : public Component {
public:
    std::string iconMaterial; // for saves
    bool toolkitReady = false;
    static void Describe(Type<PS4Utility>& type) {
        type.field("iconMaterial", &PS4Utility::iconMaterial)
            .field("toolkitReady", &PS4Utility::toolkitReady);
    }
};

class XboxSaveInterface : public Component {
public:
    static void Describe(Type<XboxSaveInterface>&) {}
};
