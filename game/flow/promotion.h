// A season was won: the old car, the new one, and the next league.
#pragma once
#include "game/flow/screen_step.h"

class F_ShowPromotion : public F_Screen {
public:
    F_ShowPromotion();
    FlowStep Message(const Packet& pack) override; // "SeasonPromote"

    // The career goes on in that league: "F4". In one that it has not seen yet the team gets its first car.
    static void StartLeague(const std::string& newLeague);
};

// What is said on the way up into this league: each has words of its own.
std::string PromotionText(const std::string& key, int league);
