// What stands still while the game is paused.
#pragma once
#include "engine/routine/waits.h"
#include "engine/scene/world.h"

inline bool GamePaused(const Component& component) {
    return component.Owner().InWorld().clock.Scale() == 0;
}

// Its frames are skipped while the game is paused.
class PausableBehaviour : public Component {
public:
    virtual void PauseSafeUpdate() {}
    virtual void PauseSafeLateFrame() {}

    void OnFrame() final {
        if (!GamePaused(*this))
            PauseSafeUpdate();
    }
    void OnLate() final {
        if (!GamePaused(*this))
            PauseSafeLateFrame();
    }
    static void Describe(Type<PausableBehaviour>&) {}
};

// co_await PauseSafeWaitForUpdate(): the next frame that is not paused.
struct PauseSafeWaitForUpdate : Wait<PauseSafeWaitForUpdate> {
    bool Over(const Clock& clock) const { return clock.Scale() != 0; }
};
