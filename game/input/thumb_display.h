// Two thumbs on a touch screen: they follow the player's fingers, and their colour says whether the touch
// does what it should.
#pragma once
#include "engine/canvas/graphic.h"
#include "game/input/players.h"
#include "game/input/touch.h"

class ThumbDisplay : public Component {
public:
    List<Ref<Rect>> thumbParents;                // where they rest: left, right
    List<Ref<Image>> thumbs, arrows;             // the arrows steer, where zones do
    List<std::string> leftSprites, rightSprites; // one a mode, or one for all
    Colour boostColour{1, 0.82f, 0.29f, 1}, correctColour{0.23f, 0.89f, 0.53f, 1},
        incorrectColour{1, 0.48f, 0.42f, 1}, defaultColour{1, 1, 1, 0.45f};

    void Refresh(); // to the way in which the player drives now
    void OnCreated() override;
    void OnEnabled() override { Refresh(); }
    void OnFrame() override;
    static void Describe(Type<ThumbDisplay>& type);

private:
    struct Touch {
        Vec2 at{0}; // pixels
        bool active = false;
    };
    Vec2 Rest(std::size_t side) const;
    void TakeTouches();
    const Colour& LeftColour() const;
    const Colour& RightColour() const;
    void ColourArrows();

    PlayerInputWrapper::Player* player = nullptr;
    Touch touches[2];
    TouchModes::Mode mode = TouchModes::Tilt;
    int method = 0;
};
