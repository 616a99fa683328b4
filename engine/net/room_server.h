// Rooms in which players meet. A player who comes gets into any open room of his version of the game, or into
// a new one. The room knows who sent what, so nobody can speak for another, and only its master, who is the
// one who has been there longest, can close it, send all to a scene and write others' values.
//
// Runs in a program of its own, so that a room outlives whoever came first.
#pragma once
#include "engine/net/wire.h"
#include <set>

class ByteReader;
class ByteWriter;

class RoomServer {
public:
    Wire wire;

    bool Open(const std::string& address, int port) { return wire.Listen(address, port, 64); }
    void Work(double now); // real seconds
    std::size_t Players() const { return players.size(); }

private:
    using Values = std::map<std::string, std::string, std::less<>>;
    struct Player {
        int number = 0, room = 0; // room 0: has not said yet who he is
        std::string name;
        Values values;
        int messages = 0; // in this second
        double came = 0;
    };
    struct Room {
        std::string version;
        int most = 0, newest = 0; // players at once; the number that was given last
        bool closed = false;
        Values values;
        std::vector<int> peers; // in the order of their coming: the first one is the master
    };

    void Hear(int peer, std::string_view bytes);
    void Join(int peer, Player& player, ByteReader& message);
    void SetValue(int peer, const Player& player, Room& room, ByteReader& message);
    void Leave(int peer);
    void TellOfOthers(const std::string& version);
    int RoomFor(const std::string& version, int most);
    std::string FreeName(const Room& room, const std::string& wish) const;
    void TellAll(const Room& room, const ByteWriter& message, bool mustArrive = true, int but = 0);

    std::map<int, Player> players; // by peer
    std::map<int, Room> rooms;
    int lastRoom = 0;
    double second = 0;
};
