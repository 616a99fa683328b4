/*
 * Turns recipes into 16-bit samples on one worker thread, so that a frame does not wait for them.
 * Find looks a clip up, Want puts it in the orders, and the worker fills its samples before it
 * sets ready. Begin registers a stream that the worker keeps filled while Take empties it from the
 * other side. What fails on the worker is kept as text until Report logs it. Where both locks are
 * held, that of Sounds is taken before that of the stream.
 */
#include "engine/audio/sounds.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include <algorithm>
#include <chrono>
#include <cmath>

namespace {
Samples Rounded(const Wave& wave) {
    Samples samples(wave.size());
    std::ranges::transform(wave, samples.begin(), [](float x) {
        // What is not a number fails both comparisons and becomes 0. The rest is cut to -1 to 1
        // first, as 1.2 * 32767 would not fit into 16 bits; 0.5 becomes 16384.
        return static_cast<std::int16_t>(std::lround((x >= -1 ? std::min(x, 1.f) : x < -1 ? -1 : 0) * 32767));
    });
    return samples;
}
} // namespace

bool Read(std::string_view text, Sound& value) {
    value.name = Name(text);
    return true;
}

bool Stream::Take(Samples& next) {
    const std::lock_guard guard(lock);
    if (waiting.empty())
        return false;
    next = std::move(waiting.front());
    waiting.pop_front();
    return true;
}

Sounds::~Sounds() {
    {
        const std::lock_guard guard(lock);
        closing = true;
    }
    // The flag was set under the lock, so the worker cannot miss it between its check and its
    // wait. A clip or piece in the making is finished before the join returns.
    news.notify_one();
    if (worker.joinable())
        worker.join();
}

Clip* Sounds::Find(Sound sound) {
    const std::size_t number = sound.name.Number();
    if (number >= shelves.size())
        shelves.resize(number + 1);
    Shelf& shelf = shelves[number];
    // Without a book the question does not count as asked, so a later call can still find the
    // sound.
    if (!shelf.asked && book) {
        shelf.asked = true;
        Recipe recipe = book(sound.name.Text());
        if (recipe.make || recipe.begin)
            shelf.clip.reset(new Clip{sound.name.Text(), std::move(recipe), count++});
        else if (!sound.name.Text().empty())
            Log(Level::Warning, "there is no sound " + Quoted(sound.name.Text()));
    }
    return shelf.clip.get();
}

void Sounds::Want(Clip& clip) {
    if (clip.wanted || clip.Endless())
        return;
    // Set here rather than on the worker, so a clip that is wanted in every frame is ordered once.
    clip.wanted = true;
    {
        const std::lock_guard guard(lock);
        orders.push_back(&clip);
    }
    Hire();
}

std::shared_ptr<Stream> Sounds::Begin(const Clip& clip) {
    auto stream = std::make_shared<Stream>(clip);
    {
        const std::lock_guard guard(lock);
        // The list holds it weakly: when the caller drops the stream, Refill forgets it.
        streams.push_back(stream);
    }
    Hire();
    return stream;
}

void Sounds::Hire() {
    if (!worker.joinable())
        worker = std::thread([this] { Work(); });
    news.notify_one();
}

void Sounds::Complain(const Clip& clip, const char* what) {
    const std::lock_guard guard(lock);
    complaints.push_back("sound " + Quoted(clip.name) + ": " + what);
    complained = true;
}

void Sounds::Report() {
    if (!complained)
        return;
    const std::lock_guard guard(lock);
    for (const std::string& line : complaints)
        Log(Level::Error, line);
    complaints.clear();
    complained = false;
}

// Music that plays comes before sounds that somebody may want.
void Sounds::Work() {
    while (true) {
        if (Refill())
            continue;
        Clip* clip = nullptr;
        {
            std::unique_lock guard(lock);
            // Take does not wake the worker, so with streams about it looks again every 100 ms by
            // itself.
            if (!closing && orders.empty())
                news.wait_for(guard, std::chrono::milliseconds(streams.empty() ? 60'000 : 100));
            if (closing)
                return;
            if (orders.empty())
                continue;
            clip = orders.front();
            orders.pop_front();
        }
        Make(*clip);
    }
}

void Sounds::Make(Clip& clip) {
    try {
        clip.samples = Rounded(clip.recipe.make());
    } catch (const std::exception& fault) {
        clip.samples.clear();
        Complain(clip, fault.what());
    }
    // Also after a failure, with no samples, so that nobody waits for it forever. The release
    // makes the samples visible to whoever reads ready with acquire.
    clip.ready.store(true, std::memory_order_release);
}

bool Sounds::Refill() {
    std::shared_ptr<Stream> hungry;
    {
        const std::lock_guard guard(lock);
        if (closing)
            return false;
        std::erase_if(streams, [](const auto& stream) { return stream.expired(); });
        for (const auto& each : streams)
            if (const auto stream = each.lock(); stream && !stream->failed) {
                const std::lock_guard inner(stream->lock);
                // There is no break, so among several hungry streams the one begun last is served
                // first.
                if (stream->waiting.size() < Stream::Ahead)
                    hungry = stream;
            }
    }
    if (!hungry)
        return false;
    // The piece is made without a lock held, so Take and Want need not wait for it. The shared
    // pointer keeps the stream alive meanwhile.
    Samples next;
    try {
        if (!hungry->piece)
            hungry->piece = hungry->clip.recipe.begin();
        next = Rounded(hungry->piece->Next());
    } catch (const std::exception& fault) {
        Complain(hungry->clip, fault.what());
    }
    const std::lock_guard guard(hungry->lock);
    // Nothing came, be it from a fault or from the piece itself: the stream is not asked again, or
    // it would keep the worker spinning.
    if (next.empty())
        hungry->failed = true;
    else
        hungry->waiting.push_back(std::move(next));
    return true;
}
