// The other body shells of each era. They stand on the same wheels; nose, cover, pods and wings are their
// own.
#include "art/car/eras.h"

namespace art {
namespace {
constexpr float NoseFrom = 0.8f; // metres: before it begins the cockpit

void ShapeNose(Era& era, float wide, float high, float edge) {
    const float length = era.tub.Front() - NoseFrom;
    for (Section& section : era.tub.s)
        if (section.z > NoseFrom) {
            const float along = (section.z - NoseFrom) / length;
            section.w *= mix(1.0f, wide, along);
            section.y1 = section.y0 + (section.y1 - section.y0) * mix(1.0f, high, along);
            section.e = mix(section.e, edge, along);
        }
}

// A slim one: a needle for a nose, pods that begin late and end low, one more blade at the back.
Era Slim(Era era) {
    ShapeNose(era, era.tub.s[0].w > 0.2f ? 0.45f : 0.8f, 0.7f, 2.2f);
    for (std::size_t i = 0; i < era.pod.s.size(); ++i) {
        Section& section = era.pod.s[i];
        const float back = static_cast<float>(i) / static_cast<float>(era.pod.s.size() - 1);
        section.z -= 0.22f * (1 - back);
        section.w *= 0.92f;
        section.y1 *= mix(0.96f, 0.72f, back);
        section.e = std::min(section.e, 3.2f);
    }
    for (Section& section : era.cover.s)
        section.w *= 0.86f;
    era.rearWing.elements += 1;
    era.rearWing.step *= 0.72f;
    era.rearWing.chord *= 0.86f;
    era.frontWing.sweep += 0.16f;
    era.frontWing.taper += 0.12f;
    era.spokes += 3;
    return era;
}

// A strong one: a broad nose, full pods, a closed cover with a fin, a wing that stands high.
Era Strong(Era era) {
    ShapeNose(era, era.tub.s[0].w > 0.2f ? 1.12f : 1.75f, 1.12f, 6);
    for (Section& section : era.pod.s) {
        section.w *= 1.05f;
        section.y1 *= 1.12f;
        section.e = 6;
    }
    if (era.engine) {
        era.engine = false;
        era.cover = {{{-0.36f, 0, 0.20f, 0.45f, 1.00f, 3.2f},
                      {-0.8f, 0, 0.21f, 0.34f, 0.90f, 3.2f},
                      {-1.35f, 0, 0.21f, 0.2f, 0.64f, 3.4f},
                      {-1.66f, 0, 0.17f, 0.20f, 0.50f, 3.6f}}};
    }
    era.fin += 0.20f;
    era.rearWing.y += 0.07f;
    era.rearWing.plateAbove += 0.05f;
    era.frontWing.plateAbove += 0.07f;
    era.frontWing.rise += 0.05f;
    era.covers = true;
    return era;
}
} // namespace

const std::vector<Shell>& Shells() {
    static const std::vector<Shell> all = [] {
        std::vector<Shell> made;
        for (const Era& era : Eras()) {
            const std::string name = era.name;
            made.push_back({name, era});
            made.push_back({name + ".1", Slim(era)});
            made.push_back({name + ".2", Strong(era)});
        }
        return made;
    }();
    return all;
}
} // namespace art
