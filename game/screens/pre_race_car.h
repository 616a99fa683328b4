// The player's car before a race: one stop, two, or a plan of his own; with fuel, tyres and wings, what the circuit
// is like, and what the sky will do.
#pragma once
#include "engine/canvas/control.h"
#include "engine/canvas/graphic.h"
#include "game/events/track_data.h"

class Screen_PreRaceCar : public Component {
public:
    enum Strategy { OneStop = 1, TwoStop, Custom }; // as TrackData::selectedStrategies has them

    Ref<Object> mainScreen, tyreDialog, fuelDialog, aeroDialog, strategyDialog, trackInfoDialog;
    Ref<Control> fuelEdit, tyresEdit;                     // for a plan of his own alone
    Ref<Object> lap12Weather, lap34Weather, lap56Weather; // a tile each
    Ref<Object> strategyList;                             // a button for each strategy, in their order
    List<Ref<Image>> tyrePreviews;
    Tone softTyreMat, hardTyreMat, wetTyreMat; // colours of their sides
    bool forceWet = false;                     // nobody starts on dry tyres
    std::string oldTyres;                      // that were on a moment ago

    int Selected() const;             // for the league that is played
    StopStrategy* Plan(int strategy); // the same; null where the track has none
    void Choose(int strategy);

    void ShowMainScreen();
    void ShowTyreDialog() { Open(tyreDialog, "Tyre"); }
    void ShowFuelDialog() { Open(fuelDialog, "Fuel"); }
    void ShowAeroDialog() { Open(aeroDialog, "Aero"); }
    void ShowStrategyDialog();
    void ShowTyres(); // those that RaceTyres names
    void ShowTrackInfoDialog() { Open(trackInfoDialog, "Info"); }

    // ---- for buttons ----
    void Choose1Stop() { Choose(OneStop); }
    void Choose2Stop() { Choose(TwoStop); }
    void ChooseCustom() { Choose(Custom); }

    void OnEnabled() override;
    static void Describe(Type<Screen_PreRaceCar>& type);

private:
    void Open(const Ref<Object>& page, const char* name);
    void Refresh();
    void ShowWeather();
};
