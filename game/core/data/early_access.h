// How much of the game is released: leagues, championships, and the scenes that they need.
#pragma once
#include "engine/base/fault.h"
#include <functional>
#include <map>
#include <string>

class World;

class EarlyAccessManager {
public:
    // What is asked of a world event. The events' library gives the list, in its own order.
    struct Event {
        int tier = 5; // league number, 5 the lowest
        std::string trackName;
        bool isGP = false;
        bool isChampionship = false;
        std::string champID;
        bool* readyForRelease = nullptr; // a championship's own switch
        List<std::string> trackSequence;
    };
    static inline std::function<List<Event>()> events;

    static inline bool higherChampsReady = false;
    static inline int topLeagueReady = 1;   // the highest that can be played, 1 to 5
    static inline List<std::string> champs; // released championships; empty: all

    static std::string LanguageFile() { return "Android"; }
    static std::map<std::string, std::string> GetScenesUsedInCareerAndChamp(); // names, and what needs them
    static void PrepWorldEvents();
    template <class GP> static bool CanRaceGPNow(const GP& gp) { return static_cast<bool>(gp); }
    static std::string LockedGPString() { return {}; }
    static void LogNeededScenes(World& world); // also into USEDSCENES.txt in the game's own folder

    // A place on the globe is offered when a released event is held there.
    template <class Locations> static void TagLocations(Locations& locations) {
        auto scenes = GetScenesUsedInCareerAndChamp();
        scenes["OVRL"] = "Used";
        for (auto& location : locations)
            location->available = scenes.contains(location->locationTrackPrefix);
    }
    // One body shell is held back.
    template <class Shells> static void ConfigureBodyshells(Shells& bodyshells) {
        constexpr std::size_t HeldBack = 15;
        if (bodyshells.size() > HeldBack)
            bodyshells[HeldBack]->owned = false;
    }
};
