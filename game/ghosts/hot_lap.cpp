#include "game/ghosts/hot_lap.h"
#include "engine/animation/animator.h"
#include "engine/base/number.h"
#include "engine/canvas/text.h"
#include "engine/routine/waits.h"
#include "engine/scene/search.h"
#include "engine/store/folder.h"
#include "game/car/environment.h"
#include "game/car/rewind/rewind.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/career/race_data.h"
#include "game/core/flow/pump.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/core/tools/search.h"
#include "game/events/library.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/hud/event_complete.h"
#include "game/presentation/in_race_feedback.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/event_timer.h"
#include "game/race/position_tracker.h"
#include "game/race/presses.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/hints.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"
#include "game/tweaks/story.h"
#include "game/ui/screens/controls.h"

void RaceType_HotLap::Describe(Type<RaceType_HotLap>& type) {
    using Self = RaceType_HotLap;
    type.base<RaceType_AgainstClock>().field("ghosts", &Self::ghosts);
    type.field("slowSectorColour", &Self::slowSectorColour)
        .field("fastSectorColour", &Self::fastSectorColour);
    type.field("pbSectorColour", &Self::pbSectorColour);
    type.operation("Replay", &Self::Replay).operation("Restart", &Self::Restart);
}

void RaceType_HotLap::OnCreated() {
    inst = this;
    ghosts.resize(3);
    FindClock("HotLap", "HOTLAP TIMER");
    if (display) {
        const auto text = [this](const std::string& name) {
            return MyExtensions::GetComponentInChild<Text>(*display, name);
        };
        for (std::size_t i = 0; i < now.thirds.size(); ++i)
            thirdTexts[i] = text("TEXT_Sector" + std::to_string(i + 1) + "Time");
        goal = text("Text_Goal");
        ghostMessage = text("Text_Ghosts");
        times = display->Find("LeftHandContent");
    }
    RaceType_Base::OnCreated();
}

// ---- up to the line ----

Routine RaceType_HotLap::AutoRace() {
    co_await TrackIsReady();
    const auto race = WorldEvent::Current();
    event = race.As<WorldEvent_HotLap>();
    if (event)
        event->ObtainLeaderboardHandle();
    DefaultTWKSettings();
    Perks::PerkRegistry::ApplyHotLapPerks();
    MRC::Environment& environment = *MRC::Environment::inst;
    environment.offTrackPenaltyDecay = false;
    environment.offTrackPenaltyThreshold = 30;
    environment.offTrackPenaltySpeed = 500;
    environment.offTrackPenaltyDrag = 0.9f;
    if (TWK::FirstTimeHintHL == 1)
        co_await DoPitWallNews();
    RacingContextManager::inst->ConfigureActiveRacingContexts();
    RacingContextManager::inst->DisableHUDCameras();
    if (Player().feedback)
        Player().feedback->locked = true; // nobody talks into a hot lap
    ConfigureForLeague();
    player = SetupPlayerRolling();
    co_await Introduce();
    BeginCountdown(false);
    if (Rewind::inst)
        Rewind::inst->SetCharges(0);
    record = std::make_shared<GhostRecord>();
    record->Begin();
    if (TWK::Telemetry == 1)
        telemetry = std::make_unique<Telemetry>();
    now.recording = true;
    RollOff();
    SpawnGhosts();
    StartRoutine(TimeThirds());
    Switch(true);
}

void RaceType_HotLap::Restart() {
    FlowPump::Message("RestartRace");
}

void RaceType_HotLap::BeginAnew() {
    now = {};
    for (GhostCar& ghost : ghosts) {
        if (ghost.car)
            PositionTracker::inst->Register(*ghost.car); // so that it goes with the player's
        ghost.car = {};
        ghost.shapes.clear();
        ghost.shown = true;
    }
    for (const Ref<Text>& text : thirdTexts)
        if (text) {
            text->Set("-");
            text->colour = Tone(Colour(1, 1, 1, 1));
        }
    for (const Ref<Object>& part : {times, replayPanel})
        if (part)
            part->Switch(false);
    if (eventTimer)
        eventTimer->Reset();
    RaceType_AgainstClock::BeginAnew();
}

// ---- the lap ----

float RaceType_HotLap::LapTime() const {
    return player->raceRecord->time - player->trackCounter->lapBeganTime;
}

int RaceType_HotLap::GetPricePos() const {
    const auto within = [this](LBType view) {
        return !event || TWK::EventTime * 10'000 <= static_cast<float>(event->GetLBEntry(view).time);
    };
    return !within(LBType::Me) ? 3 : !within(LBType::Global) ? 2 : 1;
}

void RaceType_HotLap::ShowTime(float lap) {
    TWK::EventTime = lap;
    if (eventTimer)
        eventTimer->ShowTime(lap);
}

void RaceType_HotLap::ShowThird(std::size_t which, float time) {
    if (const Ref<Text>& text = thirdTexts[which])
        text->Set(MyExtensions::MinutesSecondsHundredths(Truncated(time * 100)));
}

void RaceType_HotLap::JudgeThird(std::size_t which) {
    static constexpr int LB_Entry::*times[] = {&LB_Entry::s1, &LB_Entry::s2, &LB_Entry::s3};
    ShowThird(which, now.thirds[which]);
    if (!event || !thirdTexts[which])
        return;
    const auto slower = [&](LBType view) {
        return Truncated(now.thirds[which] * 100) > event->GetLBEntry(view).*times[which];
    };
    thirdTexts[which]->colour = Tone(slower(LBType::Me)       ? slowSectorColour
                                     : slower(LBType::Global) ? pbSectorColour
                                                              : fastSectorColour);
}

