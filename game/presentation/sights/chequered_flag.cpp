#include "game/presentation/sights/chequered_flag.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "engine/stage/landscape.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/core/tools/blends.h"
#include "game/events/world_event.h"
#include "game/race/position_tracker.h"
#include "game/tweaks/race.h"
#include <cmath>

void ChequeredFlag::Describe(Type<ChequeredFlag>& type) {
    type.field("beside", &ChequeredFlag::beside).field("arm", &ChequeredFlag::arm);
}

void ChequeredFlag::OnStarted() {
    const auto& children = Owner().Children();
    if (children.size() > 0)
        flagChild = *children[0];
    if (children.size() > 1)
        sparkleChild = *children[1];
    StandAtTheLine();
}

// On the side where the pits are not, looking at those who arrive.
void ChequeredFlag::StandAtTheLine() {
    const auto landscape = FindFirst<Landscape>(Owner().InWorld());
    const auto plan = landscape ? landscape->Track() : nullptr;
    if (!plan || plan->spots.empty())
        return;
    const TrackPlan::Spot& line = plan->spots[0];
    const bool pitsRight =
        !plan->pits.boxes.empty() && glm::dot(plan->pits.boxes[0].at - line.at, line.right) > 0;
    const float side = pitsRight ? -1.0f : 1.0f;
    SetWorldPose(Owner(), {line.at + line.right * side * (line.half + beside), LookAlong(-line.ahead)});
}

void ChequeredFlag::OnFrame() {
    const auto tracker = PositionTracker::inst;
    const auto event = WorldEvent::Current();
    const auto environment = MRC::Environment::inst;
    if (!flagChild || !tracker || tracker->carsInRaceOrder.empty() || !tracker->carsInRaceOrder[0] ||
        !event || event->laps == 0 || !environment)
        return;
    const float left = static_cast<float>(event->laps * environment->trackLength) -
                       tracker->carsInRaceOrder[0]->trackCounter->racePosition.y;
    const bool waves = left < Near;
    size +=
        ((waves ? 1.0f : 0.0f) - size) * MyExtensions::FR_LerpScaled(0.1f, Owner().InWorld().clock.Delta());
    flagChild->scale = Vec3(size);
    const auto passed = static_cast<float>(Owner().InWorld().clock.Time());
    flagChild->turn = {0, 0, 28 * std::sin(passed * 5.5f)};
    flagChild->Switch(size > 0.01f);
    if (sparkleChild)
        sparkleChild->Switch(waves);
    if (waves && TWK::RaceState == "None")
        Owner().Switch(false);
}
