#include "game/core/tools/search.h"
#include "engine/scene/world.h"
#include <gtest/gtest.h>

namespace {
using namespace MyExtensions;

TEST(Search, TheNearestNameWinsByChildrenFirst) {
    World world;
    Object& top = world.Scene().AddChild(Name("Top"));
    Object& deep = top.AddChild(Name("A")).AddChild(Name("Panel"));
    Object& near = top.AddChild(Name("Panel"));
    Object& label = near.AddChild(Name("Label 1"));
    near.Switch(false);
    EXPECT_EQ(FindInChildren(top, "Panel").Get(), &deep);
    EXPECT_EQ(FindInChildrenBreadthFirst(top, "Panel").Get(), &near);
    EXPECT_EQ(ContainsInChildren(top, "bel").Get(), &label);
    EXPECT_EQ(FindSparsePath(world, {"Top", "Label 1"}).Get(), &label);
    EXPECT_FALSE(FindSparsePath(world, {"nowhere", "Label 1"}));
    EXPECT_FALSE(FindSparsePath(world, {"A", "Label 1"}));

    for (const char* name : {"1", "2", "3", "4", "5"})
        label.AddChild(Name(name));
    DestroyChildren(label, 2);
    ASSERT_EQ(label.Children().size(), 2u);
    EXPECT_EQ(label.Children()[1]->GetName().Text(), "2");
    DestroyChildren(label);
    EXPECT_TRUE(label.Children().empty());
}
} // namespace
