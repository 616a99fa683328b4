// Pictures of clouds: heaps of round puffs, lit from above. Red is light, alpha cover.
#include "art/circuit/paint.h"
#include "art/kit/noise.h"

namespace art {
Image CloudImage(int seed) {
    struct Heap {
        float x, y, r;
    };
    const int W = 512, H = 256;
    Random rng(uint64_t(seed * 33 + 7));
    std::vector<Heap> heaps;
    for (int k = 0; k < 46; ++k) {
        float x = rng.Between(-1, 1), top = (1 - x * x) * (0.45f + 0.55f * Noise(x * 2.2f + 9, 1, seed));
        float r = mix(18.0f, 50.0f, top) * rng.Between(0.6f, 1.1f);
        heaps.push_back({256 + x * 190, 205 - rng.Between(0, 1) * top * 135, r});
    }
    std::sort(heaps.begin(), heaps.end(),
              [](auto& a, auto& b) { return a.y + a.r * 0.4f < b.y + b.r * 0.4f; });

    Image im(W, H, u8vec4(200, 200, 200, 0));
    auto lay = [&](int x, int y, const Heap& q) {
        float u = (x - q.x) / q.r, v = (y - q.y) / q.r;
        float d = u * u + v * v + 0.35f * (Layered(x / 22.0f, y / 22.0f, 5, 3) - 0.5f);
        float a = smoothstep(1.0f, 0.55f, d) * smoothstep(232.0f, 196.0f, float(y));
        if (a <= 0)
            return;
        float front = sqrt(std::max(0.0f, 1 - d));
        float light = clamp(0.42f - v * 0.48f - u * 0.22f + front * 0.22f - (y - 120) * 0.0016f, 0.0f, 1.0f);
        u8vec4& p = im.At(x, y);
        float old = p.a / 255.0f * (1 - a), cover = a + old;
        p.r = uint8_t((light * 255 * a + p.r * old) / cover);
        p.a = uint8_t(cover * 255);
    };
    for (const Heap& q : heaps)
        for (int y = std::max(0, int(q.y - q.r)); y < std::min(H, int(q.y + q.r)); ++y)
            for (int x = std::max(0, int(q.x - q.r)); x < std::min(W, int(q.x + q.r)); ++x)
                lay(x, y, q);
    return im;
}
} // namespace art
