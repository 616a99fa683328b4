#include "game/core/text/entry.h"
#include "game/core/text/unescape.h"

namespace {
using Sub = LocaleEntry::Sub;
using Capitalisation = LocaleEntry::Capitalisation;

// The marks behind an opening bracket; small letters win over capitals.
Capitalisation TakeMarks(std::string_view& text) {
    Capitalisation caps = Capitalisation::None;
    if (text.starts_with('^')) {
        caps = Capitalisation::Upper;
        text.remove_prefix(1);
    }
    if (text.starts_with('.')) {
        caps = Capitalisation::Lower;
        text.remove_prefix(1);
    }
    return caps;
}

Sub MakeSub(char bracket, std::string_view inside, Capitalisation caps) {
    if (bracket == '{') {
        const std::size_t one = inside.find('|'), many = inside.rfind('|');
        if (one == many) // not both
            return {ContextQuery(inside), LocaleEntry::Kind::Query, caps, {}, {}};
        return {ContextQuery(inside.substr(0, one)), LocaleEntry::Kind::Query, caps,
                std::string(inside.substr(one + 1, many - one - 1)), std::string(inside.substr(many + 1))};
    }
    if (inside.starts_with('{') && inside.ends_with('}'))
        return {ContextQuery(inside.substr(1, inside.size() - 2)),
                LocaleEntry::Kind::LocalisedQuery,
                caps,
                {},
                {}};
    return {ContextQuery("[" + std::string(inside) + "]", nullptr), LocaleEntry::Kind::Key, caps, {}, {}};
}
} // namespace

std::string LocaleEntry::Read(std::string_view written) {
    const std::optional<std::string> unescaped = Unescaped(written);
    std::string fault = unescaped ? "" : "Backslash without a meaning: ";
    std::string_view text = unescaped ? std::string_view(*unescaped) : written;
    for (std::size_t open; (open = text.find_first_of("{[")) != text.npos;) {
        const char bracket = text[open];
        parsed.emplace_back(text.substr(0, open));
        text.remove_prefix(open + 1);
        const Capitalisation caps = TakeMarks(text);
        const std::size_t close = text.find(bracket == '{' ? '}' : ']');
        if (close == text.npos)
            return "Missing close bracket: ";
        subs.push_back(MakeSub(bracket, text.substr(0, close), caps));
        if (subs.back().kind != Kind::Key && !subs.back().query.query.starts_with('$'))
            isStatic = false;
        text.remove_prefix(close + 1);
    }
    parsed.emplace_back(text);
    return fault;
}
