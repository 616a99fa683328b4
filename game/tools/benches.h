// Each bench tries out one thing that the game relies on. `./run Workbench` has them behind buttons.
#pragma once
#include "engine/canvas/canvas.h"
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

// ---- single questions to the language and the engine, answered in the log ----

class TestClamp : public Component { // the least numbers that there are
public:
    void OnStarted() override;
    static void Describe(Type<TestClamp>&) {}
};

class TestProperty : public Component {
public:
    int Value() const { return value; }
    void OnStarted() override;
    static void Describe(Type<TestProperty>&) {}

private:
    int value = 0;
};

class PolyTest : public Component { // a list of different things
public:
    struct IBase {
        virtual ~IBase() = default;
    };
    struct DerivedA : IBase {
        std::string str;
    };
    struct DerivedB : IBase {
        float f = 0;
    };
    std::vector<std::unique_ptr<IBase>> bases;
    void Blah();
    static void Describe(Type<PolyTest>& type) { type.operation("Blah", &PolyTest::Blah); }
};

class ChildOrder : public Component { // a list of objects that keeps the order in which authors wrote it
public:
    List<Ref<Object>> order;
    static void Describe(Type<ChildOrder>& type) { type.field("order", &ChildOrder::order); }
};

// ---- pictures in pictures ----

class GrabReflectionTex : public Component { // the sky as polished things mirror it
public:
    std::shared_ptr<Texture> reflectionTex;
    Ref<Picture> shown;
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<GrabReflectionTex>& type);

private:
    Ref<Camera> eye;
};

// On a plate that shows a screen: the mouse presses what it points at there.
class BlahBlah : public Component {
public:
    Ref<Camera> screenCamera; // draws the screen
    Ref<Canvas> screenCaster;
    Ref<Camera> eye; // through which the player sees the plate
    Vec2 hit{-1};    // pixels on that screen; below 0: beside it
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<BlahBlah>& type);

private:
    Vec2 Hit(Vec2 pixel) const;
    bool held = false;
};

class SwitchScene : public Component { // Space leads to another scene
public:
    std::string scene;
    void OnFrame() override;
    static void Describe(Type<SwitchScene>& type) { type.field("scene", &SwitchScene::scene); }
};
