#include "game/input/types.h"
#include "game/input/detector.h"
#include "game/input/editions.h"
#include "game/input/forced.h"
#include "game/input/frame_rate.h"
#include "game/input/go_back.h"
#include "game/input/platform.h"
#include "game/input/remap.h"
#include "game/input/taps.h"
#include "game/input/thumb_display.h"
#include "game/input/touch.h"
#include "game/input/triggers.h"
#include "game/input/visualiser.h"

void AddPlayerTypes(Types& types) {
    types.add<PlayerInputWrapper, ControllerDetector, CheckControllerAssignment, ControllerSelect>();
    types.add<KeyboardRemap, InputVisualiser, FrameRateManager>();
    types.add<ControllerButtonEvents, GoBack, InputTrigger, ControllerButtonSetTweak, InputBlocker,
              HideShow>();
    types.add<ButtonToInputAxis, ButtonToInputButton, InputButtonListener, AxisToSlider>();
    types.add<TouchZone, TouchStick, TouchModes, ThumbDisplay, JoystickSelfAnchor, TiltControl,
              SliderToTiltSensitivity>();
    types.add<CycleMobileInputMode, ShowIfMobile, ShowChildrenIfMobile>();
    types.add<ForceButton, HoverTrigger>();
    types.add<SKUManager, SpawnBySKU, PersistentSwitch, SKUSimplify, SkuNav>();
    types.add<SwapLanguage, SteamManager, SuspendHandler, XboxSaveInterface, PS4Utility>();
}
