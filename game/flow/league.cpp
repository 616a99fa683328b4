#include "game/flow/league.h"
#include "engine/scene/search.h"
#include "game/core/tools/collections.h"
#include "game/events/library.h"
#include "game/people/portrait.h"
#include "game/screens/league_view.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/ui/screens/snapping_list.h"

// ---- the league ----

F_ViewLeague::F_ViewLeague(FlowStep from) : F_Screen(std::move(from), "Screen_League") {
    TWK::ResultsTab = "Championship";
    if (WorldEventsLibrary::Inst)
        fixtures = WorldEventsLibrary::Inst->gpEventsPerTier[TWK::League];
    const Ref<WorldEvent> now = CONT::WorldEvent;
    if (const auto at = std::ranges::find(fixtures, now ? now->keyId : ""); at != fixtures.end())
        fixture = static_cast<int>(at - fixtures.begin());
    if (!screen)
        return;
    results = Below<Screen_ResultsView>(*screen);
    if (const Ref<Screen_LeagueView> table = Below<Screen_LeagueView>(*screen)) {
        table->PopulateChampionshipPanel();
        table->ReorderChampionshipPanel();
    }
    Turn(0);
}

void F_ViewLeague::Turn(int by) {
    if (fixtures.empty() || !results)
        return;
    fixture = MyExtensions::PosMod(fixture + by, static_cast<int>(fixtures.size()));
    results->PopulateResultsPanel(fixtures[static_cast<std::size_t>(fixture)]);
}

FlowStep F_ViewLeague::Message(const Packet& pack) {
    if (pack.name == "ShowDriverDetails")
        return Step<F_ShowDriverDetails>(Self());
    if (pack.name == "GoToMenu_Screen_League_Ladder")
        return Step<F_ViewLeagueLadder>(Self());
    if (pack.name == "NextFixture" || pack.name == "PrevFixture") {
        Turn(pack.name == "NextFixture" ? 1 : -1);
        return Self();
    }
    return F_Screen::Message(pack);
}

// ---- its drivers ----

namespace {
void ShowHelmets(const Ref<Object>& screen) {
    if (screen)
        for (const Ref<Portrait>& face : screen->GetAll<Portrait>())
            face->ShowHelmet(TWK::Helmet == "On");
}
} // namespace

F_ShowDriverDetails::F_ShowDriverDetails(FlowStep from)
    : F_Screen(std::move(from), "Dialog_Team_Details", Header::Sleeps, Shown::OverTheLast) {}

FlowStep F_ShowDriverDetails::Pump() {
    ShowHelmets(screen);
    return Self();
}

FlowStep F_ShowDriverDetails::Message(const Packet& pack) {
    return pack.name == "GoToMenu_Dialog_Team_Compare" ? Step<F_CompareTeams>(Self())
                                                       : F_Screen::Message(pack);
}

F_CompareTeams::F_CompareTeams(FlowStep from)
    : F_Screen(std::move(from), "Dialog_Team_Compare", Header::Sleeps) {}

FlowStep F_CompareTeams::Pump() {
    ShowHelmets(screen);
    return Self();
}

// ---- all leagues ----

F_ViewLeagueLadder::F_ViewLeagueLadder(FlowStep from)
    : F_Screen(std::move(from), "Screen_League_Ladder", Header::Sleeps) {
    TWK::LeagueLadderFooter = 0;
    const Ref<Object> own = screen ? Find(*screen, "League_Ladder_" + TWK::League) : Ref<Object>();
    if (const Ref<SnappingListEntry> entry = own ? own->Get<SnappingListEntry>() : Ref<SnappingListEntry>())
        entry->mePlease = entry->snapPlease = true;
}
