#include "game/story/pranks.h"
#include "game/career/cast_list.h"
#include "game/career/perk_registry.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/text/loc.h"
#include "game/core/tools/chance.h"
#include "game/race/pits/pit_minigame.h"
#include "game/race/racing_context.h"
#include "game/story/facts.h"
#include "game/story/pit_wall_news.h"
#include "game/story/talk.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"

using MyExtensions::Loc;
using MyExtensions::WithParams;

void RivalPrankDroplet::Describe(Type<RivalPrankDroplet>& type) {
    type.base<CooldownDroplet>().field("percentage", &RivalPrankDroplet::percentage);
}
void PrankFalloutDroplet::Describe(Type<PrankFalloutDroplet>& type) {
    type.base<CooldownDroplet>().field("callScreen", &PrankFalloutDroplet::callScreen);
}

namespace {
struct Prank {
    Routine (RivalPrankDroplet::*play)();
    IntTweak& done;
};

// Each league has its own; two have none.
const Prank* PrankOf(int league) {
    static const Prank injure{&RivalPrankDroplet::InjureStaff, TWK::_DoneInjureStaffPrank},
        tyres{&RivalPrankDroplet::RandomTyres, TWK::_DoneTyrePrank},
        paint{&RivalPrankDroplet::PaintCar, TWK::_DonePaintPrank};
    return league == 1 ? &injure : league == 3 ? &tyres : league == 5 ? &paint : nullptr;
}
} // namespace

bool RivalPrankDroplet::CooledDown() {
    if (TWK::IsRestart == 1)
        return false;
    nemesis =
        debugForce == ForceMode::Pass ? Ref<TeamData>(Story::Team(6)) : CastList::GetRandomNemesisFromTier();
    if (!nemesis || !Story::GrandPrix() || !CooldownDroplet::CooledDown() || Percent() > percentage)
        return false;
    const Prank* prank = PrankOf(TWK::LeagueNumber);
    return prank && prank->done.value != 1;
}

Routine RivalPrankDroplet::Execute() {
    const Prank* prank = PrankOf(TWK::LeagueNumber);
    if (!prank) // forced in a league that has none
        co_return;
    prank->done.value = 1;
    co_await (this->*prank->play)();
}

void RivalPrankDroplet::Begin(const char* fallout) {
    TWK::RivalPrankDriver = nemesis->driverId;
    TWK::NewsExpression = "Surprised";
    TWK::RivalPrankFallout = fallout;
}

Routine RivalPrankDroplet::InjureStaff() {
    Begin("[FALLOUT_STAFF_INJURED]");
    Context::Box("Nemesis", nemesis.Get());
    if (const Ref<StaffCharacter> injured = CastList::inst->GetRandomStaff()) {
        Context::Box("Injured", injured.Get());
        injured->injured = Chance().Whole(2, 5);
        injured->ContextSet("RelModSpread", -2);
    }
    std::string news = "[NEWS_STAFF_INJURED]";
    co_await PitWallNews::inst->ShowFallout(std::move(news), 0, true);
    Perks::PerkRegistry::ApplyCareerPerks();
}

Routine RivalPrankDroplet::RandomTyres() {
    Begin("[FALLOUT_TYRES_RANDOM]");
    std::string news = WithParams("[NEWS_TYRES_RANDOM]", Loc(nemesis->liveryDesc));
    co_await PitWallNews::inst->ShowFallout(std::move(news), 0, true);
    RacingContextManager::inst->SinglePlayer()->pitMinigame->randomTyres = true;
}

// In colours that nobody would have chosen, and without any sponsor.
Routine RivalPrankDroplet::PaintCar() {
    constexpr int Palette[] = {0, 2, 3, 4, 9, 14, 15, 16, 17};
    Begin("[FALLOUT_CAR_PAINTED]");
    std::string news = WithParams("[NEWS_CAR_PAINTED]", Loc(nemesis->liveryDesc));
    co_await PitWallNews::inst->ShowFallout(std::move(news), 0, true);

    TierContext& tier = *CONT::Tier.Get();
    const int oldA = tier.carColA, oldB = tier.carColB;
    Story::Reseed(Owner().InWorld());
    const auto any = [this, &Palette] {
        return Palette[Chance().Whole(0, static_cast<int>(std::size(Palette)))];
    };
    for (int tries = 0; tries < 101 && (tier.carColA == oldA || tier.carColB == oldB); ++tries) {
        tier.carColA = any();
        tier.carColB = any();
    }
    for (int* sponsor : tier.SponsorSlots())
        *sponsor = -1;
}

// ---- the call ----

bool PrankFalloutDroplet::CooledDown() {
    return !TWK::RivalPrankFallout.empty() && TWK::RivalPrankDriver >= 0;
}

Routine PrankFalloutDroplet::Execute() {
    Talk call{callScreen,
              CastList::GetMappedDriver(TWK::RivalPrankDriver).Get(),
              TWK::RivalPrankFallout,
              Loc("[PRANK_CALL_END]"),
              {}};
    co_await Ring(std::move(call));
    TWK::RivalPrankFallout.clear(); // he has had his laugh
    TWK::RivalPrankDriver = -1;
    co_await HangUp(false, Ending::Quick);
}
