#include "game/ghosts/telemetry.h"
#include "engine/base/fault.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/stage/png.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"

void Telemetry::Note(const Vehicle& car) {
    constexpr float MilesAnHour = 0.6923077f * 2.23694f, Minute = 60;
    constexpr Colour grey{0.5f, 0.5f, 0.5f, 1}, white{1, 1, 1, 1}, blue{0, 0, 1, 1}, red{1, 0, 0, 1};
    const bool boosts =
        car.ghost ? car.control->accelerationIntent > 1 : car.slipstream && car.slipstream->boosting;
    const Colour colour = car.ghost ? (boosts ? red : blue) : (boosts ? white : grey);
    const int speed = std::clamp(Truncated(car.speed * MilesAnHour), 0, Height - 1);
    const auto mark = [&](float share, int above) {
        const int x = std::clamp(Truncated(share * Width), 0, Width - 1);
        picture.Set(x, speed + above, colour);
    };
    mark(car.trackCounter->racePosition.y / static_cast<float>(MRC::Environment::inst->trackLength), 0);
    mark(car.raceRecord->time / Minute, Height);
}

void Telemetry::Save(const std::filesystem::path& file) const {
    try {
        SavePng(picture, file);
    } catch (const Fault& fault) { // a picture for developers is not worth a lap
        Log(Level::Warning, fault.what());
    }
}
