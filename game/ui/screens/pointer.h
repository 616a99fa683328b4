// The one pointer that all devices share in menus. A mouse or a finger moves it; what a pad selects pulls it
// onto itself, so that hovering and pressing mean the same for everybody.
#pragma once
#include "engine/canvas/screen.h"

// Where it is, and how far it may go.
class PlayerMouse : public Component {
public:
    Signal<int, bool> button; // which one, and whether it went down

    Vec2 ScreenPosition() const { return position; } // pixels from the lower left
    void SetScreenPosition(Vec2 pixel);              // as far as the area lets it
    void SetMovementArea(Vec2 low, Vec2 size);       // shares of the screen

    void OnFrame() override;
    static void Describe(Type<PlayerMouse>&) {}

private:
    Vec2 position, areaLow{0}, areaSize{1};
    Vec2 device; // where the player's hand was
    bool down = false;
};

// The picture of it: its object's rectangle, whose parent covers the screen. It is seen while the mouse moves
// and for a while after that. The desktop's own pointer is not there meanwhile.
class PointerGraphic : public Component {
public:
    // For so many frames it stays with the real mouse: a pointer that was placed is not seen to jump.
    static inline int ignoreMotionThisFrame = 0;
    static constexpr double Rest = 3; // seconds until a pointer that nobody moves goes
    Ref<PlayerMouse> mouse;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLate() override;
    static void Describe(Type<PointerGraphic>& type);

private:
    Vec2 seenAt;
    double moved = -Rest;
};

class MouseClickPosition : public Component {
public:
    static inline Ref<MouseClickPosition> inst;
    static inline Vec3 currentPos{0}, lastClickPos{0}; // in the world: now, and at the last press
    static inline int enableMouseCount = 0;            // frames until a placed pointer is free again

    Ref<PlayerMouse> playerMouse;

    // Onto the middle of an element, where it stays for two frames. A thing that is no part of a canvas is
    // seen through the camera, or the main one.
    static void ForceTo(const Object& element, const Camera* camera = nullptr);
    void RegisterClick(int button, bool pressed);

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<MouseClickPosition>& type);

private:
    Routine Release();
    Listener clicks;
};
