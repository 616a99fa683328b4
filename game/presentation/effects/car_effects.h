// What cars throw up and lose: tyre smoke, dust, grass, spray, sparks, smoke of broken parts, flames, and
// rubber on the road. One source for each of them serves all cars that a camera is near to; the others cost
// nothing.
#pragma once
#include "engine/stage/particles.h"
#include "game/car/rewind/snapshot.h"

class Tyre;
class Vehicle;

class CarEffects : public Component, public ISnapshot {
public:
    static constexpr float Seen = 260; // units from a camera

    Ref<Particles> tyreSmoke, dust, sand, grass, spray, sparks, smoke, oil, fire, flame;

    // Winding back takes what flies away.
    void Store(Floats&, std::size_t&) override {}
    void Retrieve(const Floats&, std::size_t&) override;
    void OnLate() override;
    static void Describe(Type<CarEffects>& type);

private:
    struct Wheels { // of one car
        Ref<Vehicle> car;
        std::array<int, 4> marks{-1, -1, -1, -1};
        std::array<bool, 4> popped{};
    };
    Wheels& Of(Vehicle& car);
    bool Near(Vec3 place) const;
    void Show(Vehicle& car);
    void Roll(Vehicle& car, const Tyre& tyre, int& mark);
    void Skid(Vehicle& car, const Tyre& tyre, Vec3 place, float wetness, int& mark);
    void Damage(Vehicle& car);
    void Scrape(Vehicle& car);
    // `rate` a second; `spread` units a second to any side.
    void Throw(Particles* source, float rate, Vec3 place, Vec3 velocity, float cover = 1) const;

    std::vector<Wheels> known;
    float seconds = 0;
};
