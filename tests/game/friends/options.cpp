// What friends race.
#include "game/friends/options.h"
#include "game/events/multiplayer_event.h"
#include "game/tweaks/friends.h"
#include "tests/game/career/career.h"
#include <set>

namespace {
// The screen is another one behind each race.
TEST(FriendsOptions, WhoRacesAnywhereComesToEachPlaceOnce) {
    Career career;
    World& world = career.world;
    const auto& event = world.Kept().AddChild(Name("Friends")).Add<WorldEvent_Multiplayer>();
    CONT::Championship = nullptr;
    TWK::MPShowContinue = 1;
    std::set<std::string> raced;
    for (int race = 0; race < 3; ++race) {
        Object& scene = world.Scene().AddSleeping(Name("Scene"));
        Screen_MultiplayerOptions& options = scene.Add<Screen_MultiplayerOptions>();
        for (const char* track : {"Valdor", "PortoVela", "Hochjoch", "OVRL"})
            options.locations.push_back({.locName = std::string(track) == "OVRL" ? "RDM" : track,
                                         .locationTitle = "",
                                         .flag = "",
                                         .locationTrackPrefix = track});
        Screen_MultiplayerOptions::selectedLocation = 3;
        options.ContinueToRace();
        raced.insert(event.trackName);
        scene.Destroy();
    }
    EXPECT_EQ(raced.size(), 3u);
}
} // namespace
