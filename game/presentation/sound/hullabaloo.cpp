/*
 * Keeps a fixed stock of voices and noise sources and lends them out by sound id. OnCreated fills
 * the stock and the library; Noise takes a source from the pool and gives it a group, and Release
 * brings the source and its voices back. Each frame sets the levels and tidies the handles. The
 * late call then picks the listeners, limits how many sources of a group are heard, updates those
 * that have voices and releases the ones that fail.
 */
#include "game/presentation/sound/hullabaloo.h"
#include "engine/audio/mixer.h"
#include "engine/base/log.h"
#include "engine/scene/audience.h"
#include "game/presentation/sound/handle.h"

void Hullabaloo::Describe(Type<Hullabaloo>& type) {
    type.field("audioSourceCount", &Hullabaloo::audioSourceCount);
    type.field("noiseSourceCount", &Hullabaloo::noiseSourceCount);
    type.field("liveListener", &Hullabaloo::liveListener).field("altListener", &Hullabaloo::altListener);
    type.field("overrideDamping", &Hullabaloo::overrideDamping);
    type.order(1000); // its frame and its late call come after everybody's
}

void Hullabaloo::OnCreated() {
    inst = this;
    device = &Owner().InWorld().Use<Mixer>();
    Register();
    const auto add = [&](const char* name, int number) -> Object& {
        return Owner().AddChild(Name(name + std::to_string(number)));
    };
    for (int i = 0; i < audioSourceCount; ++i)
        sources.push_back(add("Source ", i).Add<Voice>());
    for (int i = 0; i < noiseSourceCount; ++i) {
        NoiseSource& source = add("NoiseSource ", i).Add<NoiseSource>();
        source.home = this;
        noiseSourcePool.push_back(source);
        allNoiseSources.push_back(source);
    }
}

void Hullabaloo::Register() {
    for (const Ref<NoiseGroup>& group : Owner().GetAll<NoiseGroup>(Among::All)) {
        if (group->noises.empty())
            group->noises = group->Owner().GetAll<::Noise>(Among::All);
        group->repetitions = std::max(group->repetitions, 1);
        // Groups and clips share one map, and the name of a clip leads to its whole group. A name
        // met twice belongs to the group registered last.
        library[group->Owner().GetName().Text()] = group;
        for (const Ref<::Noise>& noise : group->noises)
            if (noise->clip.name)
                library[noise->clip.name.Text()] = group;
            else
                Log(Level::Warning,
                    "Noise " + noise->Owner().GetName().Text() + " has not been assigned a clip!");
    }
}

float Hullabaloo::LengthOf(Sound clip) const {
    const Clip* known = device->Prepare(clip);
    return known ? known->recipe.seconds : 0;
}

// ---- sources ----

Ref<NoiseSource> Hullabaloo::Noise(std::string_view id) {
    if (!inst || !inst->device) {
        Log(Level::Information, "Hullabaloo not ready to make noise.");
        return {};
    }
    const auto found = inst->library.find(id);
    if (found == inst->library.end() || !found->second)
        return {};
    if (inst->noiseSourcePool.empty()) {
        if (!std::exchange(inst->shortage, true)) // once, not for all who wait
            Log(Level::Error, "Sound pool has run out of noise sources.");
        return {};
    }
    const Ref<NoiseSource> source = inst->noiseSourcePool.back();
    inst->noiseSourcePool.pop_back();
    // Its last user may have been muted by Limit.
    source->instanceLimitedVolume = 1;
    source->Noise(*found->second);
    if (source->noises)
        return source;
    inst->Release(*source); // no voice was left: somebody else may want it
    return {};
}

// All or nothing: with 2 free voices a request for 3 takes none. The source must have given back
// its earlier voices first.
bool Hullabaloo::AllocateSources(NoiseSource& source, std::size_t count) {
    if (sources.size() < count)
        return false;
    if (!source.sources.empty()) {
        Log(Level::Error,
            source.Owner().Path() + ": Noise source requesting audiosources when it already has some.");
        return false;
    }
    const auto end = sources.begin() + static_cast<std::ptrdiff_t>(count);
    source.sources.assign(sources.begin(), end);
    sources.erase(sources.begin(), end);
    return true;
}

// To be called once for each time a source is taken: nothing checks whether it is in the pool
// already, and one listed twice would be lent to two handles.
void Hullabaloo::Release(NoiseSource& source) {
    for (const Ref<Voice>& voice : source.sources)
        if (voice) {
            voice->Stop();
            sources.push_back(voice);
        }
    source.sources.clear();
    noiseSourcePool.push_back(source);
    shortage = false;
    // Handles with the old key lose their hold: one that remembers 7 is no longer Valid when the
    // source says 8.
    ++source.key;
    source.noises = nullptr;
    source.StopRoutines();
}

