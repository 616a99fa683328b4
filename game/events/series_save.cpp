// What is kept of a series of friends between two races.
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/events/library.h"
#include "game/events/multiplayer_event.h"
#include "game/tweaks/career.h"
#include "game/tweaks/friends.h"
#include "game/tweaks/screens.h"

namespace {
template <class T, std::size_t Count> List<T> ToList(const std::array<T, Count>& values) {
    return {values.begin(), values.end()};
}
template <class T, std::size_t Count> void Take(const List<T>& from, std::array<T, Count>& to) {
    std::copy_n(from.begin(), std::min(from.size(), Count), to.begin());
}

// Three numbers each.
void SaveTallies(WorldEvent_Multiplayer& event) {
    event.NoteTallies();
    List<int> numbers;
    for (const auto& [who, points, lastPlace] : event.tallies)
        numbers.insert(numbers.end(), {who, points, lastPlace});
    CareerData::SaveIntArray("ChampTallies", numbers);
    CareerData::SaveIntArray("ChampSeated", ToList(event.seated));
}
void LoadTallies(WorldEvent_Multiplayer& event) {
    const List<int> numbers = CareerData::LoadIntArray("ChampTallies");
    event.tallies.clear();
    for (std::size_t i = 0; i + 2 < numbers.size(); i += 3)
        event.tallies.push_back({numbers[i], numbers[i + 1], numbers[i + 2]});
    event.seated.fill(0);
    Take(CareerData::LoadIntArray("ChampSeated"), event.seated);
}

// Tweaks of a series that players have put together themselves.
constexpr std::pair<const char*, int*> ownTweaks[] = {
    {"ChampReverse", &TWK::MPReverse},          {"ChampTrackType", &TWK::MPTrackType},
    {"ChampWeather", &TWK::MPWeather},          {"ChampPhysics", &TWK::MPPhysics},
    {"ChampPersDam", &TWK::MPPersistentDamage}, {"ChampScaleFT", &TWK::MPScale_FT}};
constexpr std::pair<const char*, int WorldEvent_Multiplayer::*> ownValues[] = {
    {"ChampLength", &WorldEvent_Multiplayer::championshipLength},
    {"ChampLaps", &WorldEvent_Multiplayer::laps},
    {"ChampSpeed", &WorldEvent_Multiplayer::raceSpeed},
    {"ChampTier", &WorldEvent_Multiplayer::tier},
    {"ChampPitting", &WorldEvent_Multiplayer::pitting}};

using Wear = std::array<float, 4> WorldEvent_Multiplayer::*;
constexpr std::pair<const char*, Wear> carried[] = {
    {"ChampTimes", &WorldEvent_Multiplayer::totalTime},
    {"ChampEngineWear", &WorldEvent_Multiplayer::engineWear},
    {"ChampGearboxWear", &WorldEvent_Multiplayer::gearboxWear},
    {"ChampBrakesWear", &WorldEvent_Multiplayer::brakesWear},
    {"ChampSuspensionWear", &WorldEvent_Multiplayer::suspensionWear},
    {"ChampFrontWingDamage", &WorldEvent_Multiplayer::frontWingDamage},
    {"ChampRearWingDamage", &WorldEvent_Multiplayer::rearWingDamage}};
} // namespace

void WorldEvent_Multiplayer::KeepOwnRules() const {
    CareerData::SaveInt("ChampEnableDamage", enableDamage);
    CareerData::SaveFloat("ChampAICars", aICars);
    for (const auto& [tag, value] : ownValues)
        CareerData::SaveInt(tag, this->*value);
    for (const auto& [tag, value] : ownTweaks)
        CareerData::SaveInt(tag, *value);
}

void WorldEvent_Multiplayer::TakeOwnRules() {
    enableDamage = CareerData::LoadInt("ChampEnableDamage", enableDamage) != 0;
    aICars = CareerData::LoadFloat("ChampAICars", aICars);
    for (const auto& [tag, value] : ownValues)
        this->*value = CareerData::LoadInt(tag, this->*value);
    tyreWear = componentWear = fuelUse = TWK::MPPitting = pitting;
    for (const auto& [tag, value] : ownTweaks)
        *value = CareerData::LoadInt(tag, *value);
}

void WorldEvent_Multiplayer::Write(int races) {
    const Ref<WorldEvent_Championship> cup = CONT::Championship;
    CareerData::SaveString("ChampInProgress", cup ? cup->champID : "");
    if (!cup)
        KeepOwnRules();
    SaveTallies(*this);
    CareerData::SaveIntArray("ChampPoints", ToList(cumulativePoints));
    CareerData::SaveIntArray("ChampLastPlaces", ToList(lastPlaces));
    CareerData::SaveIntArray("ChampScores", ToList(totalScore));
    for (const auto& [tag, values] : carried)
        CareerData::SaveFloatArray(tag, ToList(this->*values));
    CareerData::SaveInt("ChampProgress", races);
}

void WorldEvent_Multiplayer::SaveChampProgress() {
    if (beside)
        return;
    Write(championshipProgress);
    CareerData::Save("");
}

void WorldEvent_Multiplayer::SaveRace() {
    if (beside)
        return;
    Write(championshipProgress + 1);
    CareerData::Write("");
}

void WorldEvent_Multiplayer::LoadChampProgress() {
    beside = false;
    const std::string id = CareerData::LoadString("ChampInProgress");
    CONT::Championship = nullptr;
    if (WorldEventsLibrary::Inst)
        for (const auto& cup : WorldEventsLibrary::Inst->Owner().GetAll<WorldEvent_Championship>())
            if (cup->champID == id && !CONT::Championship)
                CONT::Championship = cup;
    if (id.empty())
        TakeOwnRules();
    LoadTallies(*this);
    Take(CareerData::LoadIntArray("ChampPoints", ToList(cumulativePoints)), cumulativePoints);
    Take(CareerData::LoadIntArray("ChampLastPlaces", ToList(lastPlaces)), lastPlaces);
    Take(CareerData::LoadIntArray("ChampScores", ToList(totalScore)), totalScore);
    for (const auto& [tag, values] : carried)
        Take(CareerData::LoadFloatArray(tag, ToList(this->*values)), this->*values);
    championshipProgress = CareerData::LoadInt("ChampProgress", championshipProgress);
}
