// Hair, and what grows on chins. Each row is one formula; "hair/NAME" and "beard/NAME" find it.
#include "art/people/wear.h"

namespace art {
namespace {
// What covers the head as a cap, open in front below the hairline and cut off at the neck.
float Scalp(Vec3 p, float thick, float line = 0.66f, float neck = -0.62f) {
    // The egg's centre lies as far below `line` as the egg is tall, so its top sits at the
    // hairline: 0.66 puts the centre at -0.54, and 1.20 above that is 0.66 again.
    const float face = Egg(p, {0, line - 1.20f, 1.02f}, {0.95f, 1.20f, 1.06f});
    return Cut(Cut(Cranium(p, thick), face, 0.12f), p.y - neck, 0.12f);
}
// Grooves between strands that run away from an axis; `many` all the way round.
float Strands(float x, float y, float many, float deep) {
    // Forms are negative inside, and this adds 0 to `deep`, so it only carves and never thickens.
    // The sine is zero, and the groove deepest, at each 2π/many: 30 gives one every 12 degrees.
    // The axis is where both arguments are 0, so callers shift them to move it. With a whole
    // `many` both ends of atan2's range agree and leave no seam.
    return deep * (1 - abs(sin(atan2(x, y) * many * 0.5f)));
}
float Hanging(Vec3 p, float low, float wide, float thick) { // down the back and beside the face
    // The top stays at 1.15 whatever `low` is, and the bottom is low - 0.75: -1.5 gives a centre
    // of -0.55, a radius of 1.70 and an end at -2.25. Bob and Long trim that end themselves.
    const float fall = Egg(p, {0, low * 0.5f + 0.2f, -0.30f}, {wide, 0.95f - low * 0.5f, thick});
    // Without p.y this is an upright column in front of the face. The max below confines it to
    // heights under 0.2, so the hair above stays whole.
    const float front = length(Vec2(p.x / 0.90f, (p.z - 1.0f) / 1.12f)) - 1;
    return Cut(fall, std::max(front, p.y - 0.2f), 0.12f);
}
Vec3 Around(int i, int count) { // evenly over a ball, from above
    // Equal steps in height give bands of equal area on a ball, and the golden angle keeps
    // neighbours from lining up. The half step stays off the poles: of 60 points the first is at
    // 0.983.
    const float y = 1 - 2 * (float(i) + 0.5f) / float(count), r = sqrt(1 - y * y), turn = float(i) * 2.39996f;
    return {r * cos(turn), y, r * sin(turn)};
}

// Places for lumps all over the head, above the neck and behind the face.
std::vector<Vec3> Spread(float size, float out, int count, float low) {
    std::vector<Vec3> places;
    for (int i = 0; i < count; ++i) {
        // `count` is the number of candidates; fewer come back, as the neck and the face refuse
        // some.
        const Vec3 at = Vec3(0, 0.30f, -0.08f) + Around(i, count) * (Vec3(1.0f, 1.06f, 1.04f) + out);
        // A centre must be half a radius above `low`, so a lump dips at most half a radius below
        // it. For Afro that is a centre above -0.285 and an underside above -0.555.
        if (at.y > low + size * 0.5f && !(at.z > 0.28f && at.y < 0.72f))
            places.push_back(at);
    }
    return places;
}
float Nearest(Vec3 p, const std::vector<Vec3>& places) {
    // Squares are compared and one root is taken at the end. An empty list gives 1000, which is
    // far from everything. Callers subtract a radius to turn the places into balls.
    float least = 1e6f;
    for (const Vec3& place : places) {
        const Vec3 away = p - place;
        least = std::min(least, dot(away, away));
    }
    return sqrt(least);
}

float Crew(Vec3 p) {
    const float front =
        Egg(p, {0, 1.03f, 0.44f}, {0.70f, 0.33f, 0.50f}) + Strands(p.x, p.y - 0.1f, 34, 0.05f);
    return Join(Scalp(p, 0.05f, 0.76f), front, 0.06f);
}
float Side(Vec3 p) {
    // The groove axis is at x = -1.2, y = 0.2, beside the head, so the strands cross the forehead
    // sideways. The bar is cut out after the join, so that the parting runs through cap and sweep
    // alike.
    const float sweep =
        Egg(p, {-0.16f, 1.10f, 0.42f}, {0.92f, 0.40f, 0.62f}) + Strands(p.y - 0.2f, p.x + 1.2f, 26, 0.03f);
    return Cut(Join(Scalp(p, 0.09f), sweep, 0.12f),
               Bar(p, {0.58f, 1.32f, 0.75f}, {0.52f, 1.42f, -0.2f}, 0.05f, 0.03f), 0.05f);
}
float Quiff(Vec3 p) {
    const float wave = Join(Egg(p, {0, 1.30f, 0.52f}, {0.66f, 0.36f, 0.50f}),
                            Egg(p, {0.05f, 1.52f, 0.30f}, {0.52f, 0.28f, 0.52f}), 0.2f);
    return Join(Scalp(p, 0.06f, 0.70f), wave + Strands(p.x, p.y - 0.2f, 22, 0.03f), 0.12f);
}
// Bun, TwoBuns, Tail and Braids start from this one, so a change here shows in them too.
float Slick(Vec3 p) {
    return Scalp(p, 0.10f, 0.74f, -0.78f) + Strands(p.x, p.y + 0.2f, 30, 0.028f);
}
float Mop(Vec3 p) { // cut round a bowl
    // It has its own opening instead of Scalp's: the egg's top is at -0.78 + 1.16 = 0.38, so the
    // hair hangs lower over the forehead.
    const float bowl = Cut(Cranium(p, 0.17f), Egg(p, {0, -0.78f, 0.9f}, {1.02f, 1.16f, 1.2f}), 0.06f);
    return Cut(bowl, p.y + 0.30f, 0.12f) + Strands(p.x, p.z, 34, 0.03f);
}
float Spikes(Vec3 p) {
    // Made once, on the first call. C++ guards the making of such statics, which matters because
    // meshes may be made on several threads.
    static const std::vector<Vec3> ways = [] {
        std::vector<Vec3> made;
        // The first 24 of 60 points are the upper ones, with heights from 0.983 down to 0.217, so
        // no spike starts out pointing downwards.
        for (int i = 0; i < 24; ++i)
            made.push_back(normalize(Around(i, 60) + Vec3(0, 0.25f, 0.10f)));
        return made;
    }();
    float all = Scalp(p, 0.07f, 0.70f);
    for (const Vec3& way : ways) {
        const Vec3 root = Vec3(0, 0.30f, -0.08f) + way * 0.95f;
        // A plain min keeps the spikes' roots sharp, where Join would round them together.
        all = std::min(all, Bar(p, root, root + way * 0.52f + Vec3(0, 0.08f, 0), 0.25f, 0.045f));
    }
    return all;
}
float Mohawk(Vec3 p) {
    float crest = 1e3f;
    for (int i = 0; i < 9; ++i) {
        // From -0.5, in front of the crown, to 1.9, low on the back of the head; x stays 0, so the
        // crest is one blade. The 1e3 it starts from is too far off to affect the first join.
        const float turn = -0.5f + float(i) * 0.30f;
        const Vec3 way(0, cos(turn), -sin(turn));
        crest = Join(
            crest,
            Bar(p, Vec3(0, 0.3f, -0.08f) + way * 0.95f, Vec3(0, 0.34f, -0.08f) + way * 1.52f, 0.17f, 0.10f),
            0.05f);
    }
    return Join(Scalp(p, 0.035f, 0.70f), crest, 0.05f);
}
float Wreath(Vec3 p) { // bald on top
    // The egg reaches down to 1.25 - 0.92 = 0.33, so hair is left only round the sides and back.
    const float top = Egg(p, {0, 1.25f, 0.35f}, {0.98f, 0.92f, 1.35f});
    return Cut(Scalp(p, 0.12f), top, 0.1f) + Strands(p.x, p.z, 30, 0.025f);
}
float Afro(Vec3 p) {
    // The size given to Spread must match the radius subtracted below, since Spread uses it to
    // keep lumps off the neck. The topmost lump ends below 0.30 + 1.06 + 0.34 + 0.27 = 1.97,
    // inside the room's 2.1.
    static const std::vector<Vec3> curls = Spread(0.27f, 0.34f, 130, -0.42f);
    return Join(Scalp(p, 0.24f, 0.68f, -0.42f), Nearest(p, curls) - 0.27f, 0.05f);
}
float Curly(Vec3 p) {
    static const std::vector<Vec3> curls = Spread(0.24f, 0.10f, 90, -0.35f);
    return Join(Scalp(p, 0.08f, 0.68f, -0.35f), Nearest(p, curls) - 0.24f, 0.05f);
}
float BigCurls(Vec3 p) { // to the shoulders
    static const std::vector<Vec3> curls = [] {
        std::vector<Vec3> all = Spread(0.34f, 0.22f, 70, -0.15f);
        // Two more rows of seven, by i % 7 and i < 7. They are added by hand because Spread
        // refuses centres at or below -0.15 + 0.17 = 0.02.
        for (int i = 0; i < 14; ++i) {
            const float turn = 0.62f + float(i % 7) * 0.64f, low = i < 7 ? -0.40f : -0.82f;
            all.push_back({sin(turn) * 1.20f, low, cos(turn) * 1.02f - 0.20f});
        }
        return all;
    }();
    return Join(Scalp(p, 0.14f, 0.68f, -0.15f), Nearest(p, curls) - 0.34f, 0.05f);
}
float Bob(Vec3 p) {
    const float fall = Cut(Hanging(p, -0.75f, 1.20f, 1.02f), p.y + 0.98f, 0.18f);
    // The grooves are added after the join, so they run on from the cap into the fall.
    return Join(Scalp(p, 0.13f, 0.62f), fall, 0.12f) + Strands(p.x, p.z, 30, 0.03f);
}
float Fringe(Vec3 p) { // a bob with a straight edge over the brows
    const float edge = Meet(Cranium(p, 0.15f), Box(p, {0, 0.95f, 0.8f}, {0.80f, 0.42f, 0.6f}, 0.1f), 0.06f);
    // With the axis up at y = 3.0 the grooves are nearly parallel; hence 90 of them all the way
    // round, of which the fringe shows a few.
    return Join(Bob(p), edge + Strands(p.x, p.y - 3.0f, 90, 0.02f), 0.05f);
}
float Long(Vec3 p) {
    const float fall = Cut(Hanging(p, -1.5f, 1.14f, 0.92f), p.y + 1.95f, 0.25f);
    // One wave takes 2π/7, about 0.9, of height. It is added to the fall alone, so the cap stays
    // smooth.
    const float wave = 0.035f * sin(p.y * 7 + p.x * 2);
    return Join(Scalp(p, 0.12f, 0.68f), fall + wave, 0.12f) + Strands(p.x, p.z, 28, 0.035f);
}
float Waves(Vec3 p) { // long, with a lock over one side of the forehead
    const float lock = Egg(p, {-0.34f, 0.98f, 0.60f}, {0.74f, 0.44f, 0.46f});
    return Join(Long(p), lock + Strands(p.y - 1.6f, p.x - 0.9f, 22, 0.03f), 0.1f);
}
float Bun(Vec3 p) {
    // The 0.12 moves the groove axis to the middle of the knot, which lies at z = -0.12.
    const float knot = distance(p, Vec3(0, 1.66f, -0.12f)) - 0.44f + Strands(p.x, p.z + 0.12f, 16, 0.04f);
    return Join(Slick(p), knot, 0.06f);
}
float TwoBuns(Vec3 p) {
    const Vec3 both = BothSides(p);
    return Join(Slick(p), distance(both, Vec3(0.80f, 1.30f, -0.10f)) - 0.38f, 0.06f);
}
float Tail(Vec3 p) {
    // The tail swings out to one side and back, which is why its room is lopsided: x from -1.3 to
    // 1.5, z down to -2.0.
    const Vec3 root(0.10f, 1.05f, -1.02f), bend(0.62f, 0.85f, -1.42f), end(1.02f, -0.65f, -0.95f);
    const float tail = Join(Bar(p, root, bend, 0.20f, 0.34f), Bar(p, bend, end, 0.36f, 0.08f), 0.25f);
    return Join(Slick(p), tail + Strands(p.x - 0.6f, p.z + 1.2f, 12, 0.03f), 0.06f);
}
float Braids(Vec3 p) {
    const Vec3 both = BothSides(p);
    float all = Slick(p);
    for (int i = 0; i < 7; ++i) {
        // Beads sit 1.45 / 6 = 0.24 apart in height. The smallest is 0.19 * 0.75 = 0.14 high each
        // way, so even the last ones overlap and the braid does not break up.
        const float down = float(i) / 6;
        all = Join(all,
                   Egg(both, {1.06f + 0.10f * sin(down * 3), -0.35f - 1.45f * down, 0.02f + 0.30f * down},
                       Vec3(0.21f, 0.19f, 0.20f) * (1.05f - 0.3f * down)),
                   0.05f);
    }
    return all;
}
float Pixie(Vec3 p) {
    const float sweep =
        Egg(p, {0.22f, 0.96f, 0.56f}, {0.80f, 0.46f, 0.50f}) + Strands(p.y - 1.5f, p.x + 1.0f, 24, 0.035f);
    return Join(Scalp(p, 0.12f, 0.64f, -0.45f), sweep, 0.08f);
}
float Ropes(Vec3 p) {
    float all = Scalp(p, 0.12f, 0.70f);
    for (int i = 0; i < 15; ++i) {
        // Angles run from 0.85 to 5.30 with the face at 0, so the front stays open. i % 3 ends the
        // ropes at -0.95, -1.15 or -1.35.
        const float turn = 0.85f + float(i) * 0.318f;
        const Vec3 out(sin(turn), 0, cos(turn));
        all = Join(all,
                   Bar(p, Vec3(0, 0.35f, -0.08f) + out * 1.02f,
                       Vec3(0, -0.95f - 0.2f * float(i % 3), -0.10f) + out * 1.14f, 0.17f, 0.13f),
                   0.04f);
    }
    return all;
}

// ---- on chins ----

constexpr Vec3 MouthAt(0, -0.80f, 0.9f);
float Moustache(Vec3 p) {
    const Vec3 both = BothSides(p);
    // The inner end is 0.06 from the middle but 0.105 thick, so the two mirrored halves meet. Both
    // bars have 0.085 at b, so no step shows.
    const Vec3 a(0.06f, -0.64f, 0.95f), b(0.28f, -0.67f, 0.88f);
    return Join(Bar(both, a, b, 0.105f, 0.085f), Bar(both, b, {0.42f, -0.78f, 0.78f}, 0.085f, 0.03f), 0.05f);
}
float Handlebar(Vec3 p) {
    const Vec3 both = BothSides(p), b(0.32f, -0.71f, 0.90f);
    return Join(Bar(both, {0.06f, -0.64f, 0.96f}, b, 0.10f, 0.075f),
                Bar(both, b, {0.52f, -0.54f, 0.80f}, 0.07f, 0.03f), 0.05f);
}
float Walrus(Vec3 p) {
    const Vec3 both = BothSides(p);
    return Egg(both, {0.20f, -0.72f, 0.88f}, {0.30f, 0.17f, 0.17f}) + Strands(p.x, p.y - 0.2f, 50, 0.02f);
}
float Goatee(Vec3 p) {
    const float chin = Egg(p, {0, -1.20f, 0.70f}, {0.27f, 0.30f, 0.30f});
    return Join(chin, Moustache(p), 0.02f);
}
float Full(Vec3 p, float more) {
    const float jaw = Egg(p, {0, -0.62f - more * 0.4f, 0.10f}, Vec3(1.0f, 0.92f + more, 0.93f + more * 0.4f));
    // Positive above the beard's upper edge, which is at -0.46 in the middle and rises to -0.04
    // where x is 1, and further behind z = 0.1. Cut takes away what is negative, hence the minus
    // sign below.
    const float top = p.y + 0.46f - abs(p.x) * 0.42f - (p.z < 0.1f ? 0.1f - p.z : 0); // from the ears down
    // Flattened in z, so the hole for the mouth goes straight through, from -1.01 to -0.63.
    const float mouth = Egg(Vec3(p.x, p.y, 0), {0, MouthAt.y - 0.02f, 0}, {0.37f, 0.19f, 1});
    return Cut(Cut(Cut(jaw, -top, 0.1f), mouth, 0.04f), p.z + 0.12f, 0.1f);
}
float Beard(Vec3 p) {
    const float lump = Full(p, 0) + Strands(p.x, p.y - 0.1f, 40, 0.025f);
    // The moustache is joined after the mouth has been cut out, so the hole does not eat into it.
    return Join(lump, Moustache(p), 0.04f);
}
float LongBeard(Vec3 p) {
    return Join(Full(p, 0.30f) + Strands(p.x, p.y - 0.1f, 34, 0.035f), Walrus(p), 0.04f);
}
float Whiskers(Vec3 p) { // down the cheeks only
    const Vec3 both = BothSides(p);
    return Join(Bar(both, {0.96f, 0.05f, 0.18f}, {0.82f, -0.55f, 0.34f}, 0.10f, 0.17f),
                Bar(both, {0.82f, -0.55f, 0.34f}, {0.62f, -0.86f, 0.52f}, 0.16f, 0.05f), 0.05f);
}

struct Growth {
    std::string_view name;
    float (*form)(Vec3);
    Room room;
};
// Names stand without "person/", which is taken off before the search. The recipes keep references
// to these rows, so the table must outlive them.
const Growth Growths[] = {
    {"hair/crew", Crew, {{-1.2f, -0.8f, -1.3f}, {1.2f, 1.6f, 1.1f}, 0.09f}},
    {"hair/side", Side, {{-1.3f, -0.8f, -1.4f}, {1.3f, 1.7f, 1.3f}, 0.085f}},
    {"hair/quiff", Quiff, {{-1.3f, -0.8f, -1.3f}, {1.3f, 2.0f, 1.3f}, 0.085f}},
    {"hair/slick", Slick, {{-1.3f, -0.9f, -1.4f}, {1.3f, 1.6f, 1.2f}, 0.078f}},
    {"hair/mop", Mop, {{-1.4f, -0.5f, -1.5f}, {1.4f, 1.7f, 1.4f}, 0.085f}},
    {"hair/spikes", Spikes, {{-1.8f, -0.8f, -1.8f}, {1.8f, 2.2f, 1.7f}, 0.09f}},
    {"hair/mohawk", Mohawk, {{-1.2f, -0.8f, -1.8f}, {1.2f, 2.1f, 1.3f}, 0.085f}},
    {"hair/wreath", Wreath, {{-1.3f, -0.8f, -1.4f}, {1.3f, 1.5f, 1.1f}, 0.085f}},
    {"hair/afro", Afro, {{-1.8f, -0.8f, -1.8f}, {1.8f, 2.1f, 1.5f}, 0.095f}},
    {"hair/curly", Curly, {{-1.5f, -0.8f, -1.5f}, {1.5f, 1.9f, 1.3f}, 0.09f}},
    {"hair/curls", BigCurls, {{-1.8f, -1.4f, -1.8f}, {1.8f, 2.0f, 1.4f}, 0.095f}},
    {"hair/bob", Bob, {{-1.5f, -1.2f, -1.5f}, {1.5f, 1.7f, 1.2f}, 0.085f}},
    {"hair/fringe", Fringe, {{-1.5f, -1.2f, -1.5f}, {1.5f, 1.7f, 1.3f}, 0.085f}},
    {"hair/long", Long, {{-1.5f, -2.2f, -1.5f}, {1.5f, 1.7f, 1.2f}, 0.09f}},
    {"hair/waves", Waves, {{-1.5f, -2.2f, -1.5f}, {1.5f, 1.7f, 1.3f}, 0.09f}},
    {"hair/bun", Bun, {{-1.3f, -0.9f, -1.4f}, {1.3f, 2.3f, 1.2f}, 0.078f}},
    {"hair/buns", TwoBuns, {{-1.4f, -0.9f, -1.4f}, {1.4f, 1.9f, 1.2f}, 0.078f}},
    {"hair/tail", Tail, {{-1.3f, -0.9f, -2.0f}, {1.5f, 1.6f, 1.2f}, 0.085f}},
    {"hair/braids", Braids, {{-1.5f, -2.2f, -1.4f}, {1.5f, 1.6f, 1.2f}, 0.078f}},
    {"hair/pixie", Pixie, {{-1.3f, -0.7f, -1.4f}, {1.3f, 1.7f, 1.3f}, 0.085f}},
    {"hair/ropes", Ropes, {{-1.6f, -1.6f, -1.6f}, {1.6f, 1.6f, 1.2f}, 0.09f}},
    {"beard/moustache", Moustache, {{-0.6f, -1.0f, 0.6f}, {0.6f, -0.4f, 1.2f}, 0.04f}},
    {"beard/handlebar", Handlebar, {{-0.7f, -1.0f, 0.6f}, {0.7f, -0.4f, 1.2f}, 0.04f}},
    {"beard/walrus", Walrus, {{-0.7f, -1.1f, 0.6f}, {0.7f, -0.4f, 1.2f}, 0.04f}},
    {"beard/goatee", Goatee, {{-0.6f, -1.7f, 0.3f}, {0.6f, -0.4f, 1.2f}, 0.045f}},
    {"beard/full", Beard, {{-1.3f, -1.9f, -0.6f}, {1.3f, 0.4f, 1.5f}, 0.055f}},
    {"beard/long", LongBeard, {{-1.5f, -2.5f, -0.6f}, {1.5f, 0.4f, 1.7f}, 0.055f}},
    {"beard/whiskers", Whiskers, {{-1.2f, -1.2f, -0.1f}, {1.2f, 0.3f, 0.9f}, 0.05f}},
};
} // namespace

// Roots are a little darker than tips.
std::function<void(Mesh&)> FindGrowth(std::string_view name) {
    constexpr std::string_view underHat = "/hat";
    constexpr float rim = 0.60f;
    // "hair/bob/hat" becomes "hair/bob", with all above the rim taken away.
    const bool hat = name.ends_with(underHat);
    if (hat)
        name.remove_suffix(underHat.size());
    for (const Growth& growth : Growths)
        if (growth.name == name)
            return [&growth, hat](Mesh& mesh) {
                // True for cells of 0.04 and 0.045, not for the whiskers' 0.05. It must come
                // before the clay, so that the lined part ends ahead of these triangles.
                if (growth.room.cell < 0.05f)
                    EndLine(mesh); // too thin for one
                const auto form = [&growth, hat](Vec3 p) {
                    return hat ? Cut(growth.form(p), rim - p.y, 0.05f) : growth.form(p);
                };
                AddClay(mesh, growth.room, form, [](Vec3 p) {
                    // The light is 0.80 up to 0.85 from the head's middle, 0.90 at 1.10 and full
                    // from 1.35 on.
                    const float light =
                        0.80f + 0.20f * smoothstep(0.85f, 1.35f, length(p - Vec3(0, 0.3f, -0.08f)));
                    return PatchPoint{{}, {}, u8vec4(vec4(Vec3(light), 1) * 255.0f), 0.2f};
                });
            };
    return {};
}
} // namespace art
