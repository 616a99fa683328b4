// A sponsor pays when the player does what he likes, and has his name on the car. As a perk he belongs to the
// commercial manager.
#pragma once
#include "game/career/perk.h"

namespace Perks {
class SponsorPerk : public Perk {
public:
    enum class AchievementType {
        Win,
        Podium,
        Participation, // money for each lap
        NoCrashes,     // all from here on: a win, and ...
        WinBySeconds,
        OneStop,
        TwoStops,
        NoLeaveTrack,
        NoRewinds
    };
    int sponsorIndex = 0; // in the cast
    AchievementType achievementType = AchievementType::Win;
    int achievementBonus = 0, higherAchievementBonus = 0; // money; the latter from a happy manager's sponsor
    float achievementThreshold = 0, higherAchievementThreshold = 0;
    bool shownFailure = false; // the player knows that it went wrong in this race

    bool Active() const;
    void Apply(bool higher) override;
    std::string DescriptionString() const override;
    std::string HigherDescriptionString() const override;
    std::string Request() const override;
    std::string Fallout() const override;
    int GetReward() override;
    void OnSlotted() override;
    void OnRaceStart() override;
    void OnRaceEnd() override;
    static void Describe(Type<SponsorPerk>& type);

private:
    std::string SponsorName() const;
    bool Achieved(float threshold) const;
    void Monitor();
    void Fail();
};
std::span<const Word> Words(SponsorPerk::AchievementType);

// Pays nothing, but starts the car a place further up.
class GridPosSponsorPerk : public SponsorPerk {
public:
    void Apply(bool higher) override;
    int GetReward() override { return 0; }
    static void Describe(Type<GridPosSponsorPerk>& type) { type.base<SponsorPerk>(); }
};
} // namespace Perks
