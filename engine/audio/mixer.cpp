#include "engine/audio/mixer.h"
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace {
constexpr std::string_view Parameters[] = {"", "MusicVolume", "InterfaceVolume", "GameVolume"}; // by Output
constexpr float Silence = -80;                                                                  // decibels
constexpr float Quiet = 0.0005f;  // what nobody hears needs no seat
constexpr float SoundSpeed = 495; // units a second
constexpr float CloseBy = 4;      // units within which a sound begins to surround the ear

float Within(float value, float low, float high) { // also for what is not a number
    return value > low ? std::min(value, high) : low;
}

float Rate(float pitch) {
    return Within(pitch, 0.02f, 16);
}
} // namespace

// ---- who is there ----

void Mixer::Add(Voice& voice) {
    voices.push_back(&voice);
}

void Mixer::Remove(Voice& voice) {
    std::erase(voices, &voice);
}

void Mixer::Add(Ear& ear) {
    ears.push_back(&ear);
    for (Voice* voice : voices)
        voice->distance = -1; // a jump of the ear is no speed
}

void Mixer::Remove(Ear& ear) {
    std::erase(ears, &ear);
}

void Mixer::Leave(Voice& voice) {
    voice.stream.reset();
    if (voice.seat >= 0)
        seats[static_cast<std::size_t>(voice.seat)] = {nullptr, true, true, played};
    voice.seat = -1;
}

int Mixer::Heard() const {
    return static_cast<int>(std::ranges::count_if(seats, [](const Seating& seat) { return seat.voice; }));
}

// ---- levels ----

void Mixer::SetLevel(std::string_view parameter, float level) {
    for (std::size_t i = 1; i < std::size(Parameters); ++i)
        if (Parameters[i] == parameter) {
            decibels[i] = level;
            gains[i] = level > Silence ? std::pow(10.f, level / 20) : 0;
        }
}

float Mixer::Level(std::string_view parameter) const {
    const auto found = std::ranges::find(Parameters, parameter);
    return found == std::end(Parameters) ? Silence : decibels[found - Parameters];
}

// ---- the device ----

void Mixer::OpenDevice(int seatsWanted) {
    Close();
    most = seatsWanted;
    looking = std::async(std::launch::async, Speaker::Open, Speaker::Kind::Device, most);
}

bool Mixer::OpenMemory(int seatsWanted) {
    Close();
    Adopt(Speaker::Open(Speaker::Kind::Memory, seatsWanted));
    return HasDevice();
}

void Mixer::Adopt(std::unique_ptr<Speaker> device) {
    speaker = std::move(device);
    found = world.clock.RealTime();
    played = speaker->Time();
    seats.assign(static_cast<std::size_t>(speaker->Seats()), {});
    for (int i = speaker->Seats(); i > 0; --i)
        free.push_back(i - 1);
}

void Mixer::Close() {
    for (Voice* voice : voices) {
        voice->seat = -1;
        voice->stream.reset();
    }
    seats.clear();
    free.clear();
    speaker.reset();
}

Clip* Mixer::Prepare(Sound sound) {
    Clip* clip = sounds.Find(sound);
    if (clip && (speaker || looking.valid()))
        sounds.Want(*clip);
    return clip;
}

// It may come back. What dies again at once is looked for less and less, and then no more.
void Mixer::Lose() {
    constexpr double Steady = 30; // seconds after which a device was no failure
    Close();
    if (losses == 0 || world.clock.RealTime() > found + Steady) {
        Log(Level::Warning, "The sound device is gone; the game plays on in silence.");
        losses = 0;
    }
    Wait();
}

void Mixer::Wait() {
    retryAt = world.clock.RealTime() + (1 << std::min(losses++, 20));
}

