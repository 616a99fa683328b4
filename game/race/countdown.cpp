#include "game/race/countdown.h"
#include "engine/animation/animator.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/core/flow/ready.h"
#include "game/core/text/loc.h"
#include "game/core/tools/blends.h"
#include "game/events/world_event.h"
#include "game/presentation/in_race_feedback.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/presentation/sound/music.h"
#include "game/race/race_type_base.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"

void Countdown::Describe(Type<Countdown>& type) {
    type.field("waitForLightsTime", &Countdown::waitForLightsTime);
    type.field("hangAroundAfterLightsTime", &Countdown::hangAroundAfterLightsTime);
    type.field("gantry", &Countdown::gantry).field("lamps", &Countdown::lamps);
    type.field("word", &Countdown::word).field("isMaster", &Countdown::isMaster);
}

void Countdown::OnStarted() {
    const auto event = WorldEvent::Current();
    if (event && event->IsPractice())
        return Owner().Switch(false);
    SetRenderersActive(false);
    if (word)
        word->text.clear();
    if (isMaster)
        for (const Ref<Object>& light : FindAllTagged(Owner().InWorld(), "GantryStartLight"))
            if (const auto lights = light->Get<Animator>())
                remoteAnimators.push_back(lights);
    ReadySteady::WaitForIt("R_BeginCountdown", *this, [this] { BeginCountdown(); });
}

void Countdown::OnDestroyed() {
    ReadySteady::Forget(*this);
}

void Countdown::SetRenderersActive(bool active) {
    const auto players = RacingContextManager::inst;
    const bool several = players && players->activeRacingContexts.size() > 1; // each has lamps of his own
    if (gantry)
        gantry->Owner().Switch(active && !(isMaster && several));
    for (const Ref<Object>& lamp : lamps)
        lamp->Switch(false);
}

void Countdown::BeginCountdown() {
    StartRoutine(DoCountdown());
}

// A fifth of the way in each frame.
Routine Countdown::Slide(float to) {
    while (gantry && std::abs(gantry->shift.y - to) > 0.05f) {
        co_await PauseSafeWaitForUpdate();
        gantry->shift.y +=
            (to - gantry->shift.y) * MyExtensions::FR_LerpScaled(0.2f, Owner().InWorld().clock.Delta());
    }
}

Routine Countdown::DoCountdown() {
    constexpr float Above = 400;
    if (isMaster) {
        RacingContextManager::inst->EnableRaceCameras();
        RaceType_Base::PreactivateHUD();
        TWK::ControlState = "Racing";
    }
    SetRenderersActive(true);
    if (gantry)
        gantry->shift.y = Above;
    co_await Slide(0);
    for (const Ref<Animator>& lights : remoteAnimators)
        if (lights)
            lights->Play("StartLights");
    const float each = waitForLightsTime / static_cast<float>(lamps.size() + 1);
    for (const Ref<Object>& lamp : lamps) {
        co_await Seconds(each);
        lamp->Switch(true);
        if (isMaster)
            Hullabaloo::AutoPlay("LightOn");
    }
    co_await Seconds(each);
    for (const Ref<Object>& lamp : lamps)
        lamp->Switch(false);
    if (isMaster)
        LetDrive();
    co_await Seconds(hangAroundAfterLightsTime);
    co_await Slide(Above);
    SetRenderersActive(false);
}

void Countdown::LetDrive() {
    Hullabaloo::AutoPlay("LightsOut");
    ReadySteady::Go("R_CanDrive");
    if (HBMusic::inst)
        HBMusic::inst->Segue("MusicGame");
    TWK::RaceState = "Racing";
    TWK::CheeringFactor = 20;
    const auto event = WorldEvent::Current();
    for (const Ref<RacingContext>& context : RacingContextManager::inst->activeRacingContexts) {
        if (context->vehicle && !(event && event->preRacingDrive))
            context->vehicle->control->ApplyRPMBoost();
        if (context->feedback)
            context->feedback->Show();
    }
    RaceType_Base::ActivateHuds();
    StartRoutine(SayGo());
}

Routine Countdown::SayGo() {
    if (!word)
        co_return;
    word->text = MyExtensions::LocOrNot("[GO]");
    co_await Seconds(1);
    word->text.clear();
}

// ---- the introduction ----

void IntroAnimDirector::Describe(Type<IntroAnimDirector>& type) {
    type.link("animator", &IntroAnimDirector::animator, Link::Here);
    type.field("triggerContinue", &IntroAnimDirector::triggerContinue);
}

void IntroAnimDirector::OnFrame() {
    const auto event = WorldEvent::Current();
    if (TWK::CameraState != "Intro" || !event || !animator)
        return;
    if (!animator->Flag(event->raceType))
        return animator->SetFlag(event->raceType, true);
    if (animator->Is("Waiting") || animator->Progress() < 1)
        return;
    if (triggerContinue)
        TWK::PressToContinue = 0;
    Switch(false);
}
