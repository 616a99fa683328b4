#include "game/career/race_data.h"
#include "game/career/cast_list.h"
#include "game/career/tier_context.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/text/loc.h"
#include "game/events/library.h"
#include "game/tweaks/twk.h"

void RaceData::Describe(Type<RaceData>& type) {
    type.field("teamsInRace", &RaceData::teamsInRace).field("teamsUsedInRace", &RaceData::teamsUsedInRace);
    type.field("buxForPlacement", &RaceData::buxForPlacement);
    type.field("pointsForPlacement", &RaceData::pointsForPlacement);
    type.field("barReadoutRange", &RaceData::barReadoutRange).field("addToAll", &RaceData::addToAll);
    type.field("dryAITyres", &RaceData::dryAITyres)
        .field("dryHighFuelAITyres", &RaceData::dryHighFuelAITyres);
    type.field("wetAITyres", &RaceData::wetAITyres).field("fuelPerLap", &RaceData::fuelPerLap);
    type.field("accelerationRange", &RaceData::accelerationRange);
    type.field("topSpeedRange", &RaceData::topSpeedRange);
    type.field("corneringRange", &RaceData::corneringRange).field("brakingRange", &RaceData::brakingRange);
    type.field("seasonStartBestCar", &RaceData::seasonStartBestCar);
    type.field("seasonStartWorstCar", &RaceData::seasonStartWorstCar);
    type.field("seasonEndBestCar", &RaceData::seasonEndBestCar);
    type.field("seasonEndWorstCar", &RaceData::seasonEndWorstCar);
}

// Drivers stand in the cast, ten a league. A grid that is no part of a career brings its own.
void RaceData::OnCreated() {
    if (!addToAll)
        return;
    all.push_back(*this);
    CareerData::saveAllCareerData.Add(*this, [this] { SaveTeams(); });
    CareerData::loadAllCareerData.Add(*this, [this] { LoadTeams(); });
    const Ref<CastList> cast = CastList::inst;
    if (!cast)
        return;
    for (const Ref<TeamData>& team : teamsInRace)
        if (team->driverId >= 0 && team->driverId < static_cast<int>(cast->drivers.size())) {
            team->driver = cast->drivers[static_cast<std::size_t>(team->driverId)];
            team->driver->teamData = team;
        }
    cast->PrepDriverSuits();
}

void RaceData::OnDestroyed() {
    std::erase_if(all, [this](const Ref<RaceData>& one) { return !one || one.Get() == this; });
}

// Old grudges are half forgotten in a new season.
void RaceData::ResetSeason(bool andPrevPoints) {
    for (const Ref<TeamData>& team : teamsInRace) {
        team->championshipPoints = team->winnings = team->podiums = team->wins = 0;
        if (andPrevPoints)
            team->prevChampionshipPoints = 0;
        if (team->driver)
            team->driver->happiness *= 0.5f;
    }
    if (CONT::Tier)
        CONT::Tier->GenerateMechFailSeq();
}

namespace {
// What the player would get for it: a place brings its own money and that of all below it.
int PrizeOf(std::size_t place) { // from 0
    constexpr std::string_view Places[] = {"GPFirst", "GPSecond", "GPThird", "GPFourth", "GPFifth"};
    const auto league = static_cast<std::size_t>(TWK::LeagueNumber);
    int sum = 0;
    for (; place < std::size(Places); ++place)
        if (const EventGoal* goal = WorldEventsLibrary::GetGoalById(Places[place]);
            goal && league < goal->buxByTier.size())
            sum += goal->buxByTier[league];
    return sum;
}
} // namespace

void RaceData::AwardPoints(const std::vector<RecordRef>& finished) {
    for (std::size_t i = 0; i < finished.size(); ++i) {
        TeamData& team = *teamsInRace[static_cast<std::size_t>(finished[i]->teamIndexInRaceData)];
        team.prevChampionshipPoints = team.championshipPoints;
        team.championshipPoints += i + 1 < pointsForPlacement.size() ? pointsForPlacement[i + 1] : 0;
        team.winnings += i + 1 < buxForPlacement.size() ? buxForPlacement[i + 1] : PrizeOf(i);
        team.wins += i == 0;
        team.podiums += i < 3;
    }
}

void RaceData::CalculateChampOrder() {
    List<Ref<TeamData>> order = teamsInRace;
    std::ranges::sort(order, TeamData::ByChampionshipPoints);
    for (std::size_t i = 0; i < order.size(); ++i)
        order[i]->champStanding = static_cast<int>(i) + 1;
}

List<Standing> RaceData::Standings() const {
    List<Ref<TeamData>> order = teamsInRace;
    std::ranges::sort(order, TeamData::ByChampionshipPoints);
    List<Standing> table;
    for (const Ref<TeamData>& team : order)
        table.push_back({team, team->prevChampionshipPoints, team->championshipPoints});
    return table;
}

// ---- saving: three records a team ----

namespace {
std::string Tag(const RaceData& grid, const std::string& team, char record) {
    return std::string(grid.Owner().GetName().Text()) + team + record;
}
} // namespace

void RaceData::SaveTeams() {
    for (const Ref<TeamData>& ref : teamsInRace) {
        const TeamData& team = *ref;
        const std::string name = team.SaveName();
        CareerData::SaveObjects(Tag(*this, name, 'A'), team.championshipPoints, team.wins, team.podiums,
                                team.winnings, team.lastResult);
        const Ref<RacingDriver> driver = team.driver;
        CareerData::SaveObject(Tag(*this, name, 'B'), driver && driver->unlockedHeadToHead);
        CareerData::SaveObjects(Tag(*this, name, 'C'), team.prevResult, team.lastTyreStrat, team.banLength,
                                driver ? driver->happiness : 0.0f);
    }
}

void RaceData::LoadTeams() {
    for (const Ref<TeamData>& ref : teamsInRace) {
        TeamData& team = *ref;
        // Before teams could be renamed they were saved under the name that they had.
        const bool known = !CareerData::LoadString(Tag(*this, team.SaveName(), 'A')).empty();
        const std::string name = known ? team.SaveName() : team.teamName;
        CareerData::LoadObjects(Tag(*this, name, 'A'), team.championshipPoints, team.wins, team.podiums,
                                team.winnings, team.lastResult);
        bool unlocked = false;
        float happiness = 0;
        Ref<RacingDriver> driver = team.driver;
        CareerData::LoadObjects(Tag(*this, name, 'B'), driver ? driver->unlockedHeadToHead : unlocked);
        CareerData::LoadObjects(Tag(*this, name, 'C'), team.prevResult, team.lastTyreStrat, team.banLength,
                                driver ? driver->happiness : happiness);
    }
}
