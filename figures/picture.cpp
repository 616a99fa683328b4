// What a picture costs: 1280 x 720, ten cars in a wood or in a harbour.
//   figures_picture                 all figures
//   figures_picture calls VIEWS     milliseconds of a frame whose drawing the driver leaves out
//   figures_picture rain            processor time of a frame in the rain
#include "app/options.h"
#include "app/types.h"
#include "art/world.h"
#include "engine/base/memory.h"
#include "engine/physics/body.h"
#include "engine/render/renderer.h"
#include "engine/scene/loader.h"
#include "engine/scene/texts.h"
#include "engine/stage/landscape.h"
#include "figures/figure.h"
#include "figures/game.h"
#include <array>
#include <cstdlib>
#include <ctime>
#include <sys/resource.h>

namespace {
double ProcessorTime() { // milliseconds, of all threads
    timespec now{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) * 1e-6;
}

struct Race {
    Types types;
    World world;
    Window window{"Figures", 1280, 720, true};
    Renderer renderer{window};
    std::unique_ptr<Loader> loader;
    Stage& stage = world.Use<Stage>();

    Race(const std::string& scenery, int views) {
        AddTypes(types);
        loader = std::make_unique<Loader>(world, types, FindContent());
        stage.art = MakeWorldArt([&](const std::string& name) { return world.Use<Texts>().Read(name); });
        stage.quality.samples = 0;
        stage.ahead = true; // as the program does
        loader->Load("scenes.Circuit", world.Scene());
        for (Landscape* landscape : stage.landscapes)
            landscape->scenery = scenery;
        Camera& first = *stage.MainCamera();
        for (int i = 0; i < views && views > 1; ++i) {
            Camera& camera = i ? first.Owner().Add<Camera>() : first;
            camera.view = first.view;
            camera.corner = {0.5f * static_cast<float>(i % 2), 0.5f * static_cast<float>(i / 2)};
            camera.extent = {0.5f, 0.5f};
        }
        Frame();
    }
    void Frame() {
        world.Frame(1 / 60.0);
        renderer.DrawWorld(world);
        renderer.Finish();
    }
    double FrameTime(int frames) { // processor time of the drawing alone: the middle one
        std::vector<double> times;
        for (int i = 0; i < frames; ++i) {
            world.Frame(1 / 60.0);
            const double before = ProcessorTime();
            renderer.DrawWorld(world);
            renderer.Finish();
            times.push_back(ProcessorTime() - before);
        }
        std::ranges::sort(times);
        return times[times.size() / 2];
    }
};

// What one world has drawn another cannot draw again, and the driver reads its switches once: each case is a
// process of its own.
double Ask(const std::string& program, const std::string& words, const char* before = "") {
    const std::string command = before + (" '" + program + "' " + words);
    std::array<char, 100> line{};
    FILE* answer = popen(command.c_str(), "r");
    const bool read = answer && std::fgets(line.data(), line.size(), answer);
    if (answer)
        pclose(answer);
    return read ? std::atof(line.data()) : 0;
}

// From its start until it has kept the first picture of the title and ended: milliseconds.
double StartTime() {
    const Game game;
    return Best(5, [&] { game.Run("--seconds 0.001 --pictures '" + game.folder.string() + "'"); });
}

// How unevenly a car that drives at 240 km/h covers its way from picture to picture, sixty a second: the
// largest difference between two neighbours, as a share of their mean.
double Unevenness() {
    World world;
    Object& car = world.Scene().AddSleeping(Name("Car"));
    Body& body = car.Add<Body>();
    body.weightless = true;
    body.drag = 0;
    car.Wake();
    world.Frame(Clock::Step);
    body.SetVelocity({0, 0, 240 / 3.6f / MetresAUnit});
    std::vector<float> places;
    world.draw = [&] { places.push_back(car.at.z); };
    for (int i = 0; i < 240; ++i)
        world.Frame(1 / 60.0);
    constexpr std::size_t Begun = 10;
    const float mean = (places.back() - places[Begun]) / static_cast<float>(places.size() - 1 - Begun);
    float most = 0;
    for (std::size_t i = Begun + 1; i + 1 < places.size(); ++i)
        most = std::max(most, std::abs(places[i + 1] - 2 * places[i] + places[i - 1]));
    return most / mean;
}

double Megabytes() {
    rusage use{};
    getrusage(RUSAGE_SELF, &use);
    return static_cast<double>(use.ru_maxrss) / 1024;
}
} // namespace

int main(int count, char** words) {
    TakeLargePages(words);
    ReturnLargeBlocks();
    const std::string program = words[0], what = count > 1 ? words[1] : "";
    if (what == "calls") {
        Race race("valdor", std::atoi(words[2]));
        std::printf("%.3f\n", Best(60, [&] { race.renderer.DrawWorld(race.world); }));
        return 0;
    }
    if (what == "rain") {
        Race race("porto-vela", 1);
        race.stage.air.wet = 1;
        std::printf("%.1f\n", race.FrameTime(15));
        return 0;
    }
    Print("picture.smooth", Unevenness(), "share");
    Print("picture.start", StartTime() / 1000, "s");
    const char* nothing = "GALLIUM_NOOP=1"; // the driver draws nothing then
    Print("picture.calls1", Ask(program, "calls 1", nothing), "ms");
    Print("picture.calls4", Ask(program, "calls 4", nothing), "ms");
    Race race("valdor", 1);
    Print("picture.cpu", race.FrameTime(15), "ms");
    Print("picture.rain", Ask(program, "rain"), "ms");
    Print("picture.drawcalls", race.renderer.Drawn().calls, "calls");
    Print("picture.triangles", race.renderer.Drawn().triangles, "triangles");
    Print("picture.memory", Megabytes(), "MB");
    race.stage.quality = Quality::Low();
    Print("picture.cpulow", race.FrameTime(15), "ms");
    return 0;
}
