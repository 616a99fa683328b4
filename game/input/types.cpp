#include "game/input/types.h"
#include "game/input/editions.h"
#include "game/input/frame_rate.h"
#include "game/input/go_back.h"
#include "game/input/taps.h"
#include "game/input/visualiser.h"

void AddPlayerTypes(Types& types) {
    types.add<PlayerInputWrapper, InputVisualiser, FrameRateManager>();
    types.add<ControllerButtonEvents, GoBack>();
    types.add<ButtonToInputAxis, ButtonToInputButton, InputButtonListener, AxisToSlider>();
    types.add<SKUManager, SpawnBySKU, PersistentSwitch, SKUSimplify, SkuNav>();
}
