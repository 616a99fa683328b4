#include "art/circuit/circuit.h"
#include "engine/base/fault.h"

namespace art {
Circuit::Circuit(const std::string& text, bool alternative, bool mirrored) {
    Read(text, alternative, mirrored);
    if (mirrored)
        Mirror();
    if (bends.size() < 3)
        throw Fault("a circuit needs three points");
    std::vector<int> middles;
    FitArcs();
    std::vector<Vec2> fine = DrawLine(middles);
    Sample(fine, middles);
    ShapeHeights();
    Direct();
    Lean();
    FindCorners();
    StartAtLine();
    LaySides();
    LayKerbs();
    MeasureRoom();
    LayPits();
}

Spot Circuit::At(float s) const {
    float x = fmod(fmod(s, length) + length, length) / step, f = x - floor(x);
    const Spot &a = SpotAt(int(x)), &b = SpotAt(int(x) + 1);
    Spot q = a;
    q.p = mix(a.p, b.p, f);
    q.t = normalize(mix(a.t, b.t, f));
    q.r = normalize(mix(a.r, b.r, f));
    q.k = mix(a.k, b.k, f);
    q.w = mix(a.w, b.w, f);
    q.line = mix(a.line, b.line, f);
    for (int d = 0; d < 2; ++d)
        q.rail[d] = mix(a.rail[d], b.rail[d], f);
    return q;
}

} // namespace art
