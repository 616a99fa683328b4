// What flies when cars hit something: sparks, and shards in their colours. The race says where; the scene's
// pool and its spawner show it. Without them nothing happens.
#pragma once
#include "engine/physics/body.h"
#include "engine/physics/contact.h"
#include "engine/stage/particles.h"
#include "engine/stage/shape.h"
#include "engine/stage/track_plan.h"
#include <map>

std::shared_ptr<const TrackPlan> TrackHere(World& world); // none: nobody can race here
void TakeColourOfGravel(Particles& dust);                 // which is snow in some places

// Effects by name, each with as many particle systems as may be seen at a time: the children of that name.
class ParticlePool : public Component {
public:
    static inline Ref<ParticlePool> inst;
    std::map<std::string, List<Ref<Particles>>> pools;

    static void Trigger(const std::string& fxName, Vec3 position, Vec3 up, Vec3 velocity);
    void OnCreated() override;
    static void Describe(Type<ParticlePool>&) {}
};

// Each child is a shard, with a body of its own; the oldest one is thrown again.
class DebrisSpawner : public Component {
public:
    struct Debris {
        Vec3 point, normal, velocity;
        float impact;             // 0: a single shard
        int carIndex1, carIndex2; // whose colours the shards have
    };
    static inline Ref<DebrisSpawner> inst;
    static void Burst(const Debris& debris); // with the next frame
    static void EmitShard(const Debris& debris);

    int meshVariants = 3; // of shards for each of the ten cars: "debris/0" on
    float impactVelocityScale = 0.35f, impactCountScale = 4, impactSpinScale = 0.4f;

    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<DebrisSpawner>& type);

private:
    void Throw(const Debris& debris);
    void SetUpColours();
    struct Shard {
        Ref<Body> body;
        Ref<Shape> shape;
    };
    std::vector<Shard> shards;
    std::vector<std::shared_ptr<Mesh>> meshes;
    std::shared_ptr<Texture> colours; // a column a car: its first colour above its second
    std::size_t nextChild = 0;
    Debris pending{};
};

// Barriers of tyres give way: some of theirs fly off and lie about. Each child is one, with a body of its own.
class TyreStacks : public Component {
public:
    static inline Ref<TyreStacks> inst;
    static void Hit(Vec3 point, Vec3 normal, float impact); // by a car; other barriers stay as they are
    void OnCreated() override;
    static void Describe(Type<TyreStacks>&) {}

private:
    bool Soft(Vec3 point) const;
    void Throw(Vec3 from, Vec3 velocity);
    std::vector<Ref<Body>> tyres;
    std::size_t next = 0;
};

// Breaks once, when something hits it hard enough.
class Explode : public Component, public Touched {
public:
    float impactLimit = 5; // units a second
    Ref<Shape> meshRenderer;
    Ref<Body> rigid;
    Ref<Particles> explosion;
    void OnContactEnter(const Contact& contact) override;
    static void Describe(Type<Explode>& type);
};
