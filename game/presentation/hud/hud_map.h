// The circuit on a player's map. Its line is worked out once a track; the maps of all players share it.
#pragma once
#include "engine/canvas/graphic.h"

class Circuit;

// When the first one is there, "R_MapReady" is raised. A map turns its object so that the circuit's longest
// extent stands upright; whoever wants it level turns the object above.
class HUDMap : public Graphic {
public:
    float mapSize = 250;         // units of the canvas that the longest extent takes
    float trackWidth = 5;        // half the width of the line, units of the canvas
    float rim = 4;               // of its outline
    int grainStep = 6;           // grains from corner to corner of the line
    Tone colour, edge;           // of the line and its outline
    bool colourBySector = false; // with a bar where each third of the lap begins: for hot laps

    struct Corner {
        Vec2 at, across; // on a map of size 1; a unit vector to the right
        bool bar;        // a sector begins here
    };
    static inline std::vector<Corner> verts;
    static inline float mapAngle = 0; // degrees
    static void GenerateMap(const Circuit& circuit, int step);

    void OnCreated() override;
    void OnFrame() override;
    bool Changed() override;
    void Draw(Pen& pen) override;
    static void Describe(Type<HUDMap>& type);

private:
    void DrawLine(Pen& pen, float half, Colour colour) const;
    void DrawBars(Pen& pen) const;
    Vec2 On(Vec2 place) const { return place * mapSize; }
    bool thisInstanceDone = false;
    Seen<float, float, float, Tone, Tone, Colour, bool, bool> seen;
};
