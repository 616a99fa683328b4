// The pits: wall and stands of the teams, garages with crews, terrace, race control.
#include "art/circuit/builders.h"
#include "art/circuit/mechanic.h"
#include "art/circuit/site.h"

namespace art {
namespace {
struct Pits : Builder {
    using Builder::Builder;

    void Build() {
        if (!c.pitSide || !c.boxes)
            return;
        Wall();
        for (int k = 0; k < c.boxes; ++k) {
            mat4 f = Beside(c.PitBoxAt(k), c.pitSide, front);
            GarageRoom(f, k);
            Terrace(f, k);
            Crew(f, k);
            CommandStand(k);
            if (k % 2 == 0)
                Lorry(f, k);
            for (float d = -4; d < 18; d += 4)
                Busy(Vec3(f * vec4(0, 0, -d, 1)), 5, true);
        }
        RaceControl();
    }

private:
    const float wallAt = c.spots[0].w + 3.4f, front = c.spots[0].w + Circuit::pitWidth + 0.2f;
    static constexpr float half = Circuit::pitBox / 2, deep = 10;
    static constexpr int dark = 0x24262c;

    void Wall() { // between road and lane
        for (float s = c.pitFrom + 78; s < c.pitTo - 80; s += 4) {
            Pen pen = SolidPen(Beside(s + 2, c.pitSide, wallAt));
            int k = int((s + 1000) / 4);
            pen.Box({-2, -0.1f, -0.35f}, {2, 1.05f, 0}, 0xe8e8e4);
            pen.Sheet(-2, 0.0f, 2, 1.0f, 0.012f, 0xffffff, adverts, Advert(k / 3));
            pen.Back(-2, 0.08f, 2, 1.0f, -0.36f, 0xffffff, adverts, Advert(k / 2 * 5 + 3));
        }
    }
    void GarageRoom(const mat4& f, int k) { // open in front, lit inside
        Pen pen = SolidPen(f);
        int colour = PitColour(k);
        pen.Sheet(-half, 0, half, 4.4f, -deep, 0xffffff, garage);
        pen.Floor(-half, -deep, half, 0, 0.02f, 0xb8bec6);
        pen.Panel({-half, 4.4f, -deep}, {half, 4.4f, -deep}, {half, 4.4f, 0}, {-half, 4.4f, 0}, 0xffffff,
                  lamp);
        for (int e = -1; e <= 1; e += 2) {
            pen.Box({e * half - 0.35f, 0, -deep}, {e * half + 0.35f, 4.4f, 0.1f}, 0xf2f4f6);
            auto inner = [&](float from, float to, int paint,
                             int layer) { // walls: shelves, and a post in the team's colour
                Vec3 a(e * (half - 0.36f), 0, from), b(e * (half - 0.36f), 0, to), up(0, 4.4f, 0);
                if (e > 0)
                    std::swap(a, b);
                pen.Panel(a, b, b + up, a + up, paint, layer);
            };
            inner(-1.2f, -deep, 0xffffff, garage);
            inner(0, -1.2f, colour, plain);
        }
        pen.Box({-half, 3.7f, -0.1f}, {half, 5.0f, 0.35f}, colour);
        pen.Sheet(-half + 0.2f, 3.85f, -half + 1.2f, 4.85f, 0.37f, 0xffffff, signs,
                  SignPicture(firstNumber + k % 10));
        pen.Sheet(-half + 1.5f, 3.85f, half - 0.5f, 4.85f, 0.37f, 0xffffff, adverts, Advert(k * 3 + 1));
    }
    void Terrace(const mat4& f, int k) {
        Pen pen = SolidPen(f), det = FinePen(f);
        pen.Box({-half, 5.0f, -deep - 4}, {half, 5.3f, 2.2f}, 0xf4f6f8);
        pen.Walls({-half, 5.3f, -deep - 4}, {half, 8.6f, -1.2f}, 0xffffff, glass, {8, 8}, k * 0.125f);
        pen.Box({-half, 8.6f, -deep - 5}, {half, 9.1f, 2.6f}, 0xf8fafc);
        pen.Box({-half, 8.5f, 2.6f}, {half, 9.2f, 2.8f}, k & 1 ? th.accent : 0xf8fafc);
        pen.Box({-half, 5.3f, 2.05f}, {half, 5.5f, 2.15f}, 0x9aa4ae);
        det.Box({-half, 6.2f, 2.05f}, {half, 6.3f, 2.15f}, 0xe8ecf0);
        for (int j = 0; j < 7; ++j)
            det.Person({-3.4f + j * 1.1f, 5.3f, 1.2f + rng.Between(-0.4f, 0.4f)}, rng.Between(-0.5f, 0.5f),
                       Pick({0xf4f4f4, PitColour(k), 0x2c3440, 0xffd23c}), 0x2c3440,
                       Pick({0xe8b48c, 0x9a6440}), j % 4 == 0 ? 2 : 0);
    }
    void Crew(const mat4& f, int k) { // with tyres and tools before the garage
        Pen pen = FinePen(f);
        int colour = PitColour(k);
        for (int j = 0; j < 5; ++j) {
            const Vec3 at(-2.8f + j * 1.35f, 0, rng.Between(-1.6f, 0.9f));
            Pen place = pen.Moved(at, rng.Between(-0.7f, 0.7f));
            const int skin = Pick({0xe8b48c, 0xd89a70, 0x9a6440});
            DrawMechanic(place, rng.Between(0, 1) < 0.15f ? Stance::Points : Stance::Waits, colour,
                         j & 1 ? 0xf4f4f4 : dark, skin, j % 2 ? colour : 0);
        }
        for (float x : {-3.2f, -2.45f, 2.2f, 2.95f})
            for (int l = 0; l < 4; ++l)
                pen.Tyre({x, 0.17f + l * 0.33f, -2.2f}, 0.34f, 0.31f, l % 2 ? 0xffd23c : 0xe0262c, true);
        pen.Box({-0.9f, 0, -7}, {1.1f, 1.1f, -6}, colour);
        pen.Box({-0.9f, 1.1f, -7}, {1.1f, 1.2f, -6}, 0xe0e4e8);
    }
    void CommandStand(int k) { // on the pit wall
        mat4 f = rotate(Beside(c.PitBoxAt(k), c.pitSide, wallAt + 1.3f), 3.14159f, {0, 1, 0});
        Pen pen = SolidPen(f), det = FinePen(f);
        int colour = PitColour(k);
        pen.Box({-1.7f, 0, -0.2f}, {1.7f, 0.5f, 1.0f}, 0x2c3038);
        pen.Box({-1.8f, 2.9f, -0.7f}, {1.8f, 3.1f, 1.3f}, colour);
        for (float x : {-1.7f, 1.7f})
            pen.Box({x - 0.06f, 0.5f, 0.8f}, {x + 0.06f, 2.9f, 0.92f}, 0xe0e4e8);
        pen.Box({-1.6f, 1.3f, -0.55f}, {1.6f, 2.1f, -0.45f}, 0x10141a);
        pen.Back(-1.55f, 1.33f, 1.55f, 2.07f, -0.56f, 0xffffff, adverts,
                 Advert(k * 3 + 1)); // towards the road
        for (int j = 0; j < 3; ++j) {
            pen.Sheet(-1.5f + j, 1.38f, -0.6f + j, 2.02f, -0.43f, 0x8ad8ff, lamp);
            const int skin = Pick({0xe8b48c, 0x9a6440});
            DrawMechanic(det.Moved({-1.1f + j * 1.1f, 0.35f, 0.35f}, 3.14159f),
                         j == 1 ? Stance::Points : Stance::Waits, colour, dark, skin, 0);
        }
    }
    void Lorry(const mat4& f, int k) {
        Pen pen = SolidPen(f).Moved({0, -0.3f, -deep - 14});
        pen.Box({-5, 0.9f, -1.3f}, {3, 4.1f, 1.3f}, PitColour(k));
        pen.Sheet(-4.6f, 1.5f, 2.6f, 3.3f, 1.32f, 0xffffff, adverts, Advert(k));
        pen.Box({3.3f, 0.6f, -1.2f}, {5.4f, 3.4f, 1.2f}, 0xf4f4f4);
        pen.Box({-4.6f, 0, -1.2f}, {5, 0.9f, 1.2f}, 0x1c1e22);
    }
    void RaceControl() { // at the end of the building
        mat4 f = Beside(c.PitBoxAt(c.boxes) + 1, c.pitSide, front + 3);
        Pen pen = SolidPen(f);
        pen.Walls({-4.8f, 0, -9}, {4.8f, 12, 0}, 0xffffff, glass, {8, 8});
        pen.Box({-5.4f, 12, -9.8f}, {5.4f, 12.5f, 0.8f}, th.accent);
        pen.Walls({-5, 12.5f, -9}, {5, 15.7f, 0.3f}, 0xe8f4ff, glass, {4, 8});
        pen.Box({-5.8f, 15.7f, -10}, {5.8f, 16.3f, 1.2f}, 0xf8fafc);
        pen.Sheet(-4.2f, 8.2f, 4.2f, 10.4f, 0.06f, 0xffffff, adverts, Advert(7));
        Busy(Vec3(f[3]) - Vec3(f[2]) * 5.0f, 8, true);
    }
};
} // namespace

void BuildPits(Site& site) {
    Pits(site).Build();
}
} // namespace art
