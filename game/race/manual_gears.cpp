#include "game/race/manual_gears.h"
#include "engine/scene/world.h"
#include "game/events/events.h"
#include "game/events/multiplayer_event.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"

void ManageManualGears::OnFrame() {
    const Ref<WorldEvent_Multiplayer> friends = CONT::Multiplayer;
    const Ref<WorldEvent> event = WorldEvent::Current();
    const bool shared = TWK::InMultiplayerMode == 1 && friends && friends->humanDriverCount >= 2;
    const bool lesson = event && event.As<WorldEvent_Tutorial>();
    const bool available = !shared && (!lesson || Owner().InWorld().SceneName() == "MRC_UI");
    TWK::ManualGearsAvailable = available;
    TWK::ManualGearsActive = available ? int(TWK::EnableGearNudge) : 0;
}
