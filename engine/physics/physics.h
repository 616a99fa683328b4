// Bodies, colliders and wheels of a world, moved in each physics step.
#pragma once
#include "engine/physics/collider.h"
#include "engine/scene/service.h"
#include <functional>
#include <optional>

struct RayHit {
    Ref<Collider> collider;
    Vec3 point{0}, normal{0};
    float distance = 0;
    int triangle = -1;          // of a mesh
    Vec2 textureCoordinates{0}; // there, when the mesh has any
};

class Physics : public Service {
public:
    static constexpr int EveryLayer = -1;

    explicit Physics(World& world);
    ~Physics() override;

    Vec3 gravity{0, -14.2f, 0}; // a unit is 9/13 m
    int leastInnerSteps = 1;    // a step may be cut finer than it needs
    std::function<std::shared_ptr<const CollisionMesh>(const std::string& name)> findMesh;

    // The nearest collider on a way of `length` units. Passes over triggers unless they are wanted.
    std::optional<RayHit> Ray(Vec3 from, Vec3 direction, float length, int layers = EveryLayer,
                              bool triggers = false);
    List<Ref<Collider>> Touching(Collider& collider); // in the last step, in the order of their making

    void IgnoreLayers(int one, int other, bool ignore = true);
    void Ignore(Collider& one, Collider& other, bool ignore = true);

    // All bodies with their wheels, to the last bit. What is gone or new by then is left as it is.
    struct State;
    std::shared_ptr<const State> Save();
    void Restore(const State& state);

    int InnerSteps() const; // into which the last step was cut: more when something fast comes close

    void Simulate() override;
    void BeginPicture() override; // bodies stand between the last two steps, by the time that is owed
    void EndPicture() override;

private:
    friend class Body;
    friend class Collider;
    friend class MeshCollider;
    friend class Wheel;
    World& world;
    std::unique_ptr<struct Simulation> simulation;
};
