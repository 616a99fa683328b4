/*
 * Turns shapes into triangles: a method works out a grid of points and hands it to Surface, which
 * picks the winding and appends one patch to the body. Triangles refer to patches by index, so the
 * order of calls is the order of the patches. Loft and Cockpit both take the edge of the opening
 * from Rim, which is what makes the skin and the inner wall meet.
 */
#include "art/car/body.h"

namespace art {
void Body::Loft(const Profile& pr, int along, int around, const Finish& f, float nose, float tail,
                const Opening* hole) {
    std::vector<Section> s;
    int cap = std::max(2, along / 5);
    // Rings of a quarter ellipse, from the tip back. With cap = 2 they have scales 0.02 and 0.71;
    // the full ring at the front comes from the stations below. The least scale keeps the tip from
    // shrinking to a point.
    for (int k = 0; k < cap && nose > 0; ++k) {
        float a = k * 1.5708f / cap;
        Section q = pr.At(pr.Front()).Scaled(std::max(0.02f, sin(a)));
        q.z = pr.Front() + nose * cos(a);
        s.push_back(q);
    }
    std::vector<float> z;
    for (int k = 0; k <= along; ++k)
        z.push_back(mix(pr.Front(), pr.Back(), k / float(along)));
    // More stations, crowded towards both ends of the opening, where its edge curves most across
    // the car. The factor 0.4999 keeps them just inside it.
    if (hole)
        for (int k = -cap; k <= cap; ++k)
            z.push_back(mix(hole->front, hole->back, 0.5f + 0.4999f * sin(k * 1.5708f / cap)));
    // Front to back, as z falls. A station within 0.004 of its neighbour is dropped, or it would
    // give slivers.
    std::sort(z.rbegin(), z.rend());
    for (std::size_t k = 0; k < z.size(); ++k)
        if (!k || z[k - 1] - z[k] > 0.004f)
            s.push_back(pr.At(z[k]));
    for (int k = 1; k <= cap && tail > 0; ++k) {
        float a = k * 1.5708f / cap;
        Section q = pr.At(pr.Back()).Scaled(std::max(0.02f, cos(a)));
        q.z = pr.Back() - tail * sin(a);
        s.push_back(q);
    }
    Surface(s.size(), around + 1, f, [&](int a, int b) {
        // Each ring starts at the left edge of the opening, runs under the body and ends at the
        // mirrored right edge. Closed, r is pi/2 and the sweep is 2 pi, a full turn; with r = 1 it
        // is 5.14, and the gap is left on top.
        float r = hole ? Rim(s[a], *hole) : 1.5708f;
        return s[a].At(r - b / float(around) * (2 * r + 3.14159f));
    });
}

float Body::Rim(const Section& s, const Opening& o) {
    float h = o.Half(s.z);
    // Solves w * cos(angle)^(2/e) = h for the angle. With e = 2 and h half of w that is acos(0.5),
    // or 1.05. The limit of 1 keeps acos defined where the opening is wider than the section.
    return h <= 0 ? 1.5708f : acos(pow(std::min(1.0f, h / s.w), s.e / 2));
}

void Body::Cockpit(const Profile& pr, const Opening& o, float floor, int n, const Finish& inner, float pad,
                   const Finish& edge) {
    std::vector<Vec3> loop;
    auto at = [&](int k, bool left) {
        float z = mix(o.front, o.back, 0.5f - 0.4999f * cos(k * 3.14159f / n));
        Section s = pr.At(z);
        Vec3 p = s.At(Rim(s, o));
        return Vec3(left ? p.x : -p.x, p.y, z);
    };
    Surface(
        n + 1, 5, inner,
        [&](int a, int b) {
            // Five points across: left edge, left of the floor, middle, right of the floor, right
            // edge. The floor is drawn in to 0.94 of the edge's width.
            Vec3 p = at(a, b < 2);
            if (b == 2)
                p.x = 0;
            return b == 0 || b == 4 ? p : Vec3(p.x * 0.94f, floor, p.z);
        },
        Vec3(0), true);
    for (int k = 0; k <= n; ++k)
        loop.push_back(at(k, true));
    // Back along the right side without both end points, where left and right almost meet. With n
    // = 12 the loop has 13 + 11 points.
    for (int k = n - 1; k > 0; --k)
        loop.push_back(at(k, false));
    if (pad > 0)
        Tube(loop, {pad, pad}, 6, edge, true);
}

void Body::Intake(const Section& s, int around, float dir, float depth, const Finish& lip, float wall) {
    Section in = s.Scaled(wall), deep = s.Scaled(wall * 0.92f);
    in.z += dir * 0.012f;
    deep.z -= dir * depth;
    auto ring = [&](const Section& a, const Section& b, const Finish& f, Vec3 face) {
        Surface(
            2, around + 1, f, [&](int i, int k) { return (i ? b : a).At(1.5708f - k * 6.28318f / around); },
            face);
    };
    ring(s, in, lip, {0, 0, dir});
    Finish dark{Rgb(0x08090b), 0.05f};
    // The wall of the hole is seen from within, hence the last argument; the ring after it shrinks
    // to 0.01 and closes the far end.
    Surface(
        2, around + 1, dark,
        [&](int i, int k) { return (i ? deep : in).At(1.5708f - k * 6.28318f / around); }, Vec3(0), true);
    ring(deep, deep.Scaled(0.01f), dark, {0, 0, dir});
}

void Body::Tube(const std::vector<Vec3>& path, Vec2 r, int sides, const Finish& f, bool closed, Vec3 up) {
    int n = path.size();
    // A closed path repeats its first ring at the end. An open one gets an extra ring of no radius
    // at either end as a lid, and needs two points at least to have a direction.
    Surface(closed ? n + 1 : n + 2, sides + 1, f, [&](int a, int b) {
        bool end = !closed && (a == 0 || a == n + 1);
        int i = closed ? a % n : clamp(a - 1, 0, n - 1);
        Vec3 t = closed ? path[(i + 1) % n] - path[(i + n - 1) % n]
                        : path[std::min(i + 1, n - 1)] - path[std::max(i - 1, 0)];
        t = normalize(t);
        Vec3 x = cross(up, t);
        // A bar that runs along `up` has no cross product to go by, so it takes the x axis
        // instead.
        x = dot(x, x) < 1e-3f ? Vec3(1, 0, 0) : normalize(x);
        Vec3 y = cross(t, x);
        // The eighth of a turn lays a bar of four sides flat rather than on its edge.
        float q = b * 6.28318f / sides + 0.7854f;
        return path[i] + (end ? 0.0f : 1.0f) * (x * (r.x * cos(q)) + y * (r.y * sin(q)));
    });
}

void Body::Ball(Vec3 c, Vec3 r, int n, const Finish& f) {
    Surface(n + 1, n * 3 / 2 + 1, f, [&](int a, int b) {
        float u = a * 3.14159f / n, v = b * 6.28318f / (n * 3 / 2);
        return c + r * Vec3(-sin(u) * sin(v), cos(u), -sin(u) * cos(v));
    });
}

void Body::Block(Vec3 c, Vec3 half, const Finish& f, const mat3& turn) {
    for (int k = 0; k < 6; ++k) {
        Vec3 n(0);
        n[k % 3] = k < 3 ? 1 : -1;
        // Shifting the normal's parts round gives the other two axes: for x they are z and y.
        Vec3 u(n.y, n.z, n.x), v(n.z, n.x, n.y);
        Surface(
            2, 2, f,
            [&](int a, int b) { return c + turn * (half * (n + u * (a * 2.0f - 1) + v * (b * 2.0f - 1))); },
            turn * n);
    }
}

void Body::Turned(const std::vector<Vec2>& o, int n, const Finish& f, Vec3 face) {
    Surface(
        n + 1, o.size(), f,
        [&](int a, int b) {
            float t = a * 6.28318f / n;
            return Vec3(o[b].y, cos(t) * o[b].x, sin(t) * o[b].x);
        },
        face);
}

void Body::Plate(const std::vector<Vec2>& o, float x, float thick, const Finish& f, float lean) {
    Vec2 mid(0);
    for (auto& p : o)
        mid += p / float(o.size());
    int n = o.size();
    auto at = [&](Vec2 p, float side) { return Vec3(x + side * thick / 2 + lean * (p.y - mid.y), p.y, p.x); };
    Vec2 lo = mid, hi = mid;
    for (auto& p : o) {
        lo = min(lo, p);
        hi = max(hi, p);
    }
    for (float side : {-1.0f, 1.0f}) {
        std::size_t first = tris.size();
        Surface(2, n + 1, f, [&](int a, int b) { return at(a ? o[b % n] : mid, side); }, {side, 0, 0});
        // The fan's own texture places would bunch at its middle, so they are replaced by the
        // place within the outline's bounds. The patch size has to follow, also for a ghost, which
        // has no triangles to go through here.
        for (std::size_t k = first; k < tris.size(); ++k)
            for (auto& c : tris[k].c)
                c.uv = (Vec2(c.p.z, c.p.y) - lo) / (hi - lo);
        patches.back().size = hi - lo;
    }
    Finish edge = f;
    // No livery zone, so FormCar does not count the narrow edge among the painted surfaces.
    edge.zone = -1;
    edge.colour = f.zone < 0 ? f.colour : Rgb(0x202226);
    Surface(2, n + 1, edge, [&](int a, int b) { return at(o[b % n], a ? 1.0f : -1.0f); });
}
} // namespace art
