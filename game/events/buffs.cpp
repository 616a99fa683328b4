#include "game/events/buffs.h"
#include "engine/scene/search.h"
#include "game/career/cast_list.h"
#include "game/career/economy.h"
#include "game/career/race_data.h"
#include "game/core/data/career.h"
#include "game/core/data/json_helper.h"
#include "game/core/tools/chance.h"
#include "game/core/tools/collections.h"
#include "game/events/upgrade_tree.h"
#include "game/tweaks/career.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"

void Buffs::Describe(Type<Buffs>& type) {
    type.field("tier", &Buffs::tier);
}

void Buffs::RandomBuff::Describe(Type<RandomBuff>& type) {
    type.field("team", &RandomBuff::team).field("positive", &RandomBuff::positive);
    type.field("negative", &RandomBuff::negative).field("laps", &RandomBuff::laps);
    type.field("cost", &RandomBuff::cost);
}

// ---- the offers ----

namespace {
// The league's grid, whichever league is played.
Ref<RaceData> GridOf(const Buffs& offers) {
    const Ref<Object> grid = Find(offers.Owner().InWorld(), "RaceDataF" + std::to_string(offers.tier));
    return grid ? grid->Get<RaceData>() : Ref<RaceData>();
}

Ref<TeamData> TeamCalled(const Ref<RaceData>& grid, std::string_view name) {
    if (grid && !name.empty())
        for (const Ref<TeamData>& team : grid->teamsInRace)
            if (team && team->teamName == name)
                return team;
    return {};
}

Ref<RacingDriver> DriverOf(std::string_view name) {
    const Ref<TeamData> team = TeamCalled(TWK::RaceData, name);
    return team ? team->driver : Ref<RacingDriver>();
}
} // namespace

void Buffs::GenerateFreshBuffs() {
    for (RandomBuff& offer : availableBuffs)
        offer.team.clear();
    for (RandomBuff& offer : availableBuffs)
        GenerateRandomBuff(offer);
    if (activeBuff.laps > 0)
        availableBuffs[0].laps = 0;
}

// Three offers are always of three teams, and for three different properties.
void Buffs::GenerateRandomBuff(RandomBuff& offer) {
    const Ref<RaceData> grid = GridOf(*this);
    List<std::string> teams;
    for (std::size_t i = 0; grid && i < std::min<std::size_t>(9, grid->teamsInRace.size()); ++i)
        if (const Ref<TeamData>& team = grid->teamsInRace[i])
            teams.push_back(team->teamName);
    List<int> effects;
    for (int effect = 1; effect < RandomBuff::Count; ++effect)
        effects.push_back(effect);
    for (const RandomBuff& other : availableBuffs) {
        std::erase(teams, other.team);
        std::erase(effects, other.positive);
    }
    Random& random = Owner().InWorld().random;
    offer.team = MyExtensions::AtRandom(random, teams);
    const int count = static_cast<int>(effects.size());
    const bool drawback = random.Whole(0, 3) == 0;
    int choice = random.Whole(0, count);
    if (drawback)
        choice = (choice + random.Whole(0, count)) / 2;
    offer.positive = MyExtensions::ExtractAt(effects, static_cast<std::size_t>(choice));
    offer.negative = drawback ? MyExtensions::AtRandom(random, effects) : int(RandomBuff::None);
    offer.laps = drawback ? random.Whole(3, 7) : random.Whole(4, 8);
}

// A friend of the house asks for less.
void Buffs::RefreshCosts() {
    static constexpr const float* mods[] = {nullptr,
                                            &TWK::UpgradeModBraking,
                                            &TWK::UpgradeModEfficiency,
                                            &TWK::UpgradeModTyreGrip,
                                            &TWK::UpgradeModAerodynamics,
                                            &TWK::UpgradeModSpeed,
                                            &TWK::UpgradeModAccel,
                                            &TWK::UpgradeModGearChange,
                                            &TWK::UpgradeModTyreWear};
    if (!Economy::Ready() || !UpgradeTree::inst)
        return;
    const int upper = UpgradeTree::inst->UpperLimit(tier);
    float lowest = 1, highest = 1;
    if (CastList::inst)
        for (const CharType post : {CharType::Engineer, CharType::Commercial, CharType::PitCrew})
            if (const Ref<StaffCharacter> member = CastList::inst->GetHiredStaff(post)) {
                lowest = std::min(lowest, member->BuffCostModifier());
                highest = std::max(highest, member->BuffCostModifier());
            }
    for (RandomBuff& offer : availableBuffs) {
        const bool known = offer.positive >= 1 && offer.positive < RandomBuff::Count;
        const float mod = lowest * highest * (known ? *mods[offer.positive] : 1) *
                          std::clamp(static_cast<float>(offer.laps) / 6, 0.0f, 1.0f) *
                          (offer.negative != 0 ? 1 : 0.3f);
        const auto most = static_cast<float>(Economy::UpgradeBux(mod, upper - 1)),
                   least = static_cast<float>(Economy::UpgradeBux(mod, upper - 2));
        const Ref<RacingDriver> driver = DriverOf(offer.team);
        const float share =
            !driver || driver->happiness < -0.35f ? 1 : std::clamp((2 - driver->happiness) / 5, 0.0f, 1.0f);
        offer.cost = Economy::RoundDown((most - least) * share + least, 10, 10);
    }
}

