// A career with all its events, as content has them.
#pragma once
#include "game/events/events.h"
#include "game/events/track_data.h"
#include "game/events/types.h"
#include "tests/game/career/career.h"

struct Season : Career {
    Season() {
        AddEventTypes(types);
        Object& top = world.Kept().AddChild(Name("Events"));
        loader.Load("events.Tracks", top);
        loader.Load("events.Library", top);
        CareerData::RefreshTweaks();
    }
    template <class Event> static Event& Find(const char* key) {
        return *WorldEventsLibrary::GetWorldEvent(key).template As<Event>();
    }
    static WorldEvent_GP& GP(const char* country) {
        return Find<WorldEvent_GP>((std::string(country) + ".F5.NormalRace").c_str());
    }
};
