// The well-known boxes, each with the type of what is in it:
//
//     if (CONT::Tier)
//         CONT::Tier->seasonProgress += 1;
//     CONT::WorldEvent = event;
#pragma once
#include "game/core/data/context.h"

class CarUpgradeSettings;
class GlobeLocation;
class GoalSelection;
class TierContext;
class TrackData;
class WorldEvent;
class WorldEvent_Championship;
class WorldEvent_Checkpoint;
class WorldEvent_GP;
class WorldEvent_HotLap;
class WorldEvent_HotLap_Config;
class WorldEvent_Mirror;
class WorldEvent_Multiplayer;
class WorldEvent_TimeTrial;

// The object, when it is of the type; types say in Describe what they derive from.
AnyRef OfType(const Provider& provider, const TypeInfo& type);
AnyRef OnlyOfType(const Provider& provider, const TypeInfo& type); // throws when it is another one

template <class T> Ref<T> As(const AnyRef& object) { // which is known to be one
    Ref<T> ref;
    static_cast<AnyRef&>(ref) = object;
    return ref;
}

template <class T> class TypedBox {
public:
    constexpr explicit TypedBox(const char* name) : name(name) {}
    TypedBox(const TypedBox&) = delete;

    ContextBox& Box() const { return box ? *box : *(box = &ContextBox::Get(name)); }
    Ref<T> Get() const { return As<T>(OfType(Box().unboxed, typeOf<T>)); }
    operator Ref<T>() const { return Get(); }
    explicit operator bool() const { return static_cast<bool>(Get()); }
    T* operator->() const { return &*Get(); } // throws when there is none
    TypedBox& operator=(const Ref<T>& object) {
        Box().unboxed = Provider(static_cast<const AnyRef&>(object));
        return *this;
    }
    TypedBox& operator=(const TypedBox& other) { return *this = other.Get(); }

private:
    const char* name;
    mutable ContextBox* box = nullptr; // found when first asked for
};

struct CONT {
#define BOX(type, name) static constinit inline TypedBox<::type> name{#name};
    BOX(TierContext, Tier) // of the league that is played
    BOX(TierContext, TierF5)
    BOX(TierContext, TierF4)
    BOX(TierContext, TierF3)
    BOX(TierContext, TierF2)
    BOX(TierContext, TierF1)
    BOX(CarUpgradeSettings, Upgrades)
    BOX(CarUpgradeSettings, UpgradePreview)
    BOX(GoalSelection, GoalsOption1)
    BOX(GoalSelection, GoalsOption2)
    BOX(GoalSelection, GoalsF5)
    BOX(GoalSelection, GoalsF4)
    BOX(GoalSelection, GoalsF3)
    BOX(GoalSelection, GoalsF2)
    BOX(GoalSelection, GoalsF1)
    BOX(GoalSelection, Goals) // of the league that is played
    BOX(WorldEvent, CurrentWE)
    BOX(GlobeLocation, CurrentLocation)
    BOX(TrackData, ActiveTrackData)
    BOX(WorldEvent, WorldEvent) // that is raced or chosen, of any kind
    BOX(WorldEvent_Multiplayer, Multiplayer)
    BOX(WorldEvent_Championship, Championship)
    BOX(WorldEvent_HotLap, HotLap)
    BOX(WorldEvent_HotLap_Config, HotLapConfig)
#undef BOX

    // By the number or the name of a league: 3, "F3". For those that must be there; what else is in the box
    // makes them throw.
    static Ref<TierContext> OtherTier(int number) {
        return OtherTier("F" + std::to_string(number));
    }
    static Ref<TierContext> OtherTier(const std::string& league) {
        return Strictly<TierContext>("Tier" + league);
    }
    static Ref<GoalSelection> OtherGoals(int number) {
        return OtherGoals("F" + std::to_string(number));
    }
    static Ref<GoalSelection> OtherGoals(const std::string& league) {
        return Strictly<GoalSelection>("Goals" + league);
    }

    // The current event as the kind that the caller knows it to be.
#define VIEW(type)                                                                                           \
    static Ref<::type> type() {                                                                              \
        return Strictly<::type>("WorldEvent");                                                               \
    }
    VIEW(WorldEvent_GP)
    VIEW(WorldEvent_TimeTrial)
    VIEW(WorldEvent_HotLap)
    VIEW(WorldEvent_Checkpoint)
    VIEW(WorldEvent_Mirror)
    VIEW(WorldEvent_Championship)
#undef VIEW

private:
    template <class T> static Ref<T> Strictly(const std::string& box) {
        return As<T>(OnlyOfType(ContextBox::Get(box).unboxed, typeOf<T>));
    }
};
