// Lets each league's car learn how fast it holds its bends, and writes that to content/cars/cornering.
#include "app/options.h"
#include "app/types.h"
#include "engine/scene/loader.h"
#include "game/car/environment.h"
#include "game/car/training/cornering_trainer.h"
#include "game/car/vehicle.h"
#include "game/race/lay_track.h"
#include <fstream>
#include <iostream>

namespace {
// One training run: which car drives on which tyres at which tier, and how much of the learned
// speed is passed on.
struct Lesson {
    const char *car, *tyres;
    int tier;
    float margin; // share of what it learned that rivals are told; weak brakes need more room
};
constexpr Lesson lessons[] = {{"Racer", "cars.tyres.Dry", 1, 0.94f},
                              {"RacerF2", "cars.tyres.DryF2", 2, 0.93f},
                              {"RacerF3", "cars.tyres.DryF3", 3, 0.92f},
                              {"RacerF4", "cars.tyres.DryF4", 4, 0.91f},
                              {"RacerF5", "cars.tyres.DryF5", 5, 0.9f}};

// Only the grip speeds are scaled by margin; the brake curve is written as learned, apart from
// rounding. An existing file is replaced.
void Write(const std::filesystem::path& file, const CorneringCurve& curve, float margin) {
    std::ofstream out(file);
    Curve brakes = curve.brakeCurve;
    // Rounds to two decimals in a copy, so the caller's curve keeps its full precision.
    for (CurveKey& key : brakes.keys)
        key.y = std::round(key.y * 100) / 100;
    out << "<!-- Made by build/fast/train: speeds by curvature, a line for each 20 units of fuel. -->\n"
           "<object>\n    <CorneringCurve brakeCurve=\""
        << Written(brakes) << "\">\n";
    // Each profile becomes one element, its speeds scaled and then rounded to whole numbers: a
    // learned 50 with margin 0.94 is written as 47.
    for (const HandlingProfile& profile : curve.corneringData) {
        out << "        <corneringData gripCurve=\"";
        for (std::size_t i = 0; i < profile.gripCurve.size(); ++i)
            out << (i ? ", " : "") << std::round(profile.gripCurve[i] * margin);
        out << "\"/>\n";
    }
    out << "    </CorneringCurve>\n</object>\n";
    // The stream does not throw by default, so a failed open only shows up here. main does not
    // catch the exception, so the remaining lessons are not run.
    if (!out)
        throw std::runtime_error("Could not write " + file.string());
}

// Builds a new World for each lesson, so only types is shared between cars.
void Teach(const Types& types, const Lesson& lesson) {
    const auto content = FindContent();
    World world;
    Loader loader(world, types, content);
    // The scene stays asleep until the plain, surface, car and trainer are all in place.
    Object& scene = world.Scene().AddSleeping(Name("Cornering"));
    LayPlain(scene, 4000);
    MRC::Environment& environment = scene.Add<MRC::Environment>();
    environment.surfaces.resize(1);
    environment.surfaces[0].name = "Track";
    environment.surfaces[0].onTrack = true;
    Object& car = world.Copy(loader.Template(std::string("cars.") + lesson.car), scene);
    car.at.y = 0.64f;
    CorneringTrainer& trainer =
        scene.AddSleeping(Name("Trainer")).Add<CorneringTrainer>(); // acts after the car
    trainer.vehicle = car.Get<Vehicle>();
    // The tyre template itself, not a copy: its CorneringCurve is what gets written once training
    // is done.
    trainer.wheelSet = loader.Template(lesson.tyres);
    trainer.tier = lesson.tier;
    trainer.Owner().Wake();
    scene.Wake();
    // Time advances by a fixed step per frame, independent of how fast the machine runs.
    while (!trainer.done)
        world.Frame(Clock::Step);
    Write(content / "cars/cornering" / (std::string(lesson.car) + ".xml"),
          *trainer.wheelSet->Get<CorneringCurve>(), lesson.margin);
    std::cout << lesson.car << "\n";
}
} // namespace

int main() {
    Types types;
    AddTypes(types);
    for (const Lesson& lesson : lessons)
        Teach(types, lesson);
}
