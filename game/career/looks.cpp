#include "game/career/looks.h"
#include "game/career/tier_context.h"

std::shared_ptr<SlotCarAppearance> LooksOf(const TierContext& tier) {
    const auto car = std::make_shared<SlotCarAppearance>();
    car->bodyShell = tier.installedBodyShell;
    car->bodyShellPattern = tier.installedBodyShellPattern;
    car->liveryA = tier.CarColAColor();
    car->liveryB = tier.CarColBColor();
    car->sponsorA = tier.sponsorA;
    car->sponsorB = tier.sponsorB;
    car->sponsorC = tier.sponsorC;
    car->sponsorD = tier.sponsorD;
    car->sponsorE = tier.sponsorE;
    return car;
}
