// Plays the game by a list of what a player does, a line each, in the game's own time: see Script::Help.
#pragma once
#include "app/drivers.h"
#include "engine/scene/world.h"
#include <istream>

class Script {
public:
    static const char* const Help;
    Script(std::istream& lines, World& world) : lines(lines), world(world) {}

    void Frame();                                                    // before the devices are read
    bool Over() const { return over; }                               // all lines are done
    double Hurry() const { return hurry; }                           // times real time; 0: as fast as it can
    std::string TakePicture() { return std::exchange(picture, {}); } // a name; empty: none is wanted now

private:
    void Do(const std::string& line);
    bool Handle(std::string_view verb, const std::vector<std::string>& words); // a pad, or glass
    void Tap(const std::string& keys);
    void Click(const std::string& what);
    void Say() const;
    bool Reads(std::string_view words) const; // stands on the screen
    bool Drive();                             // answers whether there is still something to drive
    void Release();

    std::istream& lines;
    World& world;
    Actor actor;
    std::vector<std::function<void()>> ups; // of what is held down until the next line
    std::vector<std::string> taps;          // still to be pressed
    std::string awaited, picture, film;
    int wait = 0, drive = 0, missing = 0, filmed = 0; // frames; without a car to drive; since the film began
    double hurry = 0;
    bool over = false, answering = false;
    Drivers drivers;
};
