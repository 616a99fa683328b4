// Two sponsors want something of the player, and he signs with one of them. They come when nobody else has
// goals for him.
#pragma once
#include "game/career/base_character.h"
#include "game/story/droplet.h"

class SponsorOfferDroplet : public CooldownDroplet {
public:
    Ref<Object> offerScreen;
    int races = 4; // that a contract lasts

    bool CooledDown() override;
    Routine Execute() override;
    void Choose(int offer); // 1 or 2, for the buttons
    void SaveCareer() override;
    void LoadCareer() override;
    static void Describe(Type<SponsorOfferDroplet>& type);

private:
    List<int> FindSponsors() const;
    void Welcome(int sponsor); // who is spoken of as the player's sponsor

    int chosen = 0;   // of the two; 0: not yet
    int sponsor = -1; // who has goals for the player, by his place in the cast
};
