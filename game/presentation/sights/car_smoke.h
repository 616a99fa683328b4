// Smoke, fire and flames of engines and gearboxes, and sparks where a body scrapes over the ground. One
// source of each serves all cars that a camera is near to.
#pragma once
#include "engine/stage/particles.h"
#include "game/car/rewind/snapshot.h"

class Vehicle;

class CarSmoke : public Component, public ISnapshot {
public:
    static constexpr float Seen = 260; // units from a camera
    Ref<Particles> smoke, oil, fire, flame, sparks;

    void Store(Floats&, std::size_t&) override {}
    void Retrieve(const Floats& buffer, std::size_t& offset) override; // what flies is of another time
    void OnLate() override;
    static void Describe(Type<CarSmoke>& type);

private:
    bool Near(Vec3 place) const;
    void Show(const Vehicle& car) const;
    void Throw(const Ref<Particles>& source, float rate, Vec3 place, Vec3 velocity, float cover = 1) const;
};
