#include "game/presentation/hud/radio_panel.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "game/car/vehicle.h"
#include "game/core/text/scene_texts.h"
#include "game/presentation/hud/car_blip.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/racing_context.h"
#include "game/tweaks/garage.h"

void RadioPanel::Describe(Type<RadioPanel>& type) {
    type.field("feedback", &RadioPanel::feedback).field("panel", &RadioPanel::panel);
    type.field("text", &RadioPanel::text).field("icon", &RadioPanel::icon).field("bar", &RadioPanel::bar);
    type.field("away", &RadioPanel::away);
}

void RadioPanel::OnEnabled() {
    if (!feedback || !panel || !text)
        return;
    panel->Switch(false);
    StartRoutine(Listen());
}

void RadioPanel::Put(const InRaceFeedback::QueuedPitMessage& message) {
    Hullabaloo::AutoPlay("Radio");
    if (message.lateLocalise)
        MyExtensions::SetUnlocalisedText(*text, message.message);
    else
        MyExtensions::SetLocalisedText(*text, message.message);
    if (icon) {
        icon->text = message.icon;
        icon->Owner().Parent()->Switch(!message.icon.empty());
    }
    TWK::PitMessImage = message.image;
    if (bar)
        bar->colour = message.barCol;
    panel->Switch(true);
}

// In real time: messages can be read while the race stands still.
Routine RadioPanel::Listen() {
    const Clock& clock = Owner().InWorld().clock;
    for (;; co_await NextFrame()) {
        if (feedback->pitMessQueue.empty() || !feedback->visible)
            continue;
        const InRaceFeedback::QueuedPitMessage message = feedback->pitMessQueue.front();
        feedback->pitMessQueue.pop_front();
        Put(message);
        const Ref<CarBlip> map = feedback->racingContext ? feedback->racingContext->carBlip : Ref<CarBlip>();
        if (map && message.vehicle)
            map->HighlightVehicle(message.vehicle.Get());
        const double end = clock.RealTime() + (message.duration > 0 ? message.duration : Usual);
        const int dismissals = feedback->dismissals;
        while (feedback->dismissals == dismissals &&
               clock.RealTime() < end - (feedback->pitMessQueue.empty() ? 0 : Hurry))
            co_await NextFrame();
        if (feedback->dismissals == dismissals)
            co_await FlyOff();
        if (map)
            map->HighlightVehicle(nullptr);
        panel->Switch(false);
    }
}

// It dips, then shoots upwards out of the picture.
Routine RadioPanel::FlyOff() {
    constexpr float Frames = 60; // a second: speeds are units a frame
    const Ref<Rect> rect = panel->Get<Rect>();
    const Clock& clock = Owner().InWorld().clock;
    for (float speed = -10; rect && rect->shift.y < away; co_await NextFrame()) {
        const float frames = static_cast<float>(clock.RealDelta()) * Frames;
        rect->shift.y += speed * frames;
        speed += 2 * frames;
    }
    if (rect)
        rect->shift = Vec2(0);
}
