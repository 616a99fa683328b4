#include "game/tools/desk.h"
#include "engine/scene/content.h"
#include "game/input/debug_helper.h"
#include "game/tools/console.h"

void OpenDesk(World& world) {
    DebugHelper::developing = true;
    Object& desk = world.Use<Content>().Make("tools.Desk", world.Kept());
    for (const Ref<DebugConsole>& console : desk.GetAll<DebugConsole>())
        console->Switch(true);
}
