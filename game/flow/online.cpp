#include "game/flow/online.h"
#include "engine/net/online_room.h"
#include "engine/scene/scenes.h"
#include "game/car/route/waypoint.h"
#include "game/career/race_data.h"
#include "game/core/data/cont.h"
#include "game/core/flow/pump.h"
#include "game/core/flow/ready.h"
#include "game/events/world_event.h"
#include "game/flow/title.h"
#include "game/race/plug_n_play.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/ui/screens/controls.h"

namespace {
FlowStep BackToLauncher() {
    ReadySteady::Reset("");
    TWK::RaceState = TWK::ControlState = "None";
    return Step<F_LauncherSegue>()->Scene(F_LauncherSegue::Place);
}

const std::string* NextTrack(const Packet& pack) {
    const auto* race = pack.name == "RaceOnline" ? pack.As<ParamPacket>() : nullptr;
    return race ? &race->parms.at(0) : nullptr;
}

FlowStep ToTrack(const std::string& track) {
    return Step<F_BeginOnlineRace>()->Scene(track, {.showControls = true});
}
} // namespace

// The others may be quick to race again.
FlowStep F_LauncherSegue::Message(const Packet& pack) {
    if (const std::string* track = NextTrack(pack))
        next = *track;
    return Self();
}

FlowStep F_LauncherSegue::MoveOn() {
    CONT::WorldEvent = nullptr; // not before: cars drive on until the track is gone
    return next.empty() ? FlowStep(Step<F_Launcher>()) : ToTrack(next);
}

F_Launcher::F_Launcher() {
    UISettings::uiWantsMouse = true;
    InWorld().clock.SetScale(1);
}

FlowStep F_Launcher::Message(const Packet& pack) {
    if (pack.name == "MenuPop") {
        InWorld().Use<OnlineRoom>().Leave();
        InWorld().Use<Scenes>().Load(MasterSceneIndex::TitleScene);
        return Step<F_Title>();
    }
    const std::string* track = NextTrack(pack);
    return track ? ToTrack(*track) : Self();
}

// The circuit brings its own event and its own cars: they are the same for everybody, whatever his career is
// like.
F_BeginOnlineRace::F_BeginOnlineRace() {
    ReadySteady::Reset("R_");
    Waypoint::Forget();
    CONT::WorldEvent = nullptr;
    TWK::RaceData = nullptr;
}

FlowStep F_BeginOnlineRace::Message(const Packet& pack) {
    left = left || pack.name == "LeftRoom";
    return Self();
}

FlowStep F_BeginOnlineRace::MoveOn() {
    if (left)
        return BackToLauncher();
    Arrive();
    if (PlugNPlay::inst)
        PlugNPlay::inst->autoStartRace = true; // nobody waits for another's choice of tyres
    return Step<F_OnlineRacing>();
}

FlowStep F_OnlineRacing::Message(const Packet& pack) {
    OnlineRoom& room = InWorld().Use<OnlineRoom>();
    if (pack.name == "QuitRace" && room.Inside())
        room.SetValue(room.Own(), "Time", "-"); // the others read that he gave up
    if (pack.name == "QuitRace" || pack.name == "EndRaceOnline" || pack.name == "LeftRoom")
        return BackToLauncher();
    const std::string* track = NextTrack(pack); // the others do not wait any longer
    return track ? ToTrack(*track) : Self();
}
