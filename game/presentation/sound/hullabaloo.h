// The game's sound system: a library of noises by id, a fixed stock of sources that play them, the levels of
// music, game and menus, and who listens. Game code asks for sounds through NoiseHandle or, for a single one,
// AutoPlay.
#pragma once
#include "game/presentation/sound/damper.h"
#include "game/presentation/sound/listener.h"
#include "game/presentation/sound/source.h"
#include <map>

class Mixer;

class Hullabaloo : public Component {
public:
    static inline Ref<Hullabaloo> inst;

    int audioSourceCount = 200, noiseSourceCount = 100;
    List<Ref<Voice>> sources; // the free ones; lent from the front, given back at the end
    List<Ref<NoiseSource>> noiseSourcePool, allNoiseSources;
    std::map<std::string, Ref<NoiseGroup>, std::less<>> library; // by the name of the group and of its clips

    // What follows does nothing when there is no sound system.
    static Ref<NoiseSource> Noise(std::string_view id); // none: nobody knows the id, or all are taken
    static void AutoPlay(const std::string& id);
    static void AutoPlay(const std::string& id, Vec3 position);
    static void AutoPlay(const std::string& id, Object& track);

    bool AllocateSources(NoiseSource& source, std::size_t count);
    void Release(NoiseSource& source); // ends its sound

    // ---- levels ----
    static inline Damper gameDamper, musicDamper, uiDamper;
    static inline std::vector<Damper> gameDamperStack;
    static inline bool volumesReady = false; // until then all is silent
    static void VolumesReady() { volumesReady = true; }
    static void DampMusic(float level, float rate) { musicDamper.Aim(level, rate); }
    static void DampUI(float level, float rate) { uiDamper.Aim(level, rate); }
    static void DampGame(float level, float rate);
    static void DampGamePush(float level, float rate);
    static void DampGamePop(float rate);
    Damper debugGameDamper, debugMusicDamper, debugUIDamper;
    bool overrideDamping = false;         // then the dampers follow these three
    float duckMusic = 0;                  // share that the music makes way now
    void Duck(const NoiseSource& source); // a source that plays wants the music lower

    // ---- listeners ----
    Ref<Ear> liveListener, altListener;
    static constexpr int maxPlayerCount = 4;
    static inline bool multiListenerMode = false;
    static inline List<Vec3> multiListenerLocations; // one for each player who listens
    static void Listen(Hullabalistener& listener);   // for this frame
    static float SquaredDistanceToListener(Vec3 position);
    static float ApparentDistance(Vec3 position); // to the nearest

    int handlesActive = 0, handlesAllocated = 0;

    Vec3 FromWorld(Vec3 position) const { return Vec3(fromWorld * glm::vec4(position, 1)); }
    float LengthOf(Sound clip) const; // seconds

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLate() override;
    static void Describe(Type<Hullabaloo>& type);

private:
    void Register();
    void SetLevels();
    void ChooseListeners();
    void SwapListeners();
    static float SquaredDistanceToLocations(Vec3 position);
    void LimitInstances();
    void Limit(NoiseGroup& group);

    Mixer* device = nullptr;
    bool shortage = false; // of sources, and it was said
    glm::mat4 fromWorld{1};
    float musicVolumeCache = -1, uiMixerVolumeCache = -1, gameMixerVolumeCache = -1;
    List<Ref<Hullabalistener>> sceneListeners;
    Ref<Hullabalistener> playerListeners[maxPlayerCount], lastChosenListener;
};
