// Everything may happen to everybody at any moment; the world has to stand it.
#include "engine/base/log.h"
#include "tests/engine/physics/car.h"

namespace {
// Cars that roll over at full speed come down on every corner.
TEST_F(Road, NobodyFallsThroughTheRoad) {
    Pave(Flat, -1000, 2000);
    for (int i = 0; i < 40; ++i) {
        SCOPED_TRACE(i);
        Car car = AddCar({0, 0.5f + world.random.Between(0, 4), 0});
        Run(Clock::Step);
        const auto any = [&](float most) { return world.random.Between(-most, most); };
        car.body->SetVelocity({any(20), any(30), 100});
        car.body->SetSpin({any(15), any(15), any(15)});
        float lowest = 1;
        for (int step = 0; step < 150; ++step) {
            Run(Clock::Step);
            if (std::abs(car.Place().x) > 36) // over the edge of the road
                break;
            lowest = std::min(lowest, car.Place().y);
        }
        EXPECT_GT(lowest, 0);
        car.body->Owner().Destroy();
        Run(Clock::Step);
    }
}

// ---- the breaker ----

class Breaker;
struct Ring* ring;
struct Ring { // all that the breakers know
    World& world;
    Object& scene;
    Random chance{};
    std::vector<Ref<Breaker>> all{};

    Ring(World& world, Object& scene) : world(world), scene(scene) { ring = this; }
    ~Ring() { ring = nullptr; }

