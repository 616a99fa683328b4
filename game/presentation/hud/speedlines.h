// Streaks that fly over the picture when it gets fast.
#pragma once
#include "engine/base/random.h"
#include "engine/canvas/graphic.h"

class SpeedlinesEffect : public Component {
public:
    Vec2 length{1, 1}, height{1, 1},
        speed{500, 1000};       // least and most: scales of the template, units a second
    Vec2 padding{0};            // beyond the sides of its rectangle
    bool bidirectional = false; // some fly the other way
    Gradient colours;
    Ref<Object> streak; // what they are copied from
    int count = 20;

    // From 0, where chance decides alone, to 1, where one follows from the other.
    float linkLengthAndHeight = 0, linkSizeAndSpeed = 0, linkSizeAndColour = 0, linkSpeedAndColour = 0;
    float favourSmallOrLarge = 0.5f;
    bool linkSizeAndRenderOrder = false; // the largest lie above

    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<SpeedlinesEffect>& type);

private:
    struct Streak {
        Ref<Rect> rect;
        Ref<Image> image;
        float speed = 0;
    };
    void Spawn(std::size_t number);
    void MeasureRoom();
    std::vector<Streak> streaks;
    Vec2 spawnRangeX{0}, spawnRangeY{0};
};
