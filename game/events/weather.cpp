// The forecast of an event. It is drawn once, when the event is chosen: the same career gives the same
// weather however often a player looks.
#include "engine/base/shuffle.h"
#include "engine/scene/world.h"
#include "game/career/tier_context.h"
#include "game/core/text/locale.h"
#include "game/events/track_data.h"
#include "game/events/world_event.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"
#include <cmath>

namespace {
std::string Percent(float chance) {
    return std::to_string(static_cast<int>(chance)) + "%";
}

// The camera that shows a phase before the race.
const char* Preview(float chance) {
    return chance <= 5    ? "Weather Sunny"
           : chance <= 15 ? "Weather Overcast"
           : chance <= 35 ? "Weather Cloudy"
           : chance <= 60 ? "Weather Changeable"
                          : "Weather Rain";
}

void RainThroughout() {
    TWK::StartingRainRate = 1;
    TWK::TrackCondition = Locale::Get("[WET]");
    TWK::SuggestedTyre = Locale::Get("[WET]");
    TWK::ChanceOfRain = TWK::RainChanceMidString = TWK::RainChanceLateString = "100%";
    TWK::RainChanceEarly = TWK::RainChanceMid = TWK::RainChanceLate = 100;
    TWK::WeatherCamEarly = TWK::WeatherCamMid = TWK::WeatherCamLate = "Weather Rain";
    TWK::MidWeather = TWK::LateWeather = 2;
}

// One to three of the phases get a chance of rain.
void SpreadRain(Random& random, float rainAmount, int seed) {
    int phases = 1;
    phases += random.Between(0, 100) < rainAmount;
    const float one = random.Between(0, 100), other = random.Between(0, 100);
    phases += one < rainAmount && other < rainAmount;
    std::array<float*, 3> chances{&TWK::RainChanceEarly, &TWK::RainChanceMid, &TWK::RainChanceLate};
    Shuffle(chances, seed, 20);
    for (int i = 0; i < phases; ++i) {
        float& chance = *chances[static_cast<std::size_t>(i)];
        for (const int most : {50, 40, 30})
            chance += static_cast<float>(random.Whole(5, most));
        chance = std::min(chance, 100.0f);
    }
}

void Begin(Random& random) {
    const float r = static_cast<float>(random.Whole(0, 100));
    if (r < TWK::RainChanceEarly) {
        const bool wet = r < TWK::RainChanceEarly * 0.6f;
        TWK::StartingRainRate = wet ? 1.0f : 0.6f;
        TWK::TrackCondition = Locale::Get(wet ? "[WET]" : "[DAMP]");
        TWK::ChanceOfRain = "100%";
        const bool wetTyres = wet || TWK::RainChanceMid > static_cast<float>(random.Whole(0, 100));
        TWK::SuggestedTyre = Locale::Get(wetTyres ? "[WET]" : "[MED]");
        TWK::WeatherCamEarly = wet ? "Weather Rain" : "Weather Changeable";
        return;
    }
    TWK::StartingRainRate = 0;
    TWK::TrackCondition = Locale::Get("[DRY]");
    TWK::ChanceOfRain = Percent(100 - (100 - TWK::RainChanceMid) * (100 - TWK::RainChanceLate) / 100);
    TWK::SuggestedTyre = Locale::Get("[MED]");
    TWK::WeatherCamEarly = "Weather Sunny";
}

// 0 dry, 1 damp, 2 wet.
int Later(Random& random, float chance) {
    const float r = static_cast<float>(random.Whole(0, 100));
    return r < chance * 0.6f ? 2 : r < chance ? 1 : 0;
}

// Whole numbers that wrap, as they always did: a career keeps its forecasts.
std::uint32_t CareerSeed(int weatherSeed) {
    const int seasons = (CONT::Tier ? CONT::Tier->seasonProgress : 0) / 10 + 1;
    return static_cast<std::uint32_t>(TWK::RandomSeed) * static_cast<std::uint32_t>(weatherSeed) *
           static_cast<std::uint32_t>(seasons);
}
} // namespace

void WorldEvent::SetTrackWeather(float rainAmount, float rainChance) const {
    const int seed =
        raceType == "Multiplayer" ? Owner().InWorld().FrameSeed() : static_cast<int>(CareerSeed(weatherSeed));
    Random random(static_cast<std::uint32_t>(seed));
    const float roll = random.Between(0, 100);
    TWK::RainChanceEarly = TWK::RainChanceMid = TWK::RainChanceLate = 0;
    static constexpr int changes[][2] = {{1, 5}, {1, 3}, {2, 5}, {3, 5}, {2, 4}}; // laps
    const auto& change = changes[random.Whole(0, 5)];
    const auto scaled = [&](int lap) { return static_cast<float>(laps > 6 ? lap * laps / 6 : lap); };
    TWK::FirstWeatherChange = scaled(change[0]);
    TWK::SecondWeatherChange = scaled(change[1]);
    const float compensation =
        TrackDataLibrary::inst ? TrackDataLibrary::inst->rainAmountCompensation.At(rainAmount) : 0;
    const bool rain = rainChance > 0 && (compensation >= 1 || roll <= rainChance / (1 - compensation));
    if (rain && pitting != 1)
        return RainThroughout(); // nobody could change tyres
    if (rain)
        SpreadRain(random, rainAmount, seed);
    Begin(random);
    TWK::RainChanceMidString = Percent(TWK::RainChanceMid);
    TWK::RainChanceLateString = Percent(TWK::RainChanceLate);
    TWK::WeatherCamMid = Preview(TWK::RainChanceMid);
    TWK::WeatherCamLate = Preview(TWK::RainChanceLate);
    TWK::MidWeather = Later(random, TWK::RainChanceMid);
    TWK::LateWeather = Later(random, TWK::RainChanceLate);
}
