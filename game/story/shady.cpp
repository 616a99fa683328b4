#include "game/story/shady.h"
#include "engine/base/log.h"
#include "game/car/failures.h"
#include "game/career/cast_list.h"
#include "game/career/economy.h"
#include "game/career/perk_registry.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/text/loc.h"
#include "game/input/triggers.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/story/facts.h"
#include "game/story/interview.h"
#include "game/story/pit_wall_news.h"
#include "game/story/talk.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"

using MyExtensions::Loc;
using MyExtensions::WithParams;
using Perks::PerkRegistry;

void ShadyCharacterDroplet::Describe(Type<ShadyCharacterDroplet>& type) {
    type.base<CooldownDroplet>().field("callScreen", &ShadyCharacterDroplet::callScreen);
}
void CheckNobbleDroplet::Describe(Type<CheckNobbleDroplet>& type) {
    type.base<CooldownDroplet>().field("failChance", &CheckNobbleDroplet::failChance);
}
void ShadyResultDroplet::Describe(Type<ShadyResultDroplet>& type) {
    type.base<CooldownDroplet>().field("callScreen", &ShadyResultDroplet::callScreen);
}
void MatchFixingDroplet::Describe(Type<MatchFixingDroplet>& type) {
    type.base<CooldownDroplet>().field("percentage", &MatchFixingDroplet::percentage);
    type.field("falloutChance", &MatchFixingDroplet::falloutChance);
}

// ---- the offer ----

namespace {
std::string DriverOf(int place) {
    return Story::Team(place).driver->FullName();
}
} // namespace

// Not before a season's last race: nobody would be left to pay.
bool ShadyCharacterDroplet::OfferPodium() {
    if (CONT::Tier->SeasonProgressWrap() >= CONT::Tier->seasonLength - 1)
        return false;
    TWK::ShadyTarget = Chance().Whole(0, 2);
    body = WithParams("[PRERACE_SHADY_FIXPODIUM]", DriverOf(TWK::ShadyTarget),
                      2 * Economy::ShadyOffer(TWK::LeagueNumber));
    opt1 = "[PRERACE_SHADY_MATCHFIX_AGREE]";
    choiceHandler = &ShadyCharacterDroplet::HandleFixPodium;
    return true;
}

bool ShadyCharacterDroplet::OfferNobble() {
    const int cost = Economy::ShadyCost(TWK::LeagueNumber);
    if (TWK::Bux < cost)
        return false;
    TWK::ShadyTarget = 0;
    body = WithParams("[PRERACE_SHADY_NOBBLE]", DriverOf(0));
    opt1 = WithParams("[PRERACE_SHADY_PAY]", cost);
    choiceHandler = &ShadyCharacterDroplet::HandleNobble;
    return true;
}

bool ShadyCharacterDroplet::CooledDown() {
    if (debugForce == ForceMode::None) {
        if (!CooldownDroplet::CooledDown() || !Story::GrandPrix())
            return false;
        Story::Reseed(Owner().InWorld());
        if (PerkRegistry::shadyConnections < static_cast<float>(Percent()))
            return false;
    }
    opt2 = "[PRERACE_SHADY_DECLINE]";
    choiceHandler = nullptr;
    happiness = 0;
    for (int tries = 0; tries < 5; ++tries)
        if (Chance().Whole(0, 2) == 0 ? OfferPodium() : OfferNobble())
            return true;
    return false;
}

Routine ShadyCharacterDroplet::Execute() {
    if (!choiceHandler) // forced, and no offer suits
        co_return;
    TriggerCooldown();
    co_await DoCall();
    TWK::ShadyOutcome.clear();
    TWK::PhoneCallFallout.clear();
    Decide(Answer() == 1);
}

