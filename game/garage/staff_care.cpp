// The page of the people: presents, medics, and how they feel.
#include "game/career/cast_list.h"
#include "game/garage/upgrade_shop.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/twk.h"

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
    if (const int price = who ? who->MedicCost() : 0; price > 0 && TWK::Bux >= price) {
        Pay(price);
        who->injured = 0;
        ShowCare();
    }
}

void UpgradeShop::BuyHappiness(int member) {
    constexpr float Ecstatic = 2.5f;
    const Ref<StaffCharacter> who = Member(member);
    const int price = who ? who->HappinessCost() : 0;
    if (!who || who->id == 0 || TWK::Bux < price)
        return;
    Pay(price);
    const float before = who->happiness;
    who->BuyHappiness();
    ++TWK::HappinessPurchaseCount;
    if (before < Ecstatic && who->happiness >= Ecstatic)
        ++TWK::StaffMadeEcstatic;
    ShowCare();
}

void UpgradeShop::ShowCare() {
    Hullabaloo::AutoPlay("Buy");
    RefreshPerkSlots();
    RefreshPerkDisplay();
}
