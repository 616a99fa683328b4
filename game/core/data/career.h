// The career that is being played: one of three slots, saved and loaded as a whole. Whoever keeps something
// of it joins the two chains:
//
//     CareerData::saveAllCareerData.Add(*this, [this] { CareerData::SaveObjects("Points", points, wins); });
//     CareerData::loadAllCareerData.Add(*this, [this] { CareerData::LoadObjects("Points", points, wins); });
//
// A load resets nothing: what a save does not have stays as it is.
#pragma once
#include "engine/scene/component.h"
#include "game/core/data/career_values.h"
#include "game/core/tools/callbacks.h"
#include "game/tweaks/career.h"

// Who joins when the career has been loaded already, such as what a later scene brings, loads at once.
class LoadChain : public Callbacks {
public:
    void Add(Thing& owner, Function function);
    void Clear();
    // Whether the slot's values are those of the game from now on. A blank career has none to load.
    void SetLoaded(bool value) { loaded = value; }
    bool Loaded() const { return loaded; }

private:
    bool loaded = false;
};

// What follows from a career's values is worked out anew after each load and save, in this order. Rooms hand
// in what is theirs: CareerData::refresh[Refresh::Upgrades].Add(*this, [this] { RefreshTweaks(); }).
enum class Refresh {
    Looks,        // of the player's driver
    EventLibrary, // all events there are
    Repairs,      // of what older saves left empty or wrong
    Championship, // the player's team and its place; TWK::RaceData is the league's
    Hints,
    Tier, // what texts tell of the season; the boxes "Tier", "Goals" and "Upgrades" are the league's
    Upgrades,
    Events, // the season's, and the one that was current
    Clothes,
    Count
};

class RefreshChains {
public:
    Callbacks& operator[](Refresh step) { return chains[static_cast<std::size_t>(step)]; }

private:
    Callbacks chains[static_cast<std::size_t>(Refresh::Count)];
};

class CareerData : public Component, public CareerValues {
public:
    static inline Ref<CareerData> inst; // the latest
    static inline Callbacks saveAllCareerData;
    static inline LoadChain loadAllCareerData;
    static inline Callbacks onInputMethodKnown; // in a load: the tweaks are there, the rest is not
    static inline Callbacks postCareerLoad;
    static inline RefreshChains refresh;

    std::string saveState = "DEFAULT"; // written with every save; a slot that has it is in use

    static bool Save(std::string_view stateID);  // an empty one keeps the last; answers whether it is on disk
    static bool Write(std::string_view stateID); // without a refresh: a race of friends has values of its own
    static void Load();
    static void LoadBlank(); // as a career that has saved nothing yet
    static void ForceBlank(bool value) { blank = value; }
    static void RefreshTweaks(); // all of `refresh`

    void OnCreated() override;
    static void Describe(Type<CareerData>& type);
};
