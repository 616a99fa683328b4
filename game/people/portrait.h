// The face of whoever is in a box, as he feels just now. A copy of his head sits in a studio of its own, far
// from the scene and under its own light, and a camera draws it into this object's picture: once for each
// look, or all the time when it is lively.
#pragma once
#include "engine/base/signal.h"
#include "engine/canvas/graphic.h"
#include "engine/stage/air.h"
#include "game/people/head_feeds.h"

class Camera;
class Light;

class Portrait : public Component {
public:
    std::string box = "Caller"; // empty: nobody yet
    bool lively = false;        // looks around and blinks
    bool helmet = false;
    Ref<Picture> image;
    Ref<Object> studio; // the template of the place: a camera, a switched off light, a seat with the feeds

    void Show(std::string box); // somebody else
    void ShowHelmet(bool shown);

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    static void Describe(Type<Portrait>& type);

private:
    void Furnish();
    void Leave(); // the studio; the next frame furnishes another one
    void FitPicture();
    bool LooksDifferent();
    void Pose();

    Ref<Object> place, seat;
    Ref<Camera> camera;
    Ref<Light> lamp;
    Listener before, after;
    struct Look {
        Ref<Object> head;
        std::string expression;
        int height = 0;
        bool operator==(const Look&) const = default;
    } look;
    bool drawn = false;
    float time = 0, rest = 0; // seconds; sitting still
    int slowFrames = 0;
};
