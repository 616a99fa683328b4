#include "game/presentation/sights/pit_crews.h"
#include "engine/scene/search.h"
#include "engine/stage/landscape.h"
#include "engine/stage/shape.h"
#include "game/car/vehicle.h"
#include "game/career/team_data.h"
#include "game/race/pits/pitting_trigger.h"
#include "game/race/position_tracker.h"
#include "game/tweaks/race.h"
#include <cmath>

static constexpr float Beside = 2.34f; // units from the middle of a car to those who work at its wheels

void PitCrews::Describe(Type<PitCrews>& type) {
    type.field("seconds", &PitCrews::seconds).field("way", &PitCrews::way);
}

void PitCrews::OnStarted() {
    const auto trigger = PittingTrigger::inst;
    const auto landscape = FindFirst<Landscape>(Owner().InWorld());
    plan = landscape ? landscape->Track() : nullptr;
    if (!trigger || !plan || plan->spots.empty())
        return;
    for (const Ref<PitGarage>& garage : trigger->garages) {
        const Pose box = WorldPose(garage->Owner());
        const Vec3 road = plan->spots[plan->Nearest(box.position)].at;
        Crew& crew = crews.emplace_back();
        crew.garage = garage;
        crew.side = box.ToLocal(road).x < 0 ? 1.0f : -1.0f;
        for (int group = 0; group < Groups; ++group) {
            Object& object = Owner().AddSleeping(Name("Crew"));
            object.Switch(false);
            Shape& shape = object.Add<Shape>();
            shape.mesh = (group == Front ? "crew/front/" : "crew/side/") + std::to_string(garage->index % 10);
            shape.materials = {"painted"};
            object.Wake();
            crew.groups[group] = object;
        }
    }
}

void PitCrews::OnFrame() {
    using enum CarControl::PitStage;
    const auto tracker = PositionTracker::inst;
    if (!tracker)
        return;
    const bool onGrid = TWK::CameraState == "Intro" || TWK::CameraState == "Grid";
    for (Crew& crew : crews) {
        auto stage = None;
        bool blocked = false; // by a car: nobody runs through it
        const Vec3 box = WorldPose(crew.garage->Owner()).position;
        for (const Ref<Vehicle>& car : tracker->carsOnTrack) {
            if (car && car->control->pitGarage == crew.garage)
                stage = car->control->pitStage;
            blocked |= car && glm::distance(car->pose.position, box) < 7;
            if (car && onGrid && car->control->team &&
                car->control->team->pitGarageIndex == crew.garage->index)
                StandOnGrid(crew, *car);
        }
        if (onGrid)
            continue;
        const bool works = stage >= Approach && stage <= Wait;
        Move(crew, Near, works);
        Move(crew, Far, works || (blocked && crew.out[Far] > 0));
        Move(crew, Front, stage == Wait);
    }
}

void PitCrews::Move(Crew& crew, int group, bool wanted) {
    float& out = crew.out[group];
    Object& people = *crew.groups[group];
    if (!wanted && out <= 0)
        return people.Switch(false);
    const float step = static_cast<float>(Owner().InWorld().clock.Delta()) / std::max(seconds, 0.01f);
    out = std::clamp(out + (wanted ? step : -step), 0.0f, 1.0f);
    const float place = group == Front ? 0 : group == Near ? Beside : -Beside;
    const bool runs = out > 0 && out < 1;
    const Vec3 at(crew.side * glm::mix(place + way, place, out * (2 - out)),
                  runs ? 0.14f * std::abs(std::sin(out * 16)) : 0, 0);
    Place(crew, group, WorldPose(crew.garage->Owner()), at);
}

// Those of a side are made to stand to the right of a car.
void PitCrews::Place(Crew& crew, int group, const Pose& car, Vec3 at) const {
    const bool left = group != Front && crew.side * (group == Near ? 1.0f : -1.0f) < 0;
    SetWorldPose(*crew.groups[group], car * Pose{at, Rotation({0, left ? 180.0f : 0.0f, 0})});
    crew.groups[group]->Switch(true);
}

void PitCrews::StandOnGrid(Crew& crew, const Vehicle& car) const {
    Pose pose = car.pose;
    pose.position.y = plan->spots[plan->Nearest(pose.position)].at.y;
    for (const int group : {Near, Far})
        Place(crew, group, pose, {crew.side * (group == Near ? Beside : -Beside), 0, 0});
}
