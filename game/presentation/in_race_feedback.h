// The radio messages of one player. They wait in a queue until the panel shows them.
#pragma once
#include "engine/scene/object.h"
#include <deque>

class RacingContext;
class Vehicle;

class InRaceFeedback : public Component {
public:
    struct Message {
        std::string text, image, animation; // a text key with its parameters, who speaks, how it comes in
        Colour bar;
        Ref<Vehicle> about;
        float duration = 0; // seconds; 0: as usual
    };
    static constexpr Colour PitMessageInfo{0.35f, 0.38f, 0.47f, 1}, PitMessageCritical{1, 0.48f, 0.42f, 1},
        PitMessageDestroyed{0.7f, 0.13f, 0.1f, 1}, PitMessageRivalProblem{0.18f, 0.84f, 0.76f, 1},
        PitMessageBoost{1, 0.82f, 0.29f, 1}, PitMessageFuel{1, 0.58f, 0.15f, 1},
        PitMessageWeather{0.42f, 0.72f, 1, 1};

    std::deque<Message> queue;
    bool locked = false;
    bool visible = true; // the panel may show what is queued
    Ref<RacingContext> racingContext;

    void Show() { visible = visible || !locked; }
    void Hide() { visible = visible && locked; }

    int dismissals = 0; // counts up whenever all messages go, the one that is shown too

    // While the player stands in the pits only those come that are meant for there.
    void QueuePitMessage(std::string text, const Colour& bar = PitMessageInfo, Ref<Vehicle> about = {},
                         float duration = 0, bool evenInPits = false);
    void DismissAllPitMessages();
    // To all local players; not to the one whose car it is about.
    static void QueuePitMessageMultiplayer(const std::string& text, const Colour& bar,
                                           Ref<Vehicle> about = {});
    static void QueuePitMessageSinglePlayer(const std::string& text, const Colour& bar,
                                            Ref<Vehicle> about = {});

    static void Describe(Type<InRaceFeedback>& type);
};
