// What it costs to know what four players do.
#include "engine/input/input.h"
#include "app/options.h"
#include "app/types.h"
#include "engine/scene/loader.h"
#include "figures/figure.h"

int main() {
    Types types;
    AddTypes(types);
    World world;
    Loader loader(world, types, FindContent());
    Object& controls = loader.Template("input.Controls");
    Input& input = world.Use<Input>();
    DeviceState devices;
    for (int id = 0; id < 4; ++id)
        devices.pads.push_back({id, "Pad", "", {}});
    input.read = [&]() -> const DeviceState& { return devices; };
    input.Use(controls);
    std::vector<Action> actions;
    for (const ActionNote& note : controls.GetAll<InputActions>(Among::All)[0]->action)
        actions.push_back(note.name);

    constexpr int Frames = 1000;
    float sum = 0;
    const double read = Best(50, [&] {
        for (int frame = 0; frame < Frames; ++frame)
            for (int id = 0; id < 4; ++id)
                for (const Action& action : actions)
                    sum += input.Player(id).Axis(action) + input.Player(id).Pressed(action);
    });
    Print("input.read", read * 1000 / Frames, "us"); // every action of four players, as axis and as press
    const double frame = Best(50, [&] {
        for (int i = 0; i < Frames; ++i) {
            devices.pads[0].parts[PadLeftX] = static_cast<float>(i % 2);
            input.ReadDevices();
        }
    });
    Print("input.frame", frame * 1000 / Frames, "us"); // what a frame costs before anybody reads
    return sum < 0;
}
