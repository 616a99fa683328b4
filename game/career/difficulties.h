// How strong rivals are where their strength has a name, as in quick races.
#pragma once
#include "engine/scene/component.h"
#include "game/career/driving_profile.h"

class Difficulties : public Component {
public:
    static inline Ref<Difficulties> inst;
    struct Level {
        std::string name;           // "[EASY]"
        DrivingProfile back, front; // of the ninth car on the grid, and of the first
        static void Describe(Type<Level>& type);
    };
    List<Level> levels; // the last one counts for names that are not there

    static const Level& Named(std::string_view name);

    void OnCreated() override { inst = this; }
    static void Describe(Type<Difficulties>& type);
};
