#include "game/ghosts/screens/leaderboard.h"
#include "engine/scene/search.h"
#include "game/core/flow/pump.h"
#include "game/core/text/loc.h"
#include "game/core/tools/collections.h"
#include "game/events/track_data.h"
#include "game/ghosts/hot_lap.h"
#include "game/ghosts/lap_rows.h"

void Screen_HotLapLeaderboard::Describe(Type<Screen_HotLapLeaderboard>& type) {
    using Self = Screen_HotLapLeaderboard;
    type.field("table", &Self::table).field("nothing", &Self::nothing);
    type.field("nothingText", &Self::nothingText).field("modeDisplay", &Self::modeDisplay);
    type.field("locationName", &Self::locationName);
    type.operation("CycleMode", &Self::CycleMode).operation("Retry", &Self::Retry);
    type.operation("Replay", &Self::Replay).operation("Quit", &Self::Quit);
}

void Screen_HotLapLeaderboard::CycleMode(int by) {
    static constexpr const char* titles[] = {"[HOT_LAP_FILTER_FASTEST]", "[HOT_LAP_FILTER_ME]",
                                             "[HOT_LAP_FILTER_FRIENDS]"};
    mode = MyExtensions::PosMod(mode + by, Count);
    if (modeDisplay)
        modeDisplay->Set(MyExtensions::Loc(titles[mode]));
    const Ref<WorldEvent_HotLap> event = CONT::HotLap;
    if (!event)
        return;
    if (const Ref<TrackData> track = TrackDataLibrary::Find(event->trackName); track && locationName)
        locationName->Set(MyExtensions::Loc(track->nameString));
    const int laps = ShowLaps(*table, *event, static_cast<LBType>(mode + 1));
    const bool alone = mode == Friends && event->bestFriendRecord.recordOffset == 0;
    if (nothing)
        nothing->Switch(laps == 0 || alone);
    if (nothingText)
        nothingText->Set(MyExtensions::Loc(alone ? "[HOT_LAP_NO_FRIENDS]" : "[HOT_LAP_NO_LAPS]"));
}

void Screen_HotLapLeaderboard::Retry() {
    if (RaceType_HotLap::inst)
        RaceType_HotLap::inst->Restart();
}

void Screen_HotLapLeaderboard::Replay() {
    if (!RaceType_HotLap::inst)
        return;
    RaceType_HotLap::inst->Replay();
    if (const Ref<Object> board = FindTagged(Owner().InWorld(), "HotLapLeaderboard", Among::All))
        board->Switch(false); // as after a lap that is begun anew: the next one switches it on again
}

void Screen_HotLapLeaderboard::Quit() {
    FlowPump::Message("QuitRace");
}
