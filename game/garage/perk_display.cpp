#include "game/garage/perk_display.h"
#include "engine/canvas/graphic.h"
#include "game/career/cast_list.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/text/loc.h"
#include "game/garage/upgrade_shop.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/screens/rows.h"
#include "game/tweaks/career.h"
#include "game/tweaks/story.h"

using Perks::Perk;

void ShowPerkSigns(Object& card, const Perk& perk) {
    ShowRowPart(card, "Img_Eng", perk.staffType == CharType::Engineer);
    ShowRowPart(card, "Img_Com", perk.staffType == CharType::Commercial);
    ShowRowPart(card, "Img_Pit", perk.staffType == CharType::PitCrew);
    if (const Ref<Image> icon = MyExtensions::GetComponentInChild<Image>(card, "Img_Perk_Icon"))
        icon->sprite = perk.categorySprite;
}

bool OwnerIsEcstatic(const Perk& perk) {
    const Ref<StaffCharacter> owner =
        CastList::inst ? CastList::inst->GetHiredStaff(perk.staffType) : nullptr;
    return owner && owner->happiness >= perk.bonusThreshold;
}

void PerkDisplay::Describe(Type<PerkDisplay>& type) {
    type.link("lockedUnlockedOwned", &PerkDisplay::lockedUnlockedOwned, Link::Here);
    type.field("titleText", &PerkDisplay::titleText).field("descriptionText", &PerkDisplay::descriptionText);
    type.field("bonusDescriptionText", &PerkDisplay::bonusDescriptionText);
    type.operation("Activate", &PerkDisplay::Activate);
}

PerkDisplay::State PerkDisplay::EffectiveState() const {
    const Ref<TierContext> league = CONT::Tier;
    const bool active = league && std::ranges::find(league->activePerks, perk) != league->activePerks.end();
    return active ? State::Active : perk->owned ? State::Owned : State::Locked;
}

void PerkDisplay::HookUp(const Ref<Perk>& of) {
    perk = of;
    const bool live = EffectiveState() != State::Locked;
    const auto say = [](const Ref<Text>& text, const std::string& key) {
        if (text)
            text->Set(MyExtensions::Loc(key));
    };
    say(titleText, perk->Title());
    say(descriptionText, perk->Description(live));
    say(bonusDescriptionText, perk->BonusDescription(live));
    ShowPerkSigns(Owner(), *perk);
    Show();
}

// Whoever shows a card again has to tell its machine everything anew.
void PerkDisplay::Show() {
    static constexpr const char* Plays[] = {"PerkLocked", "PerkUnlocked", "PerkOwned"};
    static constexpr const char* Words[] = {"[PERK_NOT_YET]", "[ENABLE]", "[DISABLE]"};
    const auto state = static_cast<std::size_t>(EffectiveState());
    SetRowText(Owner(), "ApplyText", MyExtensions::Loc(Words[state]));
    if (lockedUnlockedOwned && lockedUnlockedOwned->Owner().Active())
        lockedUnlockedOwned->Play(Plays[state]);
    ShowState();
}

void PerkDisplay::ShowState() {
    if (!lockedUnlockedOwned || !lockedUnlockedOwned->Owner().Active())
        return;
    const State state = EffectiveState();
    lockedUnlockedOwned->SetWhole("State", static_cast<int>(state));
    lockedUnlockedOwned->SetFlag("Ecstatic", OwnerIsEcstatic(*perk));
    lockedUnlockedOwned->SetFlag("NoBonus", !perk->HasBonus() || (state != State::Locked && perk->Locked()));
    if (lockedUnlockedOwned->Layers() > 2)
        lockedUnlockedOwned->SetWeight(2, state != State::Locked && perk->Locked() ? 1.f : 0.f);
}

void PerkDisplay::OnFrame() {
    if (perk)
        ShowState();
}

void PerkDisplay::Activate() {
    if (!perk)
        return;
    TierContext& league = *CONT::Tier.Get();
    const State state = EffectiveState();
    const auto chosen = static_cast<std::size_t>(TWK::SelectedPerkSlot);
    if (state == State::Active) {
        Hullabaloo::AutoPlay("Select");
        std::ranges::replace(league.activePerks, perk, Ref<Perk>());
        SetRowText(Owner(), "ApplyText", MyExtensions::Loc("[ENABLE]"));
        Perks::PerkRegistry::ApplyCareerPerks();
    } else if (state == State::Owned && chosen < league.activePerks.size()) {
        Hullabaloo::AutoPlay("Select");
        league.activePerks[chosen] = perk;
        perk->OnSlotted();
        TWK::SelectedPerkSlot = -1;
    } else
        Hullabaloo::AutoPlay("Error");
}

// ---- all cards of somebody ----

void PerkLevelDisplay::Describe(Type<PerkLevelDisplay>& type) {
    type.link("lockedUnlockedAnim", &PerkLevelDisplay::lockedUnlockedAnim, Link::Here);
    type.field("staffType", &PerkLevelDisplay::staffType);
    type.field("staffLevelRequired", &PerkLevelDisplay::staffLevelRequired);
}

void PerkLevelDisplay::Gather(CharType of) {
    staffType = of;
    contents = Owner().GetAll<PerkDisplay>(Among::All);
}

int PerkLevelDisplay::GetStaffLevel() const {
    return staffType == CharType::Engineer     ? TWK::EngineerLevel
           : staffType == CharType::Commercial ? TWK::CommercialLevel
           : staffType == CharType::PitCrew    ? TWK::PitCrewLevel
                                               : 0;
}

PerkLevelDisplay::State PerkLevelDisplay::EffectiveState() const {
    const auto owned = [](const Ref<PerkDisplay>& card) { return card && card->perk && card->perk->owned; };
    return !Unlocked()                            ? State::Locked
           : std::ranges::all_of(contents, owned) ? State::Complete
                                                  : State::Unlocked;
}

void PerkLevelDisplay::OnFrame() {
    if (lockedUnlockedAnim)
        lockedUnlockedAnim->SetWhole("State", static_cast<int>(EffectiveState()));
}

void PerkActivationRelay::Describe(Type<PerkActivationRelay>& type) {
    type.operation("ActivatePerk", &PerkActivationRelay::ActivatePerk);
}

void PerkActivationRelay::ActivatePerk(int number) {
    const auto cards = Owner().Children();
    if (number >= 0 && number < static_cast<int>(cards.size()))
        if (const Ref<PerkDisplay> card = cards[static_cast<std::size_t>(number)]->Get<PerkDisplay>())
            card->Activate();
}
