#include "game/story/pit_wall_news.h"
#include "engine/base/log.h"
#include "game/career/cast_list.h"
#include "game/core/data/tweaks.h"
#include "game/core/flow/ready.h"
#include "game/core/text/loc.h"
#include "game/core/text/scene_texts.h"
#include "game/events/world_event.h"
#include "game/race/presses.h"
#include "game/race/race_type_base.h"
#include "game/story/facts.h"
#include "game/story/local_remarks.h"
#include "game/story/news.h"
#include "game/story/string_script.h"
#include "game/tweaks/career.h"
#include "game/tweaks/developers.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/hints.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"
#include "game/ui/screens/controls.h"

using MyExtensions::Loc;

void PitWallNews::Describe(Type<PitWallNews>& type) {
    type.field("newsText", &PitWallNews::newsText).field("newsHintTitle", &PitWallNews::newsHintTitle);
    type.field("entranceAnim", &PitWallNews::entranceAnim);
    type.field("pitWallNewsWaterfall", &PitWallNews::pitWallNewsWaterfall);
    type.field("pitWallNewsCam", &PitWallNews::pitWallNewsCam);
    type.operation("DismissNews", &PitWallNews::DismissNews);
}

void PitWallNews::OnCreated() {
    inst = this;
    NewsReader::Enter();
    Context::Box("Caller", CastList::inst ? CastList::inst->commentator.Get() : nullptr);
    RaceType_Base::pitWallNews = [] { return inst->Run(); };
    ReadySteady::Go("R_PitWallNewsReady");
}

void PitWallNews::OnDestroyed() {
    if (!inst || inst.Get() == this)
        RaceType_Base::pitWallNews = nullptr;
}

// Also a run that fails is remembered, so that the same story does not fail again and again.
Routine PitWallNews::Run() {
    const std::string race = Story::RaceType();
    if (race.empty() || race == "Tutorial" || !TWK::PlayerTeamData) // a drive without a career
        co_return;
    const bool friends = race == "Multiplayer";
    Routine news = friends ? MPIntro() : pitWallNewsWaterfall->Check();
    const Outcome end = co_await Guarded(std::move(news));
    if (end)
        co_return;
    pitWallNewsWaterfall->SaveCareer();
    std::rethrow_exception(end.error);
}

// ---- one piece ----

void PitWallNews::Begin(const char* source) {
    TWK::CameraState = "PitWallNews";
    UISettings::uiWantsMouse = true;
    if (source)
        TWK::NewsSource = source;
}

void PitWallNews::Say(const std::string& text) {
    MyExtensions::SetLocalisedText(*newsText, text);
}

float PitWallNews::SortByBestLap(List<TLARecord::TrackRecord>& rows, std::string_view track) {
    TLARecord::TrackRecord::SetRelevant(track);
    std::ranges::stable_sort(rows, {}, &TLARecord::TrackRecord::RelevantLapTime);
    return rows.at(0).RelevantLapTime();
}

void PitWallNews::SetTitle(std::string_view key) {
    if (!newsHintTitle)
        return;
    MyExtensions::SetLocalisedText(*newsHintTitle, Loc(key));
    newsHintTitle->Owner().Switch(true);
}

Routine PitWallNews::WaitForNewsDismissed() {
    while (!newsDismissed) {
        co_await NextFrame();
        newsDismissed = newsDismissed || PressedToGoOn(Owner().InWorld());
    }
    Log(Level::Information, "Dismissing news...");
    UISettings::uiWantsMouse = true;
}

namespace {
// Who has the track for himself needs no advice about other cars.
bool TipFits(int tip) {
    static constexpr int AboutOthers[] = {2, 4, 11};
    const Ref<WorldEvent> event = WorldEvent::Current();
    const bool alone =
        event && (event->raceType == "TimeTrial" || event->raceType == "HotLap" || event->IsPractice());
    return !alone || std::ranges::find(AboutOthers, tip) == std::end(AboutOthers);
}
} // namespace

Routine PitWallNews::ShowTip() {
    const auto key = [] { return "[NEWS_GAMETIPS_" + std::to_string(TWK::NextTip) + "]"; };
    Begin();
    Context::Box("NewsOpp1", nullptr);
    TWK::NewsExpression = "Happy";
    while (!TipFits(TWK::NextTip))
        ++TWK::NextTip;
    if (!Locale::Exists(key()))
        TWK::NextTip = 1;
    Say(Loc(key()));
    SetTitle("[NEWS_GAMETIPS_TITLE]");
    co_await WaitForNewsDismissed();
    ++TWK::NextTip;
}

namespace {
std::string FirstTimeTweak() {
    return "FirstTimeHint" + WorldEvent::Current()->RaceTypeShort();
}
} // namespace

Routine PitWallNews::ShowFirstTimeTip() {
    Begin();
    TWK::NewsExpression = "Happy";
    Context::Box("NewsOpp1", nullptr);
    const std::string key = "[CONHINT_FIRST_" + WorldEvent::Current()->RaceTypeShort();
    Log(Level::Information, "Showing first time hint [" + FirstTimeTweak() + "]");
    Say(Loc(key + "_BODY]"));
    SetTitle(key + "_TITLE]");
    Tweaks::SetInt(FirstTimeTweak(), 0);
    co_await WaitForNewsDismissed();
    if (newsHintTitle)
        newsHintTitle->Owner().Switch(false);
}

