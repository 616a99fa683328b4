/*
 * Builds a SlotCarAppearance from a league's TierContext, either from the parts installed now or
 * from those recorded for the title. Each successful call makes a new object; BoxWinningCar also
 * publishes its own in a context box.
 */
#include "game/career/looks.h"
#include "game/career/car_colours.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"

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

// League 3 reads the box "TierF3" and writes "WinningCar3". A negative winningBodyShell means that
// no title is recorded: the result is then empty and the box is left alone.
std::shared_ptr<SlotCarAppearance> BoxWinningCar(int league) {
    const std::string number = std::to_string(league);
    // The cast gives null for an object of another type as well, so the one test below covers
    // both.
    const auto* tier = dynamic_cast<TierContext*>(ContextBox::Get("TierF" + number).unboxed.Object());
    if (!tier || tier->winningBodyShell < 0)
        return {};
    const auto car = std::make_shared<SlotCarAppearance>();
    car->bodyShell = tier->winningBodyShell;
    car->bodyShellPattern = tier->winningBodyShellPattern;
    // The winner's colours are kept as keys of the colour table and are looked up here, while
    // LooksOf asks the tier for finished colours.
    car->liveryA = CarColourTable::Get(tier->winningCarColA);
    car->liveryB = CarColourTable::Get(tier->winningCarColB);
    car->sponsorA = tier->winningSponsorA;
    car->sponsorB = tier->winningSponsorB;
    car->sponsorC = tier->winningSponsorC;
    car->sponsorD = tier->winningSponsorD;
    car->sponsorE = tier->winningSponsorE;
    Context::Box("WinningCar" + number, car);
    return car;
}
