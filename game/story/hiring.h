// Posts of the player's staff find new holders, and those who had to go are not always happy about it.
#pragma once
#include "game/career/staff_character.h"
#include "game/story/droplet.h"

// Fills empty posts; now and then somebody better offers himself.
class NewStaffDroplet : public CooldownDroplet {
public:
    using Candidates = List<Ref<StaffCharacter>>;

    Ref<Object> callScreen, callCompareScreen; // the latter shows the two side by side
    int chanceOfRandomOffer = 10;              // percent, while all posts are held
    int chanceOfFallout = 100; // percent: that the old one takes revenge; else a rival takes him

    bool CooledDown() override;
    Routine Execute() override;
    Routine HireStaff(Candidates candidates);
    Routine OfferReplacementStaff(Ref<StaffCharacter> current, Candidates candidates);
    static void Describe(Type<NewStaffDroplet>& type);

private:
    Ref<StaffCharacter> MostWilling(Candidates& candidates, const Ref<StaffCharacter>& except);
    void Replace(const Ref<StaffCharacter>& hired, const std::string& rivalTeam);
};

// What became of him, told on the pit wall.
class AngryExStaffDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<AngryExStaffDroplet>& type) { type.base<CooldownDroplet>(); }
};
