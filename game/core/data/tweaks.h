// All tweaks by name, for content, scripts and whoever makes a name up; code that knows its tweak uses TWK.
// Saves them, each with its kind of save, and answers the queries that name no box.
#pragma once
#include "game/core/data/context.h"
#include "game/core/tools/callbacks.h"
#include "game/tweaks/twk.h"

class Tweaks : public BaseMonoContext {
public:
    static inline Ref<Tweaks> inst;
    bool makeSingleton = false; // may become the one above

    // Around the global settings.
    static inline Callbacks saveAllGlobals, loadAllGlobals, allGlobalsLoaded, allGlobalsSaved;

    // ---- reading ----
    static std::string AsString(std::string_view name, std::string_view otherwise = {});
    static int AsInt(std::string_view name, int otherwise = 0);
    static float AsFloat(std::string_view name, float otherwise = 0);
    static Colour AsColor(std::string_view name, const Colour& otherwise = {});
    static Value AsObject(std::string_view name, const Value& otherwise = {});
    template <class T> static T As(std::string_view name, const T& otherwise) { // an empty T for another kind
        Tweak* tweak = TWK::Get().Find(name);
        return tweak ? T(Value(*tweak).As<T>()) : otherwise;
    }

    // ---- writing; a tweak that is missing is made, and never saved ----
    static void SetString(std::string_view key, std::string_view value);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetColor(std::string_view key, const Colour& value);
    static void SetObject(std::string_view key, const Value& value);
    static void AddInt(std::string_view key, int value);
    static void AddFloat(std::string_view key, float value);

    // ---- "Name|value", for buttons, scripts and the default text ----
    void SetString(const std::string& keyvalue);
    void SetLocalisedString(const std::string& keyvalue);
    void SetInt(const std::string& keyvalue);
    void AddInt(const std::string& keyvalue);
    void SetIntDelimited(const std::string& keyvalue);
    void SetFloat(const std::string& keyvalue);
    void SetColour(const std::string& keyvalue);
    void ToggleInt(const std::string& key); // between 0 and 1

    // The tweak must be there.
    static void Set(const std::string& keyvalue);
    static void Set(std::string_view key, std::string_view value);

    // With another tweak or with a plain value. -1 when there is no such tweak.
    static int Compare(std::string_view name, std::string_view other);

    template <class T>
    static T& Predefine(std::string_view name, Tweak::SaveType saved = Tweak::SaveType::None) {
        return TWK::Get().Make<T>(name, saved);
    }

    // ---- saving ----
    void SaveGlobals();
    void LoadGlobals();
    void SaveCareerData() override;
    void SaveCareerConfigData();
    void LoadCareerData() override;
    // The same values as long as there is no career: the first one begins with them.
    static void SaveFirstConfig();
    static void LoadFirstConfig();
    // Answers whether all of it could be read; what could not keeps its value.
    static bool ParseSavedString(std::string_view packed, Tweak::SaveType saveType);

    static void ResetAll(); // the default text
    static void
    ResetCareer(); // only what a career keeps: a new one inherits nothing but the player's controls

    std::string UID() const override { return "Tweaks"; }
    Value Contextualise(std::string_view query) override;
    void ContextSet(std::string_view query, const Value& value) override;
    void OnCreated() override;
    void OnDisabled() override;
    void OnDestroyed() override { OnDisabled(); }
    static void Describe(Type<Tweaks>& type);
};
