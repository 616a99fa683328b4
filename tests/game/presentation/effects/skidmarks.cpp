#include "game/presentation/effects/skidmarks.h"
#include "engine/scene/world.h"
#include "engine/stage/shape.h"
#include <gtest/gtest.h>

namespace {
class Marks : public testing::Test {
protected:
    World world;
    Object& object = world.Scene().AddChild(Name("Marks"));
    Skidmarks& marks = object.Add<Skidmarks>();
    const Vec3 up{0, 1, 0};

    // Sections that can be seen.
    int Shown() {
        const auto mesh = object.Get<Shape>()->GetMesh();
        int shown = 0;
        for (std::size_t i = 3; i < mesh->colours.size(); i += 4)
            shown += mesh->colours[i].a > 0 && mesh->points[i].at != mesh->points[i - 3].at;
        return shown;
    }
    int Lay(float from, float to, int last = -1) { // along z, a section each unit
        for (float z = from; z <= to; ++z)
            last = marks.AddSkidMark({0, 0, z}, up, 0.5f, last);
        return last;
    }
};

TEST_F(Marks, AreAStripUntilTheWheelIsSomewhereElse) {
    int last = Lay(0, 10);
    EXPECT_EQ(Shown(), 10);
    EXPECT_EQ(marks.AddSkidMark({0, 0, 10.1f}, up, 0.5f, last), last) << "too close for another one";
    last = marks.AddSkidMark({0, 0, 300}, up, 0.5f, last);
    EXPECT_EQ(Shown(), 10) << "no mark across the country";
    Lay(301, 303, last);
    EXPECT_EQ(Shown(), 13);
    const auto mesh = object.Get<Shape>()->GetMesh();
    for (std::size_t corner = 4; corner < 8; ++corner)
        EXPECT_FLOAT_EQ(std::abs(mesh->points[corner].at.x), Skidmarks::MARK_WIDTH / 2) << corner;
}

TEST_F(Marks, OfATimeThatWasWoundBackAreGone) {
    ISnapshot::Floats then(1), now(1);
    std::size_t offset = 0;
    const int last = Lay(0, 10);
    marks.Store(then, offset);
    Lay(11, 30, last);
    marks.Store(now, offset = 0);
    marks.Retrieve(then, offset = 0);
    EXPECT_EQ(Shown(), 10);
    marks.Retrieve(now, offset = 0);
    EXPECT_EQ(Shown(), 30) << "and forward again";
    marks.Retrieve(then, offset = 0);
    Lay(11, 12, last);
    EXPECT_EQ(Shown(), 12);
}

TEST_F(Marks, TheOldestMakeRoom) {
    Lay(0, Skidmarks::MAX_MARKS * 2.5f);
    EXPECT_GE(Shown(), Skidmarks::MAX_MARKS - 1);
    const int next = marks.AddSkidMark({0, 0, 1}, up, 0.5f, 3); // what it goes on from is gone
    EXPECT_EQ(next, marks.Laid() - 1);
}
} // namespace
