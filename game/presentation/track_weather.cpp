#include "game/presentation/track_weather.h"
#include "engine/base/log.h"

std::span<const Word> Words(TrackWeather::Weather) {
    static constexpr Word words[] = {{"Sunny", TrackWeather::Sunny},
                                     {"Overcast", TrackWeather::Overcast},
                                     {"HeavyCloud", TrackWeather::HeavyCloud}};
    return words;
}

void TrackWeather::PushWeather(Weather horizon, Weather zenith) {
    const auto name = [](Weather weather) {
        return std::string(Words(weather)[static_cast<std::size_t>(weather)].text);
    };
    Log(Level::Information, "Pushing weather: " + name(horizon) + " and " + name(zenith));
    feed_currentHorizon = feed_nextHorizon;
    feed_currentZenith = feed_nextZenith;
    feed_nextHorizon = horizon;
    feed_nextZenith = zenith;
    feed_blend = 0;
}
