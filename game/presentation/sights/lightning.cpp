/*
 * Runs one endless routine for each bolt, which waits, checks the rain, places the bolt, fades it
 * and sends its thunder after it. The routines share flashCount, the number of bolts now lighting
 * the world. OnLate reads it after them to swap the sun for the flash and to bring the sun back
 * gradually. Nothing strikes before a racing context is active.
 */
#include "game/presentation/sights/lightning.h"
#include "engine/routine/waits.h"
#include "engine/scene/pose.h"
#include "engine/scene/world.h"
#include "game/car/environment.h"
#include "game/core/tools/blends.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/racing_context.h"

void LightningEffect::Describe(Type<LightningEffect>& type) {
    type.field("sun", &LightningEffect::sun).field("flash", &LightningEffect::flash);
    type.field("lightning", &LightningEffect::lightning);
}

void LightningEffect::OnStarted() {
    SetWorldPose(Owner(), {});
    for (const Ref<Object>& bolt : lightning)
        bolt->Switch(false);
    if (flash)
        flash->Switch(false);
    StartRoutine(Begin());
}

Routine LightningEffect::Begin() {
    auto somebodyRaces = [] {
        return RacingContextManager::inst && !RacingContextManager::inst->activeRacingContexts.empty();
    };
    co_await Until(somebodyRaces);
    // Drawn once, from 1 to 4, and squared to set how stormy this race is: 1 makes the pauses 0.4
    // to 1 second long, 4 makes them 6.4 to 16.
    const auto drawn = static_cast<float>(Owner().InWorld().dice.Whole(1, 5));
    if (sun)
        defSunIntensity = sun->strength;
    for (const Ref<Object>& bolt : lightning)
        StartRoutine(Strike(bolt, drawn * drawn / 5));
    // OnLate waits for this, as it would otherwise pull the sun towards the default strength
    // instead of the one just stored.
    begun = true;
}

Routine LightningEffect::Strike(Ref<Object> bolt, float intensity) {
    static const Name colour("_Color");
    Random& dice = Owner().InWorld().dice;
    const Ref<Shape> shape = bolt->GetAll<Shape>(Among::All).at(0);
    for (;;) {
        co_await Seconds(dice.Between(2, 5) * intensity);
        // The threshold is drawn anew after each pause: a rain rate below 0.83 brings no
        // lightning, one above 1.4 lets each attempt through, and between them chance decides.
        if (!MRC::Environment::inst || dice.Between(0.83f, 1.4f) > MRC::Environment::inst->rainRate)
            continue;
        const float size = PutBolt(*bolt);
        // Size stands for nearness. A bolt of 0.25 is heard after 4 seconds and faintly, one of
        // full size after 1 second and up to four times as loud.
        StartRoutine(Thunder(1 / size, size * dice.Between(0.5f, 1)));
        ++flashCount;
        Colour light;
        float fade = 1;
        // The eye keeps the bolt for longer than it lights the world.
        constexpr int Lit = 21, Gone = 50;
        for (int frame = 0; frame < Gone; ++frame) {
            shape->Own().Set(colour, light);
            // The factor shrinks as well, so the fade speeds up: the shares of the first alpha
            // shown are 1, 1, 0.8, 0.51, 0.26.
            light.alpha *= fade;
            fade *= 0.8f;
            // Takes away one in a single frame of the loop. It is a count and not a flag because
            // bolts overlap, and the first to go out must not end the light of another.
            flashCount -= frame == Lit;
            co_await NextFrame();
        }
        bolt->Switch(false);
    }
}

float LightningEffect::PutBolt(Object& bolt) {
    Random& dice = Owner().InWorld().dice;
    const auto& racing = RacingContextManager::inst->activeRacingContexts;
    // The camera of a randomly chosen racing context decides where ahead is; without one the
    // default pose serves.
    const Ref<RacingContext> context =
        racing.empty() ? Ref<RacingContext>()
                       : racing[static_cast<std::size_t>(dice.Whole(0, static_cast<int>(racing.size())))];
    const Pose eye = context && context->raceCamera ? WorldPose(context->raceCamera->Owner()) : Pose();
    const Vec3 ahead = eye.Forward();
    const float away = dice.Between(2000, 4000), aside = dice.Between(-1500, 1500);
    SetWorldPose(bolt, {{eye.position.x + ahead.x * away + ahead.z * aside, 0,
                         eye.position.z + ahead.z * away - ahead.x * aside},
                        LookAlong({ahead.x, 0, ahead.z})});
    // Squaring gives sizes from 0.25 to 1 and favours the small ones.
    const float drawn = dice.Between(0.5f, 1), size = drawn * drawn;
    bolt.scale = Vec3(size);
    bolt.Switch(true);
    if (flash) {
        flash->strength = 8 * size;
        const Vec3 down(0, -dice.Between(0.5f, 1), 0);
        // The light falls downwards and back towards the camera, as if it came from the bolt.
        SetWorldPose(flash->Owner(), {{}, LookAlong(down - Vec3(ahead.x, 0, ahead.z))});
    }
    return size;
}

Routine LightningEffect::Thunder(float delay, float volume) {
    co_await Seconds(delay);
    if (Hullabaloo::inst)
        NoiseHandle::OneShot("AmbientThunder").Volume(volume).Play();
}

void LightningEffect::OnLate() {
    using namespace MyExtensions;
    if (!begun)
        return;
    const double passed = Owner().InWorld().clock.Delta();
    if (flash) {
        flash->Switch(flashCount > 0);
        flash->strength *= FR_ScaleScaled(0.9f, passed);
    }
    if (!sun)
        return;
    sun->Switch(flashCount <= 0);
    if (flashCount > 0)
        sun->strength = 0;
    // Runs after the reset to 0, so once the last bolt is out the sun climbs back from near
    // darkness instead of jumping to full strength.
    sun->strength += (defSunIntensity - sun->strength) * FR_LerpScaled(0.1f, passed);
}
