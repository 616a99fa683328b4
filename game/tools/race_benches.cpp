/*
 * Helpers for trying out races without playing through a career. One puts an event, settings and a
 * tier into the shared CONT values; another follows a race as a routine and logs how the gap
 * between its car and the player changes on the road and through the stops. The upgrade operations
 * change levels within fixed bounds and then have the upgrade tree refresh its tweaks. The last
 * two log contacts and list what is pressed on the connected pads.
 */
#include "game/tools/race_benches.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/input/input.h"
#include "engine/routine/waits.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/events/car_upgrade_settings.h"
#include "game/events/upgrade_tree.h"
#include "game/events/world_event.h"
#include "game/race/racing_context.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"

// ---- a car without a career ----

void AllCarSpawner::Describe(Type<AllCarSpawner>& type) {
    type.field("worldEvent", &AllCarSpawner::worldEvent).field("settings", &AllCarSpawner::settings);
    type.field("tier", &AllCarSpawner::tier);
}

void AllCarSpawner::OnStarted() {
    CONT::WorldEvent = worldEvent;
    CONT::Upgrades = settings;
    CONT::Tier = tier;
}

// ---- what a stop is worth ----

void PitAdvantageChecker::Describe(Type<PitAdvantageChecker>& type) {
    type.link("vehicle", &PitAdvantageChecker::vehicle, Link::Here);
}

void PitAdvantageChecker::OnStarted() {
    // A linked vehicle goes first; the search among the parents is for when none was set. It has
    // to come before the routine, which measures from this vehicle.
    if (!vehicle)
        vehicle = InParents<Vehicle>(Owner());
    StartRoutine(Measure());
}

// Above 0 while this car is ahead of the player, below 0 while it is behind.
float PitAdvantageChecker::Lead() const {
    const Vehicle& player = *RacingContextManager::inst->SinglePlayer()->vehicle;
    return vehicle->trackCounter->racePosition.y - player.trackCounter->racePosition.y;
}

// The waits must come in this order, as each gap is measured against the one before. The local
// conditions live in the routine's frame and so last across the waits.
Routine PitAdvantageChecker::Measure() {
    auto racing = [] { return TWK::RaceState == "Racing"; };
    co_await Until(racing);
    gridDeficit = Lead();
    auto stops = [this] { return vehicle->control->pitStage != CarControl::PitStage::None; };
    co_await Until(stops);
    const float before = Lead();
    // Counts in the player's favour: a lead of 20 at the start and 12 when this car stops is a
    // gain of 8.
    racingAdvantageGained = gridDeficit - before;
    auto playerStops = [] { return RacingContextManager::inst->SinglePlayer()->playingMinigame; };
    // Waits for the player's own stop too; without this the next condition could hold as soon as
    // this car left the pits, with only one stop counted.
    co_await Until(playerStops);
    auto bothDrive = [=] { return !stops() && !playerStops(); };
    co_await Until(bothDrive);
    // Starts from the gap at this car's stop: if 12 has shrunk to 5 once both are driving again,
    // the player gained 7.
    pitAdvantageGained = before - Lead();
    Log(Level::Information, std::string(vehicle->Owner().GetName().Text()) +
                                " Grid Separation: " + NumberText(gridDeficit) +
                                " Racing Gain: " + NumberText(racingAdvantageGained) +
                                " Pitting Gain: " + NumberText(pitAdvantageGained));
}

// ---- a better car at once ----

