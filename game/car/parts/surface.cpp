#include "game/car/parts/surface.h"

void SurfaceData::Describe(Type<SurfaceData>& type) {
    type.field("name", &SurfaceData::name).field("grip", &SurfaceData::grip);
    type.field("wetgrip", &SurfaceData::wetgrip).field("drag", &SurfaceData::drag);
    type.field("onTrack", &SurfaceData::onTrack).field("wearFactor", &SurfaceData::wearFactor);
    type.field("proWearFactor", &SurfaceData::proWearFactor);
    type.field("abrasionDamage", &SurfaceData::abrasionDamage)
        .field("impactDamage", &SurfaceData::impactDamage);
    type.field("impairmentRate", &SurfaceData::impairmentRate);
    type.field("impairmentColor", &SurfaceData::impairmentColor);
    type.field("jiggleOdds", &SurfaceData::jiggleOdds).field("jiggleAmount", &SurfaceData::jiggleAmount);
    type.field("debris", &SurfaceData::debris).field("rainEffect", &SurfaceData::rainEffect);
    type.field("tyreNoiseString", &SurfaceData::tyreNoiseString);
    type.field("skidNoiseString", &SurfaceData::skidNoiseString);
    type.field("suspensionWear", &SurfaceData::suspensionWear);
}

void SurfaceData::Prepare(bool pro) {
    tag = Name(name);
    if (wetgrip == 0)
        wetgrip = grip;
    if (proWearFactor == 0)
        proWearFactor = wearFactor;
    if (pro)
        wearFactor = proWearFactor;
}
