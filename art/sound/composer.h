// Writes bar after bar of a song, for ever. The form returns; fills, voicings and solos do not return alike.
#pragma once
#include "art/sound/kit.h"
#include "art/sound/song.h"

namespace synth {
struct Note {
    std::string role;
    float start, length; // in sixteenths of the bar
    float key;           // 60 is the middle C
    float force;         // 0 to 1
    float volume = 1;
    bool Meets(const Note& other) const {
        return start < other.start + other.length && other.start < start + length;
    }
};

class Composer {
public:
    Composer(const Song& song, std::uint32_t seed) : song(song), dice(seed) {}
    std::vector<Note> NextBar();

    const std::string& Section() const { return section; } // of the bar just written
    const Chord& FirstChord() const { return chord; }
    const std::vector<int>& Voicing() const { return voicing; }

private:
    struct Step { // of a pattern, about to be played
        const Song::Part& part;
        const std::string& text;
        float start, length, force;
        const Chord& chord;
        const std::vector<int>& voices;
    };
    void EnterSection();
    std::vector<int> Voice(const Chord& chord);
    float Strain(std::vector<int> keys) const;
    int Fit(float degree, const Chord& chord) const;
    void Drums(const Song::Part& part);
    void Pattern(const Song::Part& part, const std::vector<Chord>& chords,
                 const std::vector<std::vector<int>>& voicings);
    void Add(const Step& step, int key, float softer = 1);
    void Play(const Step& step);
    int Bass(const Step& step);
    void Lead(const Step& step);
    void Solo(const Step& step);
    void ClearTheWay();

    const Song& song;
    Dice dice;
    std::vector<Note> notes;
    std::string section;
    std::size_t place = 0; // in the form, of the next section
    int bar = 0;           // in the section
    Chord chord, next;     // the first one of this bar and of the coming one
    std::vector<int> voicing;
    std::vector<int> motif; // of a solo: moves in half tones, 16 a bar
    std::size_t solo = 0;   // place in it
    int last = 0;           // key of the melody
};
}
