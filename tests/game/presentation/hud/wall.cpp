#include "game/presentation/hud/component_monitor.h"
#include "game/presentation/hud/position_readout.h"
#include "game/presentation/hud/radley_wall.h"
#include "game/presentation/in_race_feedback.h"
#include "game/tweaks/race.h"
#include "tests/game/presentation/hud/display.h"

namespace {
class PitWall : public Display {
protected:
    InRaceFeedback& feedback = screen.Add<InRaceFeedback>();
    RadleyWall& wall = screen.Add<RadleyWall>();
    Vehicle &leader = AddCar("LED"), &ahead = AddCar("AHD");

    PitWall() {
        context.feedback = feedback;
        wall.racingContext = context;
        tracker.carsInRaceOrder = {leader, ahead, context.vehicle};
        context.vehicle->racePosition = 3;
        context.vehicle->raceRecord->time = 100;
        ahead.trackCounter->lapBeganTime = 98.75f;
        event.laps = 4;
        TWK::RaceState = "Racing";
        screen.Wake();
    }
    ~PitWall() override { TWK::RaceState = "None"; }
    std::string Said() {
        Run(Clock::Step);
        std::string all;
        for (const InRaceFeedback::QueuedPitMessage& message : feedback.pitMessQueue)
            all += message.message.substr(message.message.find('[')) + " ";
        feedback.pitMessQueue.clear();
        return all;
    }
    std::string Lap(int laps, float seconds) {
        context.vehicle->raceRecord->lapCount = laps;
        TrackDistanceCounter& counter = *context.vehicle->trackCounter;
        counter.lastLapTime = seconds;
        counter.bestLapTime = std::min(counter.bestLapTime, seconds);
        return Said();
    }
};

TEST_F(PitWall, SpeaksOfEachLapOnce) {
    EXPECT_EQ(Lap(0, 100), "");
    EXPECT_EQ(Lap(1, 70), "[RIVAL_AHEAD_BY]{P2}{1.25} ");
    EXPECT_EQ(Said(), "");
    ahead.trackCounter->lapBeganTime = 99.6f;
    EXPECT_EQ(Lap(2, 69), "[BEST_LAP_YET] ") << "no word about so small a gap";
    EXPECT_EQ(Lap(3, 68), "[PM_FINAL_LAP] ");
}

TEST_F(PitWall, SeesTheLeaderStop) {
    leader.control->pitStage = CarControl::PitStage::Approach;
    std::string said;
    for (int lap = 3; lap < 6; ++lap) {
        leader.raceRecord->lapCount = lap;
        said += Said();
    }
    EXPECT_EQ(said, "[LEADER_PITTING] [LEADER_PITTING] ") << "every second lap at most";
}

TEST_F(PitWall, IsSilentWhileItsDriverIsThere) {
    context.pitHudActive = 1;
    feedback.racingContext = context;
    feedback.QueuePitMessage("[A]");
    feedback.QueuePitMessage("[B]", InRaceFeedback::PitMessageInfo, {}, 0, true);
    feedback.locked = true;
    feedback.QueuePitMessage("[C]", InRaceFeedback::PitMessageInfo, {}, 0, true);
    feedback.DismissAllPitMessages();
    EXPECT_EQ(Said(), "[B] ");
}

TEST_F(PitWall, TellsFriendsAboutEachOther) {
    RacingContext& friendly = asleep.Add<RacingContext>();
    RacingContextManager& players = asleep.Add<RacingContextManager>();
    RacingContextManager::inst = players;
    players.activeRacingContexts = {context, friendly};
    InRaceFeedback& other = screen.Add<InRaceFeedback>();
    friendly.feedback = other;
    friendly.vehicle = ahead;
    InRaceFeedback::QueuePitMessageMultiplayer("[A]", InRaceFeedback::PitMessageInfo, ahead);
    EXPECT_EQ(feedback.pitMessQueue.size(), 1u);
    EXPECT_TRUE(other.pitMessQueue.empty()) << "it is his own car";
    InRaceFeedback::QueuePitMessageMultiplayer("[B]", InRaceFeedback::PitMessageInfo);
    EXPECT_EQ(other.pitMessQueue.size(), 1u);
}

// ---- the car ----

TEST(Condition, HasAColourForEachDamage) {
    ComponentMetadata part;
    const Colour black{0, 0, 0, 1};
    const std::tuple<float, float, Colour> rows[] = {
        {0, 0, part.damage_Zero},
        {50, 0, part.damage_Moderate},
        {75, 0, Mix(part.damage_Moderate, part.damage_High, 0.5f)},
        {102, 1, part.damage_High},
        {102, 0, black},
        {105, 0, part.damage_Destroyed}};
    for (const auto& [damage, flash, colour] : rows)
        EXPECT_EQ(part.ColourOf(damage, flash), colour) << damage;
}

TEST_F(Display, WhoDroppedOutIsNotCounted) {
    event.raceType = "Elimination";
    PositionReadout& readout = screen.Add<PositionReadout>();
    readout.racingContext = context;
    readout.carCountReadout = Label();
    context.vehicle->engine = asleep.Add<Engine>();
    context.vehicle->engine->broken = true;
    for (const bool broken : {false, true}) {
        Vehicle& car = AddCar("CAR");
        car.engine = car.Owner().Add<Engine>();
        car.engine->broken = broken;
        tracker.carsOnTrack.push_back(car);
    }
    tracker.carsOnTrack.push_back(context.vehicle);
    screen.Wake();
    Run(0.1);
    EXPECT_EQ(readout.carCountReadout->text, "/2");
}
} // namespace
