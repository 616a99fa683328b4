#include "app/rooms.h"
#include "engine/base/log.h"
#include "engine/net/online_room.h"
#include "engine/net/room_server.h"
#include "engine/scene/world.h"
#include <chrono>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

int ServeRooms(const std::string& address, double patience) {
    RoomServer server;
    if (!server.Open(address, OnlineRoom::Port)) {
        Log(Level::Information, "Somebody has rooms at " + address + " already, or it is not this machine");
        return 1;
    }
    Log(Level::Information, "Rooms for races are open at " + address);
    const auto began = std::chrono::steady_clock::now();
    double lastSeen = 0;
    for (double now = 0; patience == 0 || now < lastSeen + patience;) {
        std::this_thread::sleep_for(std::chrono::milliseconds(4));
        now = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
        server.Work(now);
        if (server.Players() > 0)
            lastSeen = now;
    }
    return 0;
}

namespace {
// It lives on when this game ends, and holds none of its files. At an address of another machine it finds
// that out and ends.
void Start(const std::string& address) {
    static pid_t before = 0;
    if (before > 0)
        waitpid(before, nullptr, WNOHANG);
    posix_spawnattr_t manner;
    posix_spawn_file_actions_t files;
    posix_spawnattr_init(&manner);
    posix_spawnattr_setflags(&manner, POSIX_SPAWN_SETSID);
    posix_spawn_file_actions_init(&files);
    for (int stream = 0; stream < 3; ++stream) // whoever waits for this game's last word need not wait for it
        posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_RDWR, 0);
    posix_spawn_file_actions_addclosefrom_np(&files, 3);
    std::string words[] = {"racing", "--rooms", address, "--seconds", "20"};
    char* list[] = {words[0].data(), words[1].data(), words[2].data(),
                    words[3].data(), words[4].data(), nullptr};
    if (posix_spawn(&before, "/proc/self/exe", &files, &manner, list, environ) != 0)
        Log(Level::Warning, "Rooms for races cannot be opened here");
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&manner);
}
} // namespace

void OfferRooms(World& world) {
    world.Use<OnlineRoom>().startServer = Start;
}
