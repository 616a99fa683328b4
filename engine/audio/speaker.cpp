/*
 * Plays clips and streams through OpenAL, one source for each seat. Open makes the device and
 * context, and the constructor takes as many sources as it can get. In a frame, Begin makes the
 * context current and holds changes back, Set, Start, Feed and the like make them, and End lets
 * them through together. Each seat remembers the manner last told, so Set passes on just the
 * differences. Clip buffers are kept by clip number until the end, while those of streams go round
 * through a common store of spare ones.
 */
#include "engine/audio/speaker.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <dlfcn.h>
#include <utility>

namespace {
// One plays while the other lies ready, so the change between them leaves no gap until the next
// Feed.
constexpr int Queued = 2; // stretches of a stream that the device holds

struct Extensions {
    LPALCLOOPBACKOPENDEVICESOFT openLoopback;
    LPALCRENDERSAMPLESSOFT render;
    LPALCGETINTEGER64VSOFT getLong;
    LPALDEFERUPDATESSOFT defer;
    LPALPROCESSUPDATESSOFT process;
};

const Extensions& More() {
    const auto device = [](const char* name) { return alcGetProcAddress(nullptr, name); };
    static const Extensions all = {
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(device("alcLoopbackOpenDeviceSOFT")),
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(device("alcRenderSamplesSOFT")),
        reinterpret_cast<LPALCGETINTEGER64VSOFT>(device("alcGetInteger64vSOFT")),
        reinterpret_cast<LPALDEFERUPDATESSOFT>(alGetProcAddress("alDeferUpdatesSOFT")),
        reinterpret_cast<LPALPROCESSUPDATESSOFT>(alGetProcAddress("alProcessUpdatesSOFT")),
    };
    return all;
}

// On a machine without a sound card the libraries below print a dozen lines; the game tells it in one.
void Swallow(const char*, int, const char*, int, const char*, ...) {}

void Hush() {
    // The last 0 leaves a value alone that is already set in the environment. This must come
    // before the device is opened, since the library reads it when it starts.
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    void* library = dlopen("libasound.so.2", RTLD_LAZY);
    // Looked up at run time, so the program also starts where this library is not installed.
    if (void* set = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr)
        reinterpret_cast<int (*)(decltype(&Swallow))>(set)(Swallow);
}

ALCdevice* OpenDevice() {
    // A static local, so the hushing is done once, before the first device is opened, however
    // often one is looked for.
    static const bool hushed = (Hush(), true);
    return hushed ? alcOpenDevice(nullptr) : nullptr;
}
} // namespace

std::unique_ptr<Speaker> Speaker::Open(Kind kind, int seats) {
    const bool memory = kind == Kind::Memory;
    ALCdevice* device = memory ? More().openLoopback(nullptr) : OpenDevice();
    if (!device)
        return nullptr;
    // Pairs of name and value, ended by a 0. For a real device the 0 in place of the channel
    // format ends the list there, so the format and HRTF entries count for memory alone.
    const ALCint wishes[] = {ALC_FREQUENCY,
                             SoundRate,
                             ALC_MONO_SOURCES,
                             seats,
                             ALC_OUTPUT_LIMITER_SOFT, // many loud sounds at once are no reason to crackle
                             ALC_TRUE,
                             memory ? ALC_FORMAT_CHANNELS_SOFT : 0,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             0};
    ALCcontext* context = alcCreateContext(device, wishes);
    if (!context) {
        alcCloseDevice(device);
        return nullptr;
    }
    return std::unique_ptr<Speaker>(new Speaker(device, context, seats));
}

