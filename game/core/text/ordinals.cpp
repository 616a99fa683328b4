#include "game/core/text/ordinals.h"
#include "game/core/text/locale.h"
#include <algorithm>

namespace {
constexpr std::string_view Usages[] = {"FINISHED",       "RESULTS",     "STANDINGS",
                                       "DRIVEPODIUM",    "FINANCE",     "NEWGP",
                                       "CHAMPSTANDINGS", "CHAMPPODIUM", "CHAMPLEADERBOARDS"};

// Ten numbers have a form of their own, "[3ord]" or "[3ORD]" in capitals; "[ordinal]" is for all others.
std::string Ordinal(Genders genders, int position, bool caps) {
    const std::string number = position >= 1 && position <= 10 ? std::to_string(position) : "";
    const char* kind = number.empty() ? (caps ? "ORDINAL" : "ordinal") : (caps ? "ORD" : "ord");
    return Locale::InternalQuickGet(genders, "[" + number + kind + "]");
}

// D: by the gender of who is meant; M, F: always that one. Small letters: not in capitals.
char RuleFor(std::string_view usage) {
    if (usage.starts_with("ORD_"))
        usage.remove_prefix(4);
    const std::string key = "[ORD_" + std::string(usage) + "]";
    if (std::ranges::find(Usages, usage) == std::end(Usages) || !Locale::Exists(key))
        return 'D';
    const std::string rule = Locale::InternalQuickGet(Genders::M, key);
    return rule.empty() ? 'D' : rule.size() == 1 ? rule[0] : 'm';
}
} // namespace

std::string MyExtensions::OrdinalM(int position, bool caps) {
    return Ordinal(Genders::M, position, caps);
}
std::string MyExtensions::OrdinalF(int position, bool caps) {
    return Ordinal(Genders::F, position, caps);
}
std::string MyExtensions::WithOrdinalM(int position, bool caps) {
    return std::to_string(position) + OrdinalM(position, caps);
}
std::string MyExtensions::WithOrdinalF(int position, bool caps) {
    return std::to_string(position) + OrdinalF(position, caps);
}

std::string Ordinals::Get(int position, std::string_view usage, std::string_view gender) {
    const char rule = RuleFor(usage);
    const bool caps = rule == 'D' || rule == 'M' || rule == 'F';
    const bool female = rule == 'F' || rule == 'f' || ((rule == 'D' || rule == 'd') && gender == "F");
    return Ordinal(female ? Genders::F : Genders::M, position, caps);
}
