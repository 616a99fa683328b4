#include "game/flow/tutorial.h"
#include "game/core/flow/ready.h"
#include "game/flow/title.h"
#include "game/race/kinds/tutorial.h"
#include "game/race/plug_n_play.h"
#include "game/race/race_outcome.h"
#include "game/tweaks/twk.h"

FlowStep F_TutorialSegue::MoveOn() {
    F_BeginRaceSegue::MoveOn(); // time and sound as in every race
    return Step<F_Tutorial>();
}

F_Tutorial::F_Tutorial() {
    RaceType_Tutorial::seenTutorialThisCareer = true;
    if (RaceOutcome::inst)
        RaceOutcome::inst->Reset();
    if (PlugNPlay::inst)
        PlugNPlay::inst->TrySetRaceType("Tutorial");
}

FlowStep F_Tutorial::Message(const Packet& pack) {
    if (pack.name == "QuitRace")
        return Step<F_TitleToProfileSegue>()->Scene(MasterSceneIndex::ProfileScene);
    if (pack.name != "RestartRace")
        return Self();
    ReadySteady::Reset("");
    TWK::IsRestart = 1;
    return Step<F_TutorialSegue>()->Scene(F_TutorialSegue::Track);
}
