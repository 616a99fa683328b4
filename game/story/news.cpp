#include "game/story/news.h"
#include "engine/base/number.h"
#include "engine/scene/search.h"
#include "game/career/cast_list.h"
#include "game/career/economy.h"
#include "game/core/data/cont.h"
#include "game/core/text/loc.h"
#include "game/core/text/ordinals.h"
#include "game/core/tools/chance.h"
#include "game/events/buffs.h"
#include "game/events/goal_selection.h"
#include "game/events/track_data.h"
#include "game/story/facts.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"

using MyExtensions::WithParams;

void BuxNewsDroplet::Describe(Type<BuxNewsDroplet>& type) {
    type.base<CooldownDroplet>().field("percentage", &BuxNewsDroplet::percentage);
    type.field("chanceOfAward", &BuxNewsDroplet::chanceOfAward);
}
void RacingNewsDroplet::Describe(Type<RacingNewsDroplet>& type) {
    type.base<CooldownDroplet>().field("percentage", &RacingNewsDroplet::percentage);
}
void StaffNewsDroplet::Describe(Type<StaffNewsDroplet>& type) {
    type.base<CooldownDroplet>().field("percentage", &StaffNewsDroplet::percentage);
}

namespace {
void Headline(std::string title, std::string body) {
    TWK::HeadlineNewsTitle = std::move(title);
    TWK::HeadlineNewsBody = std::move(body);
}

void Panel(const char* title, const char* expression, std::string text) {
    TWK::NewsTitleString = title;
    TWK::NewsExpression = expression;
    TWK::NewsString = std::move(text);
}

std::string WithLastPlace(const char* key) {
    return WithParams(key, MyExtensions::WithOrdinalM(TWK::LastPlayerResult),
                      MyExtensions::WithOrdinalF(TWK::LastPlayerResult));
}

// Two different ones of the nine rivals.
std::pair<int, int> TwoRivals(Random& chance) {
    const int one = chance.Whole(0, Story::Rivals);
    return {one, (one + chance.Whole(1, Story::Rivals)) % Story::Rivals};
}

// Each comes once before one comes again. No two careers need begin with the same.
std::string OtherTierStory(Random& chance) {
    constexpr int Stories = 9;
    if (TWK::OtherTierNewsIndex == 0)
        TWK::OtherTierNewsIndex = Stories * chance.Whole(1, 20);
    const int story = ShuffledRange(TWK::OtherTierNewsIndex, Stories);
    ++TWK::OtherTierNewsIndex;
    return WithParams("[OTHER_TIER_NEWS]", "[OTHER_TIER_NEWS_" + std::to_string(story) + "]");
}
} // namespace

Value NewsReader::Contextualise(std::string_view key) {
    if (key == "Expression" && !TWK::NewsExpression.empty())
        return std::string(TWK::NewsExpression);
    return CastList::inst->commentator->Contextualise(key);
}

// ---- headlines ----

bool BuxNewsDroplet::CooledDown() {
    return CooldownDroplet::CooledDown() && Percent() <= percentage;
}

Routine BuxNewsDroplet::Execute() {
    constexpr int Poor = 100; // who has no more than that is spared
    TriggerCooldown();
    TWK::NewsExpression = CastList::RandomExpressionString(CastList::RandomCommentary);
    if (chanceOfAward < Percent() && TWK::Bux > Poor) {
        const int cost = std::min<int>(Economy::RandomCost(TWK::LeagueNumber), TWK::Bux);
        TWK::Bux -= cost;
        Headline("[RANDOM_COST_TITLE]", WithParams("[RANDOM_COST]", cost));
    } else {
        const int award = Economy::RandomAward(TWK::LeagueNumber);
        TWK::Bux += award;
        TWK::TotalBuxEarned += award;
        Headline("[RANDOM_BOOST_TITLE]", WithParams("[RANDOM_BOOST]", award));
    }
    co_return;
}

bool RacingNewsDroplet::CooledDown() {
    return CooldownDroplet::CooledDown() &&
           (Chance().Between(0, 100) <= percentage || TWK::BuffLeaseOutcome > 0);
}

Routine RacingNewsDroplet::Execute() {
    constexpr int Stories = 15;
    constexpr float Friend = 1.5f;
    TriggerCooldown();
    const Ref<RacingDriver> lender = TWK::BuffLeaseOutcome > 0 ? Buffs::LatestLender() : nullptr;
    TWK::BuffLeaseOutcome = std::min(TWK::BuffLeaseOutcome, 0);
    if (lender) {
        Context::Box("InterviewOpp", lender.Get());
        lender->happiness > Friend
            ? Headline("[LICENSED_BUFF_FROM_FRIENDLY_TITLE]", "[LICENSED_BUFF_FROM_FRIENDLY]")
            : Headline("[LICENSED_BUFF_FROM_NEUTRAL_TITLE]", "[LICENSED_BUFF_FROM_NEUTRAL]");
        co_return;
    }
    const auto [one, other] = TwoRivals(Chance());
    Context::Box("InterviewOpp", Story::Team(one).driver.Get());
    Context::Box("InterviewOpp1", Story::Team(one).driver.Get());
    Context::Box("InterviewOpp2", Story::Team(other).driver.Get());
    const int story = ShuffledRange(TWK::OtherNewsIndex, Stories);
    Headline("[NEWS_OTHERNEWS_TITLE]", "[NEWS_OTHERNEWS_BODY_" + std::to_string(story) + "]");
    ++TWK::OtherNewsIndex;
}

bool StaffNewsDroplet::CooledDown() {
    return CooldownDroplet::CooledDown() && Chance().Between(0, 100) <= percentage &&
           CastList::inst->FunctionalStaff() > 1;
}

