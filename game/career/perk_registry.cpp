/*
 * Keeps the modifiers that perks change, and saves and restores who owns what. Each mode has its
 * own Apply method, which first resets the modifiers through ApplyDefaultPerks and then adds what
 * that mode allows. In a career the path runs from the loaded text to ownership and slots, then
 * through ApplyCareerPerks to each working perk's Apply, and last to the logos on the car. The
 * modifiers are static and can be read without an instance; the perks and the tables by league
 * need inst.
 */
#include "engine/scene/search.h"
#include "game/career/cast_list.h"
#include "game/career/perk.h"
#include "game/career/tier_context.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/text/locale.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"
#include "game/tweaks/twk.h"

namespace Perks {
void PerkRegistry::Describe(Type<PerkRegistry>& type) {
    using R = PerkRegistry;
    type.field("defaultOffTrackHandlingByTier", &R::defaultOffTrackHandlingByTier);
    type.field("defaultImpairmentReductionByTier", &R::defaultImpairmentReductionByTier);
    type.field("defaultCollisionDamageByTier", &R::defaultCollisionDamageByTier);
    type.field("defaultProOffTrackHandlingByTier", &R::defaultProOffTrackHandlingByTier);
    type.field("defaultProImpairmentReductionByTier", &R::defaultProImpairmentReductionByTier);
    type.field("defaultProCollisionDamageByTier", &R::defaultProCollisionDamageByTier);
    type.field("allPerks", &R::allPerks);
}

// A perk is known by the names of its group and its own: two sponsors' perks may both be called "Win".
void PerkRegistry::OnCreated() {
    inst = this;
    // An authored list takes precedence, and the search is only for an empty one.
    if (allPerks.empty())
        allPerks = Owner().GetAll<Perk>(Among::All);
    // "Win" under "Alpha" becomes "AlphaWin", the name that saves use, so this must happen before
    // a load looks perks up. A perk may be listed just once, or it would get the prefix twice.
    for (const Ref<Perk>& perk : allPerks)
        perk->Owner().SetName(Name(std::string(perk->Owner().Parent()->GetName().Text()) +
                                   std::string(perk->Owner().GetName().Text())));
    for (const Ref<Perk>& perk : allPerks)
        perk->Prepare();
    CareerData::saveAllCareerData.Add(*this, [this] { SaveCareerData(); });
    CareerData::loadAllCareerData.Add(*this, [this] { LoadCareerData(); });
    // Again when everything is loaded and the league's own box is filled.
    CareerData::postCareerLoad.Add(*this, ApplyCareerPerks);
}

// An unknown name gives an empty reference. Loading relies on that for the "NONE" of an empty
// slot.
Ref<Perk> PerkRegistry::GetPerkByName(std::string_view name) const {
    for (const Ref<Perk>& perk : allPerks)
        if (perk->Owner().GetName().Text() == name)
            return perk;
    return {};
}

// ---- in a race ----

void PerkRegistry::StartRace() {
    // Checks left from an earlier race go first, so that those a perk adds in OnRaceStart survive.
    inRacePerkMonitor.clear();
    if (inst)
        for (const Ref<Perk>& perk : inst->allPerks)
            perk->OnRaceStart();
}

void PerkRegistry::EndRace() {
    inRacePerkMonitor.clear();
    if (inst)
        for (const Ref<Perk>& perk : inst->allPerks)
            perk->OnRaceEnd();
}

// A check must not add or remove checks while it runs, as that would invalidate this loop.
void PerkRegistry::MonitorRace() {
    for (const auto& monitor : inRacePerkMonitor)
        monitor();
}

void PerkRegistry::OnStep() {
    if (!inRacePerkMonitor.empty() && TWK::RaceState == "Racing")
        MonitorRace();
}

// ---- what holds ----

namespace {
// The tier is the index itself: in a table of six, tier 5 reads the last entry, while tier 6, a
// negative tier or an empty table gives the fallback.
float ByTier(const List<float>& easy, const List<float>& hard, bool pro, int tier, float otherwise) {
    const List<float>& table = pro ? hard : easy;
    return tier >= 0 && tier < static_cast<int>(table.size()) ? table[static_cast<std::size_t>(tier)]
                                                              : otherwise;
}
} // namespace

// The common starting point of all modes. A new modifier has to be reset here too, or it would
// keep its effect after its perk has left the slot.
void PerkRegistry::ApplyDefaultPerks(int tier, bool allowProMode) {
    const bool pro = allowProMode && TWK::Difficulty_Pro == 1;
    TWK::ProAIFuelTrim = pro ? 0.4f : 0;
    // Zero takes the slipstream away, unlike the initial value in the header. SlipstreamRangePerk
    // or ApplyChampionshipPerks brings it back.
    slipstreamRangeMod = slipstreamGatherMod = 0;
    slipstreamDecayMod = 0.01f;
    turboEffectMod = pro ? 1.25f : 1.5f;
    turboComsumpionMod = componentWearMod = 1;
    turboDownforceMod = wetWearInDryMod = dryGripInWetMod = reserveTankSize = autoQuickStart = 0;
    arcadePhysics = warmTyres = autoTyres = autoFuel = infiniteRewinds = restartGPs = false;
    fuellingRateMod = repairTimeMod = tyreChangeMod = pitWheelRateMod = 1;
    pitGivesRewind = lapGivesRewind = gridPosBoost = 0;
    respawnVelocity = charmOffensive = 0;
    engineerHappiness = commercialHappiness = pitCrewHappiness = 0;
    shadyShield = spinDoctor = notoriety = 1;
    shadyConnections = 10;
    // Sponsors have to be marked again after this and before UpdateBodyshellLogos reads the flags.
    sponsorsActive.fill(false);

    static const List<float> none;
    // Picks the normal or the pro table through member pointers. Without an instance there are no
    // tables, and the fallback holds: 1 for the damage, 0 for the other two.
    const auto table = [&](List<float> PerkRegistry::*easy, List<float> PerkRegistry::*hard,
                           float otherwise) {
        return inst ? ByTier((*inst).*easy, (*inst).*hard, pro, tier, otherwise) : otherwise;
    };
    collisionDamageMod =
        table(&PerkRegistry::defaultCollisionDamageByTier, &PerkRegistry::defaultProCollisionDamageByTier, 1);
    offTrackHandling = table(&PerkRegistry::defaultOffTrackHandlingByTier,
                             &PerkRegistry::defaultProOffTrackHandlingByTier, 0);
    impairmentReduction = table(&PerkRegistry::defaultImpairmentReductionByTier,
                                &PerkRegistry::defaultProImpairmentReductionByTier, 0);
}

float PerkRegistry::PerkSlottedHappinessMod(int count) {
    return count > 2    ? TWK::ThreePerkHappinessBoost
           : count == 2 ? TWK::TwoPerkHappinessBoost
           : count == 1 ? TWK::OnePerkHappinessBoost
                        : TWK::NoPerkHappinessBoost;
}

// Counts owned perks whether slotted or not, but only those good for the present league.
int PerkRegistry::OwnedOfTypeByTier(CharType type) {
    return static_cast<int>(std::ranges::count_if(inst->allPerks, [type](const Ref<Perk>& perk) {
        return perk->owned && perk->staffType == type && perk->ForLeague(TWK::LeagueNumber);
    }));
}

namespace {
// Ties a post to the numbers kept for it. The references lead to the registry and the tweaks
// themselves, so writing through a Mood changes those.
struct Mood {
    CharType post;
    float& trajectory;
    StringTweak& active; // how many of the post's perks work
    // The trait by which a personality affects this post, read from each of the three staff
    // members.
    float StaffCharacter::Traits::*tick;
};

const std::array<Mood, 3>& Moods() {
    using Traits = StaffCharacter::Traits;
    static const std::array<Mood, 3> moods = {
        {{CharType::Engineer, PerkRegistry::engineerHappiness, TWK::_EngineerPerksActive,
          &Traits::engineerTickHappinessMod},
         {CharType::Commercial, PerkRegistry::commercialHappiness, TWK::_CommercialPerksActive,
          &Traits::commercialTickHappinessMod},
         {CharType::PitCrew, PerkRegistry::pitCrewHappiness, TWK::_PitCrewPerksActive,
          &Traits::pitcrewTickHappinessMod}}};
    return moods;
}

// Staff whose perks are used enjoy their work; colleagues add to it or take from it.
void SetTrajectories(const CastList& cast, const Ref<TierContext>& tier) {
    for (const Mood& mood : Moods()) {
        // Without a tier nothing is slotted, so the count is 0.
        const int working =
            !tier ? 0 : static_cast<int>(std::ranges::count_if(tier->activePerks, [&](const Ref<Perk>& perk) {
                return perk && perk->staffType == mood.post && perk->onCooldown < 1;
            }));
        mood.active.Set(working);
        mood.trajectory = PerkRegistry::PerkSlottedHappinessMod(working);
        // The post's own holder is among the colleagues. A boost of 2 with traits of 1, -1 and 0
        // gives 2.
        for (const Mood& colleague : Moods())
            mood.trajectory += cast.GetHiredStaff(colleague.post)->personality.*mood.tick;
        // Comes last because it overrides both results: staff without a perk for this league are
        // moved neither by empty slots nor by colleagues.
        if (PerkRegistry::OwnedOfTypeByTier(mood.post) == 0) { // there is nothing to use
            mood.trajectory = 0;
            mood.active.Set(Locale::Get("[NA]"));
        }
    }
}
} // namespace

// The order matters: reset, handicap of an unfit crew, moods, perks, logos. It can be called again
// at any time, since it starts from the defaults and does not build on the last result.
void PerkRegistry::ApplyCareerPerks() {
    ApplyDefaultPerks(TWK::LeagueNumber, true);
    const Ref<CastList> cast = CastList::inst;
    if (!inst || !cast)
        return;
    // Set after the reset, which would wipe these values, and before the perks, whose effects may
    // replace them.
    if (!cast->hiredPitCrew->Functional()) {
        tyreChangeMod = 3;
        fuellingRateMod = 0.5f;
        repairTimeMod = 2;
    }
    const Ref<TierContext> tier = CONT::Tier;
    // Runs before the check of the tier, so moods are set even when there are no slots.
    SetTrajectories(*cast, tier);
    if (!tier)
        return;
    for (const Ref<Perk>& perk : tier->activePerks) {
        // An empty slot yields empty staff and falls through the test below.
        const Ref<StaffCharacter> staff = perk ? cast->GetHiredStaff(perk->staffType) : Ref<StaffCharacter>();
        // The threshold itself counts as happy: with 60, a happiness of 60 gets the bonus and 59
        // does not.
        if (staff && staff->Functional() && perk->onCooldown == 0)
            perk->Apply(staff->happiness >= perk->bonusThreshold);
    }
    // Needs the sponsors of this round and a tier, hence its place at the end, behind the check
    // above.
    inst->UpdateBodyshellLogos();
}

void PerkRegistry::ApplyChampionshipPerks() {
    const Value help = ContextBox::Get("Championship").Item("OffTrackHandling");
    ApplyDefaultPerks(ContextBox::Get("WorldEvent").Item("Tier").ToInt(), false);
    // The setting works as a switch: any amount above 0 gives the same fixed help, and only while
    // there is a championship.
    if (CONT::Championship && help.ToFloat() > 0) {
        offTrackHandling = 0.5f;
        impairmentReduction = 1;
    }
    slipstreamRangeMod = turboDownforceMod = 1;
    slipstreamDecayMod = 0.01f;
}

void PerkRegistry::ApplyHotLapPerks() {
    ApplyDefaultPerks(1, false);
    // Of the tables for tier 1 only the collision damage remains in force.
    offTrackHandling = impairmentReduction = 0;
}

void PerkRegistry::CheckForUpgradedPerks() {
    // Climbs one owned step at a time. With A, B and C in a chain, owning A and B turns A into B;
    // owning A and C leaves A, as the gap stops the climb. A chain must not lead back to itself,
    // or the loop would not end.
    for (Ref<Perk>& slot : CONT::Tier->activePerks)
        while (slot && slot->upgrade && slot->upgrade->owned)
            slot = slot->upgrade;
}

// ---- logos ----

// Active sponsors without a place take those of sponsors who have gone.
void PerkRegistry::UpdateBodyshellLogos() {
    TierContext& tier = *CONT::Tier.Get();
    activeSponsorsWithoutSlot.clear();
    // Replacements are remembered for one update only; -1 means none chosen yet.
    remapChangedSponsors.fill(-1);
    // League 5 has the ids 0 to 9 and league 1 has 40 to 49. Leagues outside 1 to 5 would leave
    // the array of 50.
    const int first = 50 - 10 * TWK::LeagueNumber;
    for (int sponsor = first; sponsor < first + 10; ++sponsor)
        if (sponsorsActive[static_cast<std::size_t>(sponsor)] &&
            std::ranges::none_of(tier.SponsorSlots(), [&](const int* slot) { return *slot == sponsor; }))
            activeSponsorsWithoutSlot.push_back(sponsor);
    // Only after the waiting list is complete, because the slots draw from it. Empty places stay
    // empty here.
    for (int* slot : tier.SponsorSlots())
        *slot = CheckSponsorSlotted(*slot, false);
    for (float* time : tier.SponsorTimes())
        *time = static_cast<float>(Owner().InWorld().clock.Time()) - 5;
    // Rises with each update, even if no logo has changed.
    ++tier.sponsorTally;
}

// An active sponsor keeps its place. One that has gone hands all its places to the same successor:
// if 3 has left and 7 waits, two slots with 3 both become 7. With nobody waiting the result is -1.
int PerkRegistry::CheckSponsorSlotted(int id, bool fillEmpty) {
    // Takes the first in line off the list, so a sponsor is handed out once.
    const auto next = [this] {
        if (activeSponsorsWithoutSlot.empty())
            return -1;
        const int sponsor = activeSponsorsWithoutSlot[0];
        activeSponsorsWithoutSlot.erase(activeSponsorsWithoutSlot.begin());
        return sponsor;
    };
    // No valid id means an empty place. With fillEmpty each such call uses up another waiting
    // sponsor.
    if (id < 0 || id >= static_cast<int>(sponsorsActive.size()))
        return fillEmpty ? next() : -1;
    const auto place = static_cast<std::size_t>(id);
    if (sponsorsActive[place])
        return id;
    int& replacement = remapChangedSponsors[place];
    if (replacement < 0)
        replacement = next();
    return replacement;
}

// ---- saving ----

namespace {
// Where one league's slots are saved, the box of its tier, and the text used when the save has
// none.
struct Slots {
    const char *tag, *tier;
    StringTweak& otherwise;
};
std::array<Slots, 5> AllSlots() {
    return {{{"T5EnabledPerks", "TierF5", TWK::_DefaultSlottedPerksT5},
             {"T4EnabledPerks", "TierF4", TWK::_DefaultSlottedPerksT4},
             {"T3EnabledPerks", "TierF3", TWK::_DefaultSlottedPerksT3},
             {"T2EnabledPerks", "TierF2", TWK::_DefaultSlottedPerksT2},
             {"T1EnabledPerks", "TierF1", TWK::_DefaultSlottedPerksT1}}};
}

// Callers test the result, so a league without a tier in its box is skipped in saving and loading.
Ref<TierContext> TierIn(const char* box) {
    return As<TierContext>(OfType(ContextBox::Get(box).unboxed, typeOf<TierContext>));
}
} // namespace

// Owned perks are written as pairs of name and cooldown, such as "AlphaWin,0,BetaWin,2", so names
// must not contain commas. LoadCareerData reads the same layout.
void PerkRegistry::SaveCareerData() {
    const auto joined = [](std::string& text, const std::string& more) {
        text += (text.empty() ? "" : ",") + more;
    };
    const auto name = [](const Perk& perk) { return std::string(perk.Owner().GetName().Text()); };
    std::string all;
    for (const Ref<Perk>& perk : allPerks)
        if (perk->owned)
            joined(all, name(*perk) + "," + std::to_string(perk->onCooldown));
    CareerData::SaveString("PerksOwned", all);
    for (const Slots& slots : AllSlots())
        if (const Ref<TierContext> tier = TierIn(slots.tier)) {
            std::string text;
            // "NONE" holds the place of an empty slot; without it the perks behind would move up
            // on loading.
            for (const Ref<Perk>& perk : tier->activePerks)
                joined(text, perk ? name(*perk) : "NONE");
            CareerData::SaveString(slots.tag, text);
        }
}

void PerkRegistry::LoadCareerData() {
    const std::string all = CareerData::LoadString("PerksOwned", TWK::DefaultPerks);
    // An empty text ends the load here and leaves ownership, slots and modifiers as they are.
    if (all.empty())
        return;
    // Cleared first, so that perks of the career played before do not stay owned.
    for (const Ref<Perk>& perk : allPerks)
        perk->owned = false;
    // The fields are views into the text, which must therefore live as long as they do.
    const std::vector<std::string_view> fields = Fields(all, ',');
    // Reads whole pairs only: of three fields the last is ignored. Names that match no perk are
    // passed over.
    for (std::size_t i = 0; i + 1 < fields.size(); i += 2)
        if (const Ref<Perk> perk = GetPerkByName(fields[i])) {
            perk->owned = true;
            // A number that cannot be read keeps the present cooldown.
            perk->onCooldown = ParseInt(fields[i + 1]).value_or(perk->onCooldown);
        }
    for (const Slots& slots : AllSlots())
        if (const Ref<TierContext> tier = TierIn(slots.tier)) {
            const std::string text = CareerData::LoadString(slots.tag, slots.otherwise.value);
            const std::vector<std::string_view> names = Fields(text, ',');
            // Missing or unknown names empty their slot, and names beyond the last slot are
            // ignored.
            for (std::size_t i = 0; i < tier->activePerks.size(); ++i)
                tier->activePerks[i] = i < names.size() ? GetPerkByName(names[i]) : Ref<Perk>();
        }
    ApplyCareerPerks();
}
} // namespace Perks
