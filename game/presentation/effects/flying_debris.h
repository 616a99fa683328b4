// Pieces that fly off cars when they are hit, in the colours of those who lose them, and the sparks of a hit.
#pragma once
#include "engine/stage/particles.h"
#include "game/presentation/effects.h"

class FlyingDebris : public Component {
public:
    int shards = 24;      // the oldest are used again
    List<Colour> colours; // by livery, two each
    float impactVelocityScale = 0.25f, impactCountScale = 2, impactSpinScale = 40;
    Ref<Particles> sparks;

    void OnStarted() override;
    void OnLate() override;
    static void Describe(Type<FlyingDebris>& type);

private:
    struct Shard {
        Ref<Object> object;
        Vec3 speed{0}, spin{0};     // units and degrees a second
        float ground = 0, left = 0; // height of the ground; seconds
    };
    void Throw(const DebrisSpawner::Debris& debris);
    void Burst(Vec3 place, Vec3 velocity);

    std::vector<Shard> pieces;
    std::size_t next = 0;
    Listener debrisHeard, effectsHeard;
};
