#include "art/kit/noise.h"

namespace art {
float Hash(int x, int y, int seed) {
    uint32_t h = x * 374761393u + y * 668265263u + seed * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return ((h ^ (h >> 16)) & 0xffffff) / 16777215.0f;
}
float Noise(float x, float y, int seed, int period) {
    int X = int(floor(x)), Y = int(floor(y));
    float a = x - X, b = y - Y;
    a = a * a * (3 - 2 * a);
    b = b * b * (3 - 2 * b);
    auto in = [&](int v) { return ((v % period) + period) % period; };
    return mix(mix(Hash(in(X), in(Y), seed), Hash(in(X + 1), in(Y), seed), a),
               mix(Hash(in(X), in(Y + 1), seed), Hash(in(X + 1), in(Y + 1), seed), a), b);
}
float Layered(float x, float y, int seed, int layers, int period) {
    float sum = 0, part = 0.5f;
    for (int k = 0; k < layers; k++, x *= 2, y *= 2, part *= 0.5f) {
        sum += part * Noise(x, y, seed + k, period);
        period = std::min(period * 2, 1 << 20);
    }
    return sum / (1 - part * 2);
}
Image DetailPicture() {
    const int N = 256;
    Image im(N, N);
    auto byte = [](float f) { return uint8_t(clamp(f, 0.0f, 1.0f) * 255); };
    for (int y = 0; y < N; ++y)
        for (int x = 0; x < N; ++x) {
            float u = x / float(N), v = y / float(N);
            im.At(x, y) = {byte(0.6f * Noise(u * 128, v * 128, 3, 128) + 0.4f * Hash(x, y, 9)),
                           byte(Layered(u * 32, v * 32, 20, 3, 32)), byte(Layered(u * 4, v * 4, 40, 6, 4)),
                           byte(Layered(u * 8, v * 8, 60, 4, 8))};
        }
    return im;
}
Image PuffPicture() {
    const int N = 64;
    Image im(N, N);
    for (int y = 0; y < N; ++y)
        for (int x = 0; x < N; ++x) {
            float n = Layered(x / 12.0f, y / 12.0f, 5, 4);
            float a = clamp(1 - length(Vec2(x - 31.5f, y - 31.5f) / 32.0f), 0.0f, 1.0f);
            a = a * a * (3 - 2 * a) * clamp(n * 1.9f - 0.15f, 0.0f, 1.0f);
            im.At(x, y) = u8vec4(u8vec3(170 + 85 * n), uint8_t(a * 255));
        }
    return im;
}
} // namespace art
