// Brings the voices of a world to the loudspeaker. Without one everything goes on in silence.
#pragma once
#include "engine/audio/speaker.h"
#include "engine/audio/voice.h"
#include "engine/scene/service.h"
#include <future>

class World;

class Mixer : public Service {
public:
    Sounds sounds; // the program gives it the book

    explicit Mixer(World& world) : world(world) {}

    // The device plays the loudest voices, this many at most.
    void OpenDevice(int most = 64); // begins to look for one; it is there some frames later, or never
    bool OpenMemory(int most = 64); // nothing sounds, Device().Render answers what would
    void Close();
    bool HasDevice() const { return static_cast<bool>(speaker); }
    Speaker& Device() { return *speaker; }
    Clip* Prepare(Sound sound); // so that it is there when it is wanted; null when nobody knows it
    int Heard() const;          // voices that the device plays now

    // Decibels of "MusicVolume", "InterfaceVolume" and "GameVolume"; 0 is full, -80 silence.
    void SetLevel(std::string_view parameter, float decibels);
    float Level(std::string_view parameter) const;

    void Present() override;

private:
    friend class Voice;
    friend class Ear;
    struct Seating {
        Voice* voice = nullptr;
        bool ending = false; // plays the last moment of what has ended
        bool cut = false;    // or falls silent
        double since = 0;    // the device's time at which that began
    };

    void Add(Voice& voice);
    void Remove(Voice& voice);
    void Leave(Voice& voice); // gives its seat back
    void Add(Ear& ear);
    void Remove(Ear& ear);

    void Advance(Voice& voice);
    void Follow(Voice& voice, double seconds);
    void Measure(Voice& voice, const glm::mat4& toEar);
    float Shift(Voice& voice, float distance);
    void Choose();
    void Tidy();
    void Seat(Voice& voice);
    void Tell(Voice& voice);
    void Adopt(std::unique_ptr<Speaker> device);
    void Look();
    void Lose();
    void Wait();

    World& world;
    std::unique_ptr<Speaker> speaker;
    std::vector<Voice*> voices; // all that run, the oldest first
    std::vector<Voice*> loud;   // what can be heard now
    std::vector<Ear*> ears;
    std::vector<Seating> seats;
    std::vector<int> free;
    float decibels[4] = {}, gains[4] = {1, 1, 1, 1}; // by Output
    double played = 0;                               // of the device, in the last frame
    double found = 0, retryAt = 0;                   // real times: the device was there, is looked for again
    int losses = 0;                                  // one soon after the other
    int most = 0;
    std::future<std::unique_ptr<Speaker>> looking; // takes too long for a frame
};
