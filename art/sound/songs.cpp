// The pieces themselves. art/sound/song.h tells how they are written.
#include "art/sound/song.h"

namespace synth {
namespace {
constexpr std::string_view Menu = R"(
# Menu: a warm evening behind the pits.
tempo 96
swing 0.57
loose 0.006
duck 0.2
level 1
key F major

#    role    instrument volume side room late
play kick    kick     1     0     0.02  0
play rim     rim      1     0.15  0.25  9
play snare   brush    1     0.05  0.2   9
play hat     hat      1     -0.3  0.05  2
play shaker  shaker   1     0.4   0.1   4
play bass    round    1     0     0.02  5
play keys    piano    1     -0.15 0.25  8
play pluck   nylon    1     0.35  0.3   6
play strings strings  1     0     0.5   0
play lead    soft     1     0.05  0.4   14

chords verse  = Dm9 | Bbmaj9 | Gm9 | C13
chords answer = Dm9 | Bbmaj9 | Gm9 C9sus | Fmaj9
chords hook   = Bbmaj9 | Am7 | Gm9 | Fmaj9 | Bbmaj9 | Am7 | Gm9 | C9sus C9
chords far    = Ebmaj9 | Dm7 | Ebmaj9 | Dm7 | Gm9 | Am7 | Bbmaj9 | C9sus
chords hills  = Fmaj9 | Am7 | Bbmaj9 | C9sus | Dm9 | Gm9 | C13 | Fmaj9

drums sparse = hat ....o.......o... | rim ............x...
drums groove = kick x......x..x..... | rim ....x.......x... | hat x.o.x.o.x.o.x.oo
drums full   = kick x......x..x....o | snare ....x..o.o..x..o | hat x.o.x.oox.o.x.o. | shaker o.x.o.x.o.x.o.x.
drums fill   = kick x......x..x..... | snare ....x..o.o.oxoxx | hat x.o.x.o.x.......

# Steps of the chord: 1 3 5 7, 8 is the octave, < leads to the next root. A dot holds, a dash rests.
bass long  = 1 . . . . . . . . . . . - - - -
bass round = 1 . . - - - 1 . . . 5 . - - 8 - | 1 . . - - - 1 . - - 5 . 7 - < .

# Hits of the whole chord.
keys pad   = x . . . . . . . . . . . . . - -
keys push  = x . . - - - - x . . . . . . - - | x . . - - - x . . - - - - x . -
keys light = - - - - x . - - - - - x . . - -

# Voices of that chord, from below.
pluck drops  = - - 2 . 4 . 3 . - - 2 . 3 . - - | - - 1 . 3 . 4 . . . 2 . - - - -
pluck ripple = 1 . 2 . 3 . 4 . 3 . 2 . 3 . 2 .

strings hold = x . . . . . . . . . . . . . . .

# Steps of the key: 1 to 7, 8 an octave up.
lead theme = - - 3 . 5 . 6 . . . 5 . 3 . . . | 2 . . . . . 3 . 2 . 1 . . . - - | - - 2 . 4 . 6 . . . 5 . 4 . . . | 3 . . 2 . . 5 . . . . . - - - -
lead hook  = 8 . . 7 . . 5 . . . . . 3 . 5 . | 7 . . 5 . . 3 . . . . . - - - - | 6 . . 5 . . 4 . . . . . 2 . 4 . | 5 . . . 3 . 1 . . . . . - - - -

lead dusk  = 4 . . 6 . . . . 5 . 4 . . . . . | 3 . . . . . 1 . . . . . - - - - | 4 . . 6 . . . . 8 . 6 . . . . . | 5 . . . . . 3 . . . . . - - - - | 6 . . . 4 . 5 . 6 . . . . . - - | 5 . . . 3 . . . . . . . - - - - | 3 . . . 4 . 5 . 6 . . . . . 8 . | 5 . . . . . . . . . . . - - - -

lead evening = 5 . . 3 . . 5 . . . . . 7 . 5 . | 5 . . . 3 . . . . . . . - - - - | 6 . . 3 . . 6 . . . . . 8 . 6 . | 6 . . . . . 2 . . . . . - - - - | 5 . . 8 . . 10 . . . . . 8 . . . | 8 . . . 6 . . . . . . . - - - - | 7 . 8 . 6 . . . 3 . . . 6 . 7 . | 5 . . . . . 3 . . . . . - - - -

# A rhythm only: the composer finds the notes.
solo easy = - - x . x . x . . x . . x . . . | x . . . . . . . - - - - - - - - | - - x . x . x . . x . . x . x . | x . . . . . . . . . - - - - - -
solo busy = x . x x . x . . x . x . . x . . | x . . . - - x . x . x . . . . . | - - - - x . x x . x . . x . . . | x . . . . . . . - - - - - - - -

section intro  8 = chords verse, keys pad, late pluck drops, late drums sparse, late bass long
section a      8 = chords verse, keys push, bass round, drums groove, last drums fill, late pluck drops
section theme  8 = chords answer, keys push, bass round, drums groove, last drums fill, lead theme
section hook   8 = chords hook, keys push, bass round, drums full, last drums fill, lead hook, strings hold 0.7
section solo   8 = chords verse, keys light, bass round, drums full, last drums fill, solo easy, pluck ripple 0.6
section solo2  8 = chords answer, keys push, bass round, drums full, last drums fill, solo busy
section break  8 = chords far, keys pad, strings hold, pluck ripple, late bass long, late drums sparse
section dusk   8 = chords far, keys light, bass round, drums groove, last drums fill, lead dusk, strings hold
section stroll 8 = chords hook, keys pad, pluck ripple, bass long, drums groove, late solo easy 0.8
section evening 8 = chords hills, keys push, bass round, drums groove, last drums fill, lead evening, strings hold 0.6
section veranda 8 = chords hills, keys light, bass long, pluck ripple 0.8, late drums sparse, late solo easy 0.7
section rest   4 = chords verse, keys light, bass long, drums sparse

# A stroke leaves the choice to the dice.
form = intro a/stroll theme hook rest evening/veranda solo/solo2 break/dusk theme/stroll hook evening veranda solo2/solo/dusk hook rest
)";

constexpr std::string_view Race = R"(
# Race: drives on, with stretches in which nobody leads.
tempo 140
swing 0.5
loose 0.002
duck 0.5
level 0.87
key F major

#    role    instrument volume side room late
play kick    thump    1     0     0.02  0
play snare   snare    1     0     0.15  0
play clap    clap     1     0.1   0.3   0
play hat     hat      1     -0.25 0.03  0
play open    open     1     0.25  0.05  0
play tom     tom      1     0.2   0.2   0
play crash   crash    1     -0.1  0.3   0
play bass    grit     1     0     0     0
play pluck   muted    1     0.4   0.1   0
play keys    stab     1     -0.35 0.2   0
play strings strings  1     0     0.4   0
play lead    bright   1     0     0.3   0

chords verse = Dm | Dm | Bb | C | Dm | Dm | F | C
chords lift  = Gm | Bb | F | C | Gm | Bb | C | A7
chords chase = Dm | F | C | Gm | Dm | F | C | Bb C
chords low   = D5 | D5 | Bb | Bb | Gm | Gm | A7sus | A7
chords surge = Dm | C | Bb | C | Dm | C | Gm | A7

drums run   = kick x...x...x...x... | hat ..x...x...x...xo | snare ....x.......x...
drums drive = kick x...x...x..xx... | hat x.xox.xox.xox.xo | snare ....x.......x..o | open ..x...x...x...x. | clap ....x.......x...
drums half  = kick x.........x..... | snare ........x....... | hat x...x...x...x...
drums fill  = kick x...x...x...x... | snare ....x..xx.xxxxxx | tom ......x..x..x.x. | hat x...x...
drums enter = crash x...............

bass gallop = 1 - 1 1 1 - 1 1 1 - 1 1 1 - 8 1 | 1 - 1 1 1 - 1 1 1 - 1 1 5 - 7 <
bass pump   = - - 1 . - - 1 . - - 1 . - - 1 8
bass long   = 1 . . . . . . . . . . . . . . .

pluck chug  = 1 - 1 - 2 - 1 1 - 1 - 1 3 - 2 - | 1 - 1 - 2 - 1 1 - 1 - 4 3 - 2 -
pluck climb = 1 2 3 4 2 3 4 3 1 2 3 4 2 3 4 3

keys hits = x . - - - - x . - - - - x . - - | - - x . - - x . - - - - x . x .
strings hold = x . . . . . . . . . . . . . . .

lead chase = 6 . . . . . 8 . . . 7 . 6 . . . | 6 . . . . . 4 . . . . . - - - - | 5 . . . . . 7 . . . 6 . 5 . . . | 2 . . . . . 3 . . . 2 . 5 . . .
lead call  = 10 . . 8 . . 6 . . . - - 6 . 7 . | 8 . . 9 . . 10 . . . . . - - - - | 9 . . 7 . . 5 . . . - - 5 . 7 . | 6 . . 8 . . 9 . . . . . - - - -
lead surge = 8 . . . 6 . 8 . 10 . . . . . 8 . | 9 . . . 7 . 5 . . . . . - - - - | 6 . . . 8 . 6 . 4 . . . . . 6 . | 7 . . . 9 . 7 . . . . . - - - - | 10 . . . 8 . 10 . 8 . . . . . 6 . | 9 . . . 5 . 9 . . . . . - - - - | 9 . . . 6 . 4 . 6 . . . . . 9 . | 10 . . . 9 . 7 . . . . . - - - -
solo run   = x . x x x . x . x x . x . x x . | x . . . x . x . x . . . - - - - | x . x x x . x . x x . x . x x . | x . . . . . . . . . . . - - - -

solo skip   = x . . x . . x . x . . x . . x . | x . x . - - x x x . . . - - - - | x . . x . . x . x . . x . . x . | x . . . . . x . x . . . . . . .

section start  8 = chords verse, drums run, bass gallop, late pluck chug, strings hold 0.6, last drums fill
section verse  8 = chords verse, first drums enter, drums run, bass gallop, pluck chug, keys hits, solo run 0.8, last drums fill
section lift   8 = chords lift, first drums enter, drums drive, bass pump, pluck climb, strings hold, lead chase, last drums fill
section chase  8 = chords chase, first drums enter, drums drive, bass gallop, pluck chug, keys hits, strings hold, lead call, last drums fill
section ride   8 = chords chase, first drums enter, drums run, bass pump, pluck climb, keys hits, solo skip 0.9, last drums fill
section climb  8 = chords lift, first drums enter, drums drive, bass gallop, pluck chug, strings hold, solo run, last drums fill
section surge  8 = chords surge, first drums enter, drums drive, bass gallop, pluck climb, keys hits, strings hold, lead surge, last drums fill
section cruise 8 = chords surge, first drums enter, drums run, bass pump, pluck chug, strings hold 0.7, last drums fill
section low    8 = chords low, drums half, bass long, pluck climb 0.7, strings hold, last drums fill

form = start verse/ride lift cruise chase low verse/ride surge cruise/low lift/climb chase start/low ride/climb surge cruise lift chase
)";

}

const Song* FindSong(std::string_view name) {
    static const Song menu = ReadSong(Menu), race = ReadSong(Race);
    return name == "menu" ? &menu : name == "race" ? &race : nullptr;
}
}
