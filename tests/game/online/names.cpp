// Who is called like somebody who was there before him can still be told from him.
#include "engine/net/room_server.h"
#include "game/online/game_manager.h"
#include <chrono>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

TEST(OnlineNames, WhoComesLaterGetsANumber) {
    const int port = 20000 + ::getpid() % 20000;
    RoomServer server;
    ASSERT_TRUE(server.Open("127.0.0.1", port));
    World worlds[4];
    worlds[0].Kept().AddChild(Name("Manager")).Add<MRC::GameManager>();
    const char* const names[] = {"Ada", "ADA", " <b>Ada ", "Ada 2"};
    double now = 0;
    for (std::size_t each = 0; each < 4; ++each) {
        OnlineRoom::Wish wish;
        wish.name = names[each];
        wish.port = port;
        worlds[each].Use<OnlineRoom>().Join(wish);
        const auto there = [&] { return worlds[0].Use<OnlineRoom>().Players().size() == each + 1; };
        for (int pass = 0; pass < 10'000 && !there(); ++pass) {
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            server.Work(now += 0.01);
            for (World& world : worlds)
                world.Frame(0.01);
        }
        ASSERT_TRUE(there());
    }
    std::set<std::string> read;
    for (int player = 1; player <= 4; ++player)
        read.insert(MRC::GameManager::NameOf(player));
    EXPECT_EQ(MRC::GameManager::NameOf(1), "Ada");
    EXPECT_EQ(MRC::GameManager::NameOf(2), "ADA 2");
    EXPECT_EQ(read.size(), 4u) << "all can be told apart";
}
