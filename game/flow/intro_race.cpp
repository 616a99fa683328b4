#include "game/flow/intro_race.h"
#include "engine/scene/world.h"
#include "game/career/race_data.h"
#include "game/core/data/cont.h"
#include "game/core/flow/pump.h"
#include "game/events/goal_contract.h"
#include "game/flow/enter.h"
#include "game/race/plug_n_play.h"
#include "game/tweaks/race.h"

namespace {
FlowStep OnceMore() {
    return Step<F_SkipToIntroCamSegue>()->Scene(InWorld().SceneName(), {.showControls = true});
}
} // namespace

FlowStep F_SkipToIntroCamSegue::MoveOn() {
    Arrive();
    FlowStep race = Step<F_SkipToIntroCam>(throughPits);
    return throughPits ? Step<F_PreRacePits>() : race;
}

F_SkipToIntroCam::F_SkipToIntroCam(bool throughPits) {
    if (const Ref<GoalSelection> goals = CONT::Goals) {
        goals->pitstopCount = 0;
        goals->worstImpact = 0;
    }
    if (!PlugNPlay::inst)
        return;
    PlugNPlay::inst->autoStartRace = !throughPits;
    PlugNPlay::inst->AutoRace();
}

FlowStep F_SkipToIntroCam::Message(const Packet& pack) {
    return pack.name == "PNPRaceReady" ? Step<F_RaceIntroCamera>() : Self();
}

F_PreRacePits::F_PreRacePits() {
    TWK::PreRacePit = 1;
}

FlowStep F_PreRacePits::Message(const Packet& pack) {
    if (pack.name != "LeftPitForGrid")
        return Self();
    TWK::PreRacePit = 0;
    return Step<F_RaceIntroCamera>();
}

F_RaceIntroCamera::F_RaceIntroCamera() {
    TWK::RaceState = "IntroCam";
    TWK::ControlState = "None";
}

FlowStep F_RaceIntroCamera::Pump() {
    return TWK::RaceState == "Racing" ? Step<F_InRace>() : Self();
}

FlowStep F_RaceIntroCamera::Message(const Packet& pack) {
    if (pack.name == "QuitRace")
        return EnterFlow::QuitRaceEarly();
    if (pack.name != "RestartRace")
        return Self();
    F_Racing::CleanUpForRestart();
    return OnceMore();
}

F_InRace::F_InRace() : F_Racing(Begun()) {
    TWK::TotalRaceImpactDamage = 0;
    TWK::RaceHudVisible = 1;
    if (TWK::RaceData)
        for (const Ref<TeamData>& team : TWK::RaceData->teamsInRace) {
            team->lastTyreStrat = "M";
            team->lastRaceTime = -1;
        }
}

FlowStep F_InRace::Restart() {
    return OnceMore();
}
