// Light, sky and the air in between.
#pragma once
#include "engine/scene/object.h"

// What a sky gives to all that lies under it. Colours are light as it adds up, and may exceed 1.
struct Daylight {
    Vec3 sun{0.50f, 0.65f, 0.42f}; // the way to it
    Vec3 sunLight{3.2f, 2.8f, 2.1f};
    Vec3 above{0.31f, 0.45f, 0.70f}, below{0.16f, 0.18f, 0.13f}; // light from sky and ground
    Vec3 zenith{0.045f, 0.19f, 0.56f}, horizon{0.56f, 0.75f, 0.92f};
    Vec3 glow{0.55f, 0.48f, 0.34f}; // of the sky round the sun
    float haze = 0.00045f;          // how thick the air is, a unit
    float exposure = 0.93f;
    float lamps = 0; // 0 to 1: how far the lamps of a place are on
    Vec3 lampLight{2.1f, 1.9f, 1.5f};
    Vec3 cloudBright{1.22f, 1.2f, 1.14f}, cloudDark{0.46f, 0.57f, 0.74f};
};
Daylight Mix(const Daylight& from, const Daylight& to, float share);

// The air as it is now: any code may change it, and the next picture shows it.
struct Air {
    enum class Fog { Haze, Linear, Exponential, Squared };

    Daylight daylight;
    float wet = 0; // 0 to 1: how much roads mirror

    bool fog = true;
    Fog fogKind = Fog::Haze;          // `Haze` thickens slowly and thins with height
    Colour fogColour{1, 1, 1, 0};     // its alpha is how much it counts against the colour of the sky behind
    float fogDensity = -1;            // a unit; below 0: what the daylight says
    float fogStart = 0, fogEnd = 500; // units, of a linear one

    Colour ambient; // colours the light from sky and ground
    float ambientStrength = 1;
};
std::vector<Word> Words(Air::Fog);

// The sky of a scene: between two daylights that art knows by name. No first one: that of the landscape.
class Sky : public Component {
public:
    std::string from = "clear", to; // the second may be left out
    float blend = 0;                // 0 to 1
    std::string lowFrom, lowTo;     // what shows low down, when that is another sky: weather that is coming
    float lowBlend = 0;
    float wet = 0; // how much roads mirror when this sky begins; code may change it later
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Sky>& type);
};
