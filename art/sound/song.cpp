#include "art/sound/song.h"
#include "engine/base/fault.h"
#include "engine/base/text.h"
#include "engine/base/values.h"
#include <algorithm>

namespace synth {
namespace {
using Texts = std::vector<std::string_view>;

Texts Pieces(std::string_view text, char separator) {
    Texts pieces = Split(text, separator);
    std::erase(pieces, "");
    return pieces;
}

std::string_view At(const Texts& words, std::size_t index) {
    return index < words.size() ? words[index] : throw Fault("there is something missing");
}

template <class Number> Number ReadNumber(std::string_view text) {
    Number value{};
    return ::Read(text, value) ? value : throw Fault(Quoted(text) + " is no number");
}

int ReadKey(std::string_view& name) { // takes "Bb" off a chord's name: 10
    constexpr int White[7] = {9, 11, 0, 2, 4, 5, 7};
    if (name.empty() || name[0] < 'A' || name[0] > 'G')
        throw Fault("there is no key " + Quoted(name));
    int key = White[name[0] - 'A'];
    name.remove_prefix(1);
    if (name.starts_with('b') || name.starts_with('#')) {
        key += name[0] == '#' ? 1 : 11;
        name.remove_prefix(1);
    }
    return key % 12;
}

Chord ReadChord(std::string_view name) {
    static const std::map<std::string_view, std::vector<int>> kinds = {
        {"", {4, 0, 7}},         {"m", {3, 0, 7}},        {"5", {0, 7}},         {"7", {4, 10, 0, 7}},
        {"m7", {3, 10, 7, 0}},   {"maj7", {4, 11, 7, 0}}, {"m9", {3, 10, 2, 7}}, {"maj9", {4, 11, 2, 7}},
        {"9", {4, 10, 2, 7}},    {"13", {4, 10, 2, 9}},   {"sus", {5, 0, 7}},    {"7sus", {5, 10, 0, 7}},
        {"9sus", {5, 10, 2, 7}}, {"6", {4, 9, 0, 7}},     {"m6", {3, 9, 0, 7}},  {"add9", {4, 2, 7, 0}},
    };
    std::string_view rest = name;
    const int root = ReadKey(rest);
    const auto kind = kinds.find(rest);
    return kind != kinds.end() ? Chord{root, kind->second} : throw Fault("there is no chord " + Quoted(name));
}

void ReadScale(Song& song, std::string_view key, std::string_view mode) {
    const int root = ReadKey(key);
    for (const int step :
         mode == "minor" ? std::vector{0, 2, 3, 5, 7, 8, 10} : std::vector{0, 2, 4, 5, 7, 9, 11})
        song.scale.push_back(root + step);
}

void ReadPlayer(Song& song, const Texts& words) {
    const auto number = [&](std::size_t index) { return ReadNumber<float>(At(words, index)); };
    song.players[std::string(At(words, 1))] = {std::string(At(words, 2)), number(3), number(4), number(5),
                                               number(6)};
}

Song::Part ReadPart(const Song& song, Texts words) {
    Song::Part part;
    const Texts whens = {"first", "last", "late"};
    if (const auto when = std::ranges::find(whens, At(words, 0)); when != whens.end()) {
        part.when = static_cast<Song::When>(when - whens.begin() + 1);
        words.erase(words.begin());
    }
    part.role = At(words, 0);
    part.pattern = At(words, 1);
    if (words.size() > 2)
        part.volume = ReadNumber<float>(words[2]);
    const bool known = part.role == "chords"  ? song.chords.contains(part.pattern)
                       : part.role == "drums" ? song.drums.contains(part.pattern)
                                              : song.patterns.contains(part.role + " " + part.pattern);
    return known ? part : throw Fault("there are no " + part.role + " " + Quoted(part.pattern));
}

void ReadSection(Song& song, const Texts& words, std::string_view text) {
    Song::Section& section = song.sections[std::string(At(words, 1))];
    section.bars = ReadNumber<int>(At(words, 2));
    for (const std::string_view each : Pieces(text, ',')) {
        const Song::Part part = ReadPart(song, Pieces(each, ' '));
        if (part.role == "chords")
            section.chords = part.pattern;
        else
            section.parts.push_back(part);
    }
    if (section.chords.empty())
        throw Fault("a section needs chords");
}

void ReadLine(Song& song, std::string_view line) {
    const std::size_t equals = line.find('=');
    const Texts words = Pieces(line.substr(0, equals), ' ');
    const std::string_view text = equals == line.npos ? "" : line.substr(equals + 1);
    const std::string kind(At(words, 0));
    const Song::Named<float*> numbers = {{"tempo", &song.tempo},
                                         {"swing", &song.swing},
                                         {"loose", &song.loose},
                                         {"duck", &song.duck},
                                         {"level", &song.level}};
    if (const auto number = numbers.find(kind); number != numbers.end())
        *number->second = ReadNumber<float>(At(words, 1));
    else if (kind == "key")
        ReadScale(song, At(words, 1), At(words, 2));
    else if (kind == "play")
        ReadPlayer(song, words);
    else if (kind == "section")
        ReadSection(song, words, text);
    else if (kind == "form")
        for (const std::string_view choice : Pieces(text, ' ')) {
            song.form.emplace_back();
            for (const std::string_view name : Pieces(choice, '/'))
                if (song.sections.contains(name))
                    song.form.back().emplace_back(name);
                else
                    throw Fault("there is no section " + Quoted(name));
        }
    else
        for (const std::string_view bar : Pieces(text, '|')) {
            const Texts steps = Pieces(bar, ' ');
            const std::string name(At(words, 1));
            if (kind == "drums")
                song.drums[name][std::string(At(steps, 0))] = At(steps, 1);
            else if (kind == "chords") {
                auto& chords = song.chords[name].emplace_back();
                for (const std::string_view chord : steps)
                    chords.push_back(ReadChord(chord));
            } else
                song.patterns[kind + " " + name].emplace_back(steps.begin(), steps.end());
        }
}
}

bool Chord::Has(int key) const {
    return std::ranges::any_of(tones, [&](int tone) { return (root + tone - key) % 12 == 0; });
}

int Song::Bars() const {
    int bars = 0;
    for (const auto& choice : form)
        bars += sections.at(choice.front()).bars;
    return bars;
}

Song ReadSong(std::string_view text) {
    Song song;
    int number = 0;
    for (const std::string_view line : Split(text, '\n')) {
        ++number;
        if (line.empty() || line.starts_with('#')) // a remark
            continue;
        try {
            ReadLine(song, line);
        } catch (const Fault& fault) {
            throw Fault("line " + std::to_string(number) + ": " + fault.what());
        }
    }
    return song;
}
}
