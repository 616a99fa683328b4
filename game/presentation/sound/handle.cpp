/*
 * Steers sounds through handles that borrow a source from Hullabaloo and may outlast the loan. A
 * handle has hold of its source only while both keys agree; otherwise most setters just store
 * their value, and Play asks for a source anew. NoiseHandles moves the handles of a world between
 * a used and a free list: Take hands one out, ShelveOrphans takes back those without an owner.
 * One-shots share a single handle, which Play clears at its end.
 */
#include "game/presentation/sound/handle.h"
#include "engine/base/log.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "game/presentation/sound/hullabaloo.h"
#include <algorithm>

namespace {
Ref<NoiseHandle> fireAndForget() {
    return Hullabaloo::inst ? &Hullabaloo::inst->Owner().InWorld().Use<NoiseHandles>().Shared() : nullptr;
}

// The first time has been played already.
Routine PlayAgain(NoiseSettings settings, int times, float interval) {
    NoiseHandle again;
    // A copy of the settings is needed, because Play resets the shared handle right after starting
    // this routine.
    static_cast<NoiseSettings&>(again) = settings;
    // With 3 repetitions and an interval of 0.5, Play itself sounds at 0 and this loop at about
    // 0.5 and 1 second; then times is 1 and it ends.
    for (; times > 1; --times) {
        co_await Seconds(interval);
        again.Play();
    }
}
} // namespace

void NoiseHandle::Reset() {
    static_cast<NoiseSettings&>(*this) = {};
    source = nullptr;
    owner = nullptr;
}

NoiseHandle& NoiseHandle::Obtain(Object& owner, bool persistent) {
    NoiseHandle& handle = owner.InWorld().Use<NoiseHandles>().Take(owner);
    handle.persistent = persistent;
    return handle;
}

NoiseHandle& NoiseHandle::Obtain(Object& owner, const std::string& id, bool persistent) {
    NoiseHandle& handle = Obtain(owner, persistent).Noise(id);
    if (!handle.Valid())
        Log(Level::Warning, "Unable to find noise: " + id);
    return handle;
}

NoiseHandle& NoiseHandle::OneShot(const std::string& id) {
    // Without a sound system requests go to one that never finds a source. It is never destroyed: others may
    // still hold it when the program ends.
    static NoiseHandle& nobody = *new NoiseHandle;
    const Ref<NoiseHandle> shared = fireAndForget();
    // Play resets the shared handle, so a chain has to end with it: a setter called afterwards
    // would leave its value for the next request.
    return (shared ? *shared : nobody).Noise(id);
}

void NoiseHandle::ReleaseNonPersistentSources() {
    if (Hullabaloo::inst)
        Hullabaloo::inst->Owner().InWorld().Use<NoiseHandles>().ReleaseNonPersistentSources();
}

NoiseHandle& NoiseHandle::Initialise(Object& newOwner) {
    Reset();
    owner = newOwner;
    return *this;
}

// ---- settings ----

NoiseHandle& NoiseHandle::Noise(const std::string& id) {
    if (Valid())
        source->Stop();
    source = Hullabaloo::Noise(id);
    // Kept even when no source was found, so that a later Play can try the same id again.
    cachedNoise = id;
    // Hullabaloo::Release raises the key of a source, so this copy goes stale once the source is
    // given back, and the handle cannot touch the sound of its next user.
    key = source ? source->key : -1;
    if (!source)
        return *this;
    // A pooled source may still carry the values of its last user, so all cached ones are handed
    // over. A tracked object wins over the fixed position; column 3 of its matrix is its place.
    source->Volume(cachedVolume)
        .Pitch(cachedPitch)
        .Place(cachedTrack ? Vec3(cachedTrack->Matrix()[3]) : cachedPosition);
    source->Track(cachedTrack.Get(), cachedOffset, cachedLocal);
    source->pan = cachedPan;
    return *this;
}

NoiseHandle& NoiseHandle::Volume(float value) {
    cachedVolume = std::clamp(value, 0.f, 1.f);
    if (Valid())
        source->Volume(cachedVolume);
    return *this;
}

NoiseHandle& NoiseHandle::Pitch(float value) {
    cachedPitch = value;
    if (Valid())
        source->Pitch(value);
    return *this;
}

NoiseHandle& NoiseHandle::Pan(float value) {
    cachedPan = value;
    if (Valid())
        source->pan = value;
    return *this;
}

NoiseHandle& NoiseHandle::Track(Object& object, Vec3 offset, bool local) {
    cachedTrack = object;
    cachedOffset = offset;
    cachedLocal = local;
    if (Valid())
        source->Track(&object, offset, local);
    return *this;
}

