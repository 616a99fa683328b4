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
    StandAtTheLine();
}

// On the side of the pits, looking at those who arrive. The teams hang over their wall behind the line.
void ChequeredFlag::StandAtTheLine() {
    const auto landscape = FindFirst<Landscape>(Owner().InWorld());
    const auto plan = landscape ? landscape->Track() : nullptr;
    if (!plan || plan->spots.empty() || plan->step <= 0)
        return;
    const TrackPlan::Spot& line = plan->spots[0];
    const bool pitsRight =
        !plan->pits.boxes.empty() && glm::dot(plan->pits.boxes[0].at - line.at, line.right) > 0;
    side = pitsRight ? 1.0f : -1.0f;
    SetWorldPose(Owner(), {line.at + line.right * side * (line.half + beside), LookAlong(-line.ahead)});
    constexpr float Wall = 5.6f, First = 8, Apart = 13; // units from the road; from the line
    for (std::size_t i = 2; i < Owner().Children().size() && !plan->pits.boxes.empty(); ++i) {
        const float after = First + Apart * static_cast<float>(i - 2);
        const TrackPlan::Spot& spot = plan->spots[static_cast<std::size_t>(after / plan->step)];
        SetWorldPose(*Owner().Children()[i],
                     {spot.at + spot.right * side * (spot.half + Wall), LookAlong(spot.right * -side)});
    }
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
    flagChild->turn = {0, side > 0 ? 0.0f : 180.0f, 28 * std::sin(passed * 5.5f)}; // over the road
    flagChild->Switch(size > 0.01f);
    for (std::size_t i = 1; i < Owner().Children().size(); ++i)
        Owner().Children()[i]->Switch(waves);
    if (waves && TWK::RaceState == "None")
        Owner().Switch(false);
}
