#include "game/presentation/car_noises.h"

void CarNoises::ContinueScrape(float amount) {
    touched = true;
    level = std::max(level, std::min(amount / 20, 1.0f));
    if (scraping)
        return;
    scraping = &NoiseHandle::Obtain(Owner(), "Scraping", false);
    scraping->Track(Owner()).Volume(0).Play();
}

void CarNoises::OnLate() {
    if (!scraping)
        return;
    const float volume = scraping->GetVolume();
    scraping->Volume(volume + (level - volume) * 0.3f);
    if (!std::exchange(touched, false))
        level = 0;
}
