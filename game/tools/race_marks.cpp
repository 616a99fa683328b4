/*
 * Lays coloured boxes over a running race and writes the player's fuel margin as text. Each frame
 * OnLate rewinds the counter, walks the cars in race order and lets ShowSlip and ShowWay claim
 * boxes through Mark, then switches off the boxes that nobody claimed. Boxes are made on demand
 * and reused, so their number grows only to the most that one frame has needed.
 */
#include "game/tools/race_marks.h"
#include "engine/base/number.h"
#include "game/car/vehicle.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"
#include "game/tweaks/developers.h"

namespace {
constexpr Colour Calm{1, 1, 1, 1}, Alarm{1, 0, 0, 1}, Lane{0.2f, 0.6f, 1, 1};
} // namespace

void RaceMarks::Describe(Type<RaceMarks>& type) {
    type.field("fuelMargin", &RaceMarks::fuelMargin);
}

void RaceMarks::Mark(const Pose& place, Vec3 size, Colour colour) {
    static const Name paint("_Color");
    // All boxes made so far are taken in this frame, so one more joins the list. Since used never
    // passes marks.size(), the index below stays in range.
    if (used == marks.size()) {
        Shape& fresh = Owner().AddChild(Name("Mark")).Add<Shape>();
        fresh.mesh = "box";
        fresh.materials = {"flat"};
        fresh.shadow = false;
        marks.push_back(fresh);
    }
    Shape& mark = *marks[used++];
    SetWorldPose(mark.Owner(), place);
    mark.Owner().scale = size;
    mark.Own().Set(paint, colour);
    // OnLate may have switched this box off in an earlier frame.
    mark.Owner().Switch(true);
}

// A bar over each tyre, as long as its slip; red when it lets go.
void RaceMarks::ShowSlip(const Vehicle& car) {
    for (const Ref<Tyre>& tyre : car.wheels) {
        // A slip of 0.3 against an extremum of 0.2 gives a red bar of length 1.5; an extremum of 0
        // gives length 0 instead of a division by zero.
        const float most = tyre->sidewaysFriction.extremumSlip, slip = std::abs(tyre->sidewaysSlip);
        const Vec3 above = WorldPose(tyre->Owner()).position + Vec3(0, 1.2f, 0);
        Mark({above, car.pose.rotation}, {0.25f, 0.25f, most > 0 ? slip / most : 0},
             slip > most ? Alarm : Calm);
    }
}

void RaceMarks::ShowWay(const Vehicle& car) {
    const CarControl& driver = *car.control;
    const Vec3 from = car.pose.position, way = driver.aim - from;
    const float length = glm::length(way);
    if (TWK::ShowIndicators == 1)
        Mark({driver.aim, car.pose.rotation}, Vec3(1), Alarm);
    // A way shorter than 0.1 gives LookAlong hardly any direction to turn to. The lane is then
    // left out as well.
    if (TWK::VisualiseSteering < 1 || length < 0.1f)
        return;
    Mark({from + way * 0.5f, LookAlong(way)}, {0.1f, 0.1f, length}, Alarm);
    const Vec3 across = driver.laneRight - driver.laneLeft;
    if (const float width = glm::length(across); width > 0.1f)
        Mark({driver.laneLeft + across * 0.5f, LookAlong(across)}, {2, 0.5f, width}, Lane);
}

void RaceMarks::ShowFuel() {
    const auto players = RacingContextManager::inst;
    const bool races = players && !players->activeRacingContexts.empty();
    const Ref<Vehicle> car = races ? players->activeRacingContexts[0]->vehicle : Ref<Vehicle>();
    fuelMargin->Set(car ? FixedText(car->control->fuelMargin, 1) : "-");
}

void RaceMarks::OnLate() {
    // Must come before the first Mark, which takes its box from this index.
    used = 0;
    if (const Ref<PositionTracker> race = PositionTracker::inst)
        for (const Ref<Vehicle>& car : race->carsInRaceOrder) {
            if (car && TWK::VisualiseG > 0)
                ShowSlip(*car);
            if (car && car->control->aiVersion == CarControl::Racer)
                ShowWay(*car);
        }
    for (std::size_t i = used; i < marks.size(); ++i)
        marks[i]->Owner().Switch(false);
    if (fuelMargin)
        ShowFuel();
}
