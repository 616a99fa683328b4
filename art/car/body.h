// Mesh kit for car bodies: shapes are described as surfaces, the kit finds which way they face.
#pragma once
#include "art/car/profile.h"

namespace art {
struct Body {
    struct Corner {
        Vec3 p;
        Vec2 uv;
    };
    struct Tri {
        Corner c[3];
        int patch;
    };
    struct Patch {
        Finish finish;
        Vec2 size;
    };
    std::vector<Tri> tris;
    std::vector<Patch> patches;
    bool ghost = false; // surfaces keep their room in the paint, but have no triangles

    // A sheet of nu x nv points. It faces away from its own middle, towards `face` if given.
    template <class F>
    void Surface(int nu, int nv, const Finish& f, F point, Vec3 face = Vec3(0), bool inside = false) {
        std::vector<Vec3> p;
        Vec3 mid(0), sum(0);
        for (int a = 0; a < nu; ++a)
            for (int b = 0; b < nv; ++b) {
                p.push_back(point(a, b));
                mid += p.back() / float(nu * nv);
            }
        // Texture places follow the mean length, so that all levels of detail share one paint.
        std::vector<float> u(nu), v(nv);
        for (int a = 1; a < nu; ++a) {
            u[a] = u[a - 1];
            for (int b = 0; b < nv; ++b)
                u[a] += distance(p[a * nv + b], p[(a - 1) * nv + b]) / nv;
        }
        for (int b = 1; b < nv; ++b) {
            v[b] = v[b - 1];
            for (int a = 0; a < nu; ++a)
                v[b] += distance(p[a * nv + b], p[a * nv + b - 1]) / nu;
        }
        Vec2 size(u.back(), v.back());
        std::size_t first = tris.size();
        float volume = 0;
        auto add = [&](int a, int b, int c) {
            Vec3 n = cross(p[b] - p[a], p[c] - p[a]);
            if (dot(n, n) < 1e-13f)
                return;
            auto corner = [&](int k) {
                return Corner{p[k], Vec2(u[k / nv], v[k % nv]) / max(size, Vec2(1e-6f))};
            };
            tris.push_back({{corner(a), corner(b), corner(c)}, int(patches.size())});
            volume += dot(n, p[a] - mid);
            sum += n;
        };
        for (int a = 0; a + 1 < nu; ++a)
            for (int b = 0; b + 1 < nv; ++b) {
                int i = a * nv + b, j = i + nv;
                if (distance(p[i], p[j + 1]) < distance(p[j], p[i + 1])) {
                    add(i, j, j + 1);
                    add(i, j + 1, i + 1);
                } else {
                    add(i, j, i + 1);
                    add(j, j + 1, i + 1);
                }
            }
        if (face != Vec3(0) ? dot(sum, face) < 0 : (volume < 0) != inside)
            for (std::size_t k = first; k < tris.size(); ++k)
                std::swap(tris[k].c[1], tris[k].c[2]);
        if (ghost)
            tris.resize(first);
        patches.push_back({f, size});
    }

    // Skin over a profile. `nose` and `tail` round off its ends over that length.
    void Loft(const Profile& pr, int along, int around, const Finish& f, float nose = 0, float tail = 0,
              const Opening* hole = nullptr);
    // Angle at which a section meets the edge of the opening; pi/2 where it is closed.
    static float Rim(const Section& s, const Opening& o);
    // Inner wall of the opening and the padded edge around it.
    void Cockpit(const Profile& pr, const Opening& o, float floor, int n, const Finish& inner, float pad,
                 const Finish& edge);
    // Air intake: a lip, and a dark hole behind it. `dir` is +1 for an intake that looks forward.
    void Intake(const Section& s, int around, float dir, float depth, const Finish& lip, float wall = 0.86f);
    // Bar along a path; r.x lies across the path in the plane, r.y is its height.
    void Tube(const std::vector<Vec3>& path, Vec2 r, int sides, const Finish& f, bool closed = false,
              Vec3 up = Vec3(0, 1, 0));
    void Ball(Vec3 c, Vec3 r, int n, const Finish& f);
    void Block(Vec3 c, Vec3 half, const Finish& f, const mat3& turn = mat3(1));
    // Turned part around the x axis; outline as (radius, x).
    void Turned(const std::vector<Vec2>& o, int n, const Finish& f, Vec3 face = Vec3(0));
    // Wing through ribs; s runs from -1 (right) to 1 (left). Race wings are hollow on top.
    template <class F> void Wing(int ribs, int round, const Finish& f, F rib, float thick = 0.13f) {
        Surface(ribs + 1, round * 2 + 1, f, [&](int a, int b) {
            Rib r = rib(a * 2.0f / ribs - 1);
            float t = abs(b - round) / float(round); // 1 trailing edge, 0 leading edge
            float c = t * t * (3 - 2 * t) * 0.5f + t * 0.5f;
            float h =
                thick * 1.9f * (sqrt(c) - c) * (b < round ? 0.45f : -1.0f) + 0.006f * (b < round ? 1 : -1);
            float y = h - 0.28f * c * (1 - c);
            Vec3 back(0, sin(r.pitch), -cos(r.pitch)), up(0, cos(r.pitch), sin(r.pitch));
            return r.lead + r.chord * (back * c + up * y);
        });
    }
    // Flat plate across x; outline as (z, y), seen from the side.
    void Plate(const std::vector<Vec2>& o, float x, float thick, const Finish& f, float lean = 0);
};
} // namespace art
