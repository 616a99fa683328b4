#include "game/presentation/cam_config.h"
#include <algorithm>

void BespokeCamConfig::Describe(Type<BespokeCamConfig>& type) {
    type.field("playerCount", &BespokeCamConfig::playerCount).field("replace", &BespokeCamConfig::replace);
    type.field("config", &BespokeCamConfig::config);
}

void CamConfig::Describe(Type<CamConfig>& type) {
    type.field("name", &CamConfig::name).field("referencePoint", &CamConfig::referencePoint);
    type.field("trailDistance", &CamConfig::trailDistance).field("lookAt", &CamConfig::lookAt);
    type.field("fov", &CamConfig::fov).field("tiltWithCar", &CamConfig::tiltWithCar);
    type.field("tiltWithSteer", &CamConfig::tiltWithSteer).field("fixedYaw", &CamConfig::fixedYaw);
    type.field("trailLookAt", &CamConfig::trailLookAt);
    type.field("scaleLookAtWithSpeed", &CamConfig::scaleLookAtWithSpeed);
    type.field("slipstreamType", &CamConfig::slipstreamType);
    type.field("throttleDistanceMod", &CamConfig::throttleDistanceMod);
    type.field("anticipateCorner", &CamConfig::anticipateCorner)
        .field("cornerSlosh", &CamConfig::cornerSlosh);
    type.field("accelerationPitch", &CamConfig::accelerationPitch);
    type.field("accelerationPitchLimits", &CamConfig::accelerationPitchLimits);
    type.field("targetOrientationTrack", &CamConfig::targetOrientationTrack);
    type.field("hideDriver", &CamConfig::hideDriver).field("occludedCam", &CamConfig::occludedCam);
    type.field("occlusionDist", &CamConfig::occlusionDist).field("tiltLookAhead", &CamConfig::tiltLookAhead);
    type.field("listenerOffset", &CamConfig::listenerOffset).field("jiggleScale", &CamConfig::jiggleScale);
    type.field("posJiggleScale", &CamConfig::posJiggleScale);
    type.field("downslopeOffset", &CamConfig::downslopeOffset)
        .field("upslopeOffset", &CamConfig::upslopeOffset);
    type.field("downslopeGain", &CamConfig::downslopeGain).field("upslopeGain", &CamConfig::upslopeGain);
}

CamConfig CamConfig::Lerp(const CamConfig& from, const CamConfig& to, float share) {
    const float t = std::clamp(share, 0.0f, 1.0f);
    if (t == 0)
        return from;
    CamConfig result = share > 0.5f ? to : from; // what has no middle changes half-way
    const auto mix = [&](auto... fields) { ((result.*fields = Mix(from.*fields, to.*fields, t)), ...); };
    mix(&CamConfig::referencePoint, &CamConfig::trailDistance, &CamConfig::lookAt, &CamConfig::fov,
        &CamConfig::tiltWithCar, &CamConfig::tiltWithSteer, &CamConfig::throttleDistanceMod,
        &CamConfig::anticipateCorner, &CamConfig::cornerSlosh, &CamConfig::targetOrientationTrack,
        &CamConfig::accelerationPitch, &CamConfig::accelerationPitchLimits, &CamConfig::listenerOffset,
        &CamConfig::jiggleScale, &CamConfig::posJiggleScale, &CamConfig::downslopeOffset,
        &CamConfig::upslopeOffset, &CamConfig::downslopeGain, &CamConfig::upslopeGain);
    result.hideDriver = share > 0.9f ? to.hideDriver : from.hideDriver;
    return result;
}
