#include "game/flow/race_screen.h"
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include "game/core/flow/pump.h"
#include "game/ui/screens/controls.h"

F_RaceScreen::F_RaceScreen(std::string_view tag, std::string button)
    : screen(SceneScreen::At(FlowPump::inst->Owner().InWorld(), tag)), button(std::move(button)) {
    UISettings::uiWantsMouse = true;
    if (screen)
        screen->Enter();
    if (screen && !screen->Offers())
        screen = {};
    else if (!screen)
        Log(Level::Information, "This place has no " + std::string(tag));
}

FlowStep F_RaceScreen::GoOn() {
    if (screen)
        screen->Leave();
    return Next();
}

FlowStep F_RaceScreen::Pump() {
    return screen ? Self() : GoOn();
}

FlowStep F_RaceScreen::Message(const Packet& pack) {
    return pack.name == button ? GoOn() : Self();
}
