// All kinds of perks but the sponsors'. perk_kinds.inc says what each does.
#pragma once
#include "game/career/perk.h"

namespace Perks {
// Declares the class for one entry of the list; the effect is ignored here and used in
// perk_kinds.cpp. Such a kind adds no fields, so its authored numbers are the value and bonusValue
// of Perk.
#define PERK(kind, effect)                                                                                   \
    class kind : public Perk {                                                                               \
    public:                                                                                                  \
        void Apply(bool higher) override;                                                                    \
        static void Describe(Type<kind>& type) { type.base<Perk>(); }                                        \
    };
// As PERK, but HasBonus is false whatever the threshold is. Apply still receives the flag and
// picks between value and bonusValue.
#define MOOD_PERK(kind, effect)                                                                              \
    class kind : public Perk {                                                                               \
    public:                                                                                                  \
        bool HasBonus() const override { return false; }                                                     \
        void Apply(bool higher) override;                                                                    \
        static void Describe(Type<kind>& type) { type.base<Perk>(); }                                        \
    };
#include "game/career/perk_kinds.inc"
#undef PERK
#undef MOOD_PERK

// These two change a pair of values.
class OffTrackHandlingPerk : public Perk {
public:
    // The second pair; the off-track handling itself uses value and bonusValue of the base.
    float impairmentReduction = 0, bonusImpairmentReduction = 0;
    void Apply(bool higher) override;
    static void Describe(Type<OffTrackHandlingPerk>& type);
};

class SlipstreamRangePerk : public Perk {
public:
    // Equal to the decay that ApplyDefaultPerks sets, so a perk without authored decay changes the
    // range alone.
    float slipstreamDecay = 0.01f, bonusSlipstreamDecay = 0.01f;
    void Apply(bool higher) override;
    static void Describe(Type<SlipstreamRangePerk>& type);
};

// Also registers SponsorPerk and GridPosSponsorPerk, which are not declared here.
void AddPerkTypes(Types& types);
} // namespace Perks
