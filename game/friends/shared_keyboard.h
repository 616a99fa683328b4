// Two players before one keyboard: while friends race and the second of them has no pad, the arrow keys are
// his, and player 1 keeps the left half.
#pragma once
#include "engine/input/input.h"

class SharedKeyboard : public Component {
public:
    static bool IsShared() { return shared; }
    // In the lobby each has a light of his own, once the second has joined. Elsewhere they move one together.
    static bool SharesMenus();

    void OnFrame() override;
    static void Describe(Type<SharedKeyboard>& type) { type.order(-99); } // after pads were given to players

private:
    static inline bool shared = false;
};
