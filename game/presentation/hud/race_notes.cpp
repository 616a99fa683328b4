#include "game/presentation/hud/race_notes.h"
#include "game/car/rewind/rewind.h"
#include "game/career/perk_registry.h"
#include "game/core/text/loc.h"
#include "game/presentation/follow_cam.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

void RewindBar::Describe(Type<RewindBar>& type) {
    type.field("panel", &RewindBar::panel).field("history", &RewindBar::history);
    type.field("place", &RewindBar::place).field("charges", &RewindBar::charges);
}

void RewindBar::OnFrame() {
    const auto rewind = Rewind::inst;
    const bool shows = rewind && rewind->backingUp;
    if (panel)
        panel->Switch(shows);
    if (!shows)
        return;
    if (history)
        history->fill = rewind->History();
    if (place)
        place->fill = rewind->Place();
    if (charges)
        charges->Set(Perks::PerkRegistry::infiniteRewinds
                         ? MyExtensions::Loc("[REWINDS_ENDLESS]")
                         : std::to_string(rewind->charges) + " / " + std::to_string(TWK::StartRetries));
}

void CameraName::Describe(Type<CameraName>& type) {
    type.field("racingContext", &CameraName::racingContext).field("text", &CameraName::text);
}

void CameraName::OnFrame() {
    const auto camera = racingContext ? racingContext->raceCamera : Ref<FollowCam>();
    const float seen = camera ? std::min(camera->camNameAlpha, 1.0f) : 0;
    if (!text)
        return;
    text->Owner().Switch(seen > 0);
    text->tint.alpha = seen;
    const auto chosen = static_cast<std::size_t>(std::max(camera ? camera->currentConfig : 0, 0));
    if (seen > 0 && chosen < camera->configs.size())
        text->Set(MyExtensions::Loc(camera->configs[chosen].name));
}
