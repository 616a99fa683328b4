#include "game/story/sponsor_offer.h"
#include "engine/base/shuffle.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "game/career/cast_list.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/events/goal_contract.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/career.h"
#include "game/tweaks/twk.h"
#include "game/ui/menu_stack.h"

void SponsorOfferDroplet::Describe(Type<SponsorOfferDroplet>& type) {
    type.base<CooldownDroplet>().field("offerScreen", &SponsorOfferDroplet::offerScreen);
    type.field("races", &SponsorOfferDroplet::races).operation("Choose", &SponsorOfferDroplet::Choose);
}

// Nobody pays for a driver who has never raced.
bool SponsorOfferDroplet::CooledDown() {
    return TWK::CareerRaces > 0 && CONT::Goals && !GoalContract::Running() && FindSponsors().size() >= 2 &&
           CooldownDroplet::CooledDown();
}

List<int> SponsorOfferDroplet::FindSponsors() const {
    List<int> found;
    const auto& all = CastList::inst->sponsors;
    for (std::size_t i = 0; i < all.size(); ++i)
        if (all[i]->leagueNeeded == TWK::LeagueNumber && static_cast<int>(i) != sponsor)
            found.push_back(static_cast<int>(i));
    return found;
}

void SponsorOfferDroplet::Choose(int offer) {
    if (chosen == 0)
        chosen = offer;
}

Routine SponsorOfferDroplet::Execute() {
    TriggerCooldown();
    chosen = 0;
    List<int> interested = FindSponsors();
    Shuffle(interested, Owner().InWorld().FrameSeed(), 20);
    const Ref<GoalSelection> offers[] = {CONT::GoalsOption1, CONT::GoalsOption2};
    for (int number = 0; number < 2; ++number) {
        const auto place = static_cast<std::size_t>(interested[static_cast<std::size_t>(number)]);
        Context::Box("SponsorOffer" + std::to_string(number + 1), CastList::inst->sponsors[place].Get());
    }
    GoalContract::DrawTwo(*offers[0], *offers[1]);
    MenuStack::SHideAndPush(offerScreen);
    if (!offerScreen->Active())
        throw Fault("nobody can see " + offerScreen->Path());
    co_await Until([this] { return chosen > 0; });
    const auto taken = static_cast<std::size_t>(chosen > 1);
    GoalContract::Sign(*offers[taken], races);
    Welcome(interested[taken]);
    Hullabaloo::AutoPlay("PhoneHangUpGood");
    MenuStack::SPop();
}

void SponsorOfferDroplet::Welcome(int who) {
    constexpr int Places = 3; // on the car; news choose one of them
    sponsor = who;
    const auto place = static_cast<std::size_t>(who);
    if (who < 0 || place >= CastList::inst->sponsors.size())
        return;
    for (int number = 1; number <= Places; ++number)
        Context::Box("Sponsor" + std::to_string(number), CastList::inst->sponsors[place].Get());
}

// ---- saving ----

void SponsorOfferDroplet::SaveCareer() {
    CareerData::SaveInt(SaveName() + "_WHO", sponsor);
    Droplet::SaveCareer();
}

void SponsorOfferDroplet::LoadCareer() {
    Welcome(CareerData::LoadInt(SaveName() + "_WHO", -1));
    Droplet::LoadCareer();
}