Routine PitWallNews::ShowFallout(std::string key, int variant, bool breaking) {
    Begin("Commentator");
    if (breaking && entranceAnim) {
        co_await Until([this] { return entranceAnim->Running(); });
        entranceAnim->Play("Dialog_Breaking_Entrance");
    }
    Say(Locale::GetAlt(key, variant));
    co_await WaitForNewsDismissed();
}

Routine PitWallNews::ShowNews(std::string key) {
    Begin("Commentator");
    Say(Loc(key));
    co_await WaitForNewsDismissed();
}

Routine PitWallNews::MPIntro() {
    Begin("Commentator");
    Context::Box("Caller", CastList::inst->commentator.Get());
    Context::Box("NewsOpp1", nullptr);
    Say(PickAppropriateMPCommentary(Owner().InWorld().random));
    co_await WaitForNewsDismissed();
}

// ---- rumours about rivals ----

namespace {
struct Stat {
    const char* name;
    float DrivingProfile::*boost;
};
constexpr Stat Stats[] = {{"ACCELERATION", &DrivingProfile::acceleration},
                          {"CORNERING", &DrivingProfile::cornering},
                          {"BRAKING", &DrivingProfile::braking},
                          {"TOPSPEED", &DrivingProfile::topSpeed}};

// Who of the staff has talked about the player's car, the last of several.
Ref<StaffCharacter> Blabbermouth() {
    Ref<StaffCharacter> talked;
    for (const CharType type : {CharType::Engineer, CharType::Commercial, CharType::PitCrew})
        if (const Ref<StaffCharacter> member = CastList::inst->GetHiredStaff(type); member->LooseLipped())
            talked = member;
    return talked;
}

std::string BoostText(const std::string& stat, const Ref<StaffCharacter>& talked, Random& chance) {
    const std::string key = "[NEWS_INCREASED_" + stat, opinion = key + "_OPINION]";
    if (talked) {
        Context::Box("Blabbermouth", talked.Get());
        return Loc(key + "]") + " " + Loc("[LOOSE_LIPPED]");
    }
    return Loc(chance.Whole(0, 2) == 0 && Locale::Exists(opinion) ? opinion : key + "]");
}
} // namespace

Routine PitWallNews::ShowTeamBoostOrProblem() {
    constexpr float UsuallyBad = 0.8f;
    Random& chance = Owner().InWorld().random;
    Begin("Commentator");
    Context::Box("Caller", CastList::inst->commentator.Get());
    TeamData& team = Story::Team(chance.Whole(0, Story::Rivals));
    const float luck = chance.Between(0, 1);
    const Ref<StaffCharacter> talked = Blabbermouth();
    const bool faster = talked || luck > UsuallyBad;
    const float change = chance.Between(0.1f, 0.2f);
    const Stat& stat = Stats[chance.Whole(0, 4)];
    team.traits.tempBoosts.*stat.boost += faster ? change : -change;
    Context::Box("NewsOpp1", &team);
    TWK::NewsExpression = faster ? "Happy" : CastList::RandomExpressionString(CastList::RandomCommentary);
    Say(faster ? BoostText(stat.name, talked, chance)
               : Loc("[NEWS_PROBLEM_INTRO]") + " " + Loc("[NEWS_PROBLEM_" + std::string(stat.name) + "]"));
    co_await WaitForNewsDismissed();
}

// ---- which one ----

bool FirstTimeTipDroplet::CooledDown() {
    if (!WorldEvent::Current())
        return false;
    const bool first = Tweaks::AsInt(FirstTimeTweak()) == 1;
    Log(Level::Information,
        "Checking first time hint [" + FirstTimeTweak() + "] " + (first ? "True" : "False"));
    return first;
}

bool RivalNewsDroplet::CooledDown() {
    return TWK::ProduceProgressionTimes != 1 && Story::GrandPrix() && CooldownDroplet::CooledDown();
}

bool CheckFullTrackDroplet::CooledDown() {
    return TWK::HasRacedFullTrack != 1 && TWK::ActiveTrack.find("Alt") == std::string::npos;
}

Routine CheckFullTrackDroplet::Execute() {
    TWK::NewsExpression = "Happy";
    TWK::HasRacedFullTrack = 1;
    return PitWallNews::inst->ShowFallout("[NEWS_NEW_CONFIGURATION_BODY]", 0, true);
}

bool FalloutDroplet::CooledDown() {
    falloutEvent = std::exchange(TWK::PhoneCallFallout, "");
    if (falloutEvent.empty())
        return false;
    if (const Provider who = BaseContext::Registered(TWK::PhoneFalloutCaller))
        Context::Box("FalloutChar", who);
    alt = StringScript::Prep(falloutEvent, -1);
    return alt >= 0;
}

Routine FalloutDroplet::Execute() {
    TWK::NewsExpression = CastList::RandomExpressionString(CastList::RandomCommentary);
    StringScript::Execute(falloutEvent, alt);
    return PitWallNews::inst->ShowFallout(falloutEvent, alt, false);
}
