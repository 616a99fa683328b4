#include "game/story/types.h"
#include "engine/base/text.h"
#include "engine/scene/texts.h"
#include "game/story/advice.h"
#include "game/story/challenge.h"
#include "game/story/fallout.h"
#include "game/story/hiring.h"
#include "game/story/news.h"
#include "game/story/phone_call.h"
#include "game/story/pit_wall_news.h"
#include "game/story/pranks.h"
#include "game/story/prompts.h"
#include "game/story/questions.h"
#include "game/story/script_commands.h"
#include "game/story/season_news.h"
#include "game/story/shady.h"
#include "game/story/sponsor_offer.h"
#include "game/story/staff_moods.h"
#include "game/story/staff_requests.h"
#include "game/story/string_script.h"
#include "game/story/tag_database.h"

namespace {
std::string CheckDroplet(Droplet& droplet) {
    for (const DropletCooldown& cooldown : droplet.cooldowns)
        if (cooldown.value.x > cooldown.value.y)
            return "a cooldown is shorter than it is long";
    if (droplet.activeCooldown == Droplet::NotStarted && droplet.cooldowns.empty())
        return "there is no cooldown to start with";
    const Name name = droplet.Owner().GetName();
    const Ref<Object> tree = droplet.Owner().Parent();
    const auto same = [name](const auto& other) { return other->GetName() == name; };
    return tree && std::ranges::count_if(tree->Children(), same) > 1
               ? "two droplets are saved as " + Quoted(name.Text())
               : "";
}

std::string CheckScript(const StringScript& script) {
    const auto text = script.Owner().InWorld().Use<Texts>().Read("StringScripts/" + script.resource);
    if (!text)
        return "there is no script " + Quoted(script.resource);
    std::string wrong;
    StringScript::Read(*text, [&wrong](std::string_view command) {
        wrong = "its script has the unknown command " + Quoted(command);
    });
    return wrong;
}
} // namespace

void AddStoryTypes(Types& types) {
    types.add<Droplet, CooldownDroplet, MultiDroplet, CareerSaveDroplet, SkipInterviewDroplet,
              ActivePassiveBranchDroplet>();
    types.add<PreRaceWaterfall, RaceEventsWaterfall, PitWallNewsDroplet, Interview, PitWallNews>();
    types.add<StringScript, PhoneCall, TLADatabase, ControversyTracker>();
    // calls between races
    types.add<InterviewFalloutDroplet, StaffRequestDroplet, RepairRequestDroplet, NewStaffDroplet>();
    types.add<StaffLeavingDroplet, StaffAccidentDroplet, DilemmaDroplet, CheckRivalryDroplet>();
    types.add<ShadyCharacterDroplet, ShadyResultDroplet, PrankFalloutDroplet, OnboardingDroplet>();
    types.add<FirstTimeHintCallDroplet, CheckUpgradeLagDroplet, SeasonOutcomeDroplet, UpgradePromptDroplet,
              InterestedSponsorDroplet, SponsorOfferDroplet>();
    // news on the pit wall
    types.add<TipDroplet, FirstTimeTipDroplet, RivalNewsDroplet, CheckFullTrackDroplet, FalloutDroplet>();
    types.add<AngryExStaffDroplet, CheckNobbleDroplet, RivalPrankDroplet, SeasonProgressDroplet,
              ChampMonitorDroplet>();
    // after a race
    types.add<AngryRivalDroplet, CharityDroplet, GoodResultDroplet, PoorResultDroplet, RaceDamageDroplet>();
    types.add<PickRivalDroplet, RivalPenaltyDroplet, RivalPerformanceDroplet, RivalStatementDroplet>();
    types.add<RivalTechDiffDroplet, TussleDroplet, RandomInterviewDroplet, MatchFixingDroplet,
              GainLoseLeadDroplet>();
    types.add<BuxNewsDroplet, RacingNewsDroplet, StaffNewsDroplet, RaceEventNewsDroplet,
              PressReactionDroplet>();
    types.add<OtherTierNewsDroplet, SponsorReactionNewsDroplet, FreakWeatherDroplet>();

    types.check<Droplet>(CheckDroplet);
    types.check<MultiDroplet>([](const MultiDroplet& one) {
        return one.passStreams.empty() ? "there is nothing to choose from" : "";
    });
    types.check<StringScript>(CheckScript);
}