Speaker::Speaker(ALCdevice* device, ALCcontext* context, int wanted) : device(device), context(context) {
    alcMakeContextCurrent(context);
    // Clears an older error, which the loop would otherwise take for a lack of sources.
    alGetError();
    // There may be fewer seats than wanted, so callers go by Seats().
    while (Seats() < wanted) {
        Seat seat;
        alGenSources(1, &seat.source);
        if (alGetError() != AL_NO_ERROR)
            break; // it has no more
        alSourcei(seat.source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(seat.source, AL_ROLLOFF_FACTOR, 0); // distance and speed are in the manner already
        // Agrees with the gain of a fresh Manner. Set skips what has not changed, so a first gain
        // of 0 would otherwise leave the source at the library's full 1.
        alSourcef(seat.source, AL_GAIN, 0);
        seats.push_back(seat);
    }
    ALCint rate = SoundRate;
    alcGetIntegerv(device, ALC_FREQUENCY, 1, &rate);
    // At 48000 samples a second this is 1/4096, about 0.000244; at 44100 it is about 0.000224.
    pitchStep = static_cast<float>(rate) / SoundRate / 4096;
}

Speaker::~Speaker() {
    alcMakeContextCurrent(context);
    // Sources go first, because a buffer that is still attached to one cannot be deleted.
    for (const Seat& seat : seats)
        alDeleteSources(1, &seat.source);
    for (const std::vector<unsigned>* list : {&buffers, &spare})
        for (const unsigned buffer : *list)
            if (buffer)
                alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
}

void Speaker::Mute(bool muted) {
    alcMakeContextCurrent(context);
    alListenerf(AL_GAIN, muted ? 0 : 1);
}

bool Speaker::Alive() const {
    // Stays true when the query writes nothing, so a device that cannot tell counts as there.
    ALCint connected = ALC_TRUE;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
    return connected;
}

Wave Speaker::Render(float seconds) {
    const int frames = static_cast<int>(std::lround(seconds * SoundRate));
    // Two values a frame, left and right: half a second is 24000 frames and 48000 values.
    Wave wave(static_cast<std::size_t>(frames) * 2);
    More().render(device, wave.data(), frames);
    return wave;
}

void Speaker::Begin() {
    alcMakeContextCurrent(context);
    More().defer();
}

void Speaker::End() {
    More().process();
}

double Speaker::Time() const {
    ALCint64SOFT nanoseconds = 0;
    More().getLong(device, ALC_DEVICE_CLOCK_SOFT, 1, &nanoseconds);
    return static_cast<double>(nanoseconds) * 1e-9;
}

// The samples are handed over once, at the first call, so the clip must be ready by then; what
// came later would not be heard.
unsigned Speaker::Buffer(const Clip& clip) {
    if (clip.number >= buffers.size())
        buffers.resize(clip.number + 1);
    unsigned& buffer = buffers[clip.number];
    if (!buffer) {
        alGenBuffers(1, &buffer);
        alBufferData(buffer, AL_FORMAT_MONO16, clip.samples.data(),
                     static_cast<ALsizei>(clip.samples.size() * sizeof(std::int16_t)), SoundRate);
    }
    return buffer;
}

void Speaker::Start(int number, const Clip& clip, double from, bool loop) {
    Seat& seat = seats[static_cast<std::size_t>(number)];
    const double length = static_cast<double>(clip.samples.size()) / SoundRate;
    // A loop's place keeps growing, so it is brought back into the clip: 7.5 seconds into a clip
    // of 2 is 1.5, or sample 72000. An empty clip is left out, as the remainder by 0 is no number.
    if (loop && length > 0)
        from = std::fmod(from, length);
    alSourcei(seat.source, AL_BUFFER, static_cast<ALint>(Buffer(clip)));
    alSourcei(seat.source, AL_LOOPING, loop);
    // The offset refers to the attached buffer, so it comes after it, and before the play that
    // begins there.
    alSourcei(seat.source, AL_SAMPLE_OFFSET, static_cast<ALint>(from * SoundRate));
    alSourcePlay(seat.source);
}

// Nothing plays yet; Feed starts the source once a stretch is queued. Looping is switched off
// because the buffers of a looping source do not count as played, and Feed would get none back.
void Speaker::Start(int number) {
    Seat& seat = seats[static_cast<std::size_t>(number)];
    seat.streams = true;
    alSourcei(seat.source, AL_LOOPING, AL_FALSE);
    alSourcei(seat.source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE); // left is left, without a room around it
}

void Speaker::Feed(int number, Stream& stream) {
    const Seat& seat = seats[static_cast<std::size_t>(number)];
    ALint played = 0, queued = 0, state = 0;
    alGetSourcei(seat.source, AL_BUFFERS_PROCESSED, &played);
    // Each played buffer is written into a new place at the end of spare, for this or another
    // stream to fill again.
    for (; played > 0; --played)
        alSourceUnqueueBuffers(seat.source, 1, &spare.emplace_back());
    alGetSourcei(seat.source, AL_BUFFERS_QUEUED, &queued);
    Samples next;
    // Take comes second, so a stretch is not taken from the stream when there is no room for it.
    for (; queued < Queued && stream.Take(next); ++queued) {
        if (spare.empty())
            alGenBuffers(1, &spare.emplace_back());
        alBufferData(spare.back(), AL_FORMAT_STEREO16, next.data(),
                     static_cast<ALsizei>(next.size() * sizeof(std::int16_t)), SoundRate);
        alSourceQueueBuffers(seat.source, 1, &spare.back());
        spare.pop_back();
    }
    alGetSourcei(seat.source, AL_SOURCE_STATE, &state);
    // A source that ran out of buffers has stopped by itself and must be started again. A paused
    // one is left for Pause.
    if (queued > 0 && state != AL_PLAYING && !seat.paused)
        alSourcePlay(seat.source);
}

void Speaker::Set(int number, const Manner& manner) {
    Seat& seat = seats[static_cast<std::size_t>(number)];
    const Manner before = std::exchange(seat.manner, manner);
    if (manner.gain != before.gain)
        alSourcef(seat.source, AL_GAIN, manner.gain);
    if (manner.pitch != before.pitch)
        alSourcef(seat.source, AL_PITCH, manner.pitch);
    // Hence z changes its sign: ahead is +z here.
    if (manner.from != before.from) // the library looks along -z
        alSource3f(seat.source, AL_POSITION, manner.from.x, manner.from.y, -manner.from.z);
    if (manner.spread != before.spread)
        alSourcef(seat.source, AL_SOURCE_RADIUS, std::sin(glm::radians(std::min(manner.spread, 180.f) / 2)));
}

void Speaker::Hush(int number) {
    // A copy of the last manner, so that Set finds the gain alone changed.
    Manner silent = seats[static_cast<std::size_t>(number)].manner;
    silent.gain = 0;
    Set(number, silent);
}

void Speaker::Pause(int number, bool paused) {
    Seat& seat = seats[static_cast<std::size_t>(number)];
    // Told in each frame, but passed on at a change alone: play on a source that already plays
    // would begin it anew.
    if (std::exchange(seat.paused, paused) != paused)
        paused ? alSourcePause(seat.source) : alSourcePlay(seat.source);
}

void Speaker::Stop(int number) {
    Seat& seat = seats[static_cast<std::size_t>(number)];
    // Stopping marks all queued buffers as played; before that, those still to come could not be
    // taken back.
    alSourceStop(seat.source);
    if (seat.streams) {
        ALint queued = 0;
        alGetSourcei(seat.source, AL_BUFFERS_QUEUED, &queued);
        for (; queued > 0; --queued)
            alSourceUnqueueBuffers(seat.source, 1, &spare.emplace_back());
        // The next sound in this seat may be a clip that has a direction, which direct channels
        // would ignore.
        alSourcei(seat.source, AL_DIRECT_CHANNELS_SOFT, AL_FALSE);
    }
    // Lets go of the clip's buffer. A source that still has one attached this way refuses a queue,
    // so the seat could not take a stream next. The manner stays, since the source keeps those
    // values too.
    alSourcei(seat.source, AL_BUFFER, 0);
    seat.streams = seat.paused = false;
}

bool Speaker::Busy(int number) const {
    ALint state = 0;
    alGetSourcei(seats[static_cast<std::size_t>(number)].source, AL_SOURCE_STATE, &state);
    // A paused seat counts as not busy, like a stopped one.
    return state == AL_PLAYING;
}
