// A circuit as text, and the line that the text describes.
#pragma once
#include "art/kit/base.h"
#include <iosfwd>
#include <string>

namespace art {
enum class Barrier { none, rail, tyres, wall };

// What lies beside the road, in metres from the kerb outwards.
struct Side {
    float asphalt = 0, gravel = 0, grass = 7;
    Barrier barrier = Barrier::rail;
    bool fence = false;
};
// One sample of the centre line; samples are 2 m apart.
struct Spot {
    Vec3 p, t, r;       // centre, forward, right (follows the banking)
    float k = 0;        // 1 / radius, positive to the right
    float line = 0;     // where most drive, metres right of the centre
    float w = 6;        // half width
    float kerb[2]{};    // kerb width, left and right
    float zone[2][3]{}; // asphalt, gravel, grass
    float rail[2]{};    // barrier, metres from the centre line
    float room[2]{};    // metres until another part of the circuit is nearer
    uint8_t barrier[2]{}, fence[2]{};
    float shore[2]{}; // 1 where water begins behind the barrier
};
// Something that stands beside or over the road; or a shore, where the land ends beside it.
struct Thing {
    std::string kind;
    float s = 0, length = 0;
    int side = 1;  // -1 left, 1 right
    int point = 0; // of the text; s counts from it while reading
};
struct Corner {
    std::string name;
    float s, radius, degrees;
    bool right;
};

struct Circuit {
    static constexpr float step = 2;
    std::string name = "?", theme = "forest";
    std::vector<Spot> spots;
    std::vector<Thing> things;
    std::vector<Corner> corners;
    float length = 0, narrowest = 1e9; // narrowest: between two parts of the road
    std::vector<std::string> complaints;

    int pitSide = 0, boxes = 0;
    float pitFrom = 0, pitTo = 0; // metres from the start line
    static constexpr float pitWidth = 19, pitBox = 8;

    explicit Circuit(const std::string& text, bool alternative = false, bool mirrored = false);
    // The line s metres after the start line.
    Spot At(float s) const;
    const Spot& SpotAt(int i) const { return spots[Wrap(i)]; }
    // A frame beside the road that looks at it. side: -1 left, 1 right; off: metres from the centre line.
    mat4 Beside(float s, int side, float off, float up = 0) const {
        const Spot q = At(s);
        const Vec3 z = normalize(Vec3(q.r.x, 0, q.r.z)) * float(-side), x = cross(Vec3(0, 1, 0), z);
        return mat4(vec4(x, 0), vec4(0, 1, 0, 0), vec4(z, 0), vec4(Across(q, off * float(side), up), 1));
    }
    // A screen's foot; it is turned towards those who arrive.
    mat4 ScreenFoot(const Thing& screen) const {
        const mat4 foot = Beside(screen.s, screen.side, At(screen.s).rail[screen.side > 0] + 6);
        return rotate(foot, float(screen.side) * 0.75f, {0, 1, 0});
    }
    static constexpr float screenMiddle = 7; // metres up
    // A place x metres right of the centre; beyond the kerb the ground is level again.
    static Vec3 Across(const Spot& q, float x, float up = 0) {
        float edge = q.w + 1.2f, on = clamp(x, -edge, edge);
        Vec3 flat = normalize(Vec3(q.r.x, 0, q.r.z));
        return q.p + q.r * on + flat * (x - on) + Vec3(0, up - 0.012f * abs(x - on), 0);
    }
    // 0 away from the pits, 1 where the lane has its full width, 70 m of ramp at each end
    float PitShare(float s) const {
        if (!pitSide)
            return 0;
        if (s > length / 2)
            s -= length;
        return smoothstep(pitFrom, pitFrom + 70, s) * (1 - smoothstep(pitTo - 70, pitTo, s));
    }
    // Metres from the start line to the middle of a pit box.
    float PitBoxAt(int k) const { return -30 + (k + 0.5f - boxes * 0.5f) * pitBox; }
    // Where water gathers in the rain: a sample, and metres right of the centre.
    struct Puddle {
        int spot;
        float x;
    };
    static constexpr float puddleWidth = 1.5f, puddleLength = 5; // from its middle, metres
    std::vector<Puddle> Puddles() const;
    bool BehindPits(float s, int e) const {
        if (s > length / 2)
            s -= length;
        return pitSide == (e ? 1 : -1) && abs(s + 30) < boxes * pitBox / 2 + 12;
    }

private:
    struct Bend { // a point of the text
        Vec2 p{0};
        float h = 0, radius = 60, width = 12, bank = 0;
        std::string name;
        Side side[2];
        float s = 0;             // metres along the line
        float half = 0, cut = 0; // half of its angle; metres from the point to where the arc begins
        int row = 0;             // of the text
    };
    std::vector<Bend> bends;
    int startBend = 0, row = 0; // row: of the text, while it is read
    float startAfter = 0;

    int Wrap(int i) const {
        int n = int(spots.size());
        return (i % n + n) % n;
    }
    template <class Get> void Soften(int reach, Get get);
    template <class F> void Between(F f);

    void Read(const std::string& text, bool alternative, bool mirrored);
    void ReadThing(const std::string& kind, std::istringstream& words);
    void ReadNumber(std::istringstream& words, float& value);
    void Complain(const std::string& what);
    void Mirror();
    void ReadPoint(std::istringstream& words);
    Side ReadSide(std::istringstream& words);
    void FitArcs();
    std::vector<Vec2> DrawLine(std::vector<int>& middles) const;
    void Sample(const std::vector<Vec2>& fine, const std::vector<int>& middles);
    void ShapeHeights();
    void Direct();
    void Lean();
    void FindCorners();
    void StartAtLine();
    void LaySides();
    void OpenShore(const Thing& shore);
    void LayKerbs();
    void MeasureRoom();
    void LayPits();
};

// Running mean of one value over +-reach samples.
template <class Get> void Circuit::Soften(int reach, Get get) {
    int n = int(spots.size());
    using V = std::remove_reference_t<decltype(get(spots[0]))>;
    std::vector<V> old(n);
    for (int i = 0; i < n; ++i)
        old[i] = get(spots[i]);
    V sum = old[0] * 0.0f;
    for (int j = -reach; j <= reach; ++j)
        sum += old[Wrap(j)];
    for (int i = 0; i < n; ++i) {
        get(spots[i]) = sum / float(2 * reach + 1);
        sum += old[Wrap(i + reach + 1)] - old[Wrap(i - reach)];
    }
}
// Calls f(spot, bend before, bend after, share of the way) for all samples.
template <class F> void Circuit::Between(F f) {
    for (std::size_t i = 0; i < bends.size(); ++i) {
        const Bend &a = bends[i], &b = bends[(i + 1) % bends.size()];
        float gap = fmod(b.s - a.s + length, length);
        for (float d = 0; d < gap + step; d += step)
            f(spots[Wrap(int((a.s + d) / step))], a, b, std::min(1.0f, d / gap));
    }
}

} // namespace art
