// How much fuel the player's car starts with: he chooses it, and sees how far it takes him.
#pragma once
#include "game/input/players.h"

class RacingContext;

class StartingFuel : public Component {
public:
    static constexpr float minLapSpeed = 50, maxLapSpeed = 100; // the hint about what a full tank costs

    float fuelChangeRate = 0, targetFuelChangeRate = 0; // a frame

    static float PerLap(int league);                        // of the present track, for a car as it was built
    static float PerLap(const RacingContext& player);       // the same for his, with what he has bought
    static const char* HintFor(float laps, Colour& colour); // the key of a text
    static void UpdatePredictorAndLapSpeedHint();

    void FuelChange(float amount); // goes on until it is told 0
    void DirectFuelChange(float amount);
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<StartingFuel>& type);

private:
    PlayerInputWrapper::Player* player = nullptr;
};
