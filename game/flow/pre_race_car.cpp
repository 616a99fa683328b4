#include "game/flow/pre_race_car.h"
#include "engine/base/number.h"
#include "engine/scene/search.h"
#include "game/flow/pre_race.h"
#include "game/screens/pre_race_car.h"
#include "game/tweaks/career.h"
#include "game/tweaks/hints.h"
#include "game/tweaks/race.h"
#include "game/ui/screens/ui_cameras.h"

F_RaceRoster::F_RaceRoster(FlowStep from) : F_Screen(std::move(from), "Screen_Race_Roster") {}

FlowStep F_RaceRoster::Message(const Packet& pack) {
    return pack.name == "GoToMenu_Screen_PreRace_Car" ? Step<F_PreRaceCar>(Self()) : F_Screen::Message(pack);
}

// ---- the car ----

F_PreRaceCar::F_PreRaceCar(FlowStep from) : F_Screen(std::move(from), "Screen_PreRace_Car") {
    if (screen)
        car = Below<Screen_PreRaceCar>(*screen);
}

FlowStep F_PreRaceCar::Resume(const Packet&) {
    if (car)
        car->ShowMainScreen();
    return Self();
}

FlowStep F_PreRaceCar::Message(const Packet& pack) {
    if (!car)
        return F_Screen::Message(pack);
    const bool custom = car->Selected() == Screen_PreRaceCar::Custom;
    if (pack.name == "GoToMenu_Dialog_PreRace_Tyres" && custom)
        return Step<F_PreRaceTyres>(Self(), car);
    if (pack.name == "GoToMenu_Dialog_PreRace_Fuel" && custom)
        return Step<F_PreRaceFuel>(Self(), car);
    if (pack.name == "GoToMenu_Dialog_Downforce")
        return Step<F_PreRaceDownforce>(Self(), car);
    if (pack.name == "GoToMenu_Dialog_PreRace_Weather")
        return Step<F_PreRaceWeather>(Self());
    if (pack.name == "PitStrategyDialog")
        return Step<F_PreRaceStrategy>(Self(), car);
    if (pack.name == "Info")
        return Step<F_TrackInfo>(Self(), car);
    if (pack.name == "EnterRace")
        return Step<F_PreRaceWaterfall>(Self());
    if (pack.name == "MenuPop")
        TWK::HintsActive = 0;
    return F_Screen::Message(pack);
}

// ---- its pages ----

FlowStep F_PreRacePage::Message(const Packet& pack) {
    if (pack.name == "Cancel")
        Restore();
    const bool done = pack.name == "Cancel" || pack.name == "Confirm" || pack.name == "MenuPop";
    return done ? returnTo->Resume() : Self();
}

F_PreRaceTyres::F_PreRaceTyres(FlowStep from, Ref<Screen_PreRaceCar> screen)
    : F_PreRacePage(std::move(from), std::move(screen)), before(TWK::RaceTyres) {
    car->ShowTyreDialog();
}

FlowStep F_PreRaceTyres::Pump() {
    if (StopStrategy* plan = car->Plan(Screen_PreRaceCar::Custom))
        (car->forceWet ? plan->wetTyreChoice : plan->tyreChoice) = TWK::RaceTyres;
    car->ShowTyres();
    return Self();
}

void F_PreRaceTyres::Restore() {
    TWK::RaceTyres = before;
    Pump();
}

F_PreRaceFuel::F_PreRaceFuel(FlowStep from, Ref<Screen_PreRaceCar> screen)
    : F_PreRacePage(std::move(from), std::move(screen)), before(TWK::FuelTankStartingContents) {
    car->ShowFuelDialog();
}

FlowStep F_PreRaceFuel::Pump() {
    if (StopStrategy* plan = car->Plan(Screen_PreRaceCar::Custom))
        plan->fuelLoad = Truncated(TWK::FuelTankStartingContents);
    return Self();
}

void F_PreRaceFuel::Restore() {
    TWK::FuelTankStartingContents = before;
    Pump();
}

F_PreRaceDownforce::F_PreRaceDownforce(FlowStep from, Ref<Screen_PreRaceCar> screen)
    : F_PreRacePage(std::move(from), std::move(screen)), front(TWK::FrontWing), rear(TWK::RearWing) {
    car->ShowAeroDialog();
}

void F_PreRaceDownforce::Restore() {
    TWK::FrontWing = front;
    TWK::RearWing = rear;
}

F_PreRaceStrategy::F_PreRaceStrategy(FlowStep from, Ref<Screen_PreRaceCar> screen)
    : F_PreRacePage(std::move(from), std::move(screen)), before(car->Selected()) {
    car->ShowStrategyDialog();
}

void F_PreRaceStrategy::Restore() {
    car->Choose(before);
}

F_TrackInfo::F_TrackInfo(FlowStep from, Ref<Screen_PreRaceCar> screen)
    : F_PreRacePage(std::move(from), std::move(screen)) {
    car->ShowTrackInfoDialog();
}

F_PreRaceWeather::F_PreRaceWeather(FlowStep from)
    : F_Screen(std::move(from), "Dialog_PreRace_Weather", Header::Sleeps, Shown::OverTheLast) {
    const std::pair<const char*, const std::string*> skies[] = {{"Img_Weather_Early", &TWK::WeatherCamEarly},
                                                                {"Img_Weather_Mid", &TWK::WeatherCamMid},
                                                                {"Img_Weather_Late", &TWK::WeatherCamLate}};
    for (const auto& [image, camera] : skies)
        if (const Ref<Object> place = screen ? Find(*screen, image) : Ref<Object>())
            place->Get<UICamera>()->SetSourceCamera(*camera);
}
