#include "game/race/plug_n_play.h"
#include "engine/base/log.h"
#include "engine/scene/search.h"
#include "game/car/environment.h"
#include "game/car/route/waypoint.h"
#include "game/career/race_data.h"
#include "game/core/flow/pump.h"
#include "game/events/world_event.h"
#include "game/tweaks/career.h"

void PlugNPlay::Describe(Type<PlugNPlay>& type) {
    type.field("autoStartRace", &PlugNPlay::autoStartRace);
    type.field("ForceOverrideRaceType", &PlugNPlay::ForceOverrideRaceType);
    type.field("friends", &PlugNPlay::friends);
    type.field("overrideTier", &PlugNPlay::overrideTier);
    type.field("overrideUpgradeLevel", &PlugNPlay::overrideUpgradeLevel);
    type.field("overridePlayerCar", &PlugNPlay::overridePlayerCar);
}

void PlugNPlay::OnStarted() {
    World& world = Owner().InWorld();
    const auto environment = MRC::Environment::inst;
    if (!environment || environment->surfaces.empty())
        return Log(Level::Error, "PNP: No surfaces defined in Environment.");
    if (std::ranges::none_of(environment->surfaces,
                             [](const auto& surface) { return surface.name == "Track"; }))
        return Log(Level::Error, "PNP: No Track surface defined in Environment surface table.");
    const List<Ref<Waypoint>> points = FindAll<Waypoint>(world);
    for (const Ref<Waypoint>& point : points)
        if (point->isFinishLine)
            startFinish = point;
    if (!points.empty() && !startFinish)
        Log(Level::Error, "PNP: Waypoints present but no start/finish line defined.");
    rivals = Find(world, "Rivals", Among::Active);
    if (rivals)
        rivals->Switch(false);
    else
        Log(Level::Warning, "PNP: Can't find 'Rivals' in scene (is the game object disabled?). Unable to "
                            "auto-configure opposition cars.");
    Log(Level::Information, "PNP: Automated configurator completed successfully. Happy Racing!");
    const auto event = WorldEvent::Current();
    // A track without the game around it, or a race behind the title.
    if (!FlowPump::inst || (event && event->raceType == "Demonstration"))
        AutoRace();
}

Ref<Object> PlugNPlay::TyreSet(const std::string& name) {
    const auto grid = TWK::RaceData;
    const std::pair<std::string_view, Ref<Object> RaceData::*> sets[] = {
        {"Soft_Wheels", &RaceData::dryAITyres},
        {"Hard_Wheels", &RaceData::dryHighFuelAITyres},
        {"Wet_Wheels", &RaceData::wetAITyres}};
    if (!tyres) {
        tyres = Owner().AddChild(Name("Tyres"));
        tyres->Switch(false);
    }
    const std::string known = "F5_" + name;
    if (const Ref<Object> set = tyres->Child(known))
        return set;
    for (const auto& [kind, set] : sets)
        if (kind == name && grid && grid.Get()->*set) {
            Object& copy = Owner().InWorld().Copy(*(grid.Get()->*set), *tyres);
            copy.SetName(Name(known));
            return copy;
        }
    return {};
}

void PlugNPlay::AutoRace() {
    const auto event = WorldEvent::Current();
    const std::string& forced = ForceOverrideRaceType;
    if (!TrySetRaceType(event ? event->raceType : forced.empty() ? "NormalRace" : forced))
        Log(Level::Error, "Must set RaceType objects in RaceSceneHelper ");
}

bool PlugNPlay::TrySetRaceType(const std::string& name) {
    Log(Level::Information, "Attempting to set race type[" + name + "]");
    if (name.empty())
        return false;
    const Ref<Object> kind = Owner().Child(name);
    if (!kind) {
        Log(Level::Warning, "PNP: Could not find race race type[" + name + "]");
        return false;
    }
    Log(Level::Information, "Starting race type [" + name + "]");
    kind->Switch(true);
    return true;
}
