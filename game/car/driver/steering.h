// Turns what the player does with his hands into what the front wheels do, by device and by speed.
#pragma once
#include "game/car/parts/part.h"

class Steering : public CarPart, public ISnapshot {
public:
    Curve mappingLowSpeed, mappingHighSpeed;         // of pads, keys and wheels
    Curve mappingMobileStraight, mappingMobileCurve; // of a device that is turned
    float highSpeed = 70;                            // at which the second one counts alone
    float steeringRate = 0.7f;                       // how fast the wheel follows the hand
    float curve = 0;                                 // of the road ahead, without its side
    bool directSteer = false;                        // a real wheel: nothing is changed
    float sensitivity = 1, lastLR = 0;
    float targetHeading = 0, headingDifference = 0; // degrees
    Vec3 perp{0}, roadDir{0};
    float absCurve = 0, leftCurve = 0, rightCurve = 0;
    float leftExtent = 0, carLateral = 0, rightExtent = 0;

    float Apply(float lr);
    float ZeroBoost(float rate) const;
    void SelfDrive() { lastLR = 0; }
    void ForceFixedUpdate();

    float TiltSteer(float lr) const;
    float ShipSteer(float lr); // a thumb on the glass steers a heading, not the wheels
    float GlassStickSteer(float lr) const;

    // Other ways to steer, that no device has chosen yet.
    float AssistedSteer() const; // keeps to the road by itself
    float AltStickTest(float lr);
    float SwipeSteer(float lr); // each stroke turns a little further

    bool Include() override;
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnFrame() override { steeringRate = Smoothing(); }
    static void Describe(Type<Steering>& type);

private:
    float currentSteer = 0, steerDecay = 1, snapshottedSteer = 0, useSnapshottedSteer = 0; // of strokes
    bool instReverse = true, snapshotSteer = false;
    float Smoothing();
    float ReferenceSpeed() const;
    float PlayerSensitivity() const;
    float Yaw() const;
};
