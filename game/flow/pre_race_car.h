// The car before a race: how often it shall stop, and what it starts with. Each choice is a page of its own over
// the same screen.
#pragma once
#include "game/flow/screen_step.h"

class Screen_PreRaceCar;

class F_RaceRoster : public F_Screen { // the season's rounds; from here to the car
public:
    explicit F_RaceRoster(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override; // "GoToMenu_Screen_PreRace_Car"
};

class F_PreRaceCar : public F_Screen {
public:
    explicit F_PreRaceCar(FlowStep returnTo);
    FlowStep Message(const Packet& pack) override; // a page, or "EnterRace"
    FlowStep Resume(const Packet& pack) override;

private:
    Ref<Screen_PreRaceCar> car;
};

// "Confirm" and "MenuPop" lead back to the car, "Cancel" too, but all is as it was before.
class F_PreRacePage : public Flow {
public:
    F_PreRacePage(FlowStep returnTo, Ref<Screen_PreRaceCar> car)
        : returnTo(std::move(returnTo)), car(std::move(car)) {}
    FlowStep Message(const Packet& pack) override;

protected:
    virtual void Restore() {}
    FlowStep returnTo;
    Ref<Screen_PreRaceCar> car;
};

class F_PreRaceTyres : public F_PreRacePage {
public:
    F_PreRaceTyres(FlowStep returnTo, Ref<Screen_PreRaceCar> car);
    FlowStep Pump() override;

protected:
    void Restore() override;
    std::string before;
};

class F_PreRaceFuel : public F_PreRacePage {
public:
    F_PreRaceFuel(FlowStep returnTo, Ref<Screen_PreRaceCar> car);
    FlowStep Pump() override;

protected:
    void Restore() override;
    float before;
};

class F_PreRaceDownforce : public F_PreRacePage {
public:
    F_PreRaceDownforce(FlowStep returnTo, Ref<Screen_PreRaceCar> car);

protected:
    void Restore() override;
    int front, rear;
};

class F_PreRaceStrategy : public F_PreRacePage {
public:
    F_PreRaceStrategy(FlowStep returnTo, Ref<Screen_PreRaceCar> car);

protected:
    void Restore() override;
    int before;
};

class F_TrackInfo : public F_PreRacePage {
public:
    F_TrackInfo(FlowStep returnTo, Ref<Screen_PreRaceCar> car);
};

class F_PreRaceWeather : public F_Screen { // three pictures of the sky, as the race will see it
public:
    explicit F_PreRaceWeather(FlowStep returnTo);
};
