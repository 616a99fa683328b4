// One way to follow a car.
#pragma once
#include "engine/scene/type.h"

struct CamConfig {
    std::string name;             // a text key
    Vec3 referencePoint{0, 3, 0}; // the anchor, from the car
    float trailDistance = 6;      // how far behind the anchor it may stay
    Vec3 lookAt{0, 1.5f, 6};
    float fov = 55; // degrees
    float tiltWithCar = 0, tiltWithSteer = 0;
    bool fixedYaw = false, trailLookAt = false, scaleLookAtWithSpeed = false;
    int slipstreamType = 0;
    float throttleDistanceMod = 0, anticipateCorner = 0, cornerSlosh = 0;
    float accelerationPitch = 0;
    Vec2 accelerationPitchLimits{0};
    float targetOrientationTrack = 1; // how quickly it turns with the car
    bool hideDriver = false;
    int occludedCam = -1; // the one to use where something is in the way
    float occlusionDist = 0;
    Curve tiltLookAhead;
    Vec3 listenerOffset{0};
    float jiggleScale = 1, posJiggleScale = 1;
    Vec3 downslopeOffset{0}, upslopeOffset{0}; // of the anchor on the steepest slope
    float downslopeGain = 1, upslopeGain = 1;

    static CamConfig Lerp(const CamConfig& from, const CamConfig& to, float share);
    static void Describe(Type<CamConfig>& type);
};

// Takes the place of one of the ways when so many players share the screen.
struct BespokeCamConfig {
    int playerCount = 0, replace = 0;
    CamConfig config;
    static void Describe(Type<BespokeCamConfig>& type);
};
