// A road and cars on it, put together the way content does it.
#pragma once
#include "engine/physics/body.h"
#include "engine/physics/contact.h"
#include "engine/physics/physics.h"
#include "engine/physics/wheel.h"
#include "engine/scene/world.h"
#include <gtest/gtest.h>
#include <numbers>

// Writes down what its object touches.
class Witness : public Component, public Touched {
public:
    int entered = 0, stayed = 0, triggered = 0, left = 0;
    float hardest = 0;
    void OnContactEnter(const Contact& contact) override {
        ++entered;
        hardest = std::max(hardest, std::abs(glm::dot(contact.relativeVelocity, contact.First().normal)));
    }
    void OnContactStay(const Contact&) override { ++stayed; }
    void OnTriggerEnter(Collider&, Collider&) override { ++triggered; }
    void OnTriggerExit(Collider&, Collider&) override { ++left; }
    static void Describe(Type<Witness>&) {}
};

struct Car {
    Ref<Body> body;
    List<Ref<Wheel>> wheels; // rear right, front right, rear left, front left
    Ref<Witness> witness;

    void Drive(float torque, float brake = 0, float steer = 0) {
        for (std::size_t i = 0; i < 4; ++i) {
            wheels[i]->motorTorque = i % 2 ? 0 : torque;
            wheels[i]->brakeTorque = brake;
            wheels[i]->steerAngle = i % 2 ? steer : 0;
        }
    }
    void Roll(float speed) {
        body->SetVelocity(body->GetPose().Forward() * speed);
        body->RollWheels();
    }
    Vec3 Place() const { return body->GetPose().position; }
    float Speed() const { return glm::length(body->Velocity()); }
};

class Road : public testing::Test {
protected:
    static constexpr int Ground = 0, Cars = 1, Walls = 2;
    World world;
    Physics& physics = world.Use<Physics>();
    Object& scene = world.Scene().AddChild(Name("Road"));

    // A strip along z from behind the start, as a mesh with seams; `height` may bend it.
    void Pave(const std::function<float(float x, float z)>& height, float from = -100, float to = 3000) {
        auto mesh = std::make_shared<CollisionMesh>();
        const float xs[] = {-40, -20, -10, -6, 0, 6, 10, 20, 40};
        constexpr int Columns = 9;
        for (float z = from; z <= to; z += 4)
            for (float x : xs)
                mesh->points.push_back({x, height(x, z), z});
        AddMesh(mesh, Columns, Ground);
    }
    void Wall(float x, float side) { // 6 units high, solid towards `side`
        auto mesh = std::make_shared<CollisionMesh>();
        for (float z = -100; z <= 3000; z += 3)
            for (float y : {-1.0f, 6.0f})
                mesh->points.push_back({x, side > 0 ? 5 - y : y, z});
        AddMesh(mesh, 2, Walls);
    }
    Car AddCar(Vec3 at, float heading = 0) {
        Object& object = scene.AddSleeping(Name("Car"));
        object.at = at + Vec3(0, 0.6f, 0);
        object.turn.y = heading;
        object.layer = Cars;
        Car car;
        car.body = object.Add<Body>();
        car.body->mass = 72;
        car.body->angularDrag = 2;
        car.body->centreOfMass = {0, 0, -0.2f};
        auto& box = object.Add<BoxCollider>();
        box.size = {2.7f, 1, 7};
        box.centre.y = 0.05f; // hit above or below its middle of mass, it would roll over
        car.witness = object.Add<Witness>();
        for (int i = 0; i < 4; ++i) {
            Object& hub = object.AddSleeping(Name("Wheel"));
            hub.at = {i < 2 ? 1.15f : -1.15f, 0.48f + 0.15f - 0.6f, i % 2 ? 2.6f : -2.5f};
            Wheel& wheel = hub.Add<Wheel>();
            wheel.layers = 1 << Ground;
            wheel.forwardFriction = {0.33f, 1, 0.8f, 1, 14};
            wheel.sidewaysFriction = {i % 2 ? 0.12f : 0.075f, 1, 0.5f, 1, 2};
            car.wheels.push_back(wheel);
        }
        object.Wake();
        return car;
    }
    void Run(double seconds) {
        for (int i = 0; i < static_cast<int>(seconds / Clock::Step + 0.5); ++i)
            world.Frame(Clock::Step);
    }

private:
    void AddMesh(const std::shared_ptr<CollisionMesh>& mesh, int columns, int layer) {
        const int rows = static_cast<int>(mesh->points.size()) / columns;
        for (int row = 0; row + 1 < rows; ++row)
            for (int column = 0; column + 1 < columns; ++column) {
                const int a = row * columns + column, b = a + columns;
                for (int corner : {a, b, a + 1, a + 1, b, b + 1})
                    mesh->corners.push_back(corner);
            }
        Object& object = scene.AddSleeping(Name("Ground"));
        object.layer = layer;
        object.Add<MeshCollider>().data = mesh;
        object.Wake();
    }
};

inline float Flat(float, float) {
    return 0;
}