    std::size_t Below(std::size_t end) { return chance.Bits() % end; }
    float Odd() { // a number that somebody might write
        static constexpr float values[] = {0, -1, 1e-30f, 0.3f, 2, 5, 3e38f, -3e38f};
        const std::size_t which = Below(std::size(values) + 2);
        return which < std::size(values)    ? values[which]
               : which == std::size(values) ? std::numeric_limits<float>::infinity()
                                            : std::numeric_limits<float>::quiet_NaN();
    }
    Vec3 OddPlace() { return Below(4) ? Vec3(Near(), Near(), Near()) : Vec3(Odd(), Odd(), Odd()); }
    float Near() { return chance.Between(-6, 6); }
    Breaker* Any();
    void Throw(); // one more thing into the ring
};

class Breaker : public Component, public Touched {
public:
    Breaker() { ring->all.push_back(this); }
    void OnStep() override { Act(8); }
    void OnDisabled() override { Act(8); }
    void OnContactEnter(const Contact&) override { Act(2); }
    void OnContactStay(const Contact&) override { Act(20); }
    void OnTriggerEnter(Collider&, Collider&) override { Act(2); }
    void OnTriggerStay(Collider&, Collider&) override { Act(20); }
    void OnTriggerExit(Collider&, Collider&) override { Act(2); }
    static void Describe(Type<Breaker>&) {}

private:
    void Act(std::size_t seldom);
    void Bend(Body& body);
    void Bend(Wheel& wheel);
    void Bend(Collider& collider);
    void Ask(Physics& physics, Breaker& other);
};

Breaker* Ring::Any() {
    std::erase_if(all, [](const Ref<Breaker>& each) { return !each; });
    return all.empty() ? nullptr : all[Below(all.size())].Get();
}

void Ring::Throw() {
    Breaker* host = Any();
    Object& object = (host && !Below(5) ? host->Owner() : scene).AddSleeping(Name("Thing"));
    object.at = {Near(), Near() + 4, Near()};
    object.turn = {chance.Between(0, 360), chance.Between(0, 360), 0};
    object.layer = static_cast<int>(Below(4));
    if (Below(4))
        object.Add<Body>();
    for (std::size_t i = Below(3); i < 3; ++i)
        switch (Below(6)) {
        case 0:
            object.Add<SphereCollider>();
            break;
        case 1:
            object.Add<CapsuleCollider>();
            break;
        case 2:
            object.Add<BoxCollider>().trigger = true;
            break;
        case 3: {
            auto mesh = std::make_shared<CollisionMesh>();
            for (int point = 0; point < 9; ++point)
                mesh->points.push_back(OddPlace());
            for (int corner = 0; corner < 40; ++corner)
                mesh->corners.push_back(static_cast<int>(Below(11)) - 1);
            if (Below(2))
                mesh->textureCoordinates.resize(9);
            object.Add<MeshCollider>().data = mesh;
            break;
        }
        default:
            object.Add<BoxCollider>().size = {2, 1, 3};
        }
    for (std::size_t i = 0; i < Below(5); ++i) {
        Object& hub = object.AddSleeping(Name("Wheel"));
        hub.at = {Near() / 4, 0, Near() / 4};
        hub.Add<Wheel>();
    }
    object.Add<Breaker>();
    object.Wake();
}

void Breaker::Bend(Body& body) {
    float* const numbers[] = {&body.mass, &body.drag, &body.angularDrag};
    switch (ring->Below(12)) {
    case 0:
    case 1:
        *numbers[ring->Below(3)] = ring->Odd();
        return;
    case 2:
        body.centreOfMass = ring->OddPlace();
        return;
    case 3:
        body.kinematic = !body.kinematic;
        return;
    case 4:
        return body.Teleport({ring->OddPlace(), {ring->Odd(), ring->Near(), 0, 0}});
    case 5:
        return body.Teleport({{0, 20'000, 0}, {1, 0, 0, 0}});
    case 6:
        return body.SetVelocity(ring->OddPlace() * 20.0f);
    case 7:
        return body.SetSpin(ring->OddPlace() * 4.0f);
    case 8:
        return body.AddForceAt(ring->OddPlace() * 1000.0f, ring->OddPlace());
    case 9:
        return body.AddImpulseAt(ring->OddPlace(), ring->OddPlace());
    case 10:
        body.Owner().at = ring->OddPlace();
        return;
    default:
        body.RollWheels();
    }
}

void Breaker::Bend(Wheel& wheel) {
    float* const numbers[] = {&wheel.mass,
                              &wheel.radius,
                              &wheel.dampingRate,
                              &wheel.suspensionDistance,
                              &wheel.centre.y,
                              &wheel.suspensionSpring.spring,
                              &wheel.suspensionSpring.damper,
                              &wheel.suspensionSpring.targetPosition,
                              &wheel.forceAppPointDistance,
                              &wheel.forwardFriction.extremumSlip,
                              &wheel.forwardFriction.asymptoteSlip,
                              &wheel.sidewaysFriction.extremumValue,
                              &wheel.sidewaysFriction.stiffness,
                              &wheel.motorTorque,
                              &wheel.brakeTorque,
                              &wheel.steerAngle};
    *numbers[ring->Below(std::size(numbers))] = ring->Odd();
    (void)wheel.ModelPose();
}

void Breaker::Bend(Collider& collider) {
    if (auto* box = dynamic_cast<BoxCollider*>(&collider))
        (ring->Below(2) ? box->size : box->centre) = ring->OddPlace();
    if (auto* sphere = dynamic_cast<SphereCollider*>(&collider))
        sphere->radius = ring->Odd();
    if (auto* capsule = dynamic_cast<CapsuleCollider*>(&collider))
        capsule->height = ring->Odd();
    if (ring->Below(6) == 0)
        collider.trigger = !collider.trigger;
    if (ring->Below(6) == 0)
        collider.Owner().scale = ring->OddPlace();
    collider.Changed();
}

void Breaker::Ask(Physics& physics, Breaker& other) {
    const Ref<Collider> one = Owner().Get<Collider>(), two = other.Owner().Get<Collider>();
    switch (ring->Below(5)) {
    case 0:
        if (one && two)
            physics.Ignore(*one, *two, ring->Below(2)); // a fault for those that are off
        return;
    case 1:
        return physics.IgnoreLayers(static_cast<int>(ring->Below(4)), static_cast<int>(ring->Below(4)),
                                    ring->Below(2));
    case 2:
        (void)physics.Ray(ring->OddPlace(), ring->OddPlace(), ring->Odd(), -1, ring->Below(2));
        return;
    case 3:
        if (one)
            (void)physics.Touching(*one);
        return;
    default:
        static std::shared_ptr<const Physics::State> kept;
        kept ? physics.Restore(*kept) : void();
        kept = kept ? nullptr : physics.Save();
    }
}

void Breaker::Act(std::size_t seldom) {
    if (!ring || ring->Below(seldom))
        return;
    Breaker* any = ring->Any();
    Breaker& other = any ? *any : *this;
    Object& object = other.Owner();
    const auto components = object.Components();
    Component& part = *components[ring->Below(components.size())];
    switch (ring->Below(12)) {
    case 0:
        return object.Switch(!object.Switched());
    case 1:
        return part.Switch(!part.On());
    case 2:
        return ring->all.size() > 5 ? object.Destroy() : void();
    case 3:
        return &part != &other ? part.Destroy() : void();
    case 4:
        return ring->all.size() < 25 ? ring->Throw() : void();
    case 5:
        return object.MoveTo(ring->Below(2) ? ring->scene : Owner()); // may be a fault
    case 6:
        object.layer = static_cast<int>(ring->Odd() > 0 ? 3 : -7);
        return;
    case 7:
        throw Fault("on purpose");
    case 8:
        return Ask(ring->world.Use<Physics>(), other);
    default:
        if (auto* body = dynamic_cast<Body*>(&part))
            Bend(*body);
        if (auto* collider = dynamic_cast<Collider*>(&part))
            Bend(*collider);
        for (const Ref<Wheel>& wheel : object.GetAll<Wheel>())
            Bend(*wheel);
    }
}

TEST_F(Road, WhateverHappensInsideItACarDrivesOn) {
    Pave(Flat);

    std::optional<Ring> all(std::in_place, world, scene);
    for (int round = 0; round < 25; ++round) {
        SCOPED_TRACE(round);
        all->chance.Seed(static_cast<std::uint64_t>(round));
        for (int i = 0; i < 12; ++i)
            all->Throw();
        for (int step = 0; step < 100; ++step) {
            Run(Clock::Step);
            for (const Ref<Body>& body : scene.GetAll<Body>()) {
                const Vec3 place = body->GetPose().position, velocity = body->Velocity(), spin = body->Spin();
                for (const Vec3& each : {place, velocity, spin})
                    ASSERT_TRUE(std::isfinite(each.x) && std::isfinite(each.y) && std::isfinite(each.z))
                        << body->Owner().Path() << Written(place) << ", " << Written(velocity) << ", "
                        << Written(spin);
            }
        }
        for (const Ref<Breaker>& each : std::vector<Ref<Breaker>>(all->all))
            if (each)
                each->Owner().Destroy();
        Run(Clock::Step);
        for (int layer = 0; layer < 16; ++layer)
            physics.IgnoreLayers(layer / 4, layer % 4, false);
    }
    all.reset();
    Car car = AddCar({0, 0, 0});
    Run(1);
    car.Drive(300);
    Run(2);
    EXPECT_GT(car.Speed(), 20);
    EXPECT_GT(car.Place().y, 0.4f);
}
} // namespace