NoiseHandle& NoiseHandle::Place(Vec3 position) {
    cachedPosition = position;
    cachedTrack = nullptr;
    if (Valid())
        source->Place(position);
    return *this;
}

// Not cached, and neither are range, ducking, looping and ramp: without a valid source the value
// is dropped, and a source taken later does not get it.
NoiseHandle& NoiseHandle::SetParameter(float value) {
    if (Valid())
        source->parameter = value;
    return *this;
}

NoiseHandle& NoiseHandle::ModRange(float near, float far) {
    if (Valid())
        source->ModRange(near, far);
    return *this;
}

NoiseHandle& NoiseHandle::Duck(float amount, float duration) {
    if (Valid()) {
        source->duck = amount;
        source->duckDuration = duration;
    }
    return *this;
}

NoiseHandle& NoiseHandle::Loop(bool on) {
    if (on && !owner)
        Log(Level::Error, "Attempting to force loop an unattended Noise.");
    else if (Valid())
        source->looped = on;
    return *this;
}

NoiseHandle& NoiseHandle::Ramp(float duration) {
    if (Valid())
        source->Ramp(duration);
    return *this;
}

// Has to come after Play, which clears the flag.
NoiseHandle& NoiseHandle::Repeat() {
    autoRepeat = true;
    return *this;
}

// ---- playing ----

NoiseHandle& NoiseHandle::Play() {
    autoRepeat = false;
    if (!Valid())
        Noise(cachedNoise);
    if (Valid() && !owner && source->looped) {
        Log(Level::Error, "Attempting to play an unattended looping Noise.");
        Stop(); // nobody could ever end it, so its source goes back at once
    } else if (Valid())
        source->Play();
    if (this != fireAndForget().Get())
        return *this;
    if (Valid() && source->noises->repetitions > 1)
        Hullabaloo::inst->StartRoutine(
            PlayAgain(*this, source->noises->repetitions, source->noises->repetitionInterval));
    // Only forgets the source; the sound plays on without a handle.
    Reset();
    return *this;
}

NoiseHandle& NoiseHandle::Pause() {
    if (Valid())
        source->Pause();
    return *this;
}

NoiseHandle& NoiseHandle::Resume() {
    if (Valid())
        source->Resume();
    return *this;
}

void NoiseHandle::LetGo() {
    source = nullptr;
    key = -1;
}

void NoiseHandle::Stop() {
    autoRepeat = false;
    if (Valid())
        source->Stop();
    LetGo();
}

// What has not begun ends at once. What would end by itself does so when no time is given.
void NoiseHandle::Decay(float duration) {
    // Otherwise ShelveOrphans would find the handle silent and start the sound again.
    autoRepeat = false;
    if (Valid() && source->paused)
        source->Stop();
    else if (Valid() && (duration > 0 || source->looped))
        source->Decay(duration);
    // From here the fade belongs to the source: setters no longer reach it, and Play takes another
    // one.
    LetGo();
}

void NoiseHandle::DecayAfter(float delay, float duration) {
    if (Valid() && source->paused)
        source->Stop();
    else if (Valid() && (duration > 0 || source->looped))
        source->DecayAfter(delay, duration);
    LetGo();
}

// The next ShelveOrphans fades the sound over half a second and recycles the handle, so it must
// not be used after this.
void NoiseHandle::Release() {
    owner = nullptr;
}

// ---- all of them ----

NoiseHandle& NoiseHandles::Take(Object& owner) {
    if (free.empty())
        used.emplace_front();
    else
        used.splice(used.begin(), free, free.begin());
    return used.front().Initialise(owner);
}

void NoiseHandles::ShelveOrphans(int& active, int& allocated) {
    allocated = static_cast<int>(free.size() + used.size());
    active = static_cast<int>(used.size());
    for (auto next = used.begin(); next != used.end();) {
        // Stepping ahead first matters: once the node is spliced, its successor is one of the free
        // list.
        const auto node = next++;
        if (!node->owner) {
            node->Decay(0.5f);
            NoiseHandle* handle = &*node; // made anew: whoever still holds it finds it gone
            std::destroy_at(handle);
            std::construct_at(handle);
            free.splice(free.begin(), used, node);
        } else if (node->autoRepeat && !node->Playing())
            node->Play().Repeat();
    }
}

// The handles stay in use with owner and settings, so Play can start them again.
void NoiseHandles::ReleaseNonPersistentSources() {
    for (NoiseHandle& handle : used)
        if (!handle.persistent)
            handle.Stop();
}
