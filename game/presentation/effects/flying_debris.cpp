/*
 * Shows the debris and spark bursts that DebrisSpawner and ParticlePool announce. OnStarted makes
 * a fixed number of box shards, switched off, and then begins to listen. A report of debris throws
 * one or more of them, and OnLate moves them with a simple fall and bounce until their time is up,
 * when they are switched off for later use. Sparks are handed straight to the particle source.
 */
#include "game/presentation/effects/flying_debris.h"
#include "engine/scene/world.h"
#include "engine/stage/shape.h"
#include <cmath>

namespace {
constexpr float Lasts = 4, Fall = 14.2f; // seconds; units a second each second
}

void FlyingDebris::Describe(Type<FlyingDebris>& type) {
    type.field("shards", &FlyingDebris::shards).field("colours", &FlyingDebris::colours);
    type.field("impactVelocityScale", &FlyingDebris::impactVelocityScale);
    type.field("impactCountScale", &FlyingDebris::impactCountScale);
    type.field("impactSpinScale", &FlyingDebris::impactSpinScale).field("sparks", &FlyingDebris::sparks);
}

void FlyingDebris::OnStarted() {
    Random& dice = Owner().InWorld().dice;
    for (int i = 0; i < shards; ++i) {
        Object& object = Owner().AddChild(Name("Shard"));
        object.scale = {dice.Between(0.1f, 0.45f), 0.03f, dice.Between(0.08f, 0.3f)};
        object.Add<Shape>().mesh = "box";
        object.Switch(false);
        pieces.push_back({object});
    }
    debrisHeard = DebrisSpawner::spawned.Hear([this](const DebrisSpawner::Debris& debris) {
        // The limit of 1000 comes before the cast, so a very hard hit can't overflow the int. With
        // a scale of 5 an impact of 50 throws 10 shards, and an impact of 0 still throws one.
        const int wanted = static_cast<int>(std::min(debris.impact / impactCountScale, 1000.0f));
        const int count = std::clamp(wanted, 1, static_cast<int>(pieces.size()));
        for (int shard = 0; shard < count && !pieces.empty(); ++shard)
            Throw(debris);
    });
    effectsHeard =
        ParticlePool::triggered.Hear([this](const std::string& effect, Vec3 place, Vec3, Vec3 velocity) {
            if (effect == "SparkBurst")
                Burst(place, velocity);
        });
}

void FlyingDebris::Burst(Vec3 place, Vec3 velocity) {
    Random& dice = Owner().InWorld().dice;
    for (int i = 0; i < 40 && sparks; ++i)
        sparks->EmitAt(place,
                       velocity * 0.6f + Vec3(dice.Between(-7, 7), dice.Between(0, 8), dice.Between(-7, 7)));
}

void FlyingDebris::Throw(const DebrisSpawner::Debris& debris) {
    Random& dice = Owner().InWorld().dice;
    const auto any = [&](float most) { return dice.Between(-most, most); };
    Shard& shard = pieces[next];
    // The shards are used in a ring, so when all are flying the one thrown longest ago is taken
    // again. The caller has to make sure that there is at least one.
    next = (next + 1) % pieces.size();
    const Vec3 normal = debris.normal;
    // Against an upright wall, aside runs level along it and other straight down; random signs
    // spread the shards both ways.
    const Vec3 aside = glm::cross(Vec3(0, 1, 0), normal), other = glm::cross(aside, normal);
    const float strength = std::max(debris.impact, 4.0f) * impactVelocityScale;
    shard.speed = debris.velocity * dice.Between(0.5f, 1) +
                  (normal * dice.Between(0.1f, 1) + aside * any(1) + other * any(1)) * strength +
                  Vec3(0, dice.Between(1, 6), 0);
    const float turning = std::max(debris.impact, 4.0f) * impactSpinScale;
    shard.spin = {any(turning), any(turning), any(turning)};
    // The floor is not searched for: it is assumed to lie 0.35 below the point of impact.
    shard.ground = debris.point.y - 0.35f;
    shard.left = Lasts;
    shard.object->at = debris.point;
    shard.object->Switch(true);
    const int livery = dice.Whole(0, 2) ? debris.carIndex1 : debris.carIndex2;
    if (colours.empty())
        return;
    // Each car's colours start two entries after those of the one before. An index below 0 counts
    // as car 0, and large ones wrap: with 8 colours car 5 starts at 10 % 8 = 2.
    const auto colour = static_cast<std::size_t>(std::max(livery, 0) * 2 + dice.Whole(0, 2)) % colours.size();
    shard.object->Get<Shape>()->colour = colours[colour];
}

// They bounce once or twice, slide, and are gone before anybody looks for them.
void FlyingDebris::OnLate() {
    const float seconds = static_cast<float>(Owner().InWorld().clock.Delta());
    for (Shard& shard : pieces) {
        if (shard.left <= 0 || seconds <= 0)
            continue;
        Object& object = *shard.object;
        shard.left -= seconds;
        if (shard.left <= 0) {
            object.Switch(false);
            continue;
        }
        shard.speed.y -= Fall * seconds;
        object.at += shard.speed * seconds;
        object.turn += shard.spin * seconds;
        // Only a falling shard bounces, so one already on its way up is not turned back. Hitting
        // at 10 downwards it rises at 3.5, keeps 60% of its speed along the ground and half its
        // spin.
        if (object.at.y < shard.ground && shard.speed.y < 0) {
            object.at.y = shard.ground;
            shard.speed *= Vec3(0.6f, -0.35f, 0.6f);
            shard.spin *= 0.5f;
        }
    }
}
