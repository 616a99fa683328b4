// Brake torque on all wheels, the heat that it makes, and the light at the back.
#pragma once
#include "engine/stage/shape.h"
#include "game/car/parts/part.h"
#include "game/presentation/sound/handle.h"

class Brakes : public CarPart, public ISnapshot {
public:
    float mass = 40, specificHeatCapacity = 250, brakeTorque = 1110, cooling = 0.994f;
    Curve fade, wear;
    float temperature = 0, heatAbsorption = 1;
    bool applied = false;
    float energy = 0, energyChange = 0; // of the car's movement
    float handicap = 1;                 // a failure leaves 0.1 to 0.2 of the force
    float stuckOn = 0;                  // is added to every use
    bool broken = false, worn = false;
    float damage = 0, damageReport = 0, puffSparks = -1000;
    Ref<NoiseHandle> sfx;
    Ref<Object> brakeLight;
    float brakeLightOnUntil = 0, brakeLightBlinkRate = 6;
    List<Ref<Shape>> discs; // one on each wheel, that glow when they are hot

    void ReadyForTrack();
    void Apply(float amount, float actualSpeed, float sensibleSpeed); // in this step
    void ForceFixedUpdate();
    void Upgrade(const Brakes& to, int accelerationLevel, int brakingLevel);

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnStarted() override;
    static void Describe(Type<Brakes>& type);

private:
    void Glow();
    bool glows = false;
};
