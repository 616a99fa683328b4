#include "game/ui/widgets/input_visibility.h"
#include "game/core/tools/search.h"
#include "game/tweaks/career.h"
#include "game/tweaks/settings.h"

bool MouseControllerHide::PointerUsed() {
    const Input& input = Owner().InWorld().Use<Input>();
    const DeviceState& devices = input.Devices();
    return devices.mouse != oldMousePos || devices.buttons[0] || input.AnyKeyWentDown();
}

void MouseControllerHide::OnFrame() {
    static const Action used("UsedController");
    if (std::abs(player->GetAxis(used)) > 0.2f)
        TWK::MouseControllerHide = 1;
    if (PointerUsed()) {
        oldMousePos = Owner().InWorld().Use<Input>().Devices().mouse;
        TWK::MouseControllerHide = std::exchange(firstEventFlag, 0);
    }
    const bool hidden = (TWK::MouseControllerHide != 0 && !debugVisibility) || TWK::HasKeyboard != 1;
    canvas->Switch(!hidden && TWK::RunningOnMobile == 0);
}

void MouseControllerHide::Describe(Type<MouseControllerHide>& type) {
    type.link("canvas", &MouseControllerHide::canvas, Link::Here);
    type.field("debugVisibility", &MouseControllerHide::debugVisibility);
}

void ShowHideMouse::OnFrame() {
    if (!Owner().Children().empty())
        Owner().Children().front()->Switch(TWK::CursorVisible != 0);
}

void HideByName::OnFrame() {
    if (!cachedObject)
        cachedObject = MyExtensions::ContainsInChildren(Owner(), pattern);
    if (cachedObject)
        cachedObject->Switch(false);
}

void HideByName::Describe(Type<HideByName>& type) {
    type.field("pattern", &HideByName::pattern);
}

void ImageExcluder::Describe(Type<ImageExcluder>& type) {
    type.field("sprite", &ImageExcluder::sprite);
}
