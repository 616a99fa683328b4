// Two games on this machine meet, chat, and race each other over a bad line, each in a program of its own.
// The computer drives for both.
#include "game/flow/online.h"
#include "engine/net/online_room.h"
#include "engine/net/room_server.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/events/world_event.h"
#include "game/online/chat_box.h"
#include "game/online/game_manager.h"
#include "game/online/launcher.h"
#include "game/race/kinds/normal_race.h"
#include "game/race/racing_context.h"
#include "tests/whole_game.h"
#include <chrono>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {
using RealClock = std::chrono::steady_clock;
constexpr double Hurry = 8; // times as fast as a player's clock
constexpr int Gone = 99;    // a program's answer: something never happened

class Game : public WholeGame {
public:
    explicit Game(const std::string& name) : name(name) {
        world.Use<OnlineRoom>().weather = {.delay = 0.01, .jitter = 0.01, .loss = 0.1f};
        world.Use<Scenes>().Load("Launcher");
        Until("the screen", [&] { return In<F_Launcher>() && FindFirst<Launcher>(world); });
        Find().nameField->Set(name);
        Find().Connect();
        Until("the room", [&] { return world.Use<OnlineRoom>().Players().size() == 2; });
    }
    void TestBody() override {}

    Launcher& Find() { return *FindFirst<Launcher>(world); }
    bool HasRead(const char* words) { return Find().chat->text->text.find(words) != std::string::npos; }

    void Chat() {
        Find().chat->SendChatMessage("hello from " + name + " <size=900>");
        Until("an answer", [&] { return HasRead("hello from Ada size=900") && HasRead("hello from Ben"); });
        if (world.Use<OnlineRoom>().IsMaster())
            MRC::GameManager::EnterRace();
    }

    // Answers the place.
    int Race(double late) {
        Until("the lights", [] { return TWK::RaceState == "Racing"; });
        WorldEvent::Current()->laps = 1;
        const Ref<Vehicle> car = RacingContextManager::inst->SinglePlayer()->vehicle;
        const double green = world.clock.Time();
        Until("the flag", [&] {
            if (car && world.clock.Time() > green + late) {
                car->control->selfDrive = true;
                car->control->aiVersion = CarControl::Racer;
            }
            const bool banner = TWK::PressToContinue == 1; // it waits for a press
            devices.keys.set(static_cast<std::size_t>(KeyNumber("Return")), banner && frames++ % 20 < 10);
            return !world.Use<OnlineRoom>().Inside();
        });
        Until("the way back", [&] { return In<F_Launcher>() && FindFirst<Launcher>(world); });
        const std::string result = Find().notice->text;
        return result == "Finished 1st" ? 1 : result == "Finished 2nd" ? 2 : Gone;
    }

private:
    template <class Condition> void Until(const char* what, Condition&& condition) {
        const auto began = RealClock::now(), last = began + std::chrono::seconds(150);
        for (double played = 0; !condition(); played += Clock::Step) {
            world.Frame(Clock::Step);
            std::this_thread::sleep_until(began + std::chrono::duration<double>(played / Hurry));
            if (RealClock::now() > last) {
                std::fprintf(stderr, "%s waits in vain for %s\n%s", name.c_str(), what, errors.c_str());
                _exit(Gone);
            }
        }
    }
    std::string name;
    int frames = 0;
};

template <class Play> pid_t Begin(Play&& play) {
    const pid_t child = fork();
    if (child == 0)
        _exit(play());
    return child;
}

int End(pid_t child) {
    int status = 0;
    waitpid(child, &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : Gone;
}

TEST(Online, TwoGamesRaceEachOther) {
    OnlineRoom::Port = 20000 + ::getpid() % 20000;
    const pid_t rooms = Begin([] {
        RoomServer server;
        if (!server.Open("127.0.0.1", OnlineRoom::Port))
            return Gone;
        const auto began = RealClock::now();
        bool visited = false;
        for (double now = 0; now < 400 && !(visited && server.Players() == 0);) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            now = std::chrono::duration<double>(RealClock::now() - began).count();
            server.Work(now);
            visited = visited || server.Players() == 2;
        }
        return server.Players() == 0 ? 0 : Gone;
    });
    const pid_t ada = Begin([] {
        Game game("Ada");
        game.Chat();
        return game.Race(0);
    });
    const pid_t ben = Begin([] {
        Game game("Ben");
        game.Chat();
        return game.Race(4); // asleep at the lights
    });
    EXPECT_EQ(End(ada), 1);
    EXPECT_EQ(End(ben), 2);
    EXPECT_EQ(End(rooms), 0);
}
} // namespace
