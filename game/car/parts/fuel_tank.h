// The fuel and its reserve. A rival with a plan has what the plan says instead of what he burnt.
#pragma once
#include "game/car/parts/part.h"

class FuelTank : public CarPart, public ISnapshot {
public:
    static constexpr float UnitMass = 12, ReserveMass = 5;

    Vec2 aiLerpStart{0}, aiLerpEnd{0}; // x: laps driven, y: fuel; a start of 0 fuel is no plan
    float capacity = 100, contents = 30, reserve = 0, refillRate = 0.5f, fuelUsed = 0;
    int refuelOnLap = 1000, refuelInterval = 1000; // of a rival
    List<Vec2> lapHistory;                         // the lowest and the highest of each lap

    void Consume(float amount);
    bool WantToPit() const;
    bool IsLow() const; // hardly any left, and not enough for the rest of the race
    void ForceFixedUpdate();

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnFrame() override;
    static void Describe(Type<FuelTank>& type);
};
