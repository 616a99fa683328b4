// A piece of music as text: chords, patterns, sections and a form. A composer makes bars of notes from it.
//
//     play keys piano 1 -0.15 0.25 8               volume, side, room, thousandths behind the beat
//     chords verse = Dm9 | Bbmaj9 | Gm9 | C13
//     drums groove = kick x......x..x..... | rim ....x.......x...     sixteenths; o is soft
//     bass round   = 1 . . - - - 1 . . . 5 . - - 8 -                 steps of the chord; . holds, - rests
//     lead theme   = - - 3 . 5 . 6 . . . 5 . 3 . . .                 steps of the key
//     solo easy    = x . x . x . . x - - - -                         a rhythm: the composer finds the notes
//     section a 8  = chords verse, drums groove, last drums fill, bass round, late lead theme
//     form = a/b hook a                                              a/b: dice choose
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace synth {
struct Chord {
    int root = 0;           // 0 is C, 11 is B
    std::vector<int> tones; // above the root, the most telling ones first
    bool Has(int key) const;
};

struct Song {
    enum class When { Always, First, Last, Late }; // bars of a section: the first, the last, the second half
    struct Part {
        When when = When::Always;
        std::string role, pattern;
        float volume = 1;
    };
    struct Section {
        int bars = 0;
        std::string chords;
        std::vector<Part> parts;
    };
    struct Player {
        std::string instrument;
        float volume = 1, side = 0, room = 0; // side: -1 left to 1 right
        float late = 0;                       // thousandths of a second behind the beat: a few are laid back
    };
    float tempo = 100;    // beats a minute, four a bar
    float swing = 0.5f;   // where the second of two sixteenths falls; 0.5 is straight, 0.67 a shuffle
    float loose = 0.004f; // seconds by which people miss the beat
    float duck = 0.3f;    // by how much what is held makes way for the kick, 0 to 1
    float level = 1;
    std::vector<int> scale; // of the key, 7 notes from its first

    template <class T> using Named = std::map<std::string, T, std::less<>>;
    Named<std::vector<std::vector<Chord>>> chords;         // bars
    Named<std::vector<std::vector<std::string>>> patterns; // by "role name": bars of steps
    Named<Named<std::string>> drums;                       // line by drum
    Named<Section> sections;
    Named<Player> players;                      // by role; each drum is a role of its own
    std::vector<std::vector<std::string>> form; // sections in order; where several stand, dice choose

    int Bars() const; // until the form returns
};

Song ReadSong(std::string_view text);        // throws a Fault with the line that it did not understand
const Song* FindSong(std::string_view name); // null: there is none
}
