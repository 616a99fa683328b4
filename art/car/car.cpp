// Builds a car of an era at a level of detail: 0 for the garage and the nearest cars, 2 from afar.
#include "art/car/car.h"
#include "art/car/openness.h"
#include "art/car/weld.h"
#include "engine/base/fault.h"

namespace art {
namespace {
// Turning pieces are dimmed by themselves alone.
void BakeCar(CarShape& c, const Detail& d) {
    std::vector<PlacedMesh> parts;
    // The loop ends before the blurred wheels, so they take no light from the car. They are baked
    // on their own below.
    for (int k = 0; k < FRONT_BLUR; ++k) {
        bool wheel = k == FRONT_WHEEL || k == REAR_WHEEL;
        parts.push_back({&c.piece[k], c.place[k], !wheel});
        // Wheels are built for the left side only. The mirrored place puts the right one there
        // too, so that the body is dimmed evenly.
        if (wheel)
            parts.push_back({&c.piece[k], c.place[k] * Vec3(-1, 1, 1), false});
    }
    BakeOpenness(parts, d.fine ? 48 : d.far ? 12 : 24);
    for (int k : {FRONT_WHEEL, REAR_WHEEL, FRONT_BLUR, REAR_BLUR})
        BakeOpenness({{&c.piece[k], Vec3(0), true}}, d.fine ? 48 : 16, 0.012f);
}

} // namespace

CarShape FormCar(const Era& e, int level, const CarShape* full) {
    const Detail d = Detail::Of(level);
    Body s[PIECES];
    AddHull(s[BODY], e, d);
    if (e.engine)
        AddEngine(s[BODY], d);
    AddTail(s[BODY], e, d);
    AddArms(s[BODY], e, d);
    AddFittings(s[BODY], e, d);
    AddWings(s[FRONT_WING], s[REAR_WING], e, d);
    AddDriver(s[DRIVER], s[STEERING], e, d);
    s[FRONT_WHEEL] = BuildWheel(e, e.front, d, false);
    s[REAR_WHEEL] = BuildWheel(e, e.rear, d, false);
    s[FRONT_BLUR] = BuildWheel(e, e.front, d, true);
    s[REAR_BLUR] = BuildWheel(e, e.rear, d, true);

    CarShape c;
    std::vector<const Body*> all;
    // Ghost surfaces have patches as well, so parts that are not seen from afar still add their
    // zones here.
    for (auto& q : s) {
        all.push_back(&q);
        for (auto& p : q.patches)
            if (p.finish.zone >= 0)
                c.zones.push_back(p.finish.zone);
    }
    // Rects are handed on by position, so each level must make the same painted surfaces in the
    // same order. A part with paint may not simply be left out at a lower level: make it a ghost.
    // Unpainted parts are free to differ.
    if (full && c.zones != full->zones)
        throw Fault(std::string(e.name) + ": levels of detail differ in painted surfaces");
    c.rects = full ? full->rects : LayOut(all, 1024);
    // One counter for all pieces, which are welded in the same order as their zones were gathered
    // above.
    int next = 0;
    for (int k = 0; k < PIECES; ++k)
        c.piece[k] = Weld(s[k], c.rects, next);
    c.place[FRONT_WHEEL] = {e.front.x, e.front.radius, e.front.z};
    c.place[REAR_WHEEL] = {e.rear.x, e.rear.radius, e.rear.z};
    c.place[STEERING] = HANDS;
    return c;
}

CarShape BuildCar(const Era& era, int level, const CarShape* full) {
    CarShape car = FormCar(era, level, full);
    // Comes last, as it needs the welded meshes and the places of wheels and steering.
    BakeCar(car, Detail::Of(level));
    return car;
}
} // namespace art
