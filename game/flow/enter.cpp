#include "game/flow/enter.h"
#include "game/core/flow/ready.h"
#include "game/flow/race.h"
#include "game/flow/slots.h"
#include "game/flow/title.h"
#include "game/tweaks/twk.h"

namespace {
struct QuickWeather {
    std::string_view choice;
    int rainChance;
    float rainRate;
};
constexpr QuickWeather Weathers[] = {{"[QR_WEATHER_SUN]", 0, 0}, {"[QR_WEATHER_RAIN]", 100, 1}};
} // namespace

FlowStep EnterFlow::EnterTitle() {
    return Step<F_Title>();
}

FlowStep EnterFlow::EnterProfile() {
    return Step<F_SaveSlotSelect>();
}

FlowStep EnterFlow::QuickRace() {
    for (const QuickWeather& weather : Weathers)
        if (TWK::QR_Weather == weather.choice) {
            TWK::RainChanceEarly = TWK::RainChanceMid = TWK::RainChanceLate = weather.rainChance;
            TWK::StartingRainRate = weather.rainRate;
        }
    TWK::RaceTyres = TWK::StartingRainRate <= 0.5f ? "Soft_Wheels" : "Wet_Wheels";
    ReadySteady::Reset("R_");
    return Step<F_BeginRaceSegue>()->Scene(TWK::ActiveTrack);
}

FlowStep EnterFlow::QuitRaceEarly() {
    TWK::ChallengeEventOver = 1;
    return Step<F_PostRaceSegue>()->Scene(MasterSceneIndex::MainUIScene);
}

FlowStep EnterFlow::CheckInterstitial(const std::function<FlowStep()>& onward) {
    return onward();
}
