// Music for what goes on: one category at a time, blended into the next.
#pragma once
#include "game/presentation/sound/handle.h"

// Belongs to the sound system's template, so that it outlives the career.
class HBMusic : public Component {
public:
    static inline Ref<HBMusic> inst;
    Ref<NoiseHandle> handle;
    std::string cachedCategory = "None"; // that plays; "None" for silence

    void Segue(const std::string& category); // a sound id such as "MusicGame"
    void Decay();
    void OnFocus(); // the player comes back from another window: the music begins again

    void OnCreated() override { inst = this; }
    void OnStarted() override;
    static void Describe(Type<HBMusic>& type);

private:
    Routine SegueLater(std::string category);
};

// For buttons and moments of an animation.
class HBRelay : public Component {
public:
    void Play(const std::string& id);
    void Music(const std::string& id);
    static void Describe(Type<HBRelay>& type);

private:
    Routine MusicLater(std::string id);
};

// Two voices that take turns, in scenes with music of their own.
class BGMusicSelector : public Component {
public:
    Ref<Voice> Track1, Track2;
    int TrackSelector = 0, TrackHistory = 0; // chosen last: 0 or 1; 1 or 2
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<BGMusicSelector>& type);

private:
    void Choose();
};

// Tells where its ear is.
class TrackListener : public Component {
public:
    static inline Vec3 position{0};
    Ref<Ear> ear;
    void OnFrame() override;
    static void Describe(Type<TrackListener>& type);
};
