// The page of the people: presents, medics, and how they feel.
#include "engine/canvas/hand.h"
#include "game/career/cast_list.h"
#include "game/garage/upgrade_shop.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/career.h"
#include "game/tweaks/story.h"

namespace {
constexpr CharType Posts[] = {CharType::Engineer, CharType::PitCrew, CharType::Commercial};

Ref<StaffCharacter> Member(int number) {
    const auto place = static_cast<std::size_t>(number);
    return CastList::inst && place < std::size(Posts) ? CastList::inst->GetHiredStaff(Posts[place])
                                                      : Ref<StaffCharacter>();
}
} // namespace

void UpgradeShop::BuyMedic(int member) {
    const Ref<StaffCharacter> who = Member(member);
    const int price = who ? who->MedicCost() : 0;
    if (price > TWK::Bux)
        return TooDear();
    if (price > 0) {
        Pay(price);
        who->injured = 0;
        ShowCare();
    }
}

void UpgradeShop::BuyHappiness(int member) {
    constexpr float Ecstatic = 2.5f;
    const Ref<StaffCharacter> who = Member(member);
    const int price = who ? who->HappinessCost() : 0;
    if (!who || who->id == 0)
        return;
    if (TWK::Bux < price)
        return TooDear();
    Pay(price);
    const float before = who->happiness;
    who->BuyHappiness();
    ++TWK::HappinessPurchaseCount;
    if (before < Ecstatic && who->happiness >= Ecstatic)
        ++TWK::StaffMadeEcstatic;
    if (const Control* const pressed = Owner().InWorld().Use<Screen>().HandOf(0).Selected()) // in his column
        Announce(pressed->Owner(), who.Get(), who->Contextualise("EmotionString").Text(), "Mood",
                 std::clamp(static_cast<int>(std::ceil(who->happiness - before)), 1, 4));
    ShowCare();
}

void UpgradeShop::ShowCare() {
    Hullabaloo::AutoPlay("Buy");
    RefreshPerkSlots();
    RefreshPerkDisplay();
}
