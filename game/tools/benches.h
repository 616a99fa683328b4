// Each bench tries out one thing that the game relies on. `./run Workbench` has them behind buttons.
#pragma once
#include "engine/canvas/graphic.h"
#include "engine/routine/routine.h"
#include <array>

class Camera;

// Wakes a bench, and puts it to sleep again.
class BenchSwitch : public Component {
public:
    Ref<Object> bench;
    void Toggle() { bench->Switch(!bench->Switched()); }
    static void Describe(Type<BenchSwitch>& type);
};

// How long it takes to roll a one a thousand times in a row, when each roll is a little harder than the next.
class ChanceTest : public Component {
public:
    std::array<float, 1000> oddsOfAOne;
    int generations = 0, ones = 0, displayedOnes = 0;
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<ChanceTest>&) {}
};

class RotateArrayTest : public Component { // logs its text turned by one letter, by two ...
public:
    std::string testString;
    void OnCreated() override;
    static void Describe(Type<RotateArrayTest>& type);
};

class PlayerPrefsTest : public Component { // a fraction comes back from the player's file as it went in
public:
    void OnCreated() override;
    static void Describe(Type<PlayerPrefsTest>&) {}
};

// A routine that fails three routines deep. The log tells by its numbers what was skipped.
class TestRiskyCoroutines : public Component {
public:
    static inline std::string log, logcache;
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<TestRiskyCoroutines>&) {}

private:
    void Note(const char* line);
    Routine Normal();
    Routine Normal2();
    Routine ErrorProne();
    Routine ErrorProne2();
};

class GetScreenPos : public Component { // where its object stands in the picture, in shares of it
public:
    Ref<Camera> cam;
    Vec2 screenPixel;
    void OnFrame() override;
    static void Describe(Type<GetScreenPos>& type);
};

class SpinWithController : public Component { // turns its object as the player steers
public:
    void OnFrame() override;
    static void Describe(Type<SpinWithController>&) {}
};

class FadeInFadeOut : public Component {
public:
    Ref<Image> fadeOutTexture; // over the whole screen
    float fadeSpeed = 0.3f;    // of all its way, a second
    float alpha = 1;
    int fadeDir = -1;
    void FadeIn() { fadeDir = -1; }
    void FadeOut() { fadeDir = 1; }
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<FadeInFadeOut>& type);
};
