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

// Who joins when the career has been loaded already, such as what a later scene brings, loads at once.
class LoadChain : public Callbacks {
public:
    void Add(Thing& owner, Function function);
    void Clear();
    // Whether the slot's values are those of the game from now on. A blank career has none to load.
    void SetLoaded(bool value) { loaded = value; }

private:
    bool loaded = false;
};

class CareerData : public Component, public CareerValues {
public:
    static inline Ref<CareerData> inst; // the latest
    static inline Callbacks saveAllCareerData;
    static inline LoadChain loadAllCareerData;
    static inline Callbacks onInputMethodKnown; // in a load: the tweaks are there, the rest is not
    static inline Callbacks postCareerLoad;

    std::string saveState = "DEFAULT"; // written with every save; a slot that has it is in use

    static bool Save(std::string_view stateID); // an empty one keeps the last; answers whether it is on disk
    static void Load();
    static void LoadBlank(); // as a career that has saved nothing yet
    static void ForceBlank(bool value) { blank = value; }
    static void RefreshTweaks(); // what follows from a career's values: texts, boxes, the current event

    void OnCreated() override;
    static void Describe(Type<CareerData>& type);
};
