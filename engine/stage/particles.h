// Smoke, dust, sparks, spray: many small pictures that a source throws out.
#pragma once
#include "engine/scene/object.h"
#include <span>

class Particles : public Component {
public:
    struct Burst {
        float time = 0; // seconds after the start of a round
        int count = 10;
        static void Describe(Type<Burst>& type);
    };
    struct Particle {
        Vec3 place, speed;
        Colour colour;
        float size = 0, age = 0, life = 1, turn = 0;
    };

    // What authors say. Two numbers are limits between which each particle draws its own.
    std::string texture = "puff"; // a name that art knows
    bool glows = false;           // adds its light instead of covering what lies behind
    bool plays = true;            // by itself, whenever it is enabled
    bool loops = true;
    float length = 5;           // seconds of a round
    int most = 200;             // at a time; who would be one more is not thrown out
    Vec2 life{1, 1};            // seconds
    Vec2 startSpeed{1, 1};      // units a second, along the source's z
    Vec2 startSize{0.5f, 0.5f}; // units across
    Colour startColour;
    float spread = 20;    // degrees to each side of that way; 180: all round
    float width = 0;      // of the source, units
    float fall = 0;       // units a second each second, downwards
    float drag = 0;       // share of its speed that one loses in a second
    float spin = 0;       // degrees a second, to either side
    bool follows = false; // particles move with the source
    float inherits = 0;   // share of the source's own speed
    bool emission = true;
    float rate = 10;            // a second
    float rateOverDistance = 0; // a unit that the source moves
    List<Burst> bursts;
    Curve sizeOverLife{{{0, 1}}}; // from 0, thrown out, to 1, gone
    Gradient colourOverLife{{{0, {1, 1, 1, 1}}, {1, {1, 1, 1, 0}}}};

    void Play();  // from the start of a round, unless it plays already
    void Stop();  // throws out no more; what flies goes on
    void Clear(); // what flies is gone
    void Emit(int count);
    // One more, as if the source were there and moved so. For one source that serves many places.
    void EmitAt(Vec3 place, Vec3 velocity, float cover = 1);
    bool Playing() const { return playing; }                  // or would throw out, if emission were on
    bool Alive() const { return playing || !flying.empty(); } // anything to be seen, now or soon
    void SetEmission(bool on) { emission = on; }
    std::span<const Particle> Flying() const { return flying; }
    glm::mat4 ToWorld() const; // from the places of particles

    void Move(float seconds); // by the stage, once a frame
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Particles>& type);

private:
    void Throw(Vec3 back); // `back`: towards where the source was a moment ago
    void ThrowDue(float seconds);
    std::vector<Particle> flying;
    bool playing = false, placed = false;
    float time = 0, owed = 0;
    Vec3 last{0}, speed{0}; // of the source
};
