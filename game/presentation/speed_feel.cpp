#include "game/presentation/speed_feel.h"
#include "engine/stage/camera.h"
#include "engine/stage/rush.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/core/tools/blends.h"
#include "game/presentation/follow_cam.h"
#include "game/race/racing_context.h"
#include "game/tweaks/settings.h"
#include <cmath>

void SpeedFeel::Describe(Type<SpeedFeel>& type) {
    type.order(10); // after the camera, before what is hung over cars
}

void SpeedFeel::OnLate() {
    constexpr float Opens = 0.24f, Shakes = 0.12f;                    // share of the lens; degrees
    constexpr Vec2 Wide{100, 300}, Streams{200, 270}, Felt{150, 300}; // km/h
    const Ref<FollowCam> eye = Owner().Get<FollowCam>();
    const Ref<Camera> lens = Owner().Get<Camera>();
    if (!eye || !lens || !eye->racingContext || !eye->racingContext->vehicle)
        return;
    const Clock& clock = Owner().InWorld().clock;
    const bool onCar = !eye->spectate && !eye->lookingAround;
    const float speed =
        onCar ? eye->racingContext->vehicle->speed * MRC::Environment::invWorldScale * 3.6f : 0;
    fast += (speed - fast) * MyExtensions::FR_LerpScaled(0.06f, clock.Delta());
    const auto share = [&](Vec2 range) { return Clamp01((fast - range.x) / (range.y - range.x)); };
    if (onCar)
        lens->view = eye->lerpedFOV * (1 + Opens * share(Wide));

    Ref<Rush> rush = Owner().Get<Rush>();
    if (!rush)
        rush = Owner().Add<Rush>();
    const bool calm = TWK::LessMovement == 1;
    rush->amount = calm || !onCar ? 0 : share(Streams);
    const float shake = calm || !onCar ? 0 : share(Felt) * Shakes;
    if (shake <= 0)
        return;
    const auto t = static_cast<float>(std::fmod(clock.Time(), 600.0));
    Owner().turn.x += shake * (std::sin(43 * t) + 0.6f * std::sin(71 * t + 1));
    Owner().turn.z += shake * 0.7f * std::sin(37 * t + 2);
}
