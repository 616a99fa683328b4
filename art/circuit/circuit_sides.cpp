// Circuit: kerbs, run-off, barriers and the pit lane along the line.
#include "art/circuit/circuit.h"

namespace art {
void Circuit::LaySides() {
    Between([](Spot& q, const Bend& a, const Bend&, float) {
        for (int e = 0; e < 2; ++e) {
            const Side& s = a.side[e];
            q.zone[e][0] = s.asphalt;
            q.zone[e][1] = s.gravel;
            q.zone[e][2] = s.grass;
            q.barrier[e] = uint8_t(s.barrier);
            q.fence[e] = s.fence;
        }
    });
    for (const Thing& thing : things)
        if (thing.kind == "shore")
            OpenShore(thing);
}
// The land ends a few steps beside the road. At both ends the rail comes in so slowly that nobody who slides
// along it is stopped.
void Circuit::OpenShore(const Thing& shore) {
    constexpr float Verge = 1.2f, Slant = 5;
    const int e = shore.side > 0;
    const Spot before = At(shore.s);
    const float ramp = Slant * (before.zone[e][0] + before.zone[e][1] + before.zone[e][2] - Verge);
    for (float s = 0; s < shore.length; s += step) {
        Spot& q = spots[std::size_t(Wrap(int((shore.s + s) / step)))];
        const float open = smoothstep(0.0f, ramp, std::min(s, shore.length - s));
        const float beside[] = {0, 0, Verge};
        for (int z = 0; z < 3; ++z)
            q.zone[e][z] = mix(q.zone[e][z], beside[z], open);
        q.shore[e] = open;
        q.barrier[e] = uint8_t(Barrier::rail);
        q.fence[e] = 0;
    }
}
// Kerbs lie inside corners, and outside where cars run wide behind them.
void Circuit::LayKerbs() {
    for (int i = 0; i < int(spots.size()); ++i)
        for (int e = 0; e < 2; ++e) {
            float side = e ? 1.0f : -1.0f, inside = spots[i].k * side, outside = 0;
            for (int j = 2; j <= 16; ++j)
                outside = std::max(outside, -SpotAt(i - j).k * side);
            bool kerb = inside > 0.0035f || (outside > 0.006f && abs(spots[i].k) < 0.02f);
            spots[i].kerb[e] = kerb ? 1.5f : 0;
        }
    for (int e = 0; e < 2; ++e)
        Soften(3, [e](Spot& s) -> float& { return s.kerb[e]; });
}
// How far the ground reaches on each side until another part of the circuit is nearer.
void Circuit::MeasureRoom() {
    const float cell = 40; // a coarse net of samples answers "what else is near here"
    Vec2 lo(1e9), hi(-1e9);
    for (Spot& s : spots) {
        lo = min(lo, Vec2(s.p.x, s.p.z));
        hi = max(hi, Vec2(s.p.x, s.p.z));
    }
    lo -= 100.0f;
    int nx = int((hi.x - lo.x + 100) / cell) + 2, ny = int((hi.y - lo.y + 100) / cell) + 2,
        n = int(spots.size());
    std::vector<std::vector<int>> net(nx * ny);
    auto cellOf = [&](Vec3 p) { return int((p.z - lo.y) / cell) * nx + int((p.x - lo.x) / cell); };
    for (int i = 0; i < n; i += 2)
        for (int b = -1; b <= 1; ++b)
            for (int a = -1; a <= 1; ++a)
                net[cellOf(spots[i].p) + b * nx + a].push_back(i);
    auto nearer = [&](Vec3 p, float x) { // a sample that is nearer to p than x metres, or -1
        for (int j : net[cellOf(p)]) {
            Vec3 d = spots[j].p - p;
            if (d.x * d.x + d.z * d.z < (x - 1.2f) * (x - 1.2f))
                return j;
        }
        return -1;
    };
    for (int i = 0; i < n; ++i)
        for (int e = 0; e < 2; ++e) {
            Spot& q = spots[i];
            Vec3 out = normalize(Vec3(q.r.x, 0, q.r.z)) * (e ? 1.0f : -1.0f);
            float x = q.w + 2;
            int other = -1;
            while (x < 39 && (other = nearer(q.p + out * x, x)) < 0)
                x += 1.5f;
            q.room[e] = other < 0 ? 60 : x - 1.5f;
            if (other >= 0 && std::min(abs(i - other), n - abs(i - other)) > 60)
                narrowest = std::min(narrowest, distance(q.p, spots[other].p) - q.w - spots[other].w);
        }
    if (narrowest < 3)
        complaints.emplace_back("two parts of the circuit meet or nearly touch");
}
// The pit lane is a wide strip of asphalt behind its wall. Then the barriers get their places.
void Circuit::LayPits() {
    for (int e = 0; e < 2; ++e) {
        for (int z = 0; z < 3; ++z)
            for (int pass = 0; pass < 2; ++pass)
                Soften(7, [=](Spot& s) -> float& { return s.zone[e][z]; });
        for (std::size_t i = 0; i < spots.size(); ++i) {
            Spot& s = spots[i];
            float share = pitSide == (e ? 1 : -1) ? PitShare(i * step) : 0;
            s.zone[e][0] = mix(s.zone[e][0], pitWidth, share);
            s.zone[e][1] *= 1 - share;
            s.zone[e][2] = mix(s.zone[e][2], 0.5f, share);
            if (share > 0) {
                s.kerb[e] = 0;
                s.barrier[e] = uint8_t(Barrier::wall);
                s.fence[e] = 0;
            }
            float x = s.w + std::max(0.3f, s.kerb[e]), most = s.room[e] - 1.5f;
            for (float& z : s.zone[e])
                x += z = clamp(z, 0.0f, std::max(0.0f, most - x));
            s.rail[e] = x;
        }
    }
}
} // namespace art
