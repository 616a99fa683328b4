// The device that plays, and the only place that knows the library behind it. It has a number of seats; each
// plays one sound.
#pragma once
#include "engine/audio/sounds.h"

struct ALCdevice_struct;
struct ALCcontext_struct;

class Speaker {
public:
    enum class Kind { Device, Memory }; // Memory: nothing sounds, Render answers what would

    // How a seat sounds now.
    struct Manner {
        float gain = 0, pitch = 1;
        float spread = 0;   // degrees
        Vec3 from{0, 0, 1}; // direction as the ear sees it
        bool operator==(const Manner&) const = default;
    };

    static std::unique_ptr<Speaker> Open(Kind kind, int seats); // null when there is no device
    ~Speaker();
    Speaker(const Speaker&) = delete;
    Speaker& operator=(const Speaker&) = delete;

    void Mute(bool muted);      // everything, until it is told otherwise
    bool Alive() const;         // no: somebody has pulled it out
    Wave Render(float seconds); // stereo; for Kind::Memory
    int Seats() const { return static_cast<int>(seats.size()); }
    float PitchStep() const { return pitchStep; } // pitches are rounded to a multiple of this

    // What is told between the two happens at the same moment.
    void Begin();
    void End();
    double Time() const; // seconds that have been played
    void Start(int seat, const Clip& clip, double from, bool loop);
    void Start(int seat); // a stream, that is then fed
    void Feed(int seat, Stream& stream);
    void Set(int seat, const Manner& manner);
    void Hush(int seat); // at once, without a change of place or pitch
    void Pause(int seat, bool paused);
    void Stop(int seat);
    bool Busy(int seat) const;

private:
    Speaker(ALCdevice_struct* device, ALCcontext_struct* context, int seats);
    unsigned Buffer(const Clip& clip);

    struct Seat {
        unsigned source = 0;
        Manner manner;
        bool streams = false, paused = false;
    };
    ALCdevice_struct* device;
    ALCcontext_struct* context;
    std::vector<Seat> seats;
    std::vector<unsigned> buffers; // by the number of the clip
    std::vector<unsigned> spare;   // of streams
    float pitchStep = 0;
};
