// Listens to everything that is made by code. Nobody hears a click, a wrong note or a loop that comes round
// here; these figures do.
#include "art/sound/band.h"
#include "art/sound/catalogue.h"
#include "art/sound/effects.h"
#include "art/sound/engine.h"
#include "art/sound/instruments.h"
#include "engine/base/fault.h"
#include "tests/art/sound/ears.h"
#include <gtest/gtest.h>

namespace synth {
namespace {
void Hear(const Wave& wave, bool loops) {
    const Figures figures = Measure(wave);
    EXPECT_LT(figures.peak, -0.3f) << "clips";
    EXPECT_GT(figures.loudness, -35) << "is hardly there";
    EXPECT_LT(std::abs(figures.offset), 0.02f) << "is off centre";
    if (loops) {
        EXPECT_LT(figures.click, 1.5f) << "clicks at its seam";
        EXPECT_LT(figures.seam, 2.5f) << "changes at its seam";
    } else
        EXPECT_LT(std::abs(wave.front()) + std::abs(wave.back()), 0.01f) << "starts or ends with a click";
}

TEST(Sounds, EffectsAreClean) {
    for (const auto list :
         {ScreenEffects(), RoadEffects(), ImpactEffects(), MachineEffects(), NatureEffects()})
        for (const Effect& effect : list) {
            SCOPED_TRACE(effect.name);
            const Wave wave = MakeEffect(effect);
            EXPECT_NEAR(static_cast<float>(wave.size()) / SoundRate, effect.seconds, 0.001f);
            Hear(wave, effect.loops);
        }
}

// Slowly through all revs, with loops blended as the game does it: neither dips nor swells, and no cycle is
// lost.
void RisesEvenly(const EngineKind& kind) {
    for (const Distance distance : {Distance::Near, Distance::Far}) {
        Wave below;
        int belowStep = 0;
        for (const int step : EngineSteps) {
            SCOPED_TRACE(step);
            const Wave loop = EngineLoop(kind, distance, step, true);
            Hear(loop, true);
            Hear(EngineLoop(kind, distance, step, false), true);
            const double revs = std::round(step * kind.unit),
                         cycles = static_cast<double>(loop.size()) / SoundRate * revs / 120;
            EXPECT_NEAR(cycles, std::round(cycles), 1e-6) << "neighbours would drift apart";
            if (!below.empty()) { // half way between the two
                const double middle = std::sqrt(static_cast<double>(step) * belowStep);
                const auto read = [&](const Wave& wave, int own, std::size_t i) {
                    return wave[static_cast<std::size_t>(static_cast<double>(i) * middle / own) %
                                wave.size()];
                };
                Wave blend(SoundRate);
                for (std::size_t i = 0; i < blend.size(); ++i)
                    blend[i] = 0.59f * (read(below, belowStep, i) + read(loop, step, i));
                const float ends = (Loudness(below) + Loudness(loop)) / 2;
                EXPECT_NEAR(Loudness(blend), ends, 1.5f);
            }
            below = loop;
            belowStep = step;
        }
    }
}

TEST(Sounds, EnginesRiseEvenly) {
    for (const EngineKind& kind : EngineKinds()) {
        SCOPED_TRACE(kind.era);
        RisesEvenly(kind);
    }
}

TEST(Sounds, InstrumentsAreInTune) {
    for (const char* name : {"piano", "round", "grit", "soft", "bright", "strings", "nylon"})
        for (const float key : {36.f, 52.f, 67.f, 76.f}) {
            Dice dice(3);
            const float hertz = 440 * std::exp2((key - 69) / 12);
            Wave wave = FindInstrument(name)->play({hertz, 1.4f, 0.8f, 0}, dice);
            wave.resize(65536);
            const auto power = Spectrum(wave, 0, wave.size());
            const double bin = hertz * 65536. / SoundRate;
            auto best = static_cast<std::size_t>(bin * 0.97);
            for (auto i = best; i < static_cast<std::size_t>(bin * 1.03) + 2; i++)
                best = power[i] > power[best] ? i : best;
            const double a = std::log(power[best - 1]), b = std::log(power[best]),
                         c = std::log(power[best + 1]);
            const double found = static_cast<double>(best) + (a - c) / (2 * (a - 2 * b + c));
            EXPECT_LT(std::abs(1200 * std::log2(found / bin)), 8)
                << name << " at key " << key << ", in cents";
        }
}

TEST(Music, KeepsToItsChords) {
    for (const char* name : {"menu", "race"}) {
        SCOPED_TRACE(name);
        const Song& song = *FindSong(name);
        Composer composer(song, 1);
        int strong = 0, inside = 0, changes = 0, moved = 0;
        std::vector<int> before;
        for (int bar = 0; bar < song.Bars() * 2; bar++) {
            const std::vector<Note> notes = composer.NextBar();
            const std::vector<int>& now = composer.Voicing();
            if (before.size() == now.size())
                for (std::size_t i = 0; i < now.size(); i++, changes++)
                    moved += std::abs(before[i] - now[i]);
            before = now;
            for (const Note& lead : notes) {
                if (lead.role != "lead" || lead.length < 3)
                    continue;
                strong++;
                inside += composer.FirstChord().Has(static_cast<int>(lead.key));
                for (const Note& other : notes)
                    EXPECT_FALSE((other.role == "keys" || other.role == "strings") && lead.Meets(other) &&
                                 std::lround(lead.key - other.key + 120) % 12 == 1)
                        << "rubs in " << composer.Section() << " at step " << lead.start;
            }
        }
        EXPECT_GT(inside, strong * 3 / 4) << "long notes of the melody belong to the chord";
        EXPECT_LT(moved, changes * 2) << "half tones that a finger moves";
    }
}

TEST(Music, IsAsLoudAsItShallBe) {
    for (const char* name : {"menu", "race"}) {
        const Song& song = *FindSong(name);
        const std::unique_ptr<Piece> piece = Perform(song, 1);
        Wave all;
        for (int bar = 0; bar < 24; bar++) {
            const Wave next = piece->Next();
            all.insert(all.end(), next.begin(), next.end());
        }
        EXPECT_NEAR(Loudness(all, 2), -16.5f, 1.5f) << name;
        EXPECT_LT(std::ranges::max(all), 0.99f) << name;
    }
}

TEST(Music, SaysWhichLineItDoesNotUnderstand) {
    const char* cases[][2] = {
        {"chords a = F#m7 | Bb", ""},
        {"tempo 90\nchords a = Hm", "line 2: there is no key 'Hm'"},
        {"section a 8 = chords b", "line 1: there are no chords 'b'"},
        {"form = a", "line 1: there is no section 'a'"},
        {"play keys piano loud", "line 1: 'loud' is no number"},
    };
    for (const auto& [text, expected] : cases) {
        std::string said;
        try {
            ReadSong(text);
        } catch (const Fault& fault) {
            said = fault.what();
        }
        EXPECT_EQ(said, expected);
    }
}
}
}
