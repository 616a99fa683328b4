// The start lights: they slide in, come on one by one, and go out for the green light.
#pragma once
#include "engine/canvas/text.h"
#include "game/core/flow/pausable.h"

class Animator;

class Countdown : public PausableBehaviour {
public:
    float waitForLightsTime = 4.5f;         // seconds from the first light to the green one
    float hangAroundAfterLightsTime = 0.2f; // seconds
    Ref<Rect> gantry;                       // with the lamps
    List<Ref<Object>> lamps;                // one after the other
    Ref<Text> word;                         // the word to go
    bool isMaster = true;                   // begins the race; others only show the lights
    List<Ref<Animator>> remoteAnimators;    // of the lights beside the track

    void BeginCountdown();

    void OnStarted() override;
    void OnDestroyed() override;
    static void Describe(Type<Countdown>& type);

private:
    void SetRenderersActive(bool active);
    Routine DoCountdown();
    Routine Slide(float to);
    void LetDrive();
    Routine SayGo();
};

// Plays what introduces a race; when it has ended, the race goes on by itself.
class IntroAnimDirector : public Component {
public:
    Ref<Animator> animator;
    bool triggerContinue = true;

    void OnFrame() override;
    static void Describe(Type<IntroAnimDirector>& type);
};
