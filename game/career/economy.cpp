#include "game/career/economy.h"
#include "engine/base/number.h"
#include "engine/scene/world.h"
#include "game/core/tools/collections.h"
#include "game/events/upgrade_tree.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/twk.h"

void Economy::Range::Describe(Type<Range>& type) {
    type.field("low", &Range::low).field("high", &Range::high);
}

void Economy::HappinessPurchaseCosts::Describe(Type<HappinessPurchaseCosts>& type) {
    type.field("values", &HappinessPurchaseCosts::values);
}

void Economy::Describe(Type<Economy>& type) {
    type.field("staffLevelCost", &Economy::staffLevelCost).field("promotionBonus", &Economy::promotionBonus);
    type.field("engineerDemands", &Economy::engineerDemands);
    type.field("commercialDemands", &Economy::commercialDemands);
    type.field("pitCrewDemands", &Economy::pitCrewDemands);
    type.field("tierUpgradeCostMultipliers", &Economy::tierUpgradeCostMultipliers);
    type.field("upgradeCosts", &Economy::upgradeCosts).field("repairCosts", &Economy::repairCosts);
    type.field("minionHireCost", &Economy::minionHireCost).field("shadyOffer", &Economy::shadyOffer);
    type.field("shadyCost", &Economy::shadyCost).field("goalRewards", &Economy::goalRewards);
    type.field("buxValueScales", &Economy::buxValueScales).field("perkSlotCost", &Economy::perkSlotCost);
    type.field("charitableDonations", &Economy::charitableDonations);
    type.field("staffRequestCosts", &Economy::staffRequestCosts).field("buxAwards", &Economy::buxAwards);
    type.field("buxCosts", &Economy::buxCosts).field("medicalBills", &Economy::medicalBills);
    type.field("happinessPurchaseCosts", &Economy::happinessPurchaseCosts);
}

void Economy::OnDisabled() {
    if (inst.Get() == this)
        inst = {};
}

int Economy::RoundDown(float value, int step, int least) {
    const auto size = static_cast<float>(step);
    const int steps = Truncated(std::abs(value) / size);
    const int amount = std::max(least, Truncated(static_cast<double>(steps) * step));
    return value < 0 ? -amount : amount;
}

// ---- look it up, and round it ----

namespace {
const Economy& Tables() {
    return *Economy::inst;
}

template <class T> const T& At(const List<T>& table, int index) {
    return table[static_cast<std::size_t>(index)]; // throws for what no table knows
}

int Demand(const List<int>& table, int league, float expense) {
    return Economy::RoundDown(static_cast<float>(At(table, league)) * expense, 50, 100);
}

float Drawn(const Economy::Range& range) {
    return static_cast<float>(Tables().Owner().InWorld().random.Whole(range.low, range.high + 1));
}

int RandomSum(const List<Economy::Range>& table, int league) {
    const int step = 150 - league / 2 * 50;
    return Economy::RoundDown(Drawn(At(table, league)), step, step);
}
} // namespace

int Economy::MedicPurchaseCost(int league, int injuries) {
    return RoundDown(static_cast<float>(injuries) * static_cast<float>(At(Tables().medicalBills, league)), 20,
                     20);
}

int Economy::HappinessPurchaseCost(int league, int count, float modifier) {
    const List<int>& prices = At(Tables().happinessPurchaseCosts, league).values;
    return RoundDown(static_cast<float>(MyExtensions::GetClamped(prices, count)) * modifier, 20, 20);
}

int Economy::StaffRequestCost(int league, float modifier) {
    return RoundDown(Drawn(At(Tables().staffRequestCosts, league)) * modifier, 20, 20);
}

int Economy::RandomAward(int league) {
    return RandomSum(Tables().buxAwards, league);
}

int Economy::RandomCost(int league) {
    return RandomSum(Tables().buxCosts, league);
}

int Economy::CharitableDonation(int league) {
    return At(Tables().charitableDonations, league);
}

int Economy::StaffLevelCost(int currentLevel) {
    const List<int>& prices = Tables().staffLevelCost;
    const auto next = static_cast<std::size_t>(currentLevel + 1);
    return next < prices.size() ? prices[next] : 0;
}

int Economy::GoalReward(int league, float difficulty) {
    return RoundDown(static_cast<float>(At(Tables().goalRewards, league).high) * difficulty, 20, 20);
}

float Economy::TierUpgradeCostMultiplier(int league) {
    return At(Tables().tierUpgradeCostMultipliers, league);
}

int Economy::PerkSlotCost(int slot) {
    return At(Tables().perkSlotCost, slot);
}

int Economy::ShadyOffer(int league) {
    return At(Tables().shadyOffer, league);
}

int Economy::ShadyCost(int league) {
    return At(Tables().shadyCost, league);
}

int Economy::PromotionBonus(int league, float generosity) {
    return Demand(Tables().promotionBonus, league, generosity);
}

int Economy::EngineerDemand(int league, float expense) {
    return Demand(Tables().engineerDemands, league, expense);
}

int Economy::CommercialDemand(int league, float expense) {
    return Demand(Tables().commercialDemands, league, expense);
}

int Economy::PitCrewDemand(int league, float expense) {
    return Demand(Tables().pitCrewDemands, league, expense);
}

int Economy::UpgradeBux(float modifier, int level) {
    const int league = TWK::LeagueNumber;
    if (UpgradeTree::inst && level == UpgradeTree::inst->UpperLimit(league))
        return std::numeric_limits<int>::max();
    const float price = static_cast<float>(MyExtensions::GetClamped(Tables().upgradeCosts, level)) * modifier;
    return RoundDown(price, 30 - 5 * league, 25);
}

int Economy::RenewalBux(int level, float reliability, float worst) {
    if (reliability >= 100)
        return 0;
    const float worn = worst == 100 ? 0 : std::clamp((100 - reliability) / (100 - worst), 0.0f, 1.0f);
    return RoundDown((0.5f + 0.5f * worn) * MyExtensions::GetClamped(Tables().repairCosts, level), 10, 10);
}

int Economy::RepairBux(float scalar, int level, float wear, float reliability) {
    if (wear == 0)
        return 0;
    const float share = reliability > 0 ? std::clamp(wear / reliability, 0.0f, 1.0f) : 1;
    return RoundDown(share * MyExtensions::GetClamped(Tables().repairCosts, level) * scalar, 20, 20);
}

int Economy::ExtraMinionsCost(int more) {
    int sum = 0;
    for (int i = 1; i <= more; ++i)
        sum += MyExtensions::GetClamped(Tables().minionHireCost, TWK::MinionsTotal + i);
    return sum;
}

int Economy::ScaleBuxValue(float value, int level) {
    return RoundDown(At(Tables().buxValueScales, level) * value, 20, 20);
}
