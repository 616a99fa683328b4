// Sounds by name. They are made when first wanted, on a thread of their own, and kept.
#pragma once
#include "engine/base/name.h"
#include "engine/base/values.h"
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

constexpr int SoundRate = 48000; // samples a second

using Wave = std::vector<float>; // -1 to 1; stereo has left and right by turns

// Music without an end, in stereo.
class Piece {
public:
    virtual ~Piece() = default;
    virtual Wave Next() = 0; // a few seconds more
};

// How a sound comes to be. One of the two functions is there; neither says that there is no such sound.
struct Recipe {
    float seconds = 0; // at pitch 1: the game goes by it before the sound is made. 0 for a piece
    std::function<Wave()> make = {}; // mono
    std::function<std::unique_ptr<Piece>()> begin = {};
};

// What content calls a sound.
struct Sound {
    Name name;
    bool operator==(const Sound&) const = default;
};
bool Read(std::string_view text, Sound& value);
constexpr const char* WhatIs(const Sound*) {
    return "the name of a sound";
}

using Samples = std::vector<std::int16_t>;

struct Clip {
    std::string name;
    Recipe recipe;
    std::size_t number = 0; // counted from 0
    bool wanted = false;
    std::atomic<bool> ready = false; // from then on the samples stay as they are
    Samples samples = {};
    bool Endless() const { return static_cast<bool>(recipe.begin); }
};

// A piece that is being played: always a little ahead.
class Stream {
public:
    explicit Stream(const Clip& clip) : clip(clip) {}
    bool Take(Samples& next); // no when there is none yet

private:
    friend class Sounds;
    static constexpr std::size_t Ahead = 3;
    const Clip& clip;
    std::unique_ptr<Piece> piece; // the thread's own
    std::mutex lock;
    std::deque<Samples> waiting;
    bool failed = false;
};

class Sounds {
public:
    std::function<Recipe(std::string_view name)> book; // knows all there are

    Sounds() = default;
    ~Sounds();
    Sounds(const Sounds&) = delete;
    Sounds& operator=(const Sounds&) = delete;

    Clip* Find(Sound sound); // null when nobody knows it, which is said once
    void Want(Clip& clip);   // in the order of asking
    std::shared_ptr<Stream> Begin(const Clip& clip);
    void Report(); // logs what went wrong on the thread

private:
    void Hire();
    void Work();
    void Complain(const Clip& clip, const char* what);
    bool Refill(); // answers whether a piece wanted more
    void Make(Clip& clip);

    struct Shelf {
        bool asked = false;
        std::unique_ptr<Clip> clip;
    };
    std::vector<Shelf> shelves; // by the number of the name
    std::size_t count = 0;
    std::thread worker;
    std::mutex lock; // over all below
    std::condition_variable news;
    std::deque<Clip*> orders;
    std::vector<std::weak_ptr<Stream>> streams;
    std::vector<std::string> complaints;
    std::atomic<bool> complained = false;
    bool closing = false;
};
