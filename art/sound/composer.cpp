#include "art/sound/composer.h"
#include "engine/base/fault.h"
#include <algorithm>

namespace synth {
namespace {
int Number(const std::string& text) {
    int number = 1;
    return ::Read(text, number) ? number : throw Fault("'" + text + "' is no step");
}
}

void Composer::EnterSection() {
    const auto& choice = song.form[place];
    section = choice[static_cast<std::size_t>(dice.Between(0, static_cast<float>(choice.size()) - 0.01f))];
    place = (place + 1) % song.form.size();
    bar = 0;
    motif.clear();
}

std::vector<Note> Composer::NextBar() {
    if (section.empty() || bar == song.sections.at(section).bars)
        EnterSection();
    const Song::Section& now = song.sections.at(section);
    const auto& bars = song.chords.at(now.chords);
    const auto& chords = bars[static_cast<std::size_t>(bar) % bars.size()];
    std::vector<std::vector<int>> voicings;
    for (const Chord& each : chords)
        voicings.push_back(voicing = Voice(each));
    chord = chords.front();
    next = bars[static_cast<std::size_t>(bar + 1) % bars.size()].front();

    notes.clear();
    const bool last = bar == now.bars - 1;
    const bool fill = last && std::ranges::any_of(now.parts, [](const Song::Part& part) {
                          return part.role == "drums" && part.when == Song::When::Last;
                      });
    for (const Song::Part& part : now.parts) {
        if ((part.when == Song::When::First && bar) || (part.when == Song::When::Last && !last) ||
            (part.when == Song::When::Late && bar < now.bars / 2))
            continue;
        if (part.role != "drums")
            Pattern(part, chords, voicings);
        else if (!fill || part.when == Song::When::Last || part.when == Song::When::First)
            Drums(part); // a fill takes the place of the groove
    }
    ClearTheWay();
    ++bar;
    return notes;
}

// ---- chords ----

// The notes of a chord, placed so that every finger moves as little as it can.
std::vector<int> Composer::Voice(const Chord& wanted) {
    constexpr int Lowest = 50, Highest = 71; // the D below the middle C, the B above
    std::vector<int> best, keys(wanted.tones.size());
    float least = 1e9f;
    const auto place = [&](auto& self, std::size_t voice) -> void {
        if (voice < keys.size()) {
            const int first = Lowest + (wanted.root + wanted.tones[voice] + 10) % 12;
            for (int key = first; key <= Highest; key += 12) {
                keys[voice] = key;
                self(self, voice + 1);
            }
        } else if (const float strain = Strain(keys) + dice.Between(0, 1.5f); strain < least) {
            least = strain;
            best = keys;
        }
    };
    place(place, 0);
    std::ranges::sort(best);
    return best;
}

float Composer::Strain(std::vector<int> keys) const {
    std::ranges::sort(keys);
    float strain = 0.5f * std::abs(static_cast<float>(keys.front() + keys.back()) / 2 - 60);
    for (std::size_t i = 1; i < keys.size(); ++i) {
        if (keys[i] - keys[i - 1] < 2)
            strain += i + 1 == keys.size() ? 8 : 3; // rubs, most of all on top
        if (keys[i] - keys[i - 1] > 9)
            strain += 4; // a hole
    }
    if (voicing.empty())
        return strain;
    for (const int key : keys) {
        int nearest = 99;
        for (const int before : voicing)
            nearest = std::min(nearest, std::abs(before - key));
        strain += static_cast<float>(nearest);
    }
    return strain + 1.5f * static_cast<float>(std::abs(keys.back() - voicing.back())); // the top is heard
}

// A step of the key as a key on the piano, bent where the chord wants another note.
int Composer::Fit(float degree, const Chord& under) const {
    const int step = static_cast<int>(degree) - 1, octave = step >= 0 ? step / 7 : -((6 - step) / 7);
    const int key = 60 + song.scale[static_cast<std::size_t>(step - octave * 7)] + 12 * octave;
    const auto inScale = [&](int pitch) {
        return std::ranges::any_of(song.scale, [&](int note) { return (note - pitch) % 12 == 0; });
    };
    for (const int bend : {1, -1})
        if (!under.Has(key) && under.Has(key + bend) && !inScale(key + bend))
            return key + bend;
    return key;
}

// ---- parts ----

void Composer::Drums(const Song::Part& part) {
    for (const auto& [drum, line] : song.drums.at(part.pattern))
        for (std::size_t i = 0; i < line.size(); ++i) {
            if (line[i] != 'x' && (line[i] != 'o' || dice.Chance(0.15f))) // soft strokes come and go
                continue;
            const float force = (line[i] == 'x' ? 0.9f : 0.4f) + (i % 4 ? 0 : 0.1f);
            notes.push_back({drum, static_cast<float>(i), 1, 0, force, part.volume});
        }
}

void Composer::Pattern(const Song::Part& part, const std::vector<Chord>& chords,
                       const std::vector<std::vector<int>>& voicings) {
    const auto& pattern = song.patterns.at(part.role + " " + part.pattern);
    const auto& steps = pattern[static_cast<std::size_t>(bar) % pattern.size()];
    const float grid = 16 / static_cast<float>(steps.size());
    solo = bar % 2 ? 16 : 0;
    for (std::size_t i = 0, end; i < steps.size(); i = end) {
        for (end = i + 1; end < steps.size() && steps[end] == ".";)
            ++end;
        if (steps[i] == "." || steps[i] == "-")
            continue;
        const std::size_t half = i * chords.size() / steps.size(); // of a bar with two chords
        const float force = 0.7f + (i % 4 ? 0 : 0.12f) + 0.08f * dice.White();
        Play({part, steps[i], static_cast<float>(i) * grid, static_cast<float>(end - i) * grid, force,
              chords[half], voicings[half]});
    }
}

void Composer::Add(const Step& step, int key, float softer) {
    notes.push_back({step.part.role, step.start, step.length, static_cast<float>(key), step.force * softer,
                     step.part.volume});
}

void Composer::Play(const Step& step) {
    const std::string& role = step.part.role;
    const std::vector<int>& voices = step.voices;
    if (role == "bass")
        Add(step, Bass(step));
    else if (role == "keys") {
        if (step.start > 0 && step.length < 4 && dice.Chance(0.15f))
            return; // nobody plays the same bar all evening
        for (const int voice : voices)
            Add(step, voice, voice == voices.back() ? 1 : 0.85f);
    } else if (role == "strings") { // wide: the lowest and the next voice an octave up
        Add(step, voices.front() + 12);
        Add(step, voices[voices.size() > 1] + 12, 0.8f);
        Add(step, voices.back());
    } else if (role == "pluck") {
        const int voice = Number(step.text) - 1, count = static_cast<int>(voices.size());
        const bool weak = static_cast<int>(step.start) % 4;
        if (!weak || !dice.Chance(0.1f))
            Add(step, voices[static_cast<std::size_t>(voice % count)] + 12 * (voice / count));
    } else if (role == "lead")
        Lead(step);
    else if (role == "solo")
        Solo(step);
    else
        throw Fault("nobody plays " + role);
}

int Composer::Bass(const Step& step) {
    // 31 is a G, 49 Hz: small loudspeakers have no more.
    const auto lowest = [](const Chord& of) { return 31 + (of.root + 5) % 12; };
    const int root = lowest(step.chord), goal = lowest(next);
    if (step.text == "<")
        return goal + (dice.Chance(0.5f) ? -1 : goal > 36 ? -2 : 2);
    if (step.text == "1" || step.text == "5")
        return root + (step.text == "5" ? 7 : 0);
    for (const int tone : step.chord.tones) // 3 or 7 of this chord; where it has none, the octave
        if ((step.text == "3" && (tone == 3 || tone == 4)) || (step.text == "7" && tone >= 10))
            return root + tone;
    return root + 12;
}

void Composer::Lead(const Step& step) {
    const float degree = static_cast<float>(Number(step.text));
    last = Fit(degree, step.chord);
    Note note{"lead", step.start, step.length, static_cast<float>(last), step.force, step.part.volume};
    if (step.length <= 2 && static_cast<int>(step.start) % 4 && dice.Chance(0.12f))
        return; // a breath
    if (step.length < 4 || !dice.Chance(0.2f)) {
        notes.push_back(note);
        return;
    }
    Note turn = note, rest = note; // over the next step of the key and back
    note.length = 2;
    turn.start += 2;
    turn.length = 1;
    turn.force *= 0.8f;
    turn.key = static_cast<float>(Fit(degree + 1, step.chord));
    rest.start += 3;
    rest.length -= 3;
    rest.force *= 0.9f;
    notes.insert(notes.end(), {note, turn, rest});
}

// Two bars ask, the next two answer with the same moves from another note. Long and strong notes belong to
// the chord, the others walk along the key.
void Composer::Solo(const Step& step) {
    constexpr int Unset = 99, Lowest = 64, Highest = 82;
    motif.resize(32, Unset);
    int& move = motif[solo++ % motif.size()];
    if (bar % 4 < 2 || move == Unset)
        move = static_cast<int>(std::lround(2.3f * dice.Bell() + (last > 77 ? -2 : last < 68 ? 2 : 0)));
    const int from = last ? last : 72;
    const int wish = from + move < Lowest || from + move > Highest ? from - move : from + move;
    const bool strong = step.length * 15 / song.tempo > 0.3f || static_cast<int>(step.start) % 8 == 0;
    int best = from;
    float least = 1e9f;
    for (int degree = 1; degree <= 13; ++degree) {
        const int key = Fit(static_cast<float>(degree), step.chord);
        const float cost = static_cast<float>(std::abs(key - wish)) +
                           (strong && !step.chord.Has(key) ? 20 : 0) + (key == last ? 2.5f : 0);
        if (key >= Lowest && key <= Highest && cost < least) {
            least = cost;
            best = key;
        }
    }
    last = best;
    notes.push_back(
        {"lead", step.start, step.length, static_cast<float>(last), step.force, step.part.volume});
}

// Under a long note of the melody nobody holds the key a half tone below it.
void Composer::ClearTheWay() {
    std::erase_if(notes, [&](const Note& note) {
        return (note.role == "keys" || note.role == "strings") &&
               std::ranges::any_of(notes, [&](const Note& lead) {
                   return lead.role == "lead" && lead.length >= 2 && lead.Meets(note) &&
                          std::lround(lead.key - note.key + 120) % 12 == 1;
               });
    });
}
}
