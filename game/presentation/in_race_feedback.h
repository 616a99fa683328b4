// What one player hears and sees of others in a race: the radio messages of his pit wall, which wait in a
// queue until his panel shows them, and the faces that rivals make.
#pragma once
#include "engine/routine/routine.h"
#include "engine/scene/object.h"
#include <deque>

class RacingContext;
class Vehicle;

class InRaceFeedback : public Component {
public:
    struct QueuedPitMessage {
        std::string icon;    // in the player's language, as the text; empty: none
        std::string message; // a key when `lateLocalise` is set
        std::string image, anim;
        Colour barCol;
        Ref<Vehicle> vehicle;      // that it is about
        float duration = 0;        // seconds; 0: as usual
        bool lateLocalise = false; // the text follows the device that the player holds
    };
    static constexpr Colour PitMessageInfo{0.35f, 0.38f, 0.47f, 1}, PitMessageCritical{1, 0.48f, 0.42f, 1},
        PitMessageDestroyed{0.7f, 0.13f, 0.1f, 1}, PitMessageRivalProblem{0.18f, 0.84f, 0.76f, 1},
        PitMessageBoost{1, 0.82f, 0.29f, 1}, PitMessageFuel{1, 0.58f, 0.15f, 1},
        PitMessageWeather{0.42f, 0.72f, 1, 1};
    // Of the faces of those who have something against the player.
    static constexpr Colour emojiColourNemesis{1, 0.3f, 0.24f, 1}, emojiColourHostile{1, 0.55f, 0.24f, 1},
        emojiColourAngry{1, 0.82f, 0.29f, 1};

    // The numbers of the sprites that art draws.
    enum Emote {
        Smile = 0,
        Smug = 1,
        CheekyGrin = 2,
        Happy = 3,
        LOL = 4,
        Wink = 5,
        Hmph = 8,
        UhOh = 9,
        Squint = 10,
        Sad = 11,
        Grief = 12,
        DeadSad = 13,
        No = 14,
        Strain = 15,
        Ooh = 16,
        Woah = 17,
        Dead = 18,
        Well = 19,
        Yikes = 20,
        Blank = 21,
        Exclamation = 22,
        TongueSquint = 24,
        TonguePull = 25,
        GrinTongue = 26,
        SmugLick = 27,
        LickLips = 28,
        SmugKiss = 29,
        WinkKiss = 30,
        SquintKiss = 31
    };

    std::deque<QueuedPitMessage> pitMessQueue;
    bool locked = false;
    bool visible = true; // the panel may show what is queued
    Ref<RacingContext> racingContext;
    Ref<Object> emoteTemplate; // a text with a LocationTracker

    void Show() { visible = visible || !locked; }
    void Hide() { visible = visible && locked; }

    int dismissals = 0; // counts up whenever the message that is shown has to go

    // In the player's language from now on: the boxes that the text speaks of must be filled. While the
    // player stands in the pits only those come that are meant for there.
    void QueuePitMessage(const std::string& message, const Colour& barCol = PitMessageInfo,
                         Ref<Vehicle> vehicle = {}, float duration = 0, bool evenInPits = false,
                         bool lateLocalise = false);
    void ForceHidePitMessage(); // the one that is shown
    void DismissAllPitMessages();
    // To all local players; not to the one whose car it is about.
    static void QueuePitMessageMultiplayer(const std::string& message, const Colour& barCol,
                                           Ref<Vehicle> vehicle = {});
    static void QueuePitMessageSinglePlayer(const std::string& message, const Colour& barCol,
                                            Ref<Vehicle> vehicle = {});

    // A face that pops up over something, and goes again.
    void ShowEmote(Emote face, Object& track, Vec3 offset, const Colour& colour);

    static void Describe(Type<InRaceFeedback>& type);

private:
    Routine LiveAsEmote(Ref<Object> emote);
};
