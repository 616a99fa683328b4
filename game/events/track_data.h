// The circuits that can be raced on, each in up to four layouts: "Valdor", "Valdor Alt", "Valdor Mirror" and
// "Valdor Mirror Alt". The name is that of the scene, too.
#pragma once
#include "game/core/data/context.h"
#include <map>

// What a car carries at the start, when it stops that often.
struct StopStrategy {
    int fuelLoad = 0;
    std::string tyreChoice, wetTyreChoice;
    static void Describe(Type<StopStrategy>& type);
};

class TrackData : public BaseMonoContext {
public:
    std::string name, nameString, cityString; // the last two are keys of texts
    int sceneID = -1;                         // -1: the scene has the track's name
    Ref<Object> cardTemplate, trackInfoTemplate;
    float rainChance = 0, rainAmount = 0; // 0 to 100
    float dryWearModifier = 1;
    std::string bestDryTyreChoice, worstDryTyreChoice, downforceHint;
    std::string flagSprite, trackImage;
    std::string scenery; // what art calls it; scenes that stand alone know the track by that
    float difficulty = 0, lengthKM = 0;
    int corners = 0, complexity = 0;
    std::string tyreWear; // the key of a text that tells how hard it is on tyres
    bool longPitLane = false, tightCorners = false;
    // By league number - 1; left empty: from the library's stints. selectedStrategies: 1 one stop, 2 two, 3 custom.
    List<StopStrategy> oneStopStrategies, twoStopStrategies, customStrategies;
    List<int> selectedStrategies;
    List<float> fuelPerLapByTier; // by league number; left empty: by the length of the lap
    float barsForTwoLapsT5 = 0;
    float champModeChallengeLever = 1; // strength of rivals in cups
    List<float> champModeChallengeLevers = List<float>(6);

    // ---- the career's own ----
    float bestLapTime = 0; // seconds; 0: none yet
    int lapsRaced = 0, GPWins = 0;

    float GoodLap(int league) const;  // seconds that the best rival takes; 0: nobody has timed him
    void OfferLapTime(float seconds); // is kept when it is the best
    std::string BestLapString() const;
    std::string GetCircuit() const { return name.find(" Alt") != name.npos ? "Alt" : "Standard"; }
    std::string IntroString() const;                       // the key of the text that introduces the place
    int LapsRacedAtLocation() const;                       // on all layouts; 0 for any but the first
    static std::string Mirrored(const std::string& track); // the same circuit, driven the other way round

    std::string UID() const override { return name; }
    Value Contextualise(std::string_view key) override;
    static void Describe(Type<TrackData>& type);

private:
    const TrackData& Place() const;
};

class TrackDataLibrary : public Component {
public:
    static inline Ref<TrackDataLibrary> inst;

    Curve rainAmountCompensation; // by amount of rain: what makes it rain more often
    List<float> fuelPerKM;        // by league number
    // Laps from one stop to the next in the grands prix of a league, by its number - 1.
    List<int> oneStopStint, twoStopStint;
    List<float> champChallengeEstimateScales = List<float>(6);
    List<Ref<TrackData>> trackData; // left empty: all below this object
    std::map<std::string, Ref<TrackData>, std::less<>> trackDataMap;

    static Ref<TrackData>
    Find(std::string_view name); // or its scenery; none when there is none, or no library
    static void SetActiveTrack(std::string name);
    void LoadCareerData();
    void SaveCareerData();

    void OnCreated() override;
    static void Describe(Type<TrackDataLibrary>& type);

private:
    void PlanStops(TrackData& track) const;
};
