// A screen that belongs to a place, not to the menus: the results over a track, the money after a race.
// The game's steps find it by the tag of its object, enter it and leave it.
#pragma once
#include "engine/scene/object.h"

class SceneScreen : public Component {
public:
    Ref<Object> canvas; // what is shown; the object itself when there is none

    virtual void Enter() { Shown().Switch(true); }
    virtual void Leave() { Shown().Switch(false); }

    virtual bool Offers() { return true; } // no: there is nothing on it for the player today

    static Ref<SceneScreen> At(World& world, std::string_view tag); // also one that sleeps
    static void Describe(Type<SceneScreen>& type);

private:
    Object& Shown() const { return canvas ? *canvas : Owner(); }
};
