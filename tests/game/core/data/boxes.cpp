#include "engine/scene/world.h"
#include "game/core/data/adapters.h"
#include "game/core/data/cont.h"
#include <gtest/gtest.h>

// As content would have them; the real ones know more.
class TierContext : public BaseMonoContext {
public:
    std::string UID() const override { return "TierF3"; }
    static void Describe(Type<TierContext>&) {}
};
class WorldEvent : public Component {
public:
    static void Describe(Type<WorldEvent>&) {}
};
class WorldEvent_GP : public WorldEvent {
public:
    static void Describe(Type<WorldEvent_GP>& type) { type.base<WorldEvent>(); }
};

namespace {
TEST(Boxes, GiveWhatIsOfTheirType) {
    World world;
    Object& object = world.Scene().AddChild(Name("TierF3"));
    TierContext& tier = object.Add<TierContext>();
    EXPECT_FALSE(CONT::Tier); // the one who answers for empty boxes is no tier
    EXPECT_THROW(CONT::OtherTier(3), Fault);
    Context::Box("TierF3", &tier);
    EXPECT_EQ(CONT::OtherTier(3).Get(), &tier);
    EXPECT_EQ(CONT::OtherTier("F3").Get(), &tier);
    CONT::Tier = CONT::TierF3;
    EXPECT_EQ(ContextQuery("Tier.Anything").AsString(), "UNDEFINED");

    WorldEvent_GP& race = object.Add<WorldEvent_GP>();
    CONT::WorldEvent = Ref<WorldEvent>(race);
    EXPECT_EQ(CONT::WorldEvent_GP().Get(), &race);
    EXPECT_FALSE(CONT::Championship);
    EXPECT_THROW(CONT::WorldEvent_Mirror(), Fault);
    CONT::WorldEvent = nullptr;
    EXPECT_FALSE(CONT::WorldEvent);
    EXPECT_FALSE(CONT::WorldEvent_Mirror());
    EXPECT_THROW(static_cast<void>(CONT::WorldEvent->On()), Fault);
}

TEST(Adapters, AnswerForOthers) {
    const auto car = std::make_shared<SlotCarAppearance>();
    car->bodyShell = 4;
    Context::Box("Face", std::make_shared<ExpressionProxy>(car, "Happy"));
    const auto ask = [](const char* property) {
        return ContextQuery(std::string("Face.") + property).AsString();
    };
    EXPECT_EQ(ask("Expression"), "Happy");
    EXPECT_EQ(ask("SponsorC"), "-1");
    EXPECT_EQ(ask("BodyShell"), "4, 0");
    EXPECT_EQ(ask("BodyShellName"), "[SHELL_NAME_4]"); // no language is there to translate it
    EXPECT_EQ(ask("Wheels"), "UNKNOWN Wheels");
    Context::Box("Face", std::make_shared<ExpressionProxy>(car, "Live"));
    EXPECT_EQ(ask("Expression"), "UNKNOWN Expression");
    Context::Box("Face", std::make_shared<GenderSource>("F"));
    EXPECT_EQ(ask("Gender") + ask("Name"), "FUNKNOWN Name");
}
} // namespace
