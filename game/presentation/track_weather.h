// The weather over a track: what the sky shows now, and what it turns into. Low down and high up may differ.
#pragma once
#include "engine/base/values.h"
#include <span>

struct TrackWeather {
    enum Weather { Sunny, Overcast, HeavyCloud }; // of tyres: dry ones, none, wet ones

    static inline Weather feed_currentHorizon = Sunny, feed_nextHorizon = Sunny, feed_currentZenith = Sunny,
                          feed_nextZenith = Sunny;
    static inline float feed_blend = 0; // from the current to the next

    static void PushWeather(Weather horizon, Weather zenith);
    static void PushHorizon(Weather horizon) { PushWeather(horizon, feed_nextZenith); }
    static void PushZenith(Weather zenith) { PushWeather(feed_nextHorizon, zenith); }
};
std::span<const Word> Words(TrackWeather::Weather);