Routine RaceType_HotLap::TimeThirds() {
    co_await CrossedTheLine();
    ShowClock();
    if (eventTimer)
        eventTimer->shows = true;
    ShowTime(LapTime());
    if (times)
        times->Switch(true);
    const auto length = static_cast<float>(MRC::Environment::inst->trackLength);
    while (now.third < now.thirds.size()) {
        const float end = length * static_cast<float>(now.third + 1) / 3;
        while (player->trackCounter->racePosition.y < end)
            co_await PhysicsStep();
        // The whole lap has been timed to the moment between two steps in which the line was crossed.
        const float passed = now.third < 2 ? LapTime() : player->raceRecord->totalAccurateLapsTime();
        now.thirds[now.third] = passed - std::exchange(now.thirdBegan, passed);
        JudgeThird(now.third++);
    }
}

void RaceType_HotLap::ShowGoal() {
    const int window = GetPricePos();
    const LB_Entry& ahead = event->GetLBEntry(window == 1 ? LBType::Global : LBType::Me);
    if (goal)
        goal->Set(ahead.TimeString());
    if (eventTimer)
        eventTimer->showUrgent = window < 3 && !ahead.Blank() &&
                                 TWK::EventTime >= static_cast<float>(ahead.time) / 10'000 - redTimerLimitSec;
}

void RaceType_HotLap::CheckRules() {
    CheckForGhostCycle();
    if (showGhostMessageUntil > 0 && Owner().InWorld().clock.Time() > showGhostMessageUntil) {
        showGhostMessageUntil = 0;
        ghostMessage->Owner().Switch(false);
    }
    if (now.third == now.thirds.size()) {
        StartRoutine(FinishHotLap());
    } else if (times && times->Active()) {
        ShowTime(LapTime());
        ShowThird(now.third, LapTime() - now.thirdBegan);
        if (event)
            ShowGoal();
    }
}

// ---- behind the flag ----

Routine RaceType_HotLap::FinishHotLap() {
    if (eventTimer)
        eventTimer->StopUrgentSound();
    if (const auto file = Owner().InWorld().Use<Folder>().Place("Telemetry.png"); telemetry && file)
        telemetry->Save(*file);
    telemetry.reset();
    const RaceRecord& result = *player->raceRecord;
    ShowTime(result.totalAccurateLapsTime());
    LB_Entry lap;
    lap.time = Truncated(result.totalAccurateLapsTime() * 10'000.0);
    lap.s1 = Truncated(now.thirds[0] * 100);
    lap.s2 = Truncated(now.thirds[1] * 100);
    lap.s3 = Truncated(now.thirds[2] * 100);
    const Ref<TeamData> team = player->control->team;
    lap.team = team ? (WorldEvent::CurrentTier() - 1) * 100 + team->teamIndex : -1;
    TWK::ResultTotalTime = lap.TimeString();
    TWK::EventWon = 0;
    NoGoal();
    WorldEvent_HotLap::Score score;
    if (event)
        score = event->RecordTime(lap, *record);
    const char* body = !score.changed       ? "[HOT_LAP_NOPB]"
                       : score.newRank == 1 ? "[HOT_LAP_WON]"
                                            : "[HOT_LAP_PB]";
    BringHome();
    RecordRacePositions();
    WorldEventsLibrary::SetComplete(WorldEvent::Current(), true);
    const Ref<EventCompleteMessage> message = FindBanner();
    if (message)
        message->ShowHotlap("[HOTLAP_TITLE]", body, lap.TimeString());
    co_await LeaveBanner(message);
    FlowPump::Message("EndRaceHotLap");
    if (!FlowPump::Current())
        Owner().InWorld().over = true;
}

void RaceType_HotLap::Replay() {
    if (!record->RecordAvailable())
        return;
    now.recording = false;
    if (!std::exchange(now.replaying, true))
        StartRoutine(WatchReplay());
    PlayWipe("ReplayUnwipe");
    now.playedWipe = false;
    record->BeginPlayback();
    player->control->record = record;
    player->control->selfDrive = true;
    player->control->aiVersion = CarControl::Ghost;
    if (const Ref<FollowCam> camera = Player().raceCamera) {
        camera->spectate = true;
        camera->dashCam = 1;
    }
}

Routine RaceType_HotLap::WatchReplay() {
    replayPanel = FindTagged(Owner().InWorld(), "ReplayPanel", Among::All);
    if (replayPanel) {
        replayPanel->Switch(true);
        replayWipe = Below<Animator>(*replayPanel);
    }
    Hullabaloo::DampGame(1, 0.1f);
    TWK::PressToContinue = 1;
    co_await LetGo(&Owner().InWorld());
    auto pressed = [world = &Owner().InWorld()] { return PressedToGoOn(*world); };
    co_await Until(pressed);
    TWK::PressToContinue = 0;
    Restart();
}

void RaceType_HotLap::PlayWipe(const char* state) {
    if (replayWipe)
        replayWipe->Play(state);
}

// ---- in each step ----

void RaceType_HotLap::OnStep() {
    if (!player)
        return;
    if (now.recording) {
        record->Store(*player);
        if (player->raceRecord->finishedRace)
            now.recordUntil -= FixedStep;
        now.recording = now.recordUntil >= 0;
    }
    if (telemetry) {
        telemetry->Note(*player);
        if (const Ref<Vehicle>& first = ghosts[fastest].car)
            telemetry->Note(*first);
    }
    constexpr int NearItsEnd = 30 * GhostRecord::FrameSize;
    if (now.replaying && !now.playedWipe && record->playbackOffset >= record->recordOffset - NearItsEnd) {
        now.playedWipe = true;
        PlayWipe("ReplayWipe");
    }
    if (now.replaying && player->control->aiVersion != CarControl::Ghost)
        Replay(); // it has come to its end
    ShowGhosts();
}