void DebugUpgrades::Describe(Type<DebugUpgrades>& type) {
    type.operation("ModSpeed", &DebugUpgrades::ModSpeed);
    type.operation("ModAcceleration", &DebugUpgrades::ModAcceleration);
    type.operation("ModBraking", &DebugUpgrades::ModBraking);
    type.operation("ModTyreWear", &DebugUpgrades::ModTyreWear);
    type.operation("ModTyreGrip", &DebugUpgrades::ModTyreGrip);
    type.operation("ModEfficiency", &DebugUpgrades::ModEfficiency);
    type.operation("ModAerodynamics", &DebugUpgrades::ModAerodynamics);
    type.operation("ModGearChange", &DebugUpgrades::ModGearChange);
    type.operation("ModEngineReliability", &DebugUpgrades::ModEngineReliability);
    type.operation("ModBrakesReliability", &DebugUpgrades::ModBrakesReliability);
    type.operation("ModSuspensionReliability", &DebugUpgrades::ModSuspensionReliability);
    type.operation("ModGearboxReliability", &DebugUpgrades::ModGearboxReliability);
}

namespace {
// Levels stay between 2 and 15: 14 raised by 3 gives 15, and 2 lowered by 1 stays 2. Even a step
// of 0 lifts a lower level to 2.
int Raised(int level, int step) {
    return std::clamp(level + step, 2, 15);
}

// Called after a level is written, so that the refresh comes after the change. Without a tree the
// new level stays and nothing is refreshed.
void Reapply() {
    if (UpgradeTree::inst)
        UpgradeTree::inst->RefreshTweaks();
}

void Raise(int& level, int step) {
    level = Raised(level, step);
    Reapply();
}
} // namespace

void DebugUpgrades::ModEngineReliability(int step) {
    Raise(TWK::UEngineReliability, step);
}
void DebugUpgrades::ModBrakesReliability(int step) {
    Raise(TWK::UBrakesReliability, step);
}
void DebugUpgrades::ModSuspensionReliability(int step) {
    Raise(TWK::USuspensionReliability, step);
}
void DebugUpgrades::ModGearboxReliability(int step) {
    Raise(TWK::UGearboxReliability, step);
}

// Unlike the reliabilities, which are TWK variables, these levels are items of the "Upgrades" box,
// read and written by name.
void DebugUpgrades::Mod(const char* property, int step) {
    ContextBox& upgrades = ContextBox::Get("Upgrades");
    upgrades.Item(property, Raised(upgrades.Item(property).ToInt(), step));
    Reapply();
}

// ---- hits and pads ----

void DebugCollision::OnContactEnter(const Contact& contact) {
    Log(Level::Information, std::string(contact.other->Owner().GetName().Text()) + " has collided with " +
                                std::string(Owner().GetName().Text()));
}

void DebugAxesReadout::Describe(Type<DebugAxesReadout>& type) {
    type.field("debugPanel", &DebugAxesReadout::debugPanel).field("readout", &DebugAxesReadout::readout);
}

void DebugAxesReadout::OnFrame() {
    const Input& input = Owner().InWorld().Use<Input>();
    // Control may be held for long, but W must go down in this very frame, so one press switches
    // the panel once.
    if (input.KeyHeld(KeyNumber("LeftControl")) && input.KeyWentDown(KeyNumber("W")))
        debugPanel->Switch(!debugPanel->Switched());
    if (!debugPanel->Switched())
        return;
    std::string lines;
    for (std::size_t i = 0; i < input.Pads().size(); ++i) {
        const Pad& pad = input.Pads()[i];
        lines += "Joystick " + std::to_string(i) + " = " + pad.name + "\n";
        for (int part = 0; part < PadPartCount; ++part) {
            const float way = pad.parts[static_cast<std::size_t>(part)];
            // Parts at rest are left out, so an untouched pad shows only its name.
            if (way == 0)
                continue;
            // Buttons come first among the parts and axes after them, so the axes are numbered
            // from 0 again.
            lines += part < PadButtonCount
                         ? "Button " + std::to_string(part) + " pressed\n"
                         : "Axis " + std::to_string(part - PadButtonCount) + " = " + NumberText(way) + "\n";
        }
    }
    // Each pad adds at least the line with its name, so empty text means that no pad is there.
    readout->Set(lines.empty() ? "No joystick" : std::move(lines));
}
