// A band that an object draws behind itself.
#pragma once
#include "engine/scene/object.h"
#include <span>

class Trail : public Component {
public:
    struct Point {
        Vec3 place;
        float age = 0; // seconds
    };
    bool emitting = true;
    float life = 1;       // seconds until a point goes
    float width = 0.3f;   // units
    float closest = 0.2f; // units between two points
    bool glows = false;   // adds its light instead of covering what lies behind
    Curve widthOverLife{{{0, 1}, {1, 0}}};
    Gradient colour{{{0, {1, 1, 1, 1}}, {1, {1, 1, 1, 0}}}}; // from its young end

    // Oldest first. Who moves them keeps their number.
    std::span<Point> Points() { return points; }
    void Clear() { points.clear(); }

    void Move(float seconds); // by the stage, once a frame
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Trail>& type);

private:
    std::vector<Point> points;
};
