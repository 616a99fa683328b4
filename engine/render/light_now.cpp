#include "engine/render/light_now.h"
#include "engine/render/sight.h"
#include <algorithm>

LightNow::LightNow(const Stage& stage, Vec3 eye) {
    const Air& air = stage.air;
    const Daylight& day = air.daylight;
    toSun = glm::length(day.sun) > 0 ? glm::normalize(day.sun) : Vec3(0, 1, 0);
    sunLight = day.sunLight;
    const Light* brightest = nullptr;
    for (const Light* light : stage.lights) {
        if (light->kind == Light::Kind::Sun) {
            if (!brightest || light->strength > brightest->strength)
                brightest = light;
            continue;
        }
        const Lamp lamp{glm::vec4(Vec3(light->Owner().Matrix()[3]) * MetresAUnit,
                                  std::max(light->reach, 0.01f) * MetresAUnit),
                        glm::vec4(light->Linear(), 0)};
        const auto away = [eye](const Lamp& one) {
            return glm::distance(Vec3(one.place), eye) - one.place.w;
        };
        int place = lampCount;
        while (place > 0 && away(lamp) < away(lamps[place - 1]))
            --place;
        for (int i = std::min(lampCount, 3); i > place; --i)
            lamps[i] = lamps[i - 1];
        if (place < 4)
            lamps[place] = lamp;
        lampCount = std::min(lampCount + 1, 4);
    }
    if (brightest) {
        toSun = -glm::normalize(Vec3(brightest->Owner().Matrix()[2]));
        sunLight = brightest->Linear();
        shadows = brightest->shadows;
    }
    const Vec3 ambient = LinearLight(air.ambient) * air.ambientStrength;
    above = day.above * ambient;
    below = day.below * ambient;
    if (!air.fog)
        return;
    fogKind = static_cast<float>(air.fogKind);
    fogDensity = (air.fogDensity < 0 ? day.haze : air.fogDensity) / MetresAUnit;
    fogStart = air.fogStart * MetresAUnit;
    fogEnd = air.fogEnd * MetresAUnit;
    fogColour = glm::vec4(LinearLight(air.fogColour), air.fogColour.alpha);
}
