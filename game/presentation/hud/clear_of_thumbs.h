// Where a read-out stands while the player drives with his thumbs, which cover its usual place.
#pragma once
#include "engine/canvas/rect.h"

class ClearOfThumbs : public Component {
public:
    Hold hold;
    Vec2 position{0};
    float size = 1; // of its own
    void OnFrame() override;
    static void Describe(Type<ClearOfThumbs>& type);

private:
    struct Place {
        Hold hold;
        Vec2 position{0};
        float size = 1;
    };
    Place other;
    bool moved = false;
};