void Mixer::Look() {
    constexpr int Tries = 7;
    if (looking.valid()) {
        if (looking.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
            return;
        if (std::unique_ptr<Speaker> device = looking.get())
            Adopt(std::move(device));
        else if (losses > 0)
            Wait();
        else
            Log(Level::Warning, "There is no sound device; the game plays on in silence.");
    } else if (losses > 0 && losses <= Tries && world.clock.RealTime() >= retryAt)
        OpenDevice(most);
}

// ---- a frame ----

void Mixer::Present() {
    sounds.Report();
    for (Voice* voice : voices)
        Advance(*voice);
    if (speaker && !speaker->Alive())
        Lose();
    if (!speaker)
        return Look();

    speaker->Begin();
    const double now = speaker->Time(), passed = std::exchange(played, now);
    const glm::mat4 toEar = ears.empty() ? glm::mat4(1) : glm::inverse(ears.back()->Matrix());
    loud.clear();
    for (Voice* voice : voices)
        if (voice->state != Voice::State::Silent) {
            Follow(*voice, now - passed);
            Measure(*voice, toEar);
            if (voice->gain > Quiet)
                loud.push_back(voice);
        }
    Choose();
    Tidy();
    for (Voice* voice : loud)
        voice->seat >= 0 ? Tell(*voice) : Seat(*voice);
    speaker->End();
}

// By the game's clock alone: what ends, ends in the same frame on every machine.
void Mixer::Advance(Voice& voice) {
    if (voice.state != Voice::State::Playing || std::exchange(voice.fresh, false))
        return;
    voice.position += world.clock.RealDelta() * Rate(voice.pitch);
    if (voice.loop || voice.playing->Endless() || voice.position < voice.playing->recipe.seconds)
        return;
    voice.state = Voice::State::Silent;
    if (voice.seat >= 0)
        seats[static_cast<std::size_t>(voice.seat)] = {nullptr, true, false,
                                                       played}; // its last moment sounds
    voice.seat = -1;
}

// Loops of one engine only swing together when all of them are where they should be, also those that nobody
// hears just now. So their place is counted in the device's own time.
void Mixer::Follow(Voice& voice, double seconds) {
    if (voice.state != Voice::State::Playing || !(voice.loop || voice.playing->ready))
        return;
    voice.wish += seconds * voice.rate;
    voice.heard += seconds * voice.told;
}

void Mixer::Measure(Voice& voice, const glm::mat4& toEar) {
    const float turn = glm::radians(90 * Within(voice.pan, -1, 1)), placed = Within(voice.placed, 0, 1);
    voice.from = Vec3(std::sin(turn), 0, std::cos(turn));
    voice.gain = voice.mute || voice.state != Voice::State::Playing
                     ? 0
                     : Within(voice.volume, 0, 1) * gains[static_cast<std::size_t>(voice.output)];
    voice.rate = Rate(voice.pitch);
    voice.width = 0;
    if (placed == 0)
        return;
    const Vec3 way = Vec3(toEar * voice.Owner().Matrix()[3]);
    const float distance = glm::length(way);
    voice.gain *= Mix(1, voice.LevelAt(distance), placed);
    voice.from = Mix(voice.from, way / std::max(distance, 0.01f), placed);
    voice.width = std::max(voice.spread, 180 * (1 - distance / CloseBy));
    voice.rate = Rate(voice.pitch * Mix(1, Shift(voice, distance), placed * Within(voice.doppler, 0, 1)));
}

// Cars move in steps and the picture in frames, so the speed comes in jerks; smoothed twice, it stays below
// what one hears as trembling.
float Mixer::Shift(Voice& voice, float distance) {
    constexpr float Smooth = 0.1f; // seconds
    const float seconds = static_cast<float>(world.clock.Delta()),
                before = std::exchange(voice.distance, distance);
    if (before < 0)
        voice.leaving[0] = voice.leaving[1] = 0;
    else if (const float speed = (distance - before) / seconds; std::abs(speed) < SoundSpeed / 2) {
        const float share = 1 - std::exp(-seconds / Smooth);
        voice.leaving[0] += (speed - voice.leaving[0]) * share;
        voice.leaving[1] += (voice.leaving[0] - voice.leaving[1]) * share;
    }
    return SoundSpeed / (SoundSpeed + voice.leaving[1]);
}

// Leaves the loudest in `loud`. Who has a seat keeps it until another is clearly louder.
void Mixer::Choose() {
    if (loud.size() > seats.size()) {
        const auto weight = [](const Voice* voice) { return voice->gain * (voice->seat >= 0 ? 1.2f : 1); };
        std::ranges::nth_element(loud, loud.begin() + static_cast<std::ptrdiff_t>(seats.size()),
                                 std::greater(), weight);
        loud.resize(seats.size());
    }
    for (Voice* voice : loud)
        voice->chosen = true;
    for (Voice* voice : voices)
        if (!std::exchange(voice->chosen, false) && voice->seat >= 0) {
            if (voice->stream)
                speaker->Pause(voice->seat, true);
            else
                Leave(*voice);
        }
}

// What is cut off in full swing clicks. So it is silent for a moment first.
void Mixer::Tidy() {
    for (std::size_t i = 0; i < seats.size(); ++i) {
        Seating& seat = seats[i];
        const int number = static_cast<int>(i);
        if (!seat.ending)
            continue;
        if (seat.cut ? seat.since < played : !speaker->Busy(number)) {
            speaker->Stop(number);
            seat = {};
            free.push_back(number);
        } else if (seat.cut)
            speaker->Hush(number);
    }
}

// Unless all are taken, or there is nothing to play yet.
void Mixer::Seat(Voice& voice) {
    Clip& clip = *voice.playing;
    sounds.Want(clip);
    if (free.empty() || !(clip.Endless() || clip.ready.load(std::memory_order_acquire)))
        return;
    voice.seat = free.back();
    free.pop_back();
    seats[static_cast<std::size_t>(voice.seat)] = {&voice, false, false, 0};
    voice.heard = voice.wish;
    if (clip.Endless()) {
        voice.stream = sounds.Begin(clip);
        speaker->Start(voice.seat);
    } else if (voice.loop)
        voice.gain = 0; // what begins in full swing clicks; it comes in with the next frame
    Tell(voice);
    if (!clip.Endless())
        speaker->Start(voice.seat, clip, voice.heard, voice.loop);
}

void Mixer::Tell(Voice& voice) {
    // Rounded here, where what is lost can be made up for, instead of in the device.
    const float grid = speaker->PitchStep(), late = static_cast<float>(voice.wish - voice.heard);
    const float pitch = voice.rate + (voice.loop ? Within(late * 20, -0.002f, 0.002f) : 0);
    voice.told = std::round(pitch / grid) * grid;
    speaker->Set(voice.seat, {voice.gain, voice.told + grid / 4, voice.width, voice.from});
    if (voice.stream) {
        speaker->Pause(voice.seat, false);
        speaker->Feed(voice.seat, *voice.stream);
    }
}
