#include "game/presentation/sights/adboards.h"
#include "engine/stage/stage.h"
#include "game/core/flow/ready.h"
#include "game/events/world_event.h"

void AdboardImageFeed::OnCreated() {
    ReadySteady::WaitForIt("S_WorldEvent", *this, [this] {
        // Today's boards serve both top leagues.
        if (const Ref<WorldEvent> event = WorldEvent::Current())
            Show(static_cast<float>(std::clamp(event->tier - 2, 0, 3)));
    });
}

void AdboardImageFeed::OnDestroyed() {
    ReadySteady::Forget(*this);
    Show(0);
}

void AdboardImageFeed::Show(float decades) const {
    static const Name boards("_Adboards");
    Owner().InWorld().Use<Stage>().shared.Set(boards, decades);
}