void Buffs::MakeActive(int number) {
    RandomBuff& offer = availableBuffs.at(static_cast<std::size_t>(number));
    const int before = activeBuff.cost;
    activeBuff = offer;
    activeBuff.cost = before;
    if (const Ref<RacingDriver> driver = DriverOf(offer.team)) {
        const bool hopeless = driver->happiness < -1.5f;
        if (!hopeless)
            driver->happiness = BaseCharacter::ClampHappiness(driver->happiness + 1);
        TWK::BuffLeaseOutcome = hopeless ? -1 : 1;
    }
    offer.laps = 0;
}

// ---- the lease in force ----

Ref<Buffs> Buffs::Current() {
    const int league = TWK::LeagueNumber;
    return league >= 1 && league <= 5 ? byTier[static_cast<std::size_t>(league)] : Ref<Buffs>();
}

int Buffs::ModValue(int value, Effect effect) {
    const Ref<Buffs> offers = Current();
    if (!offers || offers->activeBuff.laps == 0)
        return value;
    const RandomBuff& lease = offers->activeBuff;
    if (lease.positive == effect)
        return value + (lease.negative != 0 ? 2 : 1);
    return lease.negative == effect ? std::max(value - 1, 0) : value;
}

std::string Buffs::ModString(Effect effect) {
    const int change = ModValue(10, effect) - 10;
    return (change > 0 ? "+" : "") + std::to_string(change);
}

int Buffs::ActiveBuffLaps() {
    const Ref<Buffs> offers = Current();
    return offers ? offers->activeBuff.laps : 0;
}

bool Buffs::ConsumeLap() {
    const Ref<Buffs> offers = Current();
    return offers && offers->activeBuff.laps > 0 && --offers->activeBuff.laps == 0;
}

Ref<RacingDriver> Buffs::ActiveBuffDriver() {
    return ActiveBuffLaps() != 0 ? LatestLender() : Ref<RacingDriver>();
}

Ref<RacingDriver> Buffs::LatestLender() {
    const Ref<Buffs> offers = Current();
    return offers ? DriverOf(offers->activeBuff.team) : Ref<RacingDriver>();
}

Ref<RacingDriver> Buffs::Driver(int offer) {
    const Ref<Buffs> offers = Current();
    return offers ? DriverOf(offers->availableBuffs.at(static_cast<std::size_t>(offer)).team)
                  : Ref<RacingDriver>();
}

void Buffs::EndRace(int, bool wasGP) {
    if (const Ref<Buffs> offers = Current(); offers && wasGP)
        offers->GenerateFreshBuffs();
}

// ---- the career ----

void Buffs::OnStarted() {
    GenerateFreshBuffs();
    byTier.at(static_cast<std::size_t>(tier)) = this;
    CareerData::saveAllCareerData.Add(*this, [this] { SaveCareerData(); });
    CareerData::loadAllCareerData.Add(*this, [this] { LoadCareerData(); });
}

void Buffs::OnDestroyed() {
    CareerData::saveAllCareerData.Remove(*this);
    CareerData::loadAllCareerData.Remove(*this);
}

namespace {
std::string OfferTag(int tier, std::size_t offer) {
    return "AvailableBuffs" + std::to_string(tier) + "_" + std::to_string(offer);
}

// What cannot be read is kept aside, and `lease` stays as it is. Answers whether there was one.
bool Load(const std::string& tag, Buffs::RandomBuff& lease) {
    const std::string text = CareerData::LoadString(tag);
    Buffs::RandomBuff read;
    if (text.empty() || !FromJson(text, read)) {
        if (!text.empty())
            CareerData::KeepDamaged(tag, text);
        return false;
    }
    for (int* effect : {&read.positive, &read.negative})
        if (*effect < 0 || *effect >= Buffs::RandomBuff::Count)
            *effect = Buffs::RandomBuff::None;
    if (read.laps > 0 && read.positive == Buffs::RandomBuff::None) // nobody lends nothing
        return false;
    lease = read;
    return true;
}
} // namespace

void Buffs::SaveCareerData() {
    if (availableBuffs[0].team.empty())
        GenerateFreshBuffs();
    for (std::size_t i = 0; i < availableBuffs.size(); ++i)
        CareerData::SaveString(OfferTag(tier, i), JsonHelper::ToJSON(availableBuffs[i]));
    CareerData::SaveString("ActiveBuff" + std::to_string(tier), JsonHelper::ToJSON(activeBuff));
}

void Buffs::LoadCareerData() {
    for (std::size_t i = 0; i < availableBuffs.size(); ++i)
        if (!Load(OfferTag(tier, i), availableBuffs[i])) {
            availableBuffs[i] = {};
            GenerateRandomBuff(availableBuffs[i]);
        }
    Load("ActiveBuff" + std::to_string(tier), activeBuff);
    if (!TeamCalled(GridOf(*this), availableBuffs[0].team)) // the league's teams have changed
        GenerateFreshBuffs();
}
