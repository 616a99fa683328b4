// Before a race somebody at the pit wall has one piece of news: a tip, a rumour, what became of an old story.
// It stays until the player sends it away. Which one it is, the droplets below say.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/text.h"
#include "game/story/tag_records.h"
#include "game/story/waterfalls.h"

class TeamData;

class PitWallNews : public Component {
public:
    static inline Ref<PitWallNews> inst;

    Ref<Text> newsText, newsHintTitle;
    Ref<Animator> entranceAnim; // whose state "Dialog_Breaking_Entrance" is for breaking news
    Ref<PitWallNewsDroplet> pitWallNewsWaterfall;
    Ref<Object> pitWallNewsCam;
    bool newsDismissed = false; // for good: only the first piece of a race waits

    void DismissNews() { newsDismissed = true; }
    Routine WaitForNewsDismissed();
    void SetTitle(std::string_view key);
    // The fastest first on the layout that the track's name tells. Answers his time.
    static float SortByBestLap(List<TLARecord::TrackRecord>& rows, std::string_view track);

    // ---- each ends when the player has read it ----
    Routine ShowTip();          // the next one
    Routine ShowFirstTimeTip(); // about the kind of race
    Routine ShowTeamBoostOrProblem();
    Routine ShowFallout(std::string key, int variant, bool breaking);
    Routine ShowNews(std::string key);
    Routine MPIntro(); // for friends before one screen

    void OnCreated() override;
    void OnDestroyed() override;
    static void Describe(Type<PitWallNews>& type);

private:
    Routine Run();
    void Begin(const char* source = nullptr);
    void Say(const std::string& text);
};

class TipDroplet : public CooldownDroplet {
public:
    Routine Execute() override { return PitWallNews::inst->ShowTip(); }
    static void Describe(Type<TipDroplet>& type) { type.base<CooldownDroplet>(); }
};

// Once for each kind of race.
class FirstTimeTipDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    Routine Execute() override { return PitWallNews::inst->ShowFirstTimeTip(); }
    static void Describe(Type<FirstTimeTipDroplet>& type) { type.base<CooldownDroplet>(); }
};

// Another team has become faster, or slower, for this race.
class RivalNewsDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    Routine Execute() override { return PitWallNews::inst->ShowTeamBoostOrProblem(); }
    static void Describe(Type<RivalNewsDroplet>& type) { type.base<CooldownDroplet>(); }
};

// The first race on a track's whole length.
class CheckFullTrackDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<CheckFullTrackDroplet>& type) { type.base<CooldownDroplet>(); }
};

// What came of a call, as its script says.
class FalloutDroplet : public CooldownDroplet {
public:
    std::string falloutEvent;
    int alt = -1;
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<FalloutDroplet>& type) { type.base<CooldownDroplet>(); }
};
