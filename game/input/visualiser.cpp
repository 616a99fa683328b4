#include "game/input/visualiser.h"

void InputVisualiser::Describe(Type<InputVisualiser>& type) {
    type.field("X", &InputVisualiser::X).field("Y", &InputVisualiser::Y);
}

void InputVisualiser::OnFrame() {
    X->Set(player->Axis("Steer"));
    Y->Set(player->Axis("Accelerate"));
}
