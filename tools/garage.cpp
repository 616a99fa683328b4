// What he does in the garage, once after each race: he gives the staff something to do, and buys parts for the car.
#include "engine/base/text.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/core/text/locale.h"
#include "game/tweaks/career.h"
#include "tools/player.h"

namespace {
constexpr int NoPrice = 1 << 30;

int PriceOn(const std::string& words) {
    for (const std::string_view seen : Split(words, '|')) {
        std::string word(seen);
        std::erase(word, ','); // "1,000"
        if (!word.empty() &&
            std::ranges::all_of(word, [](unsigned char letter) { return std::isdigit(letter); }))
            return std::stoi(word);
    }
    return NoPrice;
}
} // namespace

bool Player::UseGarage(const std::vector<Option>& options) {
    if (visit == Visit::Perks && UsePerk(options))
        return true;
    return visit == Visit::Parts && BuyPart(options);
}

// Who sees that his car will soon be worn out keeps the money for its repair.
int Player::Savings() const {
    constexpr float SoonWorn = 60;
    const Ref<TierContext> tier = CONT::Tier;
    return nature.reserve + (tier && tier->reliability < SoonWorn ? TWK::RepairAllCost : 0);
}

// Answers whether he is on his way there. What he wants there he forgets when there is nothing.
bool Player::TurnPage(const std::vector<Option>& options, std::string_view name) {
    constexpr int Patient = 2; // presses after which he believes it
    const auto page =
        std::ranges::find_if(options, [name](const Option& option) { return option.Bears(name); });
    if (page == options.end())
        return false;
    if (tries[page->path] > Patient) {
        visit = visit == Visit::Perks ? Visit::Parts : Visit::Over;
        return false;
    }
    GoTo(*page);
    return true;
}

// He takes what costs least, as long as he keeps a little.
bool Player::BuyPart(const std::vector<Option>& options) {
    const auto isPart = [](const Option& option) {
        return option.path.find("/Button_Upgrade_") != option.path.npos;
    };
    if (std::ranges::none_of(options, isPart)) // perhaps he stands before another of the garage's pages
        return TurnPage(options, "[GARAGE_CAR]");
    const auto offer = std::ranges::find_if(
        options, [](const Option& option) { return option.path.ends_with("/Offer/Body/Buy"); });
    if (!asked.empty()) {
        prices[asked] = offer != options.end() ? PriceOn(offer->words) : NoPrice;
        part = std::exchange(asked, "");
    }
    const Option* next = nullptr;
    for (const Option& option : options)
        if (isPart(option) && (!next || prices[option.path] < prices[next->path]))
            next = &option;
    if (prices[next->path] > TWK::Bux - Savings()) {
        visit = Visit::Over;
        return false;
    }
    const std::string path = next->path;
    GoTo(path == part ? *offer : *next);
    if (aim.empty()) // he has pressed it, and reads the price anew
        asked = path;
    return true;
}

// He fills the free places on the board with the first perk that anybody of the staff has for him, and opens
// another place when a perk waits for it.
bool Player::UsePerk(const std::vector<Option>& options) {
    constexpr std::string_view Staff[] = {"[STAFF_ENGINEER]", "[STAFF_PITCREW]", "[STAFF_COMMERCIAL]"};
    const auto below = [&](std::string_view part) {
        return std::ranges::any_of(
            options, [part](const Option& option) { return option.path.find(part) != option.path.npos; });
    };
    if (below("/Perks/Choice/")) {
        const auto perk =
            std::ranges::find_if(options, [](const Option& option) { return option.Bears("[ENABLE]"); });
        if (perk != options.end())
            GoTo(*perk);
        else if (boss == std::size(Staff) || !TurnPage(options, Staff[boss])) {
            visit = Visit::Parts;
            Tap("Escape", PadB);
        } else if (aim.empty())
            ++boss;
        return true;
    }
    if (!below("/Perks/Slots/"))
        return TurnPage(options, "[GARAGE_PERKS]");
    for (const Option& place : options)
        if (place.Bears("[SPONSOR_SLOT_EMPTY_DESC]") ||
            (place.Bears("[PERK_WAITS]") && PriceOn(place.words) <= TWK::Bux - Savings())) {
            GoTo(place);
            return true;
        }
    visit = Visit::Parts;
    return false;
}
