#include "game/presentation/hud/proximity_alert.h"
#include "engine/base/rounds.h"
#include "engine/scene/search.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/core/tools/blends.h"
#include "game/presentation/hud/location_tracker.h"
#include "game/presentation/hud/sign_room.h"
#include "game/race/racing_context.h"
#include <cmath>

namespace {
constexpr float FarAway = 1000;

void Blend(const Ref<Graphic>& part, const Colour& goal, float share) {
    constexpr float Seen = 0.01f;
    if (!part)
        return;
    part->tint = Mix(part->tint, goal, share);
    part->Owner().Switch(part->tint.alpha > Seen || goal.alpha > 0);
}
} // namespace

void ProximityAlert::Describe(Type<ProximityAlert>& type) {
    type.order(30); // after its tracker
    type.field("racingContext", &ProximityAlert::racingContext)
        .field("trackedVehicle", &ProximityAlert::trackedVehicle);
    type.field("mainArrow", &ProximityAlert::mainArrow).field("subArrow", &ProximityAlert::subArrow);
    type.field("playerHelmet", &ProximityAlert::playerHelmet).field("tla", &ProximityAlert::tla);
    type.field("brightColour", &ProximityAlert::brightColour)
        .field("darkColour", &ProximityAlert::darkColour);
}

void ProximityAlert::OnCreated() {
    tracker = Owner().Get<LocationTracker>();
    for (const Ref<Graphic>& part : {mainArrow, subArrow, playerHelmet, Ref<Graphic>(tla.Get())})
        if (part)
            part->tint.alpha = 0;
}

void ProximityAlert::OnStarted() {
    if (const Ref<SignRoom> room = InParents<SignRoom>(Owner()))
        room->Enter(*this);
}

LocationTracker* ProximityAlert::Arrow() const {
    return tracker && tracker->offScreen && mainArrow && mainArrow->Owner().Active() ? tracker.Get()
                                                                                     : nullptr;
}

LocationTracker* ProximityAlert::Helmet() const {
    return tracker && !tracker->offScreen && playerHelmet && playerHelmet->Owner().Active() ? tracker.Get()
                                                                                            : nullptr;
}

Vec2 ProximityAlert::FaceBeside() const {
    const Ref<Rect> face = playerHelmet ? playerHelmet->Owner().Get<Rect>() : nullptr;
    const float turn = glm::radians(Owner().turn.z);
    const Vec2 ahead(std::cos(turn), std::sin(turn)), aside(-ahead.y, ahead.x);
    return face ? ahead * face->position.x + aside * face->position.y : Vec2(0);
}

float ProximityAlert::Ahead() const {
    const auto lap = static_cast<float>(MRC::Environment::inst->trackLength);
    const float ahead =
        trackedVehicle->trackCounter->racePosition.y - racingContext->vehicle->trackCounter->racePosition.y;
    return lap > 0 && std::abs(ahead) <= 100 * lap ? WithoutRounds(ahead, lap) : 0;
}

void ProximityAlert::OnLate() {
    if (!MRC::Environment::inst || !trackedVehicle || !racingContext || !racingContext->vehicle || !tracker)
        return;
    const float ahead = trackedVehicle->hidden ? FarAway : Ahead();
    const Colour off{0, 0, 0, 0};
    Colour main = off, sub = off, who = off;
    if (!tracker->offScreen || ahead > 5 || ahead < -15) {
        who = ahead >= -5 && ahead <= 30 ? brightColour : off;
    } else {
        main = who = ahead > -5 ? brightColour : darkColour;
        sub = ahead > -10 ? main : off;
    }
    const float share = MyExtensions::FR_LerpScaled(0.2f, Owner().InWorld().clock.Delta());
    Blend(mainArrow, main, share);
    Blend(subArrow, sub, share);
    Blend(playerHelmet, who, share);
    Blend(Ref<Graphic>(tla.Get()), who, share);
    if (playerHelmet) // stays upright, with the letters on it
        playerHelmet->Owner().turn.z = -Owner().turn.z;
}
