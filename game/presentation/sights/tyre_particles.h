// What one wheel throws up: grass, sand, spray, rubber; and what it shows of its damage.
#pragma once
#include "engine/animation/animator.h"
#include "engine/stage/particles.h"
#include "game/input/rumble.h"

class Tyre;
class Vehicle;
class WheelSkid;

// How an emitter throws, by the turning of its wheel.
struct Throw {
    float speedScale = 0.01f, rateScale = 0.1f;
    float distanceScale = -1; // below 0 it keeps what it has
};

class TyreParticleControl : public Component {
public:
    Ref<Vehicle> vehicle; // both above it
    Ref<Tyre> tyre;
    Ref<WheelSkid> skidEffect;
    // Each may be absent.
    Ref<Particles> debris, grass, sandPlume, waterPlume, waterTrail, tyrePop, tyreBlown, suspensionDamage,
        puddleSplash, sideSplash;
    Ref<Object> brakeDamage;
    Ref<Animator> tyreParticleAnimator;
    // How much of the wheel's turning becomes speed, and how much becomes number.
    Vec2 debrisSettings{0.002f, 0.02f}, grassSettings{0.01f, 0.1f}, sandPlumeSettings{0.01f, 0.1f},
        sandDebrisSettings{0.003f, 0.02f}, waterPlumeSettings{0.01f, 0.1f};
    Colour debrisColour{0.1f, 0.1f, 0.1f, 1}, sandColour{0.78f, 0.68f, 0.48f, 1};
    Rumble::Side rumbleSide = Rumble::Side::All;
    float personalEffectOffset = 0; // so that damaged wheels do not all look alike

    void OnCreated() override;
    void OnLate() override;
    static void Describe(Type<TyreParticleControl>& type);

private:
    void EmitParticles(const Ref<Particles>& emitter, bool on, Throw how = {});
    void EmitParticles(const Ref<Particles>& emitter, const Colour& colour, Throw how);
    void ShowBlowout();
    void ShowSurface();
    void ShowWornTyre();
    void ShowSpray(float fill, float least);
    void ShowDamage();
    void Animate(const char* what, float value);
    void Vibrate(float intensity);
    void Splash(bool on);
    bool popped = false, splashing = false;
};
std::vector<Word> Words(Rumble::Side);

// Puts a copy of one object below each wheel of all cars that race, and one on each car for wet roads.
class CarSights : public Component {
public:
    Ref<Object> wheel, rainLight, floor; // the last one below players' cars
    void OnFrame() override;
    static void Describe(Type<CarSights>& type);

private:
    List<Ref<Vehicle>> dressed;
    List<Ref<Object>> rainLights;
};
