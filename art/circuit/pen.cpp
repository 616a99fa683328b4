#include "art/circuit/pen.h"

namespace art {
void Pen::Panel(Vec3 a, Vec3 b, Vec3 c, Vec3 d, int colour, int layer, vec4 uv) {
    u8vec4 q = Rgb(colour);
    q.a = uint8_t(layer);
    AddQuad(*m, At(a), At(b), At(c), At(d), q, 0, uv);
}

void Pen::Sheet(float x0, float y0, float x1, float y1, float z, int colour, int layer, vec4 uv) {
    Panel({x0, y0, z}, {x1, y0, z}, {x1, y1, z}, {x0, y1, z}, colour, layer, uv);
}

void Pen::Back(float x0, float y0, float x1, float y1, float z, int colour, int layer, vec4 uv) {
    Panel({x1, y0, z}, {x0, y0, z}, {x0, y1, z}, {x1, y1, z}, colour, layer, uv);
}

void Pen::Floor(float x0, float z0, float x1, float z1, float y, int colour) {
    Panel({x0, y, z1}, {x1, y, z1}, {x1, y, z0}, {x0, y, z0}, colour);
}

void Pen::Flag(Vec3 p, float wide, float high, int colour) {
    Vec3 q = p + Vec3(wide, -0.15f, 0.35f), up(0, high, 0);
    Panel(p, q, q + up, p + up, colour);
    Panel(q, p, p + up, q + up, colour);
}

void Pen::Box(Vec3 a, Vec3 b, int c, int layer, vec4 uv, bool bottom) {
    Panel({a.x, a.y, b.z}, {b.x, a.y, b.z}, {b.x, b.y, b.z}, {a.x, b.y, b.z}, c, layer, uv);
    Panel({b.x, a.y, a.z}, {a.x, a.y, a.z}, {a.x, b.y, a.z}, {b.x, b.y, a.z}, c, layer, uv);
    Panel({b.x, a.y, b.z}, {b.x, a.y, a.z}, {b.x, b.y, a.z}, {b.x, b.y, b.z}, c, layer, uv);
    Panel({a.x, a.y, a.z}, {a.x, a.y, b.z}, {a.x, b.y, b.z}, {a.x, b.y, a.z}, c, layer, uv);
    Panel({a.x, b.y, b.z}, {b.x, b.y, b.z}, {b.x, b.y, a.z}, {a.x, b.y, a.z}, c, layer, uv);
    if (bottom)
        Panel({a.x, a.y, a.z}, {b.x, a.y, a.z}, {b.x, a.y, b.z}, {a.x, a.y, b.z}, c, layer, uv);
}

void Pen::Walls(Vec3 a, Vec3 b, int c, int layer, Vec2 tile, float shift) {
    float w = (b.x - a.x) / tile.x, d = (b.z - a.z) / tile.y * tile.y / tile.x, h = (b.y - a.y) / tile.y;
    vec4 front{shift, 1 - h, shift + w, 1}, side{shift, 1 - h, shift + d, 1};
    Panel({a.x, a.y, b.z}, {b.x, a.y, b.z}, {b.x, b.y, b.z}, {a.x, b.y, b.z}, c, layer, front);
    Panel({b.x, a.y, a.z}, {a.x, a.y, a.z}, {a.x, b.y, a.z}, {b.x, b.y, a.z}, c, layer, front);
    Panel({b.x, a.y, b.z}, {b.x, a.y, a.z}, {b.x, b.y, a.z}, {b.x, b.y, b.z}, c, layer, side);
    Panel({a.x, a.y, a.z}, {a.x, a.y, b.z}, {a.x, b.y, b.z}, {a.x, b.y, a.z}, c, layer, side);
}

void Pen::Hip(Vec3 a, Vec3 b, float rise, int c, float over) {
    a -= Vec3(over, 0, over);
    b += Vec3(over, 0, over);
    float in = std::min(b.x - a.x, b.z - a.z) * 0.5f, y = a.y + rise;
    Vec3 p(a.x + in, y, (a.z + b.z) * 0.5f), q(b.x - in, y, (a.z + b.z) * 0.5f);
    if (b.z - a.z > b.x - a.x)
        p = q = Vec3((a.x + b.x) * 0.5f, y, (a.z + b.z) * 0.5f);
    Panel({a.x, a.y, b.z}, {b.x, a.y, b.z}, q, p, c);
    Panel({b.x, a.y, a.z}, {a.x, a.y, a.z}, p, q, c);
    Panel({b.x, a.y, b.z}, {b.x, a.y, a.z}, q, q, c);
    Panel({a.x, a.y, a.z}, {a.x, a.y, b.z}, p, p, c);
}

void Pen::Gable(Vec3 a, Vec3 b, float rise, int c, int wall, float over) {
    float z = (a.z + b.z) * 0.5f, y = a.y + rise, k = rise * over / (b.z - z);
    Panel({a.x - over, a.y - k, b.z + over}, {b.x + over, a.y - k, b.z + over}, {b.x + over, y, z},
          {a.x - over, y, z}, c);
    Panel({b.x + over, a.y - k, a.z - over}, {a.x - over, a.y - k, a.z - over}, {a.x - over, y, z},
          {b.x + over, y, z}, c);
    Panel({b.x, a.y, b.z}, {b.x, a.y, a.z}, {b.x, y, z}, {b.x, y, z}, wall);
    Panel({a.x, a.y, a.z}, {a.x, a.y, b.z}, {a.x, y, z}, {a.x, y, z}, wall);
}

void Pen::Ball(Vec3 c, float r, int colour, int n, vec4 part) {
    u8vec4 q = Rgb(colour);
    q.a = plain;
    std::size_t first = m->points.size();
    for (int a = 0; a <= n / 2; ++a)
        for (int b = 0; b <= n; ++b) {
            float v = mix(part.x, part.y, a * 2.0f / n) * 3.14159f,
                  u = mix(part.z, part.w, float(b) / n) * 6.28318f;
            Vec3 d(sin(v) * cos(u), cos(v), sin(v) * sin(u));
            m->points.push_back({At(c + d * r), PackNormal(Vec3(f * vec4(d, 0))), q, {0, 0}});
        }
    Sew(first, n / 2, n);
}

void Pen::Sew(std::size_t first, int rows, int n) {
    for (int a = 0; a < rows; ++a)
        for (int b = 0; b < n; ++b) {
            int k = int(first) + a * (n + 1) + b;
            for (int j : {k, k + 1, k + n + 2, k, k + n + 2, k + n + 1})
                m->corners.push_back(uint32_t(j));
        }
}

void Pen::Tyre(Vec3 c, float r, float wide, int stripe, bool lying) {
    const int n = lying ? 10 : 14;
    auto P = [&](float a, float x, float k) {
        return lying ? c + Vec3(cos(a) * k, x, sin(a) * k) : c + Vec3(x, cos(a) * k, sin(a) * k);
    };
    for (int i = 0; i < n; ++i) {
        float a = i * 6.28318f / n, b = (i + 1) * 6.28318f / n, w = wide / 2;
        if (lying)
            std::swap(a, b);
        Panel(P(a, w, r), P(a, -w, r), P(b, -w, r), P(b, w, r), i & 1 ? 0x2a2a2e : 0x303034);
        for (float s : {w, -w}) {
            if (lying && s < 0)
                continue; // stands on that side
            float u = s > 0 ? a : b, v = s > 0 ? b : a;
            auto ring = [&](float in, float out, float x0, float x1, int colour) {
                Panel(P(u, s * x0, r * in), P(u, s * x1, r * out), P(v, s * x1, r * out),
                      P(v, s * x0, r * in), colour);
            };
            if (lying) {
                ring(0.5f, 1, 1, 1, 0x202024);
                ring(0, 0.5f, 0.6f, 0.6f, stripe);
                continue;
            }
            ring(0.82f, 1, 1.03f, 1, 0x202024);
            ring(0.72f, 0.82f, 1.03f, 1.03f, stripe);
            ring(0.60f, 0.72f, 1, 1.03f, 0x202024);
            ring(0.52f, 0.60f, 0.8f, 1, 0xc4c9cf);
            ring(0.14f, 0.52f, 0.5f, 0.62f, i & 1 ? 0x3a3e44 : 0x7c828a);
            ring(0, 0.14f, 0.6f, 0.6f, 0xc0262c);
        }
    }
}

void Pen::Skin(const std::vector<Ring>& rings, int colour, int n) {
    u8vec4 q = Rgb(colour);
    q.a = plain;
    std::size_t first = m->points.size();
    for (std::size_t a = 0; a < rings.size(); ++a)
        for (int b = 0; b <= n; ++b) {
            float u = b * 6.28318f / n;
            Vec3 d(cos(u) * rings[a].wide, 0, sin(u) * rings[a].deep);
            m->points.push_back({At(rings[a].c + d), PackNormal(Vec3(f * vec4(d, 0))), q, {0, 0}});
        }
    Sew(first, int(rings.size()) - 1, n);
}

void Pen::Person(Vec3 p, float turn, int shirt, int trousers, int skinColour, int arms, int helmet) {
    Pen q = Moved(p, turn);
    for (float s : {-1.0f, 1.0f}) {
        q.Skin({{{s * 0.10f, 0.86f, 0}, 0.12f, 0.13f}, {{s * 0.13f, 0.08f, 0}, 0.08f, 0.09f}}, trousers, 5);
        q.Skin({{{s * 0.13f, 0.11f, 0.05f}, 0.08f, 0.14f}, {{s * 0.13f, -0.02f, 0.05f}, 0.09f, 0.16f}},
               0x1c1e22, 5);
        bool up = arms == 2 || (arms == 1 && s > 0);
        Vec3 shoulder(s * 0.25f, 1.33f, 0),
            hand = up ? Vec3(s * 0.40f, 1.98f, 0.06f) : Vec3(s * 0.34f, 0.80f, 0.08f);
        Vec3 cuff = mix(shoulder, hand, 0.82f);
        Ring top{shoulder, 0.085f, 0.09f}, end{cuff, 0.06f, 0.06f}, palm{hand, 0.07f, 0.06f};
        if (up) {
            q.Skin({end, top}, shirt, 5);
            q.Skin({palm, end}, skinColour, 5);
        } else {
            q.Skin({top, end}, shirt, 5);
            q.Skin({end, palm}, skinColour, 5);
        }
    }
    q.Skin({{{0, 1.47f, 0}, 0.07f, 0.07f},
            {{0, 1.40f, 0}, 0.25f, 0.13f},
            {{0, 1.18f, 0}, 0.27f, 0.16f},
            {{0, 0.80f, 0}, 0.21f, 0.14f}},
           shirt, 8);
    if (helmet) {
        q.Ball({0, 1.66f, 0}, 0.225f, helmet, 10);
        q.Ball({0, 1.66f, 0.015f}, 0.226f, 0x16181c, 8, {0.36f, 0.58f, 0.02f, 0.48f});
    } else {
        q.Ball({0, 1.65f, 0}, 0.195f, skinColour, 8);
        q.Ball({0, 1.71f, -0.04f}, 0.195f, 0x3a2a20, 8);
    }
}
} // namespace art
