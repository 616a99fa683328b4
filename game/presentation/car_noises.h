// What a car is heard by besides its engine.
#pragma once
#include "game/presentation/sound/handle.h"

class CarNoises : public Component {
public:
    void StartScrape() { ContinueScrape(0); }
    void ContinueScrape(float amount); // keeps it at least this loud for the frame
    void OnLate() override;
    static void Describe(Type<CarNoises>&) {}

private:
    Ref<NoiseHandle> scraping;
    float level = 0;
    bool touched = false;
};
