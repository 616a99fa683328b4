// The boost tank. Driving close behind another car fills it, and makes the air thinner.
#pragma once
#include "engine/physics/contact.h"
#include "game/car/parts/part.h"

class Slipstream : public CarPart, public ISnapshot {
public:
    static constexpr float capacity = 100, consumptionRate = 0.5f; // a step

    float contents = 0;
    bool boosting = false, accumulating = false;
    float accumulationAmt = 0; // the best offer of this step
    Ref<Vehicle> accumulatingFrom;
    bool infiniteBoost = false;
    float dragModifier = 1;
    bool boostHasBeenEmpty = false; // no boost until it holds more than 10

    void ForceFixedUpdate();
    void Accumulate(float amount, Vehicle& from);
    void Refill(float amount) { contents = std::min(contents + amount, capacity); }

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    static void Describe(Type<Slipstream>& type);
};

// On the volume behind a car: gives those in it a slipstream.
class GiveSlipstream : public Component, public Touched {
public:
    Ref<Vehicle> vehicle;
    void ApplyScale();
    void OnTriggerEnter(Collider& own, Collider& other) override { OnTriggerStay(own, other); }
    void OnTriggerStay(Collider& own, Collider& other) override;
    static void Describe(Type<GiveSlipstream>& type);
};
