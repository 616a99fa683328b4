#include "game/input/types.h"
#include "game/input/go_back.h"
#include "game/input/taps.h"
#include "game/input/visualiser.h"

void AddPlayerTypes(Types& types) {
    types.add<PlayerInputWrapper, InputVisualiser, ControllerButtonEvents, GoBack>();
    types.add<ButtonToInputAxis, ButtonToInputButton, InputButtonListener, AxisToSlider>();
}
