// Fits screens to unusual shapes of display, and tells when a screen comes and goes.
#pragma once
#include "engine/canvas/canvas.h"

// On a very wide display a canvas keeps its height; otherwise it meets width and height half way.
class Ultrawider : public Component {
public:
    Ref<Canvas> canvasScaler;
    float width = 3841, height = 1600; // a display of a wider shape counts as very wide
    void OnFrame() override { Fit(0.5f); }
    static void Describe(Type<Ultrawider>& type);

protected:
    void Fit(float otherwise);
};

class ScreenCanvasControl : public Ultrawider { // for parts of a canvas
public:
    bool controlWidthHeightSlider = false;
    float widthHeightSlider = 0.5f; // Canvas::match on other displays
    void OnCreated() override;
    void OnFrame() override { Fit(controlWidthHeightSlider ? widthHeightSlider : 0.5f); }
    static void Describe(Type<ScreenCanvasControl>& type);
};

class OnEnterExitScreen : public Component {
public:
    Event enterEvents, exitEvents;
    void OnEnabled() override { enterEvents.Fire(); }
    void OnDisabled() override;
    static void Describe(Type<OnEnterExitScreen>& type);
};

// Templates by names that a screen's code knows.
class ScreenHelper : public Component {
public:
    struct TemplateEntry {
        std::string name;
        Ref<Object> objectTemplate;
        static void Describe(Type<TemplateEntry>& type);
    };
    List<TemplateEntry> entries;
    std::map<std::string, Ref<Object>, std::less<>> dict; // the last entry of a name counts
    void OnCreated() override;
    static void Describe(Type<ScreenHelper>& type);
};
