#include "art/sound/engine.h"
#include <algorithm>
#include <map>
#include <mutex>
#include <numbers>
#include <numeric>

namespace synth {
namespace {
constexpr float TopUnit = 7000;

// From afar only what is low is left.
EngineKind FromAfar(EngineKind kind) {
    kind.rise *= 1.45f;
    kind.muffle = 1500;
    kind.uneven += 0.02f;
    kind.rasp *= 0.86f;
    kind.intake *= 0.3f;
    kind.body *= 0.4f;
    return kind;
}

// The gas that leaves the valves and the air that enters.
struct Gas {
    Wave flow[2], air;
    explicit Gas(std::size_t size) : flow{Wave(size), Wave(size)}, air(size) {}
};

// Draws a push that begins at one angle of the crank. `place` gives the sample of an angle.
template <class Place, class Shape>
void Push(Wave& ring, const Place& place, double angle, float degrees, const Shape& shape) {
    const double from = place(angle), degree = (place(angle + degrees) - from) / degrees;
    const auto size = static_cast<std::ptrdiff_t>(ring.size()),
               first = static_cast<std::ptrdiff_t>(std::ceil(from));
    for (std::ptrdiff_t i = first; static_cast<double>(i) < from + degrees * degree; ++i)
        ring[static_cast<std::size_t>((i + size) % size)] +=
            shape(static_cast<float>((static_cast<double>(i) - from) / degree));
}

// load(angle): 1 under full throttle, 0 without.
template <class Place, class Load> Gas Burn(const EngineKind& kind, std::size_t size, int cycles, Dice& dice,
                                            const Place& place, const Load& load) {
    Gas gas(size);
    std::vector<float> habit; // no cylinder is quite like the others
    for (std::size_t i = 0; i < kind.order.size(); ++i)
        habit.push_back(1 + kind.uneven * 0.6f * dice.White());
    float mood = 0;
    for (int cycle = 0; cycle < cycles; ++cycle)
        for (std::size_t i = 0; i < kind.order.size(); ++i) {
            const auto [angle, bank] = kind.order[i];
            mood = mood * 0.9f + dice.Bell() * 0.3f; // neighbours in time resemble each other
            const float chance = dice.Bell(), late = kind.uneven * 12 * dice.White();
            const double at = cycle * 720.0 + angle + late;
            const float open = load(at);
            const float strength =
                habit[i] * (1 + kind.uneven * (0.6f * chance + 0.5f * mood)) * Mix(0.28f, 1, open);
            const float push = Mix(0.9f, 0.35f, open), rise = kind.rise * Mix(1.6f, 1, open);
            Push(gas.flow[bank], place, at, 230, [&](float turn) {
                const float burst = turn / rise, stroke = std::sin(Pi * turn / 230);
                return strength * (burst * std::exp(1 - burst) + push * stroke * stroke);
            });
            Push(gas.air, place, at + 330, 210, [&](float turn) {
                const float stroke = std::sin(Pi * turn / 210);
                return strength * stroke * stroke * stroke;
            });
        }
    return gas;
}

// Through pipes and intake. What is a ring runs round twice: the first round only fills the filters.
Wave Exhaust(const EngineKind& kind, const Gas& gas, Dice& dice, float speed, float open, int rounds) {
    const std::size_t size = gas.air.size();
    Wave hiss(size), out(size);
    Slope soft(2200);
    for (float& x : hiss)
        x = 2 * soft.Low(dice.White());
    const float drive = Mix(0.8f, kind.rasp * (0.5f + 0.7f * speed), open);
    const auto pipe = [&](float length, float ring) {
        return Echo::Pipe(kind.pipe * length, kind.hot, ring, 3500);
    };
    Echo pipes[2] = {pipe(1, kind.ring), pipe(1.07f, kind.ring)};
    Echo primaries[2] = {pipe(0.45f, kind.ring * 0.6f), pipe(0.48f, kind.ring * 0.6f)};
    Echo inlet = Echo::Pipe(kind.inlet, 345, 0.5f, 2500);
    const float deep = 525 / kind.pipe; // Hz below which the open end gives nothing away
    Slope radiation[2] = {Slope(deep), Slope(deep)}, breath(250);
    Filter muffle(kind.muffle * Mix(0.6f, 1, open), 0.6f), body(330, 1.2f), rattle(4200, 1.5f);
    constexpr std::size_t Apart = 2; // samples: the second exhaust is a little farther away
    for (int round = 0; round < rounds; ++round)
        for (std::size_t i = 0; i < size; ++i) {
            float sum = 0;
            for (std::size_t bank = 0; bank < 2; ++bank) {
                float pressure = gas.flow[bank][(i + size - bank * Apart) % size];
                pressure *= 1 + hiss[(i + bank * size / 2) % size] * Mix(0.3f, 0.12f, open);
                const float tone = pipes[bank](primaries[bank](pressure) * 0.6f);
                sum += radiation[bank].High(Saturate(tone * drive * 0.5f) / drive) * (bank ? 0.75f : 1);
            }
            const float suck =
                inlet(breath.High(gas.air[i] * (1 + 0.5f * hiss[i]))) * kind.intake * Mix(0.12f, 1, open);
            const float clatter = rattle.Band(hiss[i]) * (0.01f + 0.02f * speed);
            out[i] = muffle.Low(sum + 0.5f * body.Band(sum) + suck * 0.35f + clatter);
        }
    return out;
}

// As many cycles as fill whole samples, so that the loop has no seam and exactly its revs.
Wave MakeLoop(const EngineKind& kind, int revs, bool throttle) {
    constexpr int CycleSamples = 120 * SoundRate; // divided by the revs
    const int least = revs / std::gcd(revs, CycleSamples);
    const int wanted = static_cast<int>(std::ceil(EngineLoopSeconds * static_cast<float>(revs) / 120));
    const int cycles = (wanted + least - 1) / least * least;
    const auto size = static_cast<std::size_t>(static_cast<std::int64_t>(cycles) * CycleSamples / revs);
    const double degree = static_cast<double>(size) / cycles / 720;
    Dice dice(static_cast<std::uint32_t>(revs) * 2 + throttle);
    const Gas gas = Burn(
        kind, size, cycles, dice, [&](double angle) { return angle * degree; },
        [&](double) { return throttle ? 1.f : 0.f; });
    return Exhaust(kind, gas, dice, static_cast<float>(revs) / kind.unit / TopUnit, throttle, 2);
}

// The mean cycle of a loop, a point a degree.
Wave MeanCycle(const Wave& loop, int revs) {
    Wave mean(720);
    const std::size_t cycles = loop.size() * static_cast<std::size_t>(revs) / (120 * SoundRate);
    for (std::size_t i = 0; i < 720 * cycles; ++i)
        mean[i % 720] += loop[i * loop.size() / (720 * cycles)];
    return mean;
}

// Turns a loop so that it swings together with its neighbour. Pipes shift the phase with the revs; without
// this two neighbours cancel each other by 3 dB in the middle of a blend.
void SwingWith(const Wave& model, Wave& loop, int revs) {
    const Wave mean = MeanCycle(loop, revs);
    std::size_t best = 0;
    float most = -1e9f;
    for (std::size_t turn = 0; turn < 720; ++turn) {
        float alike = 0;
        for (std::size_t i = 0; i < 720; ++i)
            alike += model[i] * mean[(i + turn) % 720];
        if (alike > most) {
            most = alike;
            best = turn;
        }
    }
    const auto samples =
        static_cast<std::ptrdiff_t>(static_cast<float>(best) / 6 / static_cast<float>(revs) * SoundRate);
    std::ranges::rotate(loop, loop.begin() + samples);
}

// What the block and the frame around it pass on: half, one and one and a half times the turns of the crank,
// a little different in each cycle. Exhausts give none of that away. Its loudness is a share of the loop's.
void AddBody(const EngineKind& kind, Wave& loop, int revs) {
    const double cycles = static_cast<double>(loop.size()) * revs / (120. * SoundRate);
    Wave body(loop.size());
    Dice dice(static_cast<std::uint32_t>(revs));
    float strength = 1;
    int before = -1;
    for (std::size_t i = 0; i < body.size(); ++i) {
        const double turn = static_cast<double>(i) * cycles / static_cast<double>(body.size());
        if (static_cast<int>(turn) != before) { // all tones are 0 there, so nothing clicks
            before = static_cast<int>(turn);
            strength = 1 + kind.uneven * dice.White();
        }
        const auto tone = [&](int order) {
            return static_cast<float>(std::sin(2 * std::numbers::pi * turn * order));
        };
        body[i] = strength * (kind.half * tone(1) + tone(2) + kind.more * tone(3));
    }
    const auto power = [](const Wave& wave) {
        return std::inner_product(wave.begin(), wave.end(), wave.begin(), 0.);
    };
    const auto volume = static_cast<float>(std::sqrt(kind.body * power(loop) / power(body)));
    std::ranges::transform(loop, body, loop.begin(), [&](float x, float low) { return x + volume * low; });
}

// Lower revs are softer; without throttle there is half of it.
void Level(Wave& loop, float top, float speed, bool throttle) {
    const float volume = Decibels(top - Loudness(loop)) * (0.35f + 0.65f * speed) * (throttle ? 1 : 0.5f);
    for (float& x : loop) {
        x *= volume;
        x = std::abs(x) > 0.5f ? Saturate(x) : x;
    }
}

using Bank = std::map<std::pair<int, bool>, Wave>;

Bank MakeBank(const EngineKind& kind, float top) { // how loud the highest revs are
    Bank bank;
    Wave model;
    for (const int step : EngineSteps) {
        const int revs = static_cast<int>(std::lround(static_cast<float>(step) * kind.unit));
        for (const bool throttle : {true, false}) {
            Wave loop = MakeLoop(kind, revs, throttle);
            if (!model.empty())
                SwingWith(model, loop, revs);
            if (throttle)
                model = MeanCycle(loop, revs);
            AddBody(kind, loop, revs);
            Level(loop, top, static_cast<float>(step) / TopUnit, throttle);
            bank[{step, throttle}] = std::move(loop);
        }
    }
    return bank;
}
}

// A four with one exhaust, a coarse eight, the ten that screams, a smooth eight, and a six behind a turbine.
const std::vector<EngineKind>& EngineKinds() {
    using Order = std::vector<EngineKind::Bang>;
    static const Order four = {{0, 0}, {180, 0}, {360, 0}, {540, 0}},
                       eight = {{0, 0}, {90, 1}, {180, 0}, {270, 1}, {360, 0}, {450, 1}, {540, 0}, {630, 1}},
                       ten = {{0, 0},   {72, 1},  {144, 0}, {216, 1}, {288, 0},
                              {360, 1}, {432, 0}, {504, 1}, {576, 0}, {648, 1}},
                       six = {{0, 0}, {90, 1}, {240, 0}, {330, 1}, {480, 0}, {570, 1}}; // growls
    static const std::vector<EngineKind> kinds = {
        // unit rise pipe hot ring muffle uneven rasp intake inlet body half more
        {"eighties", four, 1.5f, 28, 1.9f, 520, 0.45f, 4200, 0.13f, 2.4f, 0.5f, 0.42f, 0.05f, 0.3f, 0.3f},
        {"nineties", eight, 1.6f, 20, 1.25f, 560, 0.43f, 6500, 0.12f, 2.8f, 0.4f, 0.28f, 0.6f, 0.3f, 0.5f},
        {"thousands", ten, 2.5f, 11, 0.75f, 580, 0.42f, 11000, 0.06f, 2.8f, 0.5f, 0.17f, 0.4f, 0.3f, 0.3f},
        {"tens", eight, 2.4f, 13, 0.8f, 570, 0.42f, 9500, 0.08f, 3, 0.45f, 0.19f, 0.25f, 0.2f, 0.4f},
        {"twenties", six, 1.8f, 24, 1.4f, 620, 0.4f, 4500, 0.08f, 1.9f, 0.22f, 0.25f, 0.12f, 0.6f, 2},
    };
    return kinds;
}

// Each loop is turned by its neighbour, so all are made in one go and wait until they are fetched.
Wave EngineLoop(const EngineKind& kind, Distance distance, int step, bool throttle) {
    static std::mutex lock;
    static std::map<std::pair<std::string_view, Distance>, Bank> banks;
    const std::lock_guard guard(lock);
    Bank& bank = banks[{kind.era, distance}];
    const std::pair key(step, throttle);
    if (!bank.contains(key))
        bank = distance == Distance::Far
                   ? MakeBank(FromAfar(kind), -16) // and fades fast: who passes is heard
                   : MakeBank(kind, -19);
    Wave loop = std::move(bank.at(key));
    bank.erase(key);
    return loop;
}

Wave EngineRev(Dice& dice, float seconds) {
    const EngineKind& kind = EngineKinds()[2]; // the one that everybody turns round for
    const auto size = static_cast<std::size_t>(seconds * SoundRate);
    constexpr float Stabs[] = {0.15f, 0.75f, 1.35f};
    const auto pressed = [&](float t) {
        return std::ranges::any_of(Stabs,
                                   [&](float at) { return t >= at && t < at + (at > 1 ? 0.55f : 0.25f); });
    };
    std::vector<double> angles(size); // of the crank, by sample
    float revs = 4000, open = 0;
    double angle = 0;
    Wave loads(size);
    for (std::size_t i = 0; i < size; ++i) {
        const float wish = pressed(static_cast<float>(i) / SoundRate) ? 1.f : 0.f;
        open += (wish - open) * 0.001f;
        revs += ((wish > 0 ? 17000 : 4000) - revs) * (wish > 0 ? 6.5f : 4.f) / SoundRate;
        angles[i] = angle += revs * 6 / SoundRate;
        loads[i] = open;
    }
    const auto place = [&](double wanted) {
        return static_cast<double>(std::ranges::lower_bound(angles, wanted) - angles.begin());
    };
    const auto load = [&](double at) {
        return loads[std::min(static_cast<std::size_t>(place(at)), size - 1)];
    };
    const int cycles = static_cast<int>(angle / 720) - 1; // the last ones would begin again at the start
    Wave wave = Exhaust(kind, Burn(kind, size, cycles, dice, place, load), dice, 0.7f, 0.8f, 1);
    AddRoom(wave, 0.15f, 14, 0.7f, 3000); // between the walls of a garage
    SoftEnds(wave, 0.03f, 0.4f);
    return wave;
}
}
