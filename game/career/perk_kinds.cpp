/*
 * Gives the kinds of perks their effects and registers their types. The list in perk_kinds.inc is
 * expanded twice here, first into Apply bodies and then into registrations, with other macros each
 * time. PerkRegistry::ApplyCareerPerks resets the shared modifiers before it calls Apply, so an
 * effect need not undo an earlier one.
 */
#include "game/career/perk_kinds.h"
#include "engine/base/number.h"
#include "game/career/sponsor_perk.h"

namespace Perks {
using R = PerkRegistry;

// The effect is pasted in as a statement and may use v, the value already chosen for the owner's
// mood. A comma outside parentheses would split it into two macro arguments.
#define PERK(kind, effect)                                                                                   \
    void kind::Apply([[maybe_unused]] bool higher) {                                                         \
        [[maybe_unused]] const float v = higher ? bonusValue : value;                                        \
        effect;                                                                                              \
    }
#define MOOD_PERK(kind, effect) PERK(kind, effect)
#include "game/career/perk_kinds.inc"
#undef PERK
#undef MOOD_PERK

// One flag switches both numbers together. They are assigned, not added, so of two such perks in
// the slots the later one counts.
void OffTrackHandlingPerk::Apply(bool higher) {
    R::offTrackHandling = higher ? bonusValue : value;
    R::impairmentReduction = higher ? bonusImpairmentReduction : impairmentReduction;
}

void OffTrackHandlingPerk::Describe(Type<OffTrackHandlingPerk>& type) {
    type.base<Perk>().field("impairmentReduction", &OffTrackHandlingPerk::impairmentReduction);
    type.field("bonusImpairmentReduction", &OffTrackHandlingPerk::bonusImpairmentReduction);
}

void SlipstreamRangePerk::Apply(bool higher) {
    R::slipstreamRangeMod = higher ? bonusValue : value;
    R::slipstreamDecayMod = higher ? bonusSlipstreamDecay : slipstreamDecay;
}

void SlipstreamRangePerk::Describe(Type<SlipstreamRangePerk>& type) {
    type.base<Perk>().field("slipstreamDecay", &SlipstreamRangePerk::slipstreamDecay);
    type.field("bonusSlipstreamDecay", &SlipstreamRangePerk::bonusSlipstreamDecay);
}

void AddPerkTypes(Types& types) {
// The same list again, now with the effect dropped: an entry turns into one add call. The earlier
// definitions had to be undefined first, since a macro cannot be redefined with another body.
#define PERK(kind, effect) types.add<kind>();
#define MOOD_PERK(kind, effect) types.add<kind>();
#include "game/career/perk_kinds.inc"
#undef PERK
#undef MOOD_PERK
    // Kinds written out as classes do not come from the list and have to be named by hand.
    types.add<OffTrackHandlingPerk, SlipstreamRangePerk, SponsorPerk, GridPosSponsorPerk>();
}
} // namespace Perks
