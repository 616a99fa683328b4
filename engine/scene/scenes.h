// The scenes that content has, and the way from one to the next.
//
// Each is a file somewhere in content/scenes, known by its own name and by its path there: "Lowland Ring" or
// "CombinedTracks/Lowland Ring ALL". Those that scenes/Numbers.txt lists have a number too: their line, from
// 0.
#pragma once
#include "engine/base/signal.h"
#include "engine/scene/service.h"
#include "engine/scene/world.h"

class Scenes : public Service {
public:
    explicit Scenes(World& world) : world(world) {}

    bool Exists(std::string_view scene) const { return !File(scene).empty(); }
    const std::string& Name() const { return world.SceneName(); } // of the active one, without its folders
    int Number() const;                                           // of the active one; -1 when it has none
    std::string NameOf(int number) const;                         // empty when no scene has it

    // The next frame begins with it: the old scene is gone before anything of the new one is made.
    // One that does not exist is reported and the old one goes on. Answers whether it exists.
    bool Load(std::string_view scene);
    bool Load(int number) { return Load(NameOf(number)); }

    // Reads it while the old scene goes on, a few files a frame, and then enters it; with `enter` false not
    // before Enter is called. Any other load takes its place.
    bool LoadInBackground(std::string_view scene, bool enter = true);
    bool LoadInBackground(int number, bool enter = true) { return LoadInBackground(NameOf(number), enter); }
    bool Ready() const { return !next.empty() && unread.empty(); } // waits for Enter
    void Enter() { mayEnter = true; }

    Signal<> loaded; // all of a new scene is created and enabled, nothing in it has been started

    void Present() override; // goes on reading

private:
    std::string File(std::string_view scene) const;  // its name as content; empty when there is none
    std::string Known(std::string_view scene) const; // the same, and says so when there is none
    void Begin(const std::string& file);

    World& world;
    std::string next;                // what is read in the background
    std::vector<std::string> unread; // content that it needs
    bool mayEnter = true;
};
