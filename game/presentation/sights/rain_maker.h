// Falling rain before a player's camera, the splashes that it makes on the road, and its sound.
#pragma once
#include "engine/stage/camera.h"
#include "engine/stage/shape.h"
#include "game/presentation/sound/handle.h"

class RacingContext;

class RainMaker : public Component {
public:
    // The box that the drops are spread in; it travels with the camera. It is `bounds.y` high in name only:
    // the drops are folded into one loop's height, and each loop more is one grain more of rain.
    int dropletCount = 2600;
    Vec3 bounds{70, 200, 70};
    Vec3 velocity{0, 55, 0}; // units a second; y is how fast they fall, x and z follow the camera
    float dropStretch = 1, dropSize = 0.1f, loopLength = 20;
    Ref<Object> splashTemplate;
    int splashCount = 20;
    Ref<RacingContext> racingContext; // may be absent: then there are no splashes
    Ref<Camera> referenceCamera;

    float renderProportion = -1, targetRenderProp = 0; // share of the drops that falls
    int currentGrain = 0, targetGrain = 0, granularity = 0;
    float rainPropSqr = 0;

    void OnCreated() override;
    void OnStarted() override;
    void OnStep() override;
    void OnLate() override;
    void OnDisabled() override;
    static void Describe(Type<RainMaker>& type);

private:
    Ref<Camera> Eye() const; // through which the player looks now
    void Scroll(float time);
    void TellShader();
    void Splash(Vec3 around, Vec3 facing);

    Ref<Shape> drops;
    Vec3 pos{0}, oldCent{0};
    int oldLoop = 0;
    Ref<NoiseHandle> rainSFX;
    List<Ref<Object>> splashes;
    int nextSplash = 0, remSplash = 0;
};
