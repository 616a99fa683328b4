#include "game/flow/tutorial.h"
#include "game/core/flow/ready.h"
#include "game/flow/title.h"
#include "game/tweaks/twk.h"

FlowStep F_TutorialSegue::MoveOn() {
    F_BeginRaceSegue::MoveOn(); // time and sound as in every race
    return Step<F_Tutorial>();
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
