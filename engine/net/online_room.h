// The room that this player is in with others, wherever their machines stand.
//
//     OnlineRoom& room = world.Use<OnlineRoom>();
//     listener = room.called.Hear([](const Player& who, const std::string& what, const std::string& with)
//     {...}); room.Join({.address = "127.0.0.1", .name = "Nina"});
//
// Everything that others send has the right length and a sender who is in the room. What it says is up to
// whoever reads it: but for names no text is clean, no number makes sense until it was looked at.
#pragma once
#include "engine/base/signal.h"
#include "engine/net/wire.h"
#include "engine/scene/service.h"
#include <functional>

class ByteReader;
class ByteWriter;
class World;

class OnlineRoom : public Service {
public:
    static inline int Port = 27406; // tests have their own
    using Values = std::map<std::string, std::string, std::less<>>;
    struct Player {
        int number = 0;   // 1, 2 ... in the order of their coming
        std::string name; // nobody else in the room has it
        Values values;
    };
    struct Wish {
        std::string address = "127.0.0.1", version = "1", name;
        int most = 10; // players of the room, when it is a new one
        int port = Port;
        double patience = 6; // seconds until nobody answers
    };

    explicit OnlineRoom(World& world) : world(world) {}

    // Begins to serve rooms at an address when nobody does: given by the program.
    std::function<void(const std::string& address)> startServer;

    // ---- the way in and out: `joined` or `left` follows ----
    void Join(const Wish& wish);
    void Leave();
    bool Inside() const { return own != 0; }
    bool Connected() const { return wire != nullptr; }          // or on the way
    const std::string& Address() const { return wish.address; } // that was asked last

    // ---- who is there ----
    const std::vector<Player>& Players() const { return players; } // by number
    const Player* Find(int number) const;                          // null: he has gone
    int Own() const { return own; }                                // 0: nowhere
    int Master() const { return master; }
    bool IsMaster() const { return own != 0 && own == master; }

    // Players in the room into which newcomers are led first, when that is another one.
    struct Others {
        std::string names;   // "Ada, Ben"; empty: there is none
        bool racing = false; // nobody can come in just now
    };
    const Others& Elsewhere() const { return others; }

    // ---- what is told to all; a master's word is law ----
    void SetValue(int whose, const std::string& key, const std::string& value); // 0: the room's
    void Call(const std::string& what, const std::string& with);                // comes back to oneself too
    void Share(const std::string& bytes); // quick; may be lost, or overtaken
    void Close(bool closed = true);       // to newcomers
    void SendToScene(const std::string& scene);

    Signal<> joined;
    Signal<const std::string&> left; // why; empty: on own wish
    Signal<const Player&> entered, went;
    Signal<int> masterChanged;
    Signal<> othersChanged;
    Signal<const Player&, const std::string&, const std::string&> valueChanged, called;
    Signal<const Player&, const std::string&> shared;
    Signal<const std::string&> scene;

    Wire::Weather weather; // of the line, for tests

    void ReadDevices() override; // hears
    void Present() override;     // tells

private:
    void End(const std::string& why);
    void Send(const ByteWriter& message, bool mustArrive = true);
    void Hear(std::string_view bytes);
    void Welcome(ByteReader& message);
    void HearFrom(int kind, const Player& sender, ByteReader& message);

    double Now() const;
    World& world;
    std::unique_ptr<Wire> wire;
    Wish wish;
    int server = 0, own = 0, master = 0;
    double calledAt = 0;
    std::vector<Player> players;
    Others others;
};
