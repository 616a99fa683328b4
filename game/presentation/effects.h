// Bursts of sparks and debris that anybody in a race may ask for. Those who show them listen.
#pragma once
#include "engine/base/signal.h"
#include "engine/base/values.h"
#include <string>

struct ParticlePool {
    static inline Signal<const std::string&, Vec3, Vec3, Vec3> triggered; // effect, place, up, velocity
    static void Trigger(const std::string& effect, Vec3 position, Vec3 up, Vec3 velocity) {
        triggered.Tell(effect, position, up, velocity);
    }
};

struct DebrisSpawner {
    struct Debris {
        Vec3 point, normal, velocity;
        float impact;             // 0: a single shard
        int carIndex1, carIndex2; // whose colours the shards have
    };
    static inline Signal<const Debris&> spawned;
    static void Burst(const Debris& debris) { spawned.Tell(debris); }
    static void EmitShard(const Debris& debris) { spawned.Tell(debris); }
};
