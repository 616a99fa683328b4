// A flat picture in the world.
#pragma once
#include "engine/scene/object.h"
#include "engine/stage/material.h"

class Placard : public Component {
public:
    std::string texture; // a name that art knows
    Vec2 size{1};        // units
    Colour colour;
    bool turns = false;             // always faces the camera; otherwise it is seen from where z points to
    bool glows = false;             // adds its light instead of covering what lies behind
    std::shared_ptr<Texture> given; // instead of the named one

    std::shared_ptr<Texture> Shown();
    const Material& Face(); // that holds it
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Placard>& type);

private:
    std::shared_ptr<Texture> found;
    std::string foundName;
    Material face;
};
