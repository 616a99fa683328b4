// One kind of ground.
#pragma once
#include "engine/base/name.h"
#include "engine/scene/type.h"

struct SurfaceData {
    std::string name;            // "Track", "Curb", "Grass" ...: the tag of its colliders
    float grip = 1, wetgrip = 0; // wetgrip 0: as grip
    float drag = 0;              // below 0 it slows down
    bool onTrack = false;        // counts as track
    float wearFactor = 1, proWearFactor = 0;
    Curve abrasionDamage, impactDamage; // of a tyre, by speed
    float impairmentRate = 0;           // dirt on the tyres; below 0 it cleans them
    Colour impairmentColor;
    float jiggleOdds = 0, jiggleAmount = 0; // of the steering wheel
    bool debris = false;
    float moistureLevel = 0, rainEffect = 1;
    std::string tyreNoiseString, skidNoiseString;
    float suspensionWear = 1; // above 1 it shakes the suspension

    Name Tag() const { return tag; } // the name, quick to compare
    void Prepare(bool pro);          // fills in what content left to the rule

    static void Describe(Type<SurfaceData>& type);

private:
    Name tag;
};
