#include "game/presentation/hud/race_timer.h"
#include "game/presentation/hud/radio_panel.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"
#include "tests/game/presentation/hud/display.h"

namespace {
TEST_F(Display, TimesAreWrittenToTheHundredth) {
    screen.Wake();
    const std::pair<float, const char*> laps[] = {
        {0.f, "0:00.00"}, {83.456f, "1:23.45"}, {599.999f, "9:59.99"}, {600.f, "10:00.00"}};
    for (const auto& [seconds, text] : laps) {
        At(0.5f, 0, seconds);
        EXPECT_EQ(times.Now(), text);
    }
    const std::pair<float, const char*> gaps[] = {{0, "+0.00"},       {1.057f, "+1.05"},
                                                  {-65.3f, "-65.30"}, {-0.004f, "-0.00"},
                                                  {99'999, "[-LAP]"}, {-99'999, "[+LAP]"}};
    for (const auto& [seconds, text] : gaps)
        EXPECT_EQ(times.FormatRelativeTime(seconds), text) << seconds;
}

TEST_F(Display, ALapIsTimedFromLineToLine) {
    TWK::P1ShowRelativeTimes = 0;
    screen.Wake();
    At(-0.01f, 0, 5);
    EXPECT_EQ(Newest(), "") << "behind the start line";
    for (int frame = 0; frame < 50; ++frame)
        At(0.01f, 0, 0);
    EXPECT_EQ(Newest(), "0:00.00") << "nothing counts before the lights";
    At(0.9f, 5, 75.5f);
    EXPECT_EQ(Newest(), "1:10.50");
    At(1.1f, 75.75f, 77.75f);
    EXPECT_EQ(times.lapTimers[2]->text, "1:10.50");
    EXPECT_EQ(Newest(), "0:02.00");
    context.vehicle->raceRecord->SetLapTime(0, 70.75f);
    context.vehicle->raceRecord->SetLapTime(1, 2.01f);
    At(2.1f, 77.76f, 78);
    EXPECT_EQ(times.lapTimers[2]->text, "0:02.01") << "as in the results";
    At(250, 80, 81); // practice has no last lap
    EXPECT_EQ(Newest(), "0:01.00");
}

TEST_F(Display, ARewindOverTheLineTakesTheTimesBack) {
    TWK::P1ShowRelativeTimes = 0;
    screen.Wake();
    ISnapshot::Floats grid(2), first(2);
    std::size_t at = 0;
    times.Store(grid, at);
    At(0.9f, 0, 60);
    times.Store(first, at = 0);
    At(1.1f, 61, 64);
    times.Retrieve(first, at = 0);
    EXPECT_EQ(times.Now(), "1:00.00") << "the first lap goes on";
    At(1.1f, 63, 64);
    EXPECT_EQ(Newest(), "0:01.00") << "nothing is left of the lap that never was";
    times.Retrieve(grid, at = 0);
    At(-0.1f, 0, 0);
    EXPECT_EQ(Newest(), "");
}

TEST_F(Display, TheBoardShowsWhoIsAround) {
    screen.Wake();
    const char* const others[] = {"AAA", "BBB", "CCC", "DDD"};
    List<Ref<Vehicle>> cars;
    for (const char* driver : others)
        cars.push_back(AddCar(driver));
    const std::tuple<int, std::size_t, const char*> places[] = {{1, 2, "OWN.AAA..."},
                                                                {1, 5, "OWN.AAA.BBB.CCC."},
                                                                {2, 5, "AAA.OWN.BBB.CCC."},
                                                                {4, 5, "[POLE_TLA].CCC.OWN.DDD."},
                                                                {5, 5, "[POLE_TLA].DDD.OWN.."}};
    for (const auto& [place, count, names] : places) {
        tracker.carsInRaceOrder = cars;
        tracker.carsInRaceOrder.insert(tracker.carsInRaceOrder.begin() + place - 1, context.vehicle);
        tracker.carsInRaceOrder.resize(count);
        context.vehicle->racePosition = place;
        Run(0.6);
        EXPECT_EQ(Names(), names) << place << " of " << count;
    }
}

TEST_F(Display, ThePitBoardComesUpAfterEachLap) {
    times.pitBoard = screen.AddChild(Name("Board"));
    times.carDisplay = screen.AddChild(Name("Car"));
    TWK::PitBoardDisplayDuration = 5;
    screen.Wake();
    const auto shown = [&] { return times.pitBoard->Active() && !times.carDisplay->Active(); };
    Run(1);
    EXPECT_FALSE(shown());
    context.vehicle->raceRecord->lapCount = 1;
    Run(4.9);
    EXPECT_TRUE(shown());
    screen.Switch(false); // a pause menu, say
    screen.Switch(true);
    Run(1);
    EXPECT_FALSE(shown()) << "the car's read-outs are back";
    context.vehicle->raceRecord->lapCount = 2;
    Run(1);
    EXPECT_TRUE(shown());
    Run(5);
    EXPECT_TRUE(times.carDisplay->Active() && !times.pitBoard->Active());
}

TEST_F(Display, TheCounterEndsWithTheRace) {
    RaceTimer& counter = screen.Add<RaceTimer>();
    counter.racingContext = context;
    counter.lapPanel = screen.AddChild(Name("Laps"));
    counter.lapDisplay = Label();
    screen.Wake();
    const std::pair<float, const char*> way[] = {
        {-0.1f, ""}, {0.1f, "1"}, {2.9f, "3"}, {2.1f, "3"}, {3.1f, ""}};
    for (const auto& [laps, text] : way) {
        DriveTo(laps);
        Run(Clock::Step);
        EXPECT_EQ(counter.lapPanel->Active() ? counter.lapDisplay->text : "", text) << laps;
    }
    EXPECT_NEAR(TWK::LapFraction, 3.1f, 0.001f);
    event.laps = 0;
    DriveTo(4);
    Run(Clock::Step);
    EXPECT_FALSE(counter.lapPanel->Active()) << "a race without end";
}

TEST_F(Display, TheWallSpeaksOneByOne) {
    InRaceFeedback& feedback = screen.Add<InRaceFeedback>();
    RadioPanel& radio = screen.Add<RadioPanel>();
    radio.feedback = feedback;
    radio.text = Label();
    radio.panel = screen.AddChild(Name("Panel"));
    screen.Wake();
    EXPECT_FALSE(radio.panel->Active());
    feedback.QueuePitMessage("one");
    feedback.QueuePitMessage("two");
    std::string heard;
    for (int half = 0; half < 14; ++half) {
        Run(0.5);
        heard += radio.panel->Active() ? radio.text->text.substr(0, 1) : "-";
    }
    EXPECT_EQ(heard, "ooooottttttt--") << "who has somebody waiting behind him is shorter";
}
} // namespace
