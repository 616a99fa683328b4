#include "game/presentation/in_race_feedback.h"
#include "engine/base/log.h"
#include "game/events/world_event.h"
#include "game/race/racing_context.h"

void InRaceFeedback::Describe(Type<InRaceFeedback>& type) {
    type.link("racingContext", &InRaceFeedback::racingContext, Link::Here);
}

void InRaceFeedback::QueuePitMessage(std::string text, const Colour& bar, Ref<Vehicle> about, float duration,
                                     bool evenInPits) {
    if (locked || !Owner().Active() || (racingContext && racingContext->pitHudActive > 0 && !evenInPits))
        return;
    Log(Level::Information, "Radio: " + text);
    queue.push_back({std::move(text), "Radley", "PM_Appear", bar, about, duration});
}

void InRaceFeedback::DismissAllPitMessages() {
    if (locked)
        return;
    queue.clear();
    ++dismissals;
}

void InRaceFeedback::QueuePitMessageMultiplayer(const std::string& text, const Colour& bar,
                                                Ref<Vehicle> about) {
    const auto contexts = RacingContextManager::inst;
    for (const Ref<RacingContext>& context :
         contexts ? contexts->activeRacingContexts : List<Ref<RacingContext>>())
        if (context->feedback && !(about && context->vehicle == about))
            context->feedback->QueuePitMessage(text, bar, about);
}

void InRaceFeedback::QueuePitMessageSinglePlayer(const std::string& text, const Colour& bar,
                                                 Ref<Vehicle> about) {
    const auto event = WorldEvent::Current();
    const auto contexts = RacingContextManager::inst;
    if (contexts && !(event && event->raceType == "Multiplayer"))
        if (const auto feedback = contexts->SinglePlayer()->feedback)
            feedback->QueuePitMessage(text, bar, about);
}
