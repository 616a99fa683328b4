/*
 * Makes a crew of seven groups for each pit garage and moves them with the car that belongs there.
 * Each frame OnFrame finds that car and its pit stage, lets Serve pass it to PitWork, and then has
 * Move run each group out or back according to what PitWork reports. During the intro and on the
 * grid this is skipped, and two groups stand beside their team's car instead. Positions are
 * reckoned in the car's frame, for which the garage's pose stands in at the pits.
 */
#include "game/presentation/sights/pit_crews.h"
#include "engine/scene/search.h"
#include "engine/stage/landscape.h"
#include "engine/stage/shape.h"
#include "game/car/vehicle.h"
#include "game/career/team_data.h"
#include "game/race/pits/pitting_trigger.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"
#include <cmath>

static constexpr float Beside = 2.34f;   // units from the middle of a car to those who work at its wheels
static constexpr float StepBack = 0.85f; // units that they keep off while there is nothing to do

void PitCrews::Describe(Type<PitCrews>& type) {
    type.field("seconds", &PitCrews::seconds).field("way", &PitCrews::way);
}

void PitCrews::OnStarted() {
    const auto trigger = PittingTrigger::inst;
    const auto landscape = FindFirst<Landscape>(Owner().InWorld());
    plan = landscape ? landscape->Track() : nullptr;
    // Crews are made only past this point, so whoever handles one may rely on a plan with at least
    // one spot.
    if (!trigger || !plan || plan->spots.empty())
        return;
    for (const Ref<PitGarage>& garage : trigger->garages) {
        const Pose box = WorldPose(garage->Owner());
        const Vec3 road = plan->spots[plan->Nearest(box.position)].at;
        Crew& crew = crews.emplace_back();
        crew.garage = garage;
        // If the road lies to the left of the box, the garage is on the right, and side is 1.
        crew.side = box.ToLocal(road).x < 0 ? 1.0f : -1.0f;
        const auto add = [&](const std::string& mesh) -> Object& {
            // It sleeps until its mesh and materials are set, and starts switched off because the
            // crew begins out of sight.
            Object& object = Owner().AddSleeping(Name("Crew"));
            object.Switch(false);
            Shape& shape = object.Add<Shape>();
            shape.mesh = mesh;
            shape.materials = {"painted"};
            object.Wake();
            return object;
        };
        constexpr const char* meshes[Groups] = {"side", "side", "guns", "guns", "hose", "board", "front"};
        for (int group = 0; group < Groups; ++group)
            crew.groups[group] = add(std::string("crew/") +
                                     (group <= Far && SideOf(crew, group) < 0 ? "left" : meshes[group]) +
                                     "/" + std::to_string(garage->index % 10));
        for (int go = 0; go < 2; ++go)
            crew.signs[go] = add("crew/sign/" + std::to_string(go));
        crew.work.Begin(Owner());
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
        Vehicle* served = nullptr;
        bool blocked = false; // by a car: nobody runs through it
        const Vec3 box = WorldPose(crew.garage->Owner()).position;
        for (const Ref<Vehicle>& car : tracker->carsOnTrack) {
            if (car && car->control->pitGarage == crew.garage) {
                GiveWheels(crew, *car);
                stage = car->control->pitStage;
                // PitWork is given the car only while it waits in the box. Before and after that
                // it gets null and winds its work down.
                served = stage == Wait ? car.Get() : nullptr;
            }
            // Counts cars of other garages too, since one passing close by is just as much in the
            // way.
            blocked |= car && glm::distance(car->pose.position, box) < 7;
            if (car && onGrid && car->control->team &&
                car->control->team->pitGarageIndex == crew.garage->index) {
                GiveWheels(crew, *car);
                StandOnGrid(crew, *car);
            }
        }
        // Move isn't called on the grid. Once that is over it finds the two groups with no way
        // covered and nobody wanted, and hides them.
        if (onGrid)
            continue;
        Serve(crew, served);
        const bool works = stage >= Approach && stage <= Wait;
        for (const int group : {Near, NearGuns, Board})
            Move(crew, group, works, crew.work.wheels);
        // These have to cross the car's path to get home, so they stay put while a car is near.
        // Those still in the garage aren't drawn out by it, which is what the test of out is for.
        for (const int group : {Far, FarGuns})
            Move(crew, group, works || (blocked && crew.out[group] > 0), crew.work.wheels);
        Move(crew, Hose, works, crew.work.fuel);
        Move(crew, Front, stage == Wait && crew.work.busy);
    }
}

