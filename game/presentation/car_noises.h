// What a car is heard by besides its engine: worn parts that rattle, fire, a flat tyre, the body along a
// wall, and the road under each wheel.
#pragma once
#include "game/presentation/sound/handle.h"

class Vehicle;

class CarNoises : public Component {
public:
    Ref<Vehicle> vehicle;
    Ref<NoiseHandle> rattle, fire, tyreFlat, scrapeFX;
    float rattlevolume = 0;
    float scraping = 0; // how hard it was touched since the last frame

    void StartScrape();
    void ContinueScrape(float amount); // to be told in each step that the contact lasts

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<CarNoises>&) {}

private:
    void Rattle();
    void Roll();
    void FlatTyre();
    void Scrape();
    std::uint64_t heardSteps = 0; // steps of physics that have been listened to
};
