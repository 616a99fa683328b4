// The weather over a track: what the sky shows now, and what it turns into. Low down and high up may differ.
// The race feeds it; the scene's one of these shows it.
#pragma once
#include "engine/scene/object.h"
#include <span>

class Clips;
class Shape;
class Sky;

class TrackWeather : public Component {
public:
    enum Weather { Sunny, Overcast, HeavyCloud }; // of tyres: dry ones, none, wet ones

    static inline Ref<TrackWeather> inst;
    static inline Weather feed_currentHorizon = Sunny, feed_nextHorizon = Sunny, feed_currentZenith = Sunny,
                          feed_nextZenith = Sunny;
    static inline float feed_blend = 0; // from the current to the next

    static void PushWeather(Weather horizon, Weather zenith);
    static void PushHorizon(Weather horizon) { PushWeather(horizon, feed_nextZenith); }
    static void PushZenith(Weather zenith) { PushWeather(feed_nextHorizon, zenith); }

    // ---- what it shows: the feed, unless it is a preview ----
    bool preview = false;
    Weather currentHorizon = Sunny, nextHorizon = Sunny, currentZenith = Sunny, nextZenith = Sunny;
    float blend = 0;
    bool From(Weather horizon, Weather zenith) const {
        return currentHorizon == horizon && currentZenith == zenith;
    }
    bool To(Weather horizon, Weather zenith) const { return nextHorizon == horizon && nextZenith == zenith; }
    // Where a change of weather lies in a strip of 16 skies: the middle of its texel.
    static float SkyCoordinate(Weather current, Weather next, float blend);
    static float Gloom(Weather current, Weather next, float blend, float rain); // how dark the clouds are

    Ref<Sky> sky;           // with the weathers of the landscape; may be absent, as may all below
    Ref<Clips> weatherAnim; // its clips are called PREFIX_Horizon_Sunny, _Over, _Heavy, and _Zenith_...
    std::string prefix;
    Ref<Shape> skyDome;    // its shared material hears _HorZen
    std::string puddleMat; // a material that hears that too, and _SunDir
    Ref<Object> sunDirRef;

    void OnCreated() override { inst = this; }
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<TrackWeather>& type);

private:
    void ShowSky();
    void ShowRoad();
    void ShowClips();
    void TellShaders();
    std::string skies[3]; // of the landscape, by weather
    float wet = -1;       // the road, as it is seen; -1: not yet
};
std::span<const Word> Words(TrackWeather::Weather);