void PitCrews::GiveWheels(Crew& crew, const Vehicle& car) {
    constexpr Vec3 Held[] = {{-0.16f, 1.33f, -3.15f}, {-0.16f, 1.33f, 3.18f}}; // as the meshes hold them
    // Done once for each crew, by the first car that comes; a second call would hang another set
    // of wheels on them.
    if (std::exchange(crew.hasWheels, true))
        return;
    for (const int group : {Near, Far})
        for (const int end : {0, 1}) {
            // The left group stands turned by half a circle, so the ends swap: end 1 holds the
            // front wheel on the right side, end 0 on the left. Both sides copy the right-hand
            // wheels of the car.
            const bool left = SideOf(crew, group) < 0,
                       front = (end == 1) != left; // they are turned round there
            const auto which =
                static_cast<std::size_t>(front ? Vehicle::W_FRONT_RIGHT : Vehicle::W_REAR_RIGHT);
            const Ref<Object> model = car.wheels[which]->wholeModel;
            const Ref<Shape> wheel = model ? Below<Shape>(*model) : Ref<Shape>();
            if (!wheel)
                continue;
            Object& object = crew.groups[group]->AddSleeping(Name("Wheel"));
            object.at = Held[end];
            object.turn.y = left ? -90.0f : 90.0f; // its outer side looks ahead
            Shape& shape = object.Add<Shape>();
            shape.mesh = wheel->mesh;
            shape.materials = wheel->materials;
            object.Wake();
        }
}

// The board says stop until nobody is at the car any more; to a player what his lamp says.
void PitCrews::Serve(Crew& crew, Vehicle* car) {
    const auto seconds = static_cast<float>(Owner().InWorld().clock.Delta());
    crew.work.Follow(car, seconds);
    constexpr int Leave = 2; // of a lamp
    // A player's car goes by its lamp. A rival has none, so it is free once neither work nor
    // fuelling is left.
    const bool free = car && (car->racingContext ? car->racingContext->pitLightState == Leave
                                                 : !crew.work.busy && !crew.work.fuel);
    // Turning to go takes a quarter of a second, turning back to stop half that.
    crew.go = std::clamp(crew.go + (free ? 4 : -8) * seconds, 0.0f, 1.0f);
    for (int go = 0; go < 2; ++go) {
        // The signs change places at half the turn, when the board is seen edge-on, so the swap
        // doesn't show.
        crew.signs[go]->Switch(crew.out[Board] > 0 && (crew.go > 0.5f) == (go == 1));
        SetWorldPose(*crew.signs[go],
                     WorldPose(*crew.groups[Board]) * Pose{{0, 0, 0}, Rotation({0, 180 * crew.go, 0})});
    }
}

float PitCrews::SideOf(const Crew& crew, int group) {
    return group == Far || group == FarGuns ? -crew.side : crew.side;
}

void PitCrews::Move(Crew& crew, int group, bool wanted, bool atWork) {
    float &out = crew.out[group], &close = crew.close[group];
    Object& people = *crew.groups[group];
    // Back in the garage and not needed: hidden, and the rest is saved.
    if (!wanted && out <= 0)
        return people.Switch(false);
    const auto passed = static_cast<float>(Owner().InWorld().clock.Delta());
    const float step = passed / std::max(seconds, 0.01f);
    out = std::clamp(out + (wanted ? step : -step), 0.0f, 1.0f);
    // The last step to the car takes a fifth of a second, far less than the run.
    close = std::clamp(close + (atWork ? 5 : -5) * passed, 0.0f, 1.0f);
    // The first term gives about five bounces over the run. The second is a leap of up to 0.2
    // units halfway through the last step, and is gone at both ends of it.
    const float hop = 0.14f * std::abs(std::sin(out * 16)) + 0.8f * close * (1 - close);
    // Where they end: across on their side of the car, and along it.
    const float across = group == Front   ? 0
                         : group == Board ? 1.35f
                                          : Beside + StepBack * (1 - close),
                along = group == Board  ? 4.7f
                        : group == Hose ? -0.2f
                                        : 0;
    // Side appears twice and cancels out, so this is positive for groups on the garage's side and
    // negative for the far ones; the line below applies it again.
    const float place = SideOf(crew, group) * crew.side * across;
    Place(crew, group, WorldPose(crew.garage->Owner()),
          {crew.side * glm::mix(place + way, place, out * (2 - out)), out < 1 || close > 0 ? hop : 0, along});
}

// Those of a side are made to stand to the right of a car.
void PitCrews::Place(Crew& crew, int group, const Pose& car, Vec3 at) const {
    const bool left = group != Front && group != Board && SideOf(crew, group) < 0;
    SetWorldPose(*crew.groups[group], car * Pose{at, Rotation({0, left ? 180.0f : 0.0f, 0})});
    crew.groups[group]->Switch(true);
}

void PitCrews::StandOnGrid(Crew& crew, const Vehicle& car) const {
    Pose pose = car.pose;
    // The height comes from the road and not from the car's pose, so that the people stand on the
    // ground.
    pose.position.y = plan->spots[plan->Nearest(pose.position)].at.y;
    for (const int group : {Near, Far})
        Place(crew, group, pose, {crew.side * (group == Near ? Beside : -Beside), 0, 0});
}
