// Mechanics of a pit stop, in the colour of their garage.
#include "art/circuit/pen.h"
#include "art/circuit/site.h"
#include "art/sets/builders.h"
#include "art/sets/light.h"

namespace art {
namespace {
constexpr int Dark = 0x24262c, Skins[] = {0xe8b48c, 0x9a6440};
} // namespace

// Two at each wheel of one side, a fresh tyre beside them. They look at the car, which stands to their left.
std::shared_ptr<Mesh> BuildCrewSide(int team) {
    Mesh mesh;
    Pen pen{&mesh};
    const int colour = PitColour(team);
    for (const float along : {-1.62f, 1.55f}) {
        for (int i = 0; i < 2; ++i)
            pen.Person({0, 0, along + (i ? 0.42f : -0.42f)}, 1.5708f, colour, Dark, Skins[i], 0, 0xf4f4f4);
        pen.Moved({-0.1f, 0.36f, along + (along > 0 ? 1.0f : -1.0f)}).Tyre({}, 0.35f, 0.34f, 0xffd23c);
    }
    LightEvenly(mesh);
    return Finished(std::move(mesh));
}

// Stands before the car and holds up a board until it may go.
std::shared_ptr<Mesh> BuildCrewFront(int team) {
    Mesh mesh;
    Pen pen{&mesh};
    pen.Person({0, 0, 3.7f}, 3.1416f, PitColour(team), Dark, Skins[0], 1, 0xffd23c);
    const float x = -0.41f; // the hand that is up
    pen.Box({x - 0.025f, 1.3f, 3.6f}, {x + 0.025f, 2.7f, 3.65f}, 0xd8dde4);
    pen.Box({x - 0.3f, 2.5f, 3.59f}, {x + 0.3f, 3.1f, 3.66f}, 0xe0262c);
    pen.Box({x - 0.2f, 2.74f, 3.57f}, {x + 0.2f, 2.86f, 3.68f}, 0xffffff);
    LightEvenly(mesh);
    return Finished(std::move(mesh));
}
} // namespace art
