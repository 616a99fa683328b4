// The same name always finds the same object.
#include "engine/scene/search.h"
#include <gtest/gtest.h>

namespace {
class Lamp : public Component {
public:
    static void Describe(Type<Lamp>&) {}
};

// street( shop( Door( Door ), off( Lamp here ) ), yard( ), Gate ), kept( Gate( Key ) )
class Search : public testing::Test {
protected:
    World world;
    Object &street = Make(world.Scene(), "street"), &shop = Make(street, "shop"), &door = Make(shop, "Door"),
           &inner = Make(door, "Door"), &off = Make(shop, "off"), &yard = Make(street, "yard"),
           &gate = Make(street, "Gate"), &kept = Make(world.Kept(), "kept"), &keptGate = Make(kept, "Gate"),
           &key = Make(keptGate, "Key");
    static Object& Make(Object& parent, const char* name) { return parent.AddChild(Name(name)); }
};

TEST_F(Search, HasAFixedOrder) {
    Make(yard, "Gate");
    const std::pair<Ref<Object>, Object*> found[] = {
        {Find(world, "Door"), &door},
        {Find(door, "Door"), &door},
        {FindBreadthFirst(door, "Door"), &inner},
        {Find(street, "Gate"), yard.Children()[0].get()},
        {FindBreadthFirst(street, "Gate"), &gate},
        {FindBreadthFirst(world, "kept"), &kept},
        {Find(world, "Key"), &key},
        {FindPath(world, "kept/Gate/Key"), &key},
        {Find(world, ""), nullptr},
        {Find(world, "Nobody"), nullptr},
    };
    for (const auto& [object, wanted] : found)
        EXPECT_EQ(object.Get(), wanted) << (wanted ? wanted->Path() : "nobody");
    yard.Destroy();
    EXPECT_EQ(Find(street, "Gate").Get(), &gate) << "what goes is passed over";
}

TEST_F(Search, KnowsTagsAndTypes) {
    off.Switch(false);
    off.SetTag(Name("Hidden"));
    const Ref<Lamp> dark = off.Add<Lamp>(), lit = key.Add<Lamp>();
    EXPECT_FALSE(FindTagged(world, "Hidden"));
    EXPECT_EQ(FindTagged(world, "Hidden", Among::All).Get(), &off);
    off.SetTag({});
    EXPECT_TRUE(TagExists(world, "Hidden"));
    EXPECT_FALSE(TagExists(world, "Gate"));

    EXPECT_EQ(FindAll<Lamp>(world), List<Ref<Lamp>>{lit});
    EXPECT_EQ(FindAll<Lamp>(world, Among::All), (List<Ref<Lamp>>{dark, lit}));
    EXPECT_EQ(FindFirst<Lamp>(world), lit);
    EXPECT_EQ(Below<Lamp>(street), dark);
    EXPECT_EQ(InParents<Lamp>(Make(off, "under")), dark);
    EXPECT_FALSE(InParents<Lamp>(street));
}

TEST_F(Search, ChildrenAreOrderedMovedAndCounted) {
    gate.MoveTo(street, 0);
    EXPECT_EQ(gate.Place(), 0u);
    EXPECT_EQ(yard.Place(), 2u);
    shop.Discard();
    EXPECT_EQ(street.Children().size(), 2u) << "at once";
    EXPECT_FALSE(Find(world, "shop"));
    world.Frame(0);
    EXPECT_EQ(world.Scene().Children().size(), 1u);
}
} // namespace
