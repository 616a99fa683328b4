#include "game/ui/screens/pointer.h"
#include "engine/canvas/hand.h"
#include "engine/input/input.h"
#include "engine/routine/waits.h"
#include "engine/stage/displays.h"
#include "engine/stage/stage.h"

// ---- where it is ----

void PlayerMouse::SetScreenPosition(Vec2 pixel) {
    Screen& screen = Owner().InWorld().Use<Screen>();
    const Vec2 low = areaLow * screen.Size();
    position = glm::clamp(pixel, low, low + areaSize * screen.Size());
    Hand& hand = screen.HandOf(0);
    if (position != hand.At() && !hand.IsDown()) // a press is not dragged along
        hand.Point(position);
    device = hand.At();
}

void PlayerMouse::SetMovementArea(Vec2 low, Vec2 size) {
    areaLow = low;
    areaSize = size;
}

void PlayerMouse::OnFrame() {
    const Hand& hand = Owner().InWorld().Use<Screen>().HandOf(0);
    if (hand.At() != device)
        SetScreenPosition(hand.At());
    if (hand.IsDown() != down)
        button.Tell(0, down = hand.IsDown());
}

// ---- what is seen of it ----

void PointerGraphic::Describe(Type<PointerGraphic>& type) {
    type.link("mouse", &PointerGraphic::mouse, Link::Here);
}

void PointerGraphic::OnEnabled() {
    Owner().InWorld().Use<Displays>().drawsPointer = true;
}

void PointerGraphic::OnDisabled() {
    Owner().InWorld().Use<Displays>().drawsPointer = false;
}

void PointerGraphic::OnLate() {
    const Ref<Rect> rect = Owner().Get<Rect>();
    const Ref<Rect> around = Owner().Parent() ? Owner().Parent()->Get<Rect>() : Ref<Rect>();
    const bool ignores = ignoreMotionThisFrame > 0;
    ignoreMotionThisFrame -= ignores;
    if (!rect || !around || !mouse)
        return;
    const Vec2 real = Owner().InWorld().Use<Input>().Devices().mouse;
    const double now = Owner().InWorld().clock.RealTime();
    if (std::exchange(seenAt, real) != real)
        moved = now;
    rect->alpha = now - moved < Rest ? 1 : 0;
    const Vec2 at = ignores ? real : mouse->ScreenPosition();
    rect->hold.low = rect->hold.high = Vec2(0);
    rect->position = around->ToLocal(at);
}

// ---- placing it ----

void MouseClickPosition::Describe(Type<MouseClickPosition>& type) {
    type.link("playerMouse", &MouseClickPosition::playerMouse, Link::Here);
}

void MouseClickPosition::OnCreated() {
    inst = this;
    if (playerMouse)
        clicks = playerMouse->button.Hear([this](int which, bool pressed) { RegisterClick(which, pressed); });
}

void MouseClickPosition::OnEnabled() {
    StopRoutines();
    StartRoutine(Release());
}

void MouseClickPosition::OnFrame() {
    currentPos = Vec3(Owner().Matrix()[3]);
}

void MouseClickPosition::RegisterClick(int, bool pressed) {
    if (pressed)
        lastClickPos = Vec3(Owner().Matrix()[3]);
}

void MouseClickPosition::ForceTo(const Object& element, const Camera* camera) {
    if (!inst || !inst->playerMouse)
        return;
    World& world = inst->Owner().InWorld();
    Vec2 at;
    if (const Ref<Rect> rect = element.Get<Rect>()) {
        rect->Rebuild(); // it may have been shown just now
        at = Vec2(rect->ToScreen() * Vec3(rect->Size() / 2.f, 1));
    } else {
        const Ref<Camera> main = camera ? Ref<Camera>() : world.Use<Stage>().MainCamera();
        if (!camera && !main)
            return;
        at = Vec2((camera ? *camera : *main).ToScreen(Vec3(element.Matrix()[3])));
    }
    PlayerMouse& mouse = *inst->playerMouse;
    PointerGraphic::ignoreMotionThisFrame = enableMouseCount = 2;
    mouse.SetMovementArea(Vec2(0), Vec2(1));
    mouse.SetScreenPosition(at);
    mouse.SetMovementArea(mouse.ScreenPosition() / world.Use<Screen>().Size(), Vec2(0));
}

Routine MouseClickPosition::Release() {
    for (;;) {
        co_await NextFrame();
        if (enableMouseCount > 0 && --enableMouseCount == 0 && playerMouse)
            playerMouse->SetMovementArea(Vec2(0), Vec2(1));
    }
}
