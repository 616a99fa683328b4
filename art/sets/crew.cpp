// Mechanics of a pit stop and what they work with, in the colour of their garage.
#include "art/circuit/mechanic.h"
#include "art/circuit/site.h"
#include "art/people/body.h"
#include "art/people/wear.h"
#include "art/sets/builders.h"
#include "art/sets/light.h"

namespace art {
namespace {
constexpr int White = 0xf4f4f4, Steel = 0xc8ced6, Red = 0xe0262c, Green = 0x1fae5c, Dark = 0x24262c,
              Skins[] = {0xe8b48c, 0x9a6440};
constexpr float Wheels[] = {-1.46f, 1.48f}, ToTheCar = 1.5708f;

std::shared_ptr<Mesh> Made(const std::function<void(const Pen&)>& draw) {
    Mesh mesh;
    draw(Pen{&mesh});
    LightEvenly(mesh);
    return Finished(std::move(mesh));
}

struct Carrier {
    Mesh mesh;
    std::size_t body; // so many of its points; the others are the helmet
    Carrier() {
        constexpr float Coarse = 1.7f;
        AddBody(mesh, Carrying, Coarse);
        body = mesh.points.size();
        AddClosedHelmet(mesh);
    }
};

// Before the start the camera comes close to those at the front wheels: they have the bodies of drivers on
// the podium, and their helmets. Both are made for pictures of suits and patterns; here colours stand for them.
void DrawClose(Pen pen, int suit, int helmet) {
    constexpr float Size = 0.178f; // metres, half the width of a head
    static const Carrier carrier;  // the same one for all teams
    const auto& [person, body] = carrier;
    const int cloth[] = {suit, suit, White, White}, shell[] = {helmet, White, helmet, helmet};
    const auto first = uint32_t(pen.m->points.size());
    for (std::size_t i = 0; i < person.points.size(); ++i) {
        MeshPoint point = person.points[i];
        const float along = point.texture.x;
        const bool visor = i >= body && point.texture.y > 0.5f;
        const int colour = visor          ? Dark
                           : i >= body    ? shell[std::min(int(along * 4), 3)]
                           : along > 0.9f ? Dark
                                          : cloth[std::min(int(along * 4), 3)];
        point.at = pen.At((point.at - Vec3(0, Soles, 0)) * Size);
        point.normal = PackNormal(Vec3(pen.f * vec4(point.Normal(), 0)));
        point.colour = Rgb(colour, 0);
        point.texture = {};
        pen.m->points.push_back(point);
    }
    for (const uint32_t corner : person.corners)
        pen.m->corners.push_back(first + corner);
}

// One at each wheel of one side, who holds a fresh one. They look at the car, which stands to their left.
// On the left of a car it is turned round, and its front is at the other end.
std::shared_ptr<Mesh> BuildSide(int team, bool left) {
    return Made([&](Pen pen) {
        for (const float along : Wheels) {
            const float away = along > 0 ? 0.72f : -0.72f;
            Pen place = pen.Moved({-0.35f, 0, along + away}, ToTheCar);
            if ((along > 0) != left)
                DrawClose(place, PitColour(team), PitColour(team));
            else
                DrawMechanic(place, Stance::Carries, PitColour(team), White, Skins[0], PitColour(team));
        }
    });
}
} // namespace

std::shared_ptr<Mesh> BuildCrewSide(int team) {
    return BuildSide(team, false);
}
std::shared_ptr<Mesh> BuildCrewLeft(int team) {
    return BuildSide(team, true);
}

// One at each wheel of one side, on his knee with the gun. Car and side as above.
std::shared_ptr<Mesh> BuildCrewGuns(int team) {
    return Made([&](Pen pen) {
        for (const float along : Wheels) {
            Pen place = pen.Moved({0.18f, 0, along}, ToTheCar);
            DrawMechanic(place, Stance::Kneels, PitColour(team), White, Skins[1], White);
            place.Box({-0.045f, 0.34f, 0.42f}, {0.045f, 0.50f, 0.50f}, Dark);
            place.Box({-0.055f, 0.43f, 0.36f}, {0.055f, 0.55f, 0.66f}, Red);
        }
    });
}

// What turns at the end of a gun, along x.
std::shared_ptr<Mesh> BuildSocket() {
    return Made([](Pen pen) {
        pen.Box({-0.09f, -0.035f, -0.035f}, {0.16f, 0.035f, 0.035f}, Steel);
        pen.Box({-0.10f, -0.12f, -0.028f}, {-0.04f, 0.12f, 0.028f}, 0xffd23c);
        pen.Box({-0.10f, -0.028f, -0.12f}, {-0.04f, 0.028f, 0.12f}, White);
    });
}

// Stands before the car at its jack.
std::shared_ptr<Mesh> BuildCrewFront(int team) {
    return Made([&](Pen pen) {
        DrawMechanic(pen.Moved({0, 0, 4.1f}, 3.1416f), Stance::Carries, PitColour(team), White, Skins[0],
                     0xffd23c);
        pen.Box({-0.22f, 0.10f, 2.35f}, {0.22f, 0.18f, 2.65f}, Red);
        pen.Box({-0.05f, 0.08f, 2.6f}, {0.05f, 0.16f, 3.2f}, Red);
        DrawTube(pen, {0, 0.12f, 3.1f}, {0, 0.92f, 3.72f}, 0.03f, 0.03f, Steel);
        pen.Box({-0.27f, 0.90f, 3.70f}, {0.27f, 0.95f, 3.75f}, Dark);
        for (const float side : {-0.24f, 0.24f})
            pen.Tyre({side, 0.09f, 3.05f}, 0.09f, 0.05f, Steel);
    });
}

// Holds the board beside the nose.
std::shared_ptr<Mesh> BuildCrewBoard(int team) {
    return Made([&](Pen pen) {
        DrawMechanic(pen.Moved({0, 0, 0.36f}, 3.1416f), Stance::HoldsUp, PitColour(team), White, Skins[1],
                     PitColour(team));
    });
}
std::shared_ptr<Mesh> BuildBoard(int go) { // the same from both sides
    return Made([&](Pen pen) {
        pen.Box({-0.025f, 0.85f, -0.025f}, {0.025f, 1.8f, 0.025f}, Steel);
        pen.Box({-0.32f, 1.55f, -0.03f}, {0.32f, 2.15f, 0.03f}, go ? Green : Red);
        const Vec3 half = go ? Vec3(0.07f, 0.2f, 0.04f) : Vec3(0.22f, 0.06f, 0.04f), middle(0, 1.85f, 0);
        pen.Box(middle - half, middle + half, White);
    });
}

// Hang over the wall of the pits, which is before them.
std::shared_ptr<Mesh> BuildCrewCheer(int team) {
    return Made([&](Pen pen) {
        constexpr float Step = 0.45f;
        pen.Box({-2.5f, 0, -0.3f}, {2.5f, Step, 0.25f}, Dark);
        for (int i = 0; i < 5; ++i)
            DrawMechanic(pen.Moved({float(i) - 2, Step, i % 2 ? -0.08f : 0.0f}, 0.2f * float(i % 3 - 1)),
                         Stance::Cheers, PitColour(team), White, Skins[i % 2], i % 2 ? White : 0);
    });
}

// Fills the tank from the right, behind the driver.
std::shared_ptr<Mesh> BuildCrewHose(int team) {
    return Made([&](Pen pen) {
        Pen place = pen.Moved({0, 0, 0}, ToTheCar);
        DrawMechanic(place, Stance::Carries, PitColour(team), 0xffd23c, Skins[0], White);
        place.Box({-0.07f, 0.80f, 0.30f}, {0.07f, 0.94f, 0.95f}, Steel);
        Vec3 last(0.02f, 0.86f, 0.32f);
        for (int i = 1; i <= 7; ++i) { // over his hip to the ground and away
            const float t = float(i) / 7;
            const Vec3 next(0.02f + 0.42f * sin(t * 1.6f), 0.86f * (1 - t) * (1 - t) + 0.05f,
                            0.32f - 2.6f * t);
            DrawTube(place, last, next, 0.05f, 0.05f, 0x2c3038);
            last = next;
        }
    });
}
} // namespace art
