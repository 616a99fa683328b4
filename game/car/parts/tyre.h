// One of the four tyres: what it stands on, how worn and dirty it is, and how much it grips.
#pragma once
#include "engine/physics/wheel.h"
#include "engine/stage/shape.h"
#include "game/car/parts/part.h"
#include "game/car/parts/surface.h"

enum class Compound { None, Soft, Hard, Wet };
std::span<const Word> Words(Compound);

class Tyre : public CarPart, public ISnapshot {
public:
    static constexpr float BurstGrip = 0.3f;

    Ref<Wheel> wheel;
    Ref<Object> wholeModel, burstModel, wheelSpinModel; // the last one for when it turns too fast to see
    Ref<Shape> tread;                                   // over it: dirt and wear of a player's tyre
    Curve stiffness;                                    // grip by wear, 0 to 100
    float stiffnessScale = 1, originalStiffnessScale = 0;
    Curve extremum, powerCurve;
    Curve performanceCurve; // grip by dirt
    Curve moistureMod;      // grip by wetness
    float wear = 0, totalWearThisRace = 0, wearRate = 0;
    float blowOut = 110; // wear at which it bursts
    float wearFactor = 0, wearFactorWet = 0, originalWearFactor = 0, originalWearFactorWet = 0;
    float wetWearThreshold = 0.2f;
    float impairment = 0, impairmentModifier = 1; // dirt, 0 to 100; and what it leaves of the push
    float tractionControl = 1;
    float forwardSlip = 0, sidewaysSlip = 0, RPM = 0;
    const SurfaceData* touchingSurface = nullptr; // of the race's environment
    float damageReport = 0;
    float transitionDamper = 1; // set to 0 after a pit stop; the grip comes back in 2 s
    std::string tyreTypeName;
    Compound compound = Compound::Soft;
    SlipCurve sidewaysFriction, forwardFriction;           // as applied
    SlipCurve sidewaysFrictionCache, forwardFrictionCache; // as fitted
    SlipCurve originalSidewaysFrictionCache;
    float maxGripWear = 22, maxGrip = 0;
    float toe = 0;   // degrees, of a bent wheel
    Name contactTag; // the surface, "Puddle", or none in the air
    float wheelSpin = 0, curveScale = 1;
    float surfaceGrip = 0; // only in the steps that look at the ground
    Colour defaultColor{0.2745f, 0.2745f, 0.2745f, 1}, impairedColor = defaultColor;
    float excessBraking = 0;
    Vec3 bend{0}; // of a buckled wheel: degrees by which its models are turned
    bool buckled = false;
    Vec3 knocked{0}; // the same, by a crash: it only shows
    Vec3 groundNormal{0};
    bool onTrack = true, aiCar = true, whole = true, inPuddle = false;
    float stiffnessCache = 1, performanceCache = 1, moistureLevelForWearCache = 0;
    Ref<Collider> restingOn;

    bool ForceFixedUpdate(float vehicleSpeed, bool isAICar, bool pitting); // whether it is on the track
    void HandleImpact(float impact, Vec3 drag, Collider& other);
    void ApplyUpgrades(int tier, int grip, int speed, float gripHCAP, float wearHCAP, bool startWarm);
    void GrabOriginalValues();
    void Fit(const Tyre& from, float wearMod); // the values of another set
    void Bend(Vec3 turn);                      // 0: as it was made
    void Knock(float impact);                  // units a second
    void Straighten();                         // after repairs

    bool Include() override { return static_cast<bool>(wheel); }
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnCreated() override;
    void OnFrame() override;
    void TurnModels();
    static void Describe(Type<Tyre>& type);

private:
    void LookAtGround(float vehicleSpeed, bool pitting);
    void TouchSurface(const SurfaceData& surface, const GroundHit& hit, float vehicleSpeed, float& wetness);
    void WearDown(float wetness);
    void SetFriction(float vehicleSpeed);
    void ShowCompound();
    void ShowModel();
    void ShowTread();

    bool originalsTaken = false;
    float lastSurfaceGrip = 1, wetGrip = 1; // of the last look at the ground
};

// Holds back the power while the rear tyres slip.
class TractionControl : public CarPart {
public:
    bool passThrough = true;
    float lateralModeration = 0.5f, longitudinalModeration = 0.5f, lateralSensitivity = 1;
    float ModeratePower(float desiredPower) const;
    static void Describe(Type<TractionControl>& type);
};
