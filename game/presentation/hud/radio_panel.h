// Shows what the pit wall says, one message after the other.
#pragma once
#include "engine/canvas/graphic.h"
#include "engine/canvas/text.h"
#include "game/presentation/in_race_feedback.h"

class RadioPanel : public Component {
public:
    static constexpr float Usual = 3.5f, Hurry = 1; // seconds; less when others wait
    Ref<InRaceFeedback> feedback;
    Ref<Object> panel;    // moves in by itself whenever it is switched on
    Ref<Text> text, icon; // what the icon lies on is there only with it
    Ref<Image> bar;       // tells the subject by its colour
    float away = 300;     // units upwards, to where it cannot be seen
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }
    static void Describe(Type<RadioPanel>& type);

private:
    Routine Listen();
    Routine FlyOff();
    void Put(const InRaceFeedback::QueuedPitMessage& message);
};
