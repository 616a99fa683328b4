// The page of the leases: three offers, or what is on loan already.
#include "engine/base/text.h"
#include "engine/scene/world.h"
#include "game/career/race_data.h"
#include "game/core/data/career.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"
#include "game/garage/upgrade_shop.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/screens/rows.h"
#include "game/tweaks/career.h"
#include "game/tweaks/twk.h"
#include "game/ui/widgets/tweak_widgets.h"

using MyExtensions::Loc;

namespace {
enum CardState { Blocked, OnOffer, InForce };
// As texts call them; by effect.
constexpr const char* EffectNames[] = {"NONE",     "BRAKING",      "EFFICIENCY", "TYREGRIP", "AERODYNAMICS",
                                       "TOPSPEED", "ACCELERATION", "GEARCHANGE", "TYREWEAR"};

Ref<Buffs> Offers() {
    const int league = TWK::LeagueNumber;
    return league >= 1 && league <= 5 ? Buffs::byTier[static_cast<std::size_t>(league)] : Ref<Buffs>();
}

std::string Of(const List<std::string>& list, int effect) {
    const auto place = static_cast<std::size_t>(effect);
    return place < list.size() ? list[place] : "";
}

Ref<Object> LogoOf(const std::string& name) {
    if (TWK::RaceData)
        for (const Ref<TeamData>& team : TWK::RaceData->teamsInRace)
            if (team && team->teamName == name)
                return team->logo;
    return {};
}
} // namespace

void UpgradeShop::RefreshBuffDisplay() {
    const Ref<Buffs> offers = Offers();
    if (!offers)
        return;
    offers->RefreshCosts();
    const bool lent = offers->activeBuff.laps > 0;
    if (activeBuff) {
        activeBuff->Switch(lent);
        if (lent)
            PopulateBuff(*activeBuff, offers->activeBuff, InForce);
    }
    if (lent)
        Context::Box("ActiveSlot", Buffs::ActiveBuffDriver());
    for (std::size_t i = 0; i < std::min(availableBuffs.size(), offers->availableBuffs.size()); ++i) {
        Context::Box("Slot" + std::to_string(i + 1), Buffs::Driver(static_cast<int>(i)));
        PopulateBuff(*availableBuffs[i], offers->availableBuffs[i], lent ? Blocked : OnOffer);
    }
}

void UpgradeShop::PopulateBuff(Object& card, const Buffs::RandomBuff& lease, int state) {
    card.Switch(lease.laps > 0);
    if (lease.laps <= 0)
        return;
    const bool drawback = lease.negative != Buffs::Effect::None;
    const std::string gain = EffectNames[lease.positive], loss = EffectNames[lease.negative];
    const auto icon = [&](const char* name, int effect) {
        if (const Ref<Image> image = MyExtensions::GetComponentInChild<Image>(card, name))
            image->sprite = Of(buffEffectSprites, effect);
    };
    icon("Img_PosEffect_Icon", lease.positive);
    SetRowText(card, "Text_Buff_Lap_Uses_Value", std::to_string(lease.laps));
    SetRowLogo(card, "Img_Team_Logo_BG", LogoOf(lease.team));
    SetRowText(card, "Text_Buff_Title", Loc("[BUFF_" + gain + (drawback ? "_MEGA" : "") + "_PACK_TITLE]"));
    SetRowText(card, "Text_L2Info", Loc("[UPGRADE_" + gain + "]"));
    SetRowText(card, "Text_L2Value", Loc(drawback ? "[+2]" : "[+1]"));
    SetRowText(card, "Text_Lease_Cost", MyExtensions::Delimit(lease.cost));
    ShowRowPart(card, "Buff_Detail_R2", drawback);
    if (drawback) {
        SetRowText(card, "Text_R2Info", Loc("[UPGRADE_" + loss + "]"));
        icon("Img_NegEffect_Icon", lease.negative);
    }
    if (const Ref<ShowBuffState> shown = card.Get<ShowBuffState>())
        shown->SetState(state);
}

void UpgradeShop::LicenseBuff(int offer) {
    const Ref<Buffs> offers = Offers();
    if (!offers || offers->activeBuff.laps > 0)
        return Hullabaloo::AutoPlay("Error");
    const Buffs::RandomBuff& lease = offers->availableBuffs.at(static_cast<std::size_t>(offer));
    if (lease.laps <= 0)
        return Hullabaloo::AutoPlay("Error");
    if (TWK::Bux < lease.cost)
        return TooDear();
    Pay(lease.cost);
    offers->MakeActive(offer);
    Hullabaloo::AutoPlay("Buy");
    RefreshBuffDisplay();
    CareerData::Save("");
}

void UpgradeShop::CancelBuff() {
    if (const Ref<Buffs> offers = Offers()) {
        offers->CancelActiveBuff();
        RefreshBuffDisplay();
        CareerData::Save("");
    }
}
