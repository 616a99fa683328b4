// A circuit for hot laps: one flying lap, alone, as often as the player likes. It knows his best lap, those
// of his friends and of the league's drivers, and keeps his drive as a ghost.
//
// The ghost stands in "Ghosts" beside his saves. Laps of friends belong into "Ghosts/Friends": who has such a
// file races against it.
#pragma once
#include "game/events/world_event.h"
#include "game/ghosts/ghost_lap.h"
#include <filesystem>

enum class LBType { Me, Global, Near, Friends };

class WorldEvent_HotLap : public WorldEvent {
public:
    static constexpr std::uint64_t Me = 1; // as the id of a row

    LB_Entry offlineEntry; // the player's best lap; blank until there is one
    List<LB_Entry> lbEntries, lbNearEntries, lbFriendEntries; // the fastest first
    GhostRecord myRecord, bestFriendRecord;                   // empty when there is none

    WorldEvent_HotLap();
    std::string LeaderboardId() const;
    std::string GhostFileName() const;
    void ObtainLeaderboardHandle();                                     // reads all laps anew
    const LB_Entry& GetLBEntry(LBType view, std::size_t row = 0) const; // a blank one behind the last

    struct Score {
        bool changed = false; // it is the player's best
        int previousRank = LB_Entry::None, newRank = LB_Entry::None;
    };
    Score RecordTime(LB_Entry lap, const GhostRecord& drive);

    bool UseCareerSponsors() const override { return false; }
    bool AllowRewinds() const override { return false; }
    std::string EventTitle() const override { return "[EVENT_HOTLAP]"; }
    std::string RaceTypeShort() const override { return "HL"; }
    bool CompleteGoal(std::string_view) override { return false; }
    Value Contextualise(std::string_view key) override;
    static void Describe(Type<WorldEvent_HotLap>& type);

private:
    GhostLap Read(const std::filesystem::path& file) const; // throws a Fault that says why not
    void LoadOwn();
    void LoadFriends();
    void Keep();
    void AddRivals();
    void Rank();
    std::string File() const { return "Ghosts/" + GhostFileName() + ".lap"; }
};

// What the player drives on a free evening, and in which car.
class WorldEvent_HotLap_Config : public BaseMonoContext {
public:
    Ref<TeamData> playerTeamData;
    static inline std::string kind = "HotLap"; // or "PracticeRace", "QuickRace": as events have it

    static TeamData& Team(int tier, int team);
    static int Cars(int tier); // how many there are to choose from, counted from the first team
    static TeamData& Own();
    static TeamData& Chosen(); // or its neighbour, where the league has no such car
    std::string UID() const override { return "HotLapConfig"; }
    Value Contextualise(std::string_view key) override;
    void OnEnabled() override;
    static void Describe(Type<WorldEvent_HotLap_Config>& type);
};
