#include "game/presentation/hud/radio_panel.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "game/core/text/loc.h"
#include "game/presentation/in_race_feedback.h"
#include "game/presentation/sound/hullabaloo.h"

void RadioPanel::Describe(Type<RadioPanel>& type) {
    type.field("feedback", &RadioPanel::feedback).field("panel", &RadioPanel::panel);
    type.field("text", &RadioPanel::text).field("bar", &RadioPanel::bar);
}

void RadioPanel::OnEnabled() {
    if (!feedback || !panel || !text)
        return;
    panel->Switch(false);
    StartRoutine(Listen());
}

// In real time: messages can be read while the race stands still.
Routine RadioPanel::Listen() {
    const Clock& clock = Owner().InWorld().clock;
    for (;; co_await NextFrame()) {
        if (feedback->queue.empty() || !feedback->visible)
            continue;
        const InRaceFeedback::Message message = feedback->queue.front();
        feedback->queue.pop_front();
        Hullabaloo::AutoPlay("Radio");
        text->text = MyExtensions::Loc(message.text);
        if (bar)
            bar->colour = message.bar;
        panel->Switch(true);
        const double end = clock.RealTime() + (message.duration > 0 ? message.duration : Usual);
        const int dismissals = feedback->dismissals;
        while (feedback->dismissals == dismissals &&
               clock.RealTime() < end - (feedback->queue.empty() ? 0 : Hurry))
            co_await NextFrame();
        panel->Switch(false);
    }
}
