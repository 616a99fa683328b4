// The weather of a race: two changes, each spread over a lap, and the rain that follows the sky.
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "game/car/environment.h"
#include "game/presentation/in_race_feedback.h"
#include "game/tweaks/race.h"

namespace MRC {
void Environment::DrawRates() {
    Random& chance = Owner().InWorld().random;
    drizzleRate = chance.Between(0.3f, 0.6f);
    downpourRate = chance.Between(0.8f, 1);
}

void Environment::Tell(const char* message) {
    const float delay = static_cast<float>(Owner().InWorld().random.Whole(5, 20));
    StartRoutine(DelayedPitMessage(delay, message));
}

Routine Environment::DelayedPitMessage(float delay, std::string message) {
    co_await Seconds(delay);
    InRaceFeedback::QueuePitMessageMultiplayer(message, InRaceFeedback::PitMessageWeather);
}

Routine Environment::WaitUntil(float doneBy) {
    while (TWK::LapFraction < doneBy)
        co_await NextFrame();
}

Routine Environment::FeedBlend(float doneBy) {
    const float began = TWK::LapFraction;
    while (TWK::LapFraction < doneBy) {
        TrackWeather::feed_blend = (TWK::LapFraction - began) / (doneBy - began);
        co_await NextFrame();
    }
    TrackWeather::PushWeather(TrackWeather::feed_nextHorizon, TrackWeather::feed_nextZenith);
    TrackWeather::feed_blend = 0;
}

Routine Environment::MonitorWeather() {
    using enum TrackWeather::Weather;
    TWK::LapFraction = 0;
    rainRate = TWK::StartingRainRate;
    DrawRates();
    const auto begins = rainRate < 0.2f ? Sunny : rainRate < 0.7f ? Overcast : HeavyCloud;
    TrackWeather::PushWeather(begins, begins);
    TrackWeather::PushWeather(begins, begins);
    TWK::EarlyWeather = begins;
    puddleFill = rainRate;
    Log(Level::Information, "Weather changes: " + NumberText(TWK::FirstWeatherChange) + " and " +
                                NumberText(TWK::SecondWeatherChange));
    DrawRates();
    co_await WeatherBlend(TWK::MidWeather, TWK::FirstWeatherChange, TWK::RainChanceMid, 1);
    DrawRates();
    co_await WeatherBlend(TWK::LateWeather, TWK::SecondWeatherChange, TWK::RainChanceLate, 1);
}

namespace {
// What the sky does in each half of a change: from the weather high up to the one that is to come.
struct Half {
    int horizon = -1, zenith = -1; // -1: as it is to be already
    const char* message = nullptr;
};
struct Change {
    Half first, second;
    int bluff = -1; // a horizon that may show up in the first half without meaning it
};
const Change changes[3][3] = {
    // to Sunny, from Sunny, Overcast, HeavyCloud
    {{{0, -1}, {0, -1}, 1}, {{0, -1, "[PM_RAIN_CLEARING]"}, {-1, 0}}, {{1, 2, "[PM_RAIN_CLEARING]"}, {0, 0}}},
    // to Overcast
    {{{1, -1}, {1, 1, "[PM_LIGHT_RAIN]"}, 2}, {{}, {}}, {{1, -1}, {-1, 1, "[PM_RAIN_SLACKENING]"}}},
    // to HeavyCloud
    {{{1, 1, "[PM_HEAVY_RAIN]"}, {2, 2}, 2}, {{2, -1, "[PM_HEAVY_RAIN]"}, {-1, 2}}, {{}, {}}},
};

void Push(const Half& half) {
    const auto now = [](int weather, TrackWeather::Weather next) {
        return weather < 0 ? next : static_cast<TrackWeather::Weather>(weather);
    };
    if (half.horizon >= 0 || half.zenith >= 0)
        TrackWeather::PushWeather(now(half.horizon, TrackWeather::feed_nextHorizon),
                                  now(half.zenith, TrackWeather::feed_nextZenith));
}
} // namespace

Routine Environment::WeatherBlend(int nextWeather, float lapDoneBy, int rainChance, float duration) {
    co_await WaitUntil(lapDoneBy - duration);
    if (nextWeather < 0 || nextWeather > 2)
        co_return;
    const Change& change = changes[nextWeather][TrackWeather::feed_currentZenith];
    Half first = change.first;
    if (change.bluff >= 0 && rainChance > Owner().InWorld().random.Whole(0, 100)) {
        first.horizon = change.bluff;
        first.zenith = -1;
    }
    if (first.horizon < 0 && first.zenith < 0) { // it stays as it is
        co_await FeedBlend(lapDoneBy);
        co_return;
    }
    Push(first);
    if (first.message)
        Tell(first.message);
    co_await FeedBlend(lapDoneBy - duration / 2);
    if (change.second.message)
        Tell(change.second.message);
    Push(change.second);
    co_await FeedBlend(lapDoneBy);
}
} // namespace MRC
