// How fast the rivals of each league are round each circuit, when they are alone. `build/fast/laps` lets them
// drive and writes it to content/events/Laps.xml.
#pragma once
#include "engine/scene/object.h"

class RivalLaps : public Component {
public:
    struct Laps {
        std::string track; // "Valdor Mirror Alt"
        int league = 5;
        List<float> first, second, third; // seconds for each third of the lap, by team
        float Time(std::size_t team) const { return first[team] + second[team] + third[team]; }
        float Best() const;
        static void Describe(Type<Laps>& type);
    };
    static inline Ref<RivalLaps> inst;

    List<Laps> laps;
    static const Laps* Find(std::string_view track, int league); // null: nobody has driven there

    void OnCreated() override { inst = this; }
    static void Describe(Type<RivalLaps>& type);
};
