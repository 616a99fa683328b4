// The command that begins a step of the game out of its turn: "step:F_QuickRaceConfig".
#include "game/core/flow/pump.h"
#include "game/core/text/figures.h"
#include "game/flow/garage.h"
#include "game/flow/hub.h"
#include "game/flow/overlays.h"
#include "game/flow/quick_race.h"
#include "game/flow/race_events.h"
#include "game/flow/side_menus.h"
#include "game/flow/single_steps.h"
#include "game/tools/commands.h"

using namespace MyExtensions;

namespace {
struct KnownStep {
    std::string_view name;
    FlowStep (*make)(FlowStep hub); // where it leads back to
};

template <class F> FlowStep BackToHub(FlowStep hub) {
    return Step<F>(std::move(hub));
}
template <class F> FlowStep OnItsOwn(FlowStep) {
    return Step<F>();
}

constexpr KnownStep KnownSteps[] = {
    {"F_CaughtRaceFixing", OnItsOwn<F_CaughtRaceFixing>},
    {"F_HotLapSignIn", BackToHub<F_HotLapSignIn>},
    {"F_HotLap_Globe", BackToHub<F_HotLap_Globe>},
    {"F_MultiplayerScreen", BackToHub<F_MultiplayerScreen>},
    {"F_NotImplemented", OnItsOwn<F_NotImplemented>},
    {"F_PlayerDetails", BackToHub<F_PlayerDetails>},
    {"F_PostRaceWaitForTweets", OnItsOwn<F_PostRaceWaitForTweets>},
    {"F_QuickRaceConfig", BackToHub<F_QuickRaceConfig>},
    {"F_RaceEventsScreen", [](FlowStep hub) -> FlowStep { return Step<F_RaceEventsScreen>(hub, false); }},
    {"F_Settings", BackToHub<F_Settings>},
    {"F_TrophyTotalsScreen", BackToHub<F_TrophyTotalsScreen>},
    {"F_UpgradeHub", BackToHub<F_UpgradeHub>},
    {"F_ViewSeasonLeaderboard", BackToHub<F_ViewSeasonLeaderboard>},
};

struct DC_Step : DebugCommand {
    DC_Step()
        : DebugCommand(RTBlue("step - list the steps; step:F_Name - begin one from the career's hub")) {}
    void Execute(const Parts& parts) override {
        if (parts.size() < 2) {
            for (const KnownStep& step : KnownSteps)
                Say(std::string(step.name));
            return;
        }
        const auto step = std::ranges::find(KnownSteps, parts[1], &KnownStep::name);
        if (step == std::end(KnownSteps))
            return Say(RTRed("There is no step " + parts[1]));
        const auto* const hub = dynamic_cast<const F_GameModeInCareer*>(FlowPump::Current());
        if (!hub)
            return Say(RTRed("Steps begin from the career's hub"));
        FlowPump::DebugBegin(step->make(std::const_pointer_cast<Flow>(hub->shared_from_this())));
    }
};
} // namespace

void AddStepCommands(DebugCommands& commands) {
    commands.Add<DC_Step>("step");
}
