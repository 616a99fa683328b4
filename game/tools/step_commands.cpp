// The command that begins a step of the game out of its turn: "step:F_QuickRaceConfig".
#include "engine/scene/content.h"
#include "engine/scene/search.h"
#include "game/car/route/waypoint.h"
#include "game/career/race_data.h"
#include "game/core/flow/pump.h"
#include "game/core/flow/ready.h"
#include "game/core/text/cases.h"
#include "game/core/text/figures.h"
#include "game/core/text/locale.h"
#include "game/events/calendar.h"
#include "game/events/track_data.h"
#include "game/events/world_event.h"
#include "game/flow/garage.h"
#include "game/flow/gift_shop.h"
#include "game/flow/hub.h"
#include "game/flow/intro_race.h"
#include "game/flow/league.h"
#include "game/flow/overlays.h"
#include "game/flow/pre_race_car.h"
#include "game/flow/promotion.h"
#include "game/flow/quick_race.h"
#include "game/flow/race_events.h"
#include "game/flow/side_menus.h"
#include "game/flow/single_steps.h"
#include "game/flow/staff.h"
#include "game/screens/pre_race_car.h"
#include "game/tools/commands.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"
#include "game/ui/menu_stack.h"

using namespace MyExtensions;

namespace {
// Pairs the typed name with a function that makes the step. A plain function pointer is enough,
// since the lambdas in the table capture nothing, and it lets the table be constexpr.
struct KnownStep {
    std::string_view name;
    FlowStep (*make)(FlowStep hub); // where it leads back to
};

// Gives steps that take the hub as their one argument the signature that KnownStep::make needs.
template <class F> FlowStep BackToHub(FlowStep hub) {
    return Step<F>(std::move(hub));
}
// Same signature for steps that take no argument; the hub is accepted and dropped.
template <class F> FlowStep OnItsOwn(FlowStep) {
    return Step<F>();
}

// A page over the car before the race: some are for a plan of the player's own alone.
template <int Strategy> FlowStep CarPage(FlowStep hub, const char* message) {
    // The car step is made first and keeps the hub as its way back. Then the screen gets its
    // strategy, and last the message is sent to the step; what Message returns is the step that
    // begins. If the world holds no such screen, the choice is skipped and the message still goes
    // out.
    const FlowStep car = Step<F_PreRaceCar>(std::move(hub));
    if (const Ref<Screen_PreRaceCar> screen = FindFirst<Screen_PreRaceCar>(InWorld()))
        screen->Choose(Strategy);
    return car->Message(Packet(message));
}

// To the next round of the season.
FlowStep ToTrack(bool throughPits) {
    // These three lines reset state that lives outside the step, so that what an earlier race left
    // there does not reach the new one.
    Waypoint::Forget();
    ReadySteady::Reset("R_");
    TWK::IsRestart = 0;
    // The flag is all that tells F_PreRacePits (true) from F_SkipToIntroCam (false); both show the
    // scene named by ActiveTrack.
    return Step<F_SkipToIntroCamSegue>(throughPits)->Scene(TWK::ActiveTrack, {.showControls = true});
}

constexpr int OneStop = Screen_PreRaceCar::OneStop, Custom = Screen_PreRaceCar::Custom;
// The step command lists the names in this order and searches them from the top. Steps that need
// more than the hub, such as a flag, a dialog's name or a message, get a lambda of their own.
constexpr KnownStep KnownSteps[] = {
    {"F_CaughtRaceFixing", OnItsOwn<F_CaughtRaceFixing>},
    {"F_CompareTeams", BackToHub<F_CompareTeams>},
    {"F_GameMode", OnItsOwn<F_GameMode>},
    {"F_HotLapSignIn", BackToHub<F_HotLapSignIn>},
    {"F_HotLap_Globe", BackToHub<F_HotLap_Globe>},
    {"F_MultiplayerScreen", BackToHub<F_MultiplayerScreen>},
    {"F_NotImplemented", OnItsOwn<F_NotImplemented>},
    {"F_PlayerDetails", BackToHub<F_PlayerDetails>},
    {"F_PostRaceWaitForTweets", OnItsOwn<F_PostRaceWaitForTweets>},
    {"F_PreRaceCar", BackToHub<F_PreRaceCar>},
    {"F_PreRaceDownforce", [](FlowStep hub) { return CarPage<OneStop>(hub, "GoToMenu_Dialog_Downforce"); }},
    {"F_PreRaceFuel", [](FlowStep hub) { return CarPage<Custom>(hub, "GoToMenu_Dialog_PreRace_Fuel"); }},
    {"F_PreRacePits", [](FlowStep) { return ToTrack(true); }},
    {"F_PreRaceStrategy", [](FlowStep hub) { return CarPage<OneStop>(hub, "PitStrategyDialog"); }},
    {"F_PreRaceTyres", [](FlowStep hub) { return CarPage<Custom>(hub, "GoToMenu_Dialog_PreRace_Tyres"); }},
    {"F_PreRaceWeather", BackToHub<F_PreRaceWeather>},
    {"F_QuickRaceConfig", BackToHub<F_QuickRaceConfig>},
    {"F_RaceEventsScreen", [](FlowStep hub) -> FlowStep { return Step<F_RaceEventsScreen>(hub, false); }},
    {"F_RaceRoster", BackToHub<F_RaceRoster>},
    {"F_Settings", BackToHub<F_Settings>},
    {"F_ShowDriverDetails", BackToHub<F_ShowDriverDetails>},
    {"F_ShowPromotion", OnItsOwn<F_ShowPromotion>},
    {"F_ShowVictoryCredits", OnItsOwn<F_ShowVictoryCredits>},
    {"F_SkipToIntroCam", [](FlowStep) { return ToTrack(false); }},
    {"F_StaffRoleInfo",
     [](FlowStep hub) -> FlowStep { return Step<F_StaffRoleInfo>(hub, "Dialog_Engineer_Info"); }},
    {"F_StaffSelect", BackToHub<F_StaffSelect>},
    {"F_TrackInfo", [](FlowStep hub) { return CarPage<OneStop>(hub, "Info"); }},
    {"F_TrophyTotalsScreen", BackToHub<F_TrophyTotalsScreen>},
    {"F_UpgradeHub", BackToHub<F_UpgradeHub>},
    {"F_ViewLeague", BackToHub<F_ViewLeague>},
    {"F_ViewLeagueLadder", BackToHub<F_ViewLeagueLadder>},
    {"F_ViewSeasonLeaderboard", BackToHub<F_ViewSeasonLeaderboard>},
    {"F_ViewStaff", BackToHub<F_ViewStaff>},
    {"F_ViewStaffContract", BackToHub<F_ViewStaffContract>},
};

// What steps expect to find: the screens that only they show, the next race, and a rival.
void Furnish() {
    // The name set below is also the mark that the screens are there already: the next command
    // finds it and makes no second set. Without a menu stack there is no parent to hang them on,
    // so nothing is made.
    if (MenuStack::inst && !Find(InWorld(), "StepScreens")) {
        Object& screens = InWorld().Use<Content>().Make("tools.StepScreens", MenuStack::inst->Owner());
        screens.SetName(Name("StepScreens"));
        Locale::LocaliseObject(screens);
    }
    if (const Ref<WorldEvent> next = NextGrandPrix())
        next->MakeCurrent(true);
    const Ref<TeamData> team = TWK::RaceData ? TWK::RaceData->teamsInRace.front() : Ref<TeamData>();
    // Both boxes are filled in any case. Without race data they get an empty provider, which
    // replaces whatever an earlier command put there.
    Context::Box("DetailsTeam", Provider(team));
    Context::Box("Rival", Provider(team ? team->LookUpDriver() : Ref<RacingDriver>()));
}

// Lists the steps, or looks one up, checks that the career's hub is running, furnishes the world
// and hands the new step to the pump. The first test that fails answers in red and ends the
// command.
struct DC_Step : DebugCommand {
    DC_Step()
        : DebugCommand(RTBlue("step - list the steps; step:F_Name - begin one from the career's hub")) {}
    void Execute(const Parts& parts) override {
        if (parts.size() < 2) {
            for (const KnownStep& step : KnownSteps)
                Say(std::string(step.name));
            return;
        }
        // Both sides are put into lower case, so step:f_settings finds F_Settings. The name must
        // otherwise match in full.
        const auto step = std::ranges::find_if(
            KnownSteps, [&](const KnownStep& known) { return LowerCase(known.name) == LowerCase(parts[1]); });
        if (step == std::end(KnownSteps))
            return Say(RTRed("There is no step " + parts[1]));
        // The hub is asked for even by steps that do not lead back to it. The test stands before
        // Furnish, so that a refused command changes neither boxes nor the current event.
        const auto* const hub = dynamic_cast<const F_GameModeInCareer*>(FlowPump::Current());
        if (!hub)
            return Say(RTRed("Steps begin from the career's hub"));
        // Must come before make: CarPage looks for its screen in the world while it makes the
        // step, and that screen may be among those that Furnish puts there.
        Furnish();
        // The pump gives out its current flow as const, but a step holds the hub as one it may
        // change, hence the cast. Going through shared_from_this shares ownership with the pump,
        // so the hub lives on while the step refers to it.
        FlowPump::DebugBegin(step->make(std::const_pointer_cast<Flow>(hub->shared_from_this())));
    }
};
} // namespace

void AddStepCommands(DebugCommands& commands) {
    commands.Add<DC_Step>("step");
}
