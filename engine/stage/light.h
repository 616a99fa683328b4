// A lamp or the sun. Without one the sky brings its own sun.
#pragma once
#include "engine/scene/object.h"

class Light : public Component {
public:
    enum class Kind { Sun, Lamp };
    Kind kind =
        Kind::Sun; // a sun shines along its object's z from everywhere, a lamp all round from its place
    Colour colour;
    float strength = 1;
    float reach = 15;    // of a lamp, units
    bool shadows = true; // of a sun

    Vec3 Linear() const; // its light as it is added up

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Light>& type);
};
std::vector<Word> Words(Light::Kind);