void Hullabaloo::AutoPlay(const std::string& id) {
    NoiseHandle::OneShot(id).Play();
}

void Hullabaloo::AutoPlay(const std::string& id, Vec3 position) {
    NoiseHandle::OneShot(id).Place(position).Play();
}

void Hullabaloo::AutoPlay(const std::string& id, Object& track) {
    NoiseHandle::OneShot(id).Track(track).Play();
}

// ---- a frame ----

void Hullabaloo::OnStarted() {
    // Silent until the first SetLevels, whose caches start at -1 and so send each level once.
    for (const char* parameter : {"MusicVolume", "GameVolume", "InterfaceVolume"})
        device->SetLevel(parameter, -80);
    for (const Ref<NoiseGroup>& group : Owner().GetAll<NoiseGroup>(Among::All))
        for (const Ref<::Noise>& noise : group->noises)
            device->Prepare(noise->clip);
}

void Hullabaloo::OnFrame() {
    SetLevels();
    Owner().InWorld().Use<NoiseHandles>().ShelveOrphans(handlesActive, handlesAllocated);
}

void Hullabaloo::OnLate() {
    World& world = Owner().InWorld();
    // Falls by 5 percent per sixtieth of a second at any frame rate: a frame of 1/30 second
    // multiplies by 0.95 twice, which is 0.9025. Duck can only raise it again.
    duckMusic *= std::pow(0.95f, static_cast<float>(60 * world.clock.RealDelta()));
    // Comes before the limits, which weigh sources by their distance to the listeners.
    ChooseListeners();
    if (world.Use<Audience>().there) {
        fromWorld = glm::inverse(Owner().Matrix());
        LimitInstances();
    }
    for (const Ref<NoiseSource>& source : allNoiseSources) {
        if (source->sources.empty())
            continue;
        // Stays false unless FrameUpdate runs to its end.
        bool well = false;
        world.Guard(*source, "sound", [&] {
            source->FrameUpdate();
            well = true;
        });
        if (!well || (!source->noises && !source->sources.empty())) // its group is broken, or gone
            Release(*source);
    }
}

// Looks only at what plays: the library holds hundreds of names.
void Hullabaloo::LimitInstances() {
    const auto each = [this](auto&& call) { // with the group whose limit counts
        for (const Ref<NoiseSource>& source : allNoiseSources)
            if (source->noises && !source->sources.empty()) {
                const Ref<NoiseGroup> master = source->noises->masterInstanceGroup;
                call(master ? *master : *source->noises, source);
            }
    };
    // All clients have to be gathered before a group is limited, hence two passes. Groups with the
    // same master are counted together.
    each([](NoiseGroup& group, const Ref<NoiseSource>& source) {
        group.clients.push_back(source);
        source->instanceLimitedVolume = 1;
    });
    each([this](NoiseGroup& group, const Ref<NoiseSource>&) {
        if (group.instanceLimit > 0 && group.clients.size() > static_cast<std::size_t>(group.instanceLimit))
            Limit(group);
        group.clients.clear(); // once is enough
    });
}

// The most telling ones are heard. The last of them fades against the first that is not.
void Hullabaloo::Limit(NoiseGroup& group) {
    auto& clients = group.clients;
    for (const Ref<NoiseSource>& client : clients) {
        client->distance = ApparentDistance(client->position);
        client->significance = client->volume * client->volumeModifier *
                               client->noises->SignificanceAt(client->distance, client->rangeModifier);
    }
    std::ranges::sort(clients, std::greater(), [](const auto& client) { return client->significance; });
    const auto limit = static_cast<std::size_t>(group.instanceLimit);
    const auto at = [&](std::size_t i) { return clients[i]->significance; };
    // With limit 3 and significances 0.9, 0.6, 0.5 and 0.3 the third gets (0.5 - 0.3) / (0.6 -
    // 0.3) = 0.67. This nears 0 as the fourth catches up, so the two can change places without a
    // jump. If the values around the limit are all equal, the division would be by zero, so 0 is
    // taken. With limit 1 there is no index limit - 2, and the one client keeps its full volume.
    if (limit >= 2 && at(limit - 1) > 0)
        clients[limit - 1]->instanceLimitedVolume =
            at(limit) == at(limit - 2)
                ? 0
                : std::clamp((at(limit - 1) - at(limit)) / (at(limit - 2) - at(limit)), 0.f, 1.f);
    // Muted, not released: the next frame weighs them afresh.
    for (std::size_t i = limit; i < clients.size(); ++i)
        clients[i]->instanceLimitedVolume = 0;
}