Routine ShadyCharacterDroplet::DoCall() {
    const Ref<ShadyCharacter> shady = CastList::inst->shady;
    shady->happiness = static_cast<float>(happiness);
    Log(Level::Information, "Showing Interview Fallout Screen");
    Talk call{callScreen, shady.Get(), Loc(body), Loc(opt1), opt2.empty() ? "" : Loc(opt2), false};
    co_await Ring(std::move(call));
    const NoInput hold;
    co_await LeaveScreen(Ending::Fades);
}

void ShadyCharacterDroplet::Settle(bool accepted, const char* outcome) {
    if (accepted)
        TWK::ShadyOutcome = outcome;
    else
        TWK::PhoneCallFallout = "[NEWS_SHADY_DECLINE_FALLOUT]";
    Hullabaloo::AutoPlay(accepted ? "PhoneHangUpGood" : "PhoneHangUpBad");
}

void ShadyCharacterDroplet::HandleFixPodium(bool accepted) {
    Settle(accepted, "FIXPODIUM");
}

void ShadyCharacterDroplet::HandleNobble(bool accepted) {
    Settle(accepted, "NOBBLE");
    if (accepted)
        TWK::Bux -= Economy::ShadyCost(TWK::LeagueNumber);
}

void ShadyCharacterDroplet::HandleMatchFix(bool accepted) {
    Settle(accepted, "MATCHFIX");
}

// ---- what came of it ----

bool CheckNobbleDroplet::CooledDown() {
    MechanicalFailure::forceTeamFailure = {};
    if (TWK::ShadyOutcome != "NOBBLE")
        return false;
    if (PerkRegistry::shadyShield * static_cast<float>(failChance) > static_cast<float>(Percent())) {
        TWK::ShadyOutcome.clear();
        return true;
    }
    MechanicalFailure::forceTeamFailure = Story::Team(0);
    return false;
}

Routine CheckNobbleDroplet::Execute() {
    TWK::ShadyOutcome.clear();
    TWK::NewsExpression = "Surprised";
    Context::Box("NobbleDriver", Story::Team(0).driver.Get());
    Context::Box("NobbleTeam", Story::Team(0).driver.Get());
    return PitWallNews::inst->ShowFallout("[SHADY_NOBBLE_FAIL]", 0, true);
}

bool ShadyResultDroplet::CooledDown() {
    return TWK::ShadyOutcome.ends_with("_SUCCESS") || TWK::ShadyOutcome.ends_with("_FAILURE");
}

Routine ShadyResultDroplet::Execute() {
    const bool success = TWK::ShadyOutcome.ends_with("_SUCCESS");
    const int share = TWK::ShadyOutcome.starts_with("FIXPODIUM") ? 2 : 1;
    reward = success ? share * Economy::ShadyOffer(TWK::LeagueNumber) : 0;
    body = success ? "[SHADY_MATCHFIX_SUCCESS]" : "[SHADY_MATCHFIX_FAILURE]";
    Log(Level::Information, "Showing Interview Fallout Screen");
    Talk call{callScreen, CastList::inst->shady.Get(),
              body,       Loc(success ? "[SHADY_MATCHFIX_THANKS]" : "[SHADY_MATCHFIX_SORRY]"),
              {},         false};
    co_await Ring(std::move(call));
    TWK::ShadyOutcome.clear();
    TWK::Bux += reward;
    TWK::TotalBuxEarned += reward;
    co_await HangUp(success, Ending::Quick);
}

bool MatchFixingDroplet::CooledDown() {
    return TWK::ShadyOutcome == "FIXPODIUM_SUCCESS" &&
           Chance().Between(0, 100) <= percentage * PerkRegistry::shadyShield;
}

// Whatever he says.
Routine MatchFixingDroplet::Execute() {
    const std::string key = "[INTERVIEW_POST_RACE_MATCH_FIXING";
    Question question{"[TITLE_POST_RACE_MATCH_FIXING]", key + "]", key + "_RESPONSE_1]",
                      key + "_RESPONSE_2]"};
    co_await Interview::inst->DoInterview(std::move(question));
    TWK::InterviewFallout = "CAUGHT_MATCHFIXING";
    TWK::RequestFalloutPerk.clear();
}
