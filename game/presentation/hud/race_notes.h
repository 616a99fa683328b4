// What comes up over a race for a moment: the bar of a rewind, and the name of the camera that was chosen.
#pragma once
#include "engine/canvas/text.h"

class RacingContext;

class RewindBar : public Component {
public:
    Ref<Object> panel;
    Ref<Image> history, place; // as shares of all that can be recorded
    Ref<Text> charges;
    void OnFrame() override;
    static void Describe(Type<RewindBar>& type);
};

class CameraName : public Component {
public:
    Ref<RacingContext> racingContext;
    Ref<Text> text;
    void OnFrame() override;
    static void Describe(Type<CameraName>& type);
};
