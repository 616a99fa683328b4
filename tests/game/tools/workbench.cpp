#include "game/tools/workbench.h"
#include "engine/canvas/text.h"
#include "game/car/driver/cornering_curve.h"
#include "game/tweaks/race.h"
#include "tests/engine/input/table.h"
#include "tests/engine/scene/shelf.h"

namespace {
class Workbench : public Table {
protected:
    Object& place = world.Scene().AddChild(Name("Workbench"));
};

TEST_F(Workbench, ARacingLineHasAPointForEveryFiveUnits) {
    RacingLineRecorder& recorder = place.Add<RacingLineRecorder>();
    const auto drive = [&](const char* state) {
        TWK::RaceState = state;
        for (int step = 0; step < 20; ++step) {
            place.at.x += 2;
            Frame();
        }
    };
    drive("None");
    EXPECT_TRUE(recorder.recording.empty());
    drive("Racing"); // from 42 to 80, and more than 5 is 6
    drive("None");
    ASSERT_EQ(recorder.recording.size(), 7u);
    EXPECT_EQ(recorder.recording[0].x, 42);
    EXPECT_EQ(recorder.recording[6].x, 78);
}

TEST_F(Workbench, WhatIsHeldOrMovedCanBeRead) {
    LogInput& log = place.Add<LogInput>();
    log.display = place.Add<Text>();
    Frame();
    EXPECT_EQ(log.display->text, "");
    Hold("Space");
    devices.pads.emplace_back().parts[PadLeftX] = -0.8f;
    devices.pads[0].parts[PadRightX] = 0.05f; // a stick's play
    Frame();
    EXPECT_EQ(log.display->text, "Space +\nLeftX -\n");
    for (int i = 0; i < 30; ++i)
        Frame();
    EXPECT_EQ(std::ranges::count(log.display->text, '\n'), 20);
}

TEST_F(Workbench, AllWithATagAreFoundAsTheyComeAndGo) {
    FandAllWithTag& fan = place.Add<FandAllWithTag>();
    Object& crowd = world.Scene().AddChild(Name("Crowd"));
    crowd.SetTag(Name("Stand"));
    Frame();
    EXPECT_TRUE(fan.results.empty());
    fan.tagToFind = "Stand";
    Frame();
    ASSERT_EQ(fan.results.size(), 1u);
    EXPECT_EQ(fan.results[0].Get(), &crowd);
    crowd.Switch(false);
    Frame();
    EXPECT_TRUE(fan.results.empty());
}

TEST_F(Shelf, CurvesCanBeWrittenDownByName) {
    AddWorkbenchTypes(types);
    types.add<CorneringCurve>();
    Write("tools/Curves",
          R"(<object><object name="Car"><CorneringCurve/></object><LerpCornering curves="Car"/>
        <CurveLibrary><entries name="Grip" curve="0:1 10:0"/><entries name="Drag" curve="0:2"/></CurveLibrary>
        </object>)");
    Object& made = loader.Load("tools.Curves", world.Scene());
    EXPECT_EQ(loader.complaints, std::vector<std::string>());
    const List<CurveEntry>& entries = made.Get<CurveLibrary>()->entries;
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[1].name, "Drag");
    EXPECT_EQ(entries[0].curve.At(0), 1);
    EXPECT_EQ(made.Get<LerpCornering>()->curves.size(), 1u);
}
} // namespace