Routine StaffNewsDroplet::Execute() {
    struct Mood {
        float first, second;
        const char *title, *body;
    };
    constexpr Mood Apart{1, -1, "[ONE_STAFF_HAPPY_ONE_UNHAPPY_TITLE]", "[ONE_STAFF_HAPPY_ONE_UNHAPPY]"};
    constexpr Mood moods[] = {{-0.5f, -0.5f, "[TWO_STAFF_UNHAPPY_TITLE]", "[TWO_STAFF_UNHAPPY]"},
                              Apart,
                              Apart,
                              {0.5f, 0.5f, "[TWO_STAFF_HAPPY_TITLE]", "[TWO_STAFF_HAPPY]"}};
    TriggerCooldown();
    List<Ref<StaffCharacter>> staff;
    for (const CharType type : {CharType::Engineer, CharType::Commercial, CharType::PitCrew})
        if (const Ref<StaffCharacter> member = CastList::inst->GetHiredStaff(type); member->Functional())
            staff.push_back(member);
    Shuffle(staff, Owner().InWorld().FrameSeed(), 10);
    Context::Box("Staff1", staff[0].Get());
    Context::Box("Staff2", staff[1].Get());
    const Mood& mood = moods[Chance().Whole(0, 4)];
    staff[0]->ContextSet("RelModSpread", mood.first);
    staff[1]->ContextSet("RelModSpread", mood.second);
    Headline(mood.title, mood.body);
    co_return;
}

bool RaceEventNewsDroplet::CooledDown() {
    if (!CooldownDroplet::CooledDown() || TWK::RaceEventNewsTitle.empty())
        return false;
    const std::optional<int> chance = ParseInt(Locale::Metadata(TWK::RaceEventNewsTitle));
    return !chance || Percent() <= *chance;
}

Routine RaceEventNewsDroplet::Execute() {
    Headline(TWK::RaceEventNewsTitle, TWK::RaceEventNewsBody);
    co_return;
}

// ---- the panel ----

bool OtherTierNewsDroplet::CooledDown() {
    if (!CooldownDroplet::CooledDown())
        return false;
    const auto [one, other] = TwoRivals(Chance());
    TWK::OtherLeague = "F" + std::to_string((TWK::LeagueNumber + Chance().Whole(0, 4)) % 5 + 1);
    const Ref<Object> league = FindBreadthFirst(Owner().InWorld(), "RaceData" + TWK::OtherLeague);
    const auto& teams = league->Get<RaceData>()->teamsInRace;
    Context::Box("Rival1", teams[static_cast<std::size_t>(one)]->driver.Get());
    Context::Box("Rival2", teams[static_cast<std::size_t>(other)]->driver.Get());
    Panel("[OTHER_TIER_NEWS_TITLE]", "Neutral", OtherTierStory(Chance()));
    return true;
}

bool SponsorReactionNewsDroplet::CooledDown() {
    if (!CooldownDroplet::CooledDown() || !CONT::Goals || CONT::Goals->goal1 == GoalSelection::Type::None ||
        TWK::LastPlayerResult <= 0) // who retired has no place
        return false;
    const Provider sponsor = ContextBox::Get("Sponsor" + std::to_string(Chance().Whole(1, 4))).unboxed;
    if (sponsor.Get() == ContextFree::Inst().get()) // there is none
        return false;
    Context::Box("RandomSponsor", sponsor);
    if (TWK::LastPlayerResult <= 3)
        Panel("[SPONSOR_PLEASED_TITLE]", "Happy", WithLastPlace("[SPONSOR_PLEASED_NEWS]"));
    else if (TWK::LastPlayerResult >= 7)
        Panel("[SPONSOR_DISPLEASED_TITLE]", "Neutral", WithLastPlace("[SPONSOR_DISPLEASED_NEWS]"));
    else
        return false;
    return true;
}

// The thirds of a race were to be dry, damp or wet: 0, 1, 2. What fell counts, too: a short race ends before the last.
bool FreakWeatherDroplet::CooledDown() {
    constexpr float Pours = 0.6f;
    if (!CooldownDroplet::CooledDown() || TWK::LastPlayerResult <= 0)
        return false;
    const float fell = TWK::MaxRainRate;
    int wet = 0;
    for (const int third : {TWK::EarlyWeather, TWK::MidWeather, TWK::LateWeather})
        wet += third == 1 ? 1 : third == 2 ? 3 : 0;
    const float forecast = TWK::RainChanceEarly + TWK::RainChanceMid + TWK::RainChanceLate;

    struct Surprise {
        bool happened;
        const char *title, *won, *placed;
    };
    const Surprise surprises[] = {
        {wet >= 5 && fell > 0 && CONT::ActiveTrackData && CONT::ActiveTrackData->rainChance <= 10,
         "[ATYPICAL_WEATHER_TITLE]", "[ATYPICAL_WET_WIN]", "[ATYPICAL_WET]"},
        {wet <= 2 && fell <= 0 && forecast > 150, "[FORECAST_WRONG_DRY_TITLE]", "[UNEXPECTED_DRY_WIN]",
         "[UNEXPECTED_DRY]"},
        {wet >= 6 && fell >= Pours && forecast < 50, "[FORECAST_WRONG_WET_TITLE]", "[UNEXPECTED_WET_WIN]",
         "[UNEXPECTED_WET]"}};
    for (const Surprise& surprise : surprises)
        if (surprise.happened) {
            Panel(surprise.title, "Surprised",
                  TWK::LastPlayerResult == 1 ? surprise.won : WithLastPlace(surprise.placed));
            return true;
        }
    return false;
}
