#include "art/car/profile.h"

namespace art {
Section Profile::At(float z) const {
    std::size_t i = 0;
    while (i + 2 < s.size() && z < s[i + 1].z)
        i++;
    const Section &a = s[i], &b = s[i + 1], &p = s[i ? i - 1 : 0], &n = s[std::min(i + 2, s.size() - 1)];
    float h = b.z - a.z, t = clamp((z - a.z) / h, 0.0f, 1.0f);
    auto run = [&](float Section::*f) {
        auto slope = [&](const Section& u, const Section& v) {
            return u.z == v.z ? 0.0f : (v.*f - u.*f) / (v.z - u.z);
        };
        float d = slope(a, b), before = i ? slope(p, a) : d, after = i + 2 < s.size() ? slope(b, n) : d;
        auto soft = [](float u, float v) { return u * v <= 0 ? 0.0f : 2 * u * v / (u + v); };
        float t2 = t * t, t3 = t2 * t;
        return a.*f * (2 * t3 - 3 * t2 + 1) + b.*f * (3 * t2 - 2 * t3) +
               h * (soft(before, d) * (t3 - 2 * t2 + t) + soft(d, after) * (t3 - t2));
    };
    return {z,
            run(&Section::x),
            run(&Section::w),
            run(&Section::y0),
            run(&Section::y1),
            run(&Section::e),
            run(&Section::m)};
}
} // namespace art
