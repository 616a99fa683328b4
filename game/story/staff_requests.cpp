#include "game/story/staff_requests.h"
#include "engine/base/log.h"
#include "game/career/cast_list.h"
#include "game/career/economy.h"
#include "game/career/perk.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/text/loc.h"
#include "game/core/tools/chance.h"
#include "game/input/platform.h"
#include "game/story/facts.h"
#include "game/story/talk.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"

using MyExtensions::Loc;
using MyExtensions::WithParams;

void StaffRequestDroplet::Describe(Type<StaffRequestDroplet>& type) {
    type.base<CooldownDroplet>().field("requestScreen", &StaffRequestDroplet::requestScreen);
    type.field("falloutChance", &StaffRequestDroplet::falloutChance);
}

void RepairRequestDroplet::Describe(Type<RepairRequestDroplet>& type) {
    type.base<CooldownDroplet>().field("requestScreen", &RepairRequestDroplet::requestScreen);
}

namespace {
void LogMoney(const char* what, int amount) {
    Log(Level::Information,
        std::string(what) + std::to_string(amount) + " / BUX: " + std::to_string(TWK::Bux));
}

// Money now or a refusal.
Talk Demand(const Ref<Object>& screen, StaffCharacter& caller, std::string text, int amount) {
    return {screen, &caller, std::move(text), Loc(WithParams("[DEMAND_PAY]", amount)), Loc("[DEMAND_REFUSE]"),
            true,   amount};
}
} // namespace

// ---- for a perk ----

bool StaffRequestDroplet::CooledDown() {
    List<Ref<Perks::Perk>> askable;
    for (const Ref<Perks::Perk>& perk : CONT::Tier->activePerks)
        if (perk && perk->onCooldown == 0)
            askable.push_back(perk);
    if (askable.empty())
        return false;
    Story::Reseed(Owner().InWorld());
    chosenPerk = MyExtensions::AtRandom(Chance(), askable);
    const Ref<StaffCharacter> owner = CastList::inst->GetHiredStaff(chosenPerk->staffType);
    if (!owner || owner->id == 0)
        return false;
    caller = &Context::Box("Caller", owner.Get());
    requestAmount = Economy::StaffRequestCost(TWK::LeagueNumber, owner->personality.requestAmountMod);
    LogMoney("CHECKING REQUEST: ", requestAmount);
    return TWK::Bux >= requestAmount && Story::GrandPrix() && CooldownDroplet::CooledDown();
}

Routine StaffRequestDroplet::Execute() {
    const Ref<StaffCharacter> owner = CastList::inst->GetHiredStaff(chosenPerk->staffType);
    const StaffCharacter::Traits& traits = owner->personality;
    const Vec2 pause = cooldowns[0].value;
    const int drawn = Chance().Whole(Truncated(pause.x), Truncated(pause.y) + 1);
    TriggerCooldown(0, std::max(0, Truncated(static_cast<float>(drawn) / traits.requestChanceMod)));

    Log(Level::Information, "Showing Request Screen");
    LogMoney("DISPLAYING REQUEST: ", requestAmount);
    Talk call = Demand(requestScreen, *owner, chosenPerk->Request(), requestAmount);
    co_await Ring(std::move(call));
    const bool paid = Answer() == 1;
    if (paid) {
        TWK::Bux -= requestAmount;
        owner->ContextSet("RelModSpread", TWK::StaffRequestAcceptBoost * traits.requestPositiveMod);
    } else {
        owner->ContextSet("RelModSpread", TWK::StaffRequestRejectBoost * traits.requestNegativeMod);
        TWK::RequestFalloutPerk = Percent() < falloutChance ? chosenPerk->Owner().GetName().Text() : "";
    }
    co_await HangUp(paid, Ending::Fades);
}

// ---- before something breaks ----

void RepairRequestDroplet::RandomiseFailure() {
    constexpr const char* Parts[] = {"ENGINE", "GEARBOX", "SUSPENSION", "BRAKES", "BODYWORK"};
    TWK::ComponentFailChance = 10 * Chance().Whole(1, 5);
    TWK::ComponentToFail = Parts[Chance().Whole(0, static_cast<int>(std::size(Parts)))];
}

// Once a career.
bool RepairRequestDroplet::Sabotaged() {
    if (TWK::DoneSabotagePrank)
        return false;
    nemesis = CastList::GetRandomNemesisFromTier();
    if (!nemesis)
        return false;
    TWK::DoneSabotagePrank = 1;
    return true;
}

// A careless engineer lets more break, a careful one less.
bool RepairRequestDroplet::SomethingWillBreak() {
    EngineerCharacter& engineer = *CastList::inst->hiredEngineer;
    if (mechFailCode == 'N') {
        if (!engineer.Slapdash())
            return false;
        ++CONT::Tier->extraFailureCount;
        mechFailCode = 'Y';
    }
    return !engineer.Meticulous();
}

bool RepairRequestDroplet::CooledDown() {
    if (debugForce == ForceMode::Pass) {
        nemesis = Story::Team(6);
        RandomiseFailure();
        mechFailCode = 'R';
        return true;
    }
    if (!Story::GrandPrix() || !CooldownDroplet::CooledDown()) // once a round, whoever turns back before it
        return false;
    const std::string& season = CONT::Tier->mechFailSeq;
    const auto round = static_cast<std::size_t>(CONT::Tier->SeasonProgressWrap());
    mechFailCode = round < season.size() ? season[round] : 'N';
    if (mechFailCode == 'R' ? !Sabotaged() : !SomethingWillBreak())
        return false;
    RandomiseFailure();
    return CastList::inst->hiredEngineer->Functional();
}

// The surer the failure, the cheaper.
int RepairRequestDroplet::Price() {
    int amount = Economy::StaffRequestCost(TWK::LeagueNumber, 1);
    for (int twice = 0; twice < 2; ++twice)
        amount += amount * Chance().Whole(0, 100 - TWK::ComponentFailChance) / 100;
    return Economy::RoundDown(static_cast<float>(amount), 25, 25);
}

Routine RepairRequestDroplet::Execute() {
    const Ref<EngineerCharacter> engineer = CastList::inst->hiredEngineer;
    requestAmount = Price();
    std::string text = "[RELIABILITY_REQUEST_" + TWK::ComponentToFail + "]";
    if (mechFailCode == 'R') {
        text = WithParams("[RELIABILITY_REQUEST_NEMESIS]", Loc(nemesis->liveryDesc));
        TWK::ComponentFailChance = 80;
    }
    if (TWK::Bux < requestAmount) { // he can only hope
        RichPresence::SimpleRP("RepairNoMoney");
        TWK::ComponentFailChance = 10 * Chance().Whole(1, 4);
    }
    TriggerCooldown();

    Log(Level::Information, "Showing Repair Request Screen");
    Talk call = Demand(requestScreen, *engineer, WithParams(text, TWK::ComponentFailChance), requestAmount);
    co_await Ring(std::move(call));
    const bool paid = Answer() == 1;
    if (paid) {
        TWK::Bux -= requestAmount;
        TWK::ComponentToFail.clear();
        TWK::ComponentFailChance = 0;
    }
    engineer->ContextSet("RelModSpread", paid ? TWK::RepairAcceptBoost : TWK::RepairRejectBoost);
    co_await HangUp(paid, Ending::Fades);
}
