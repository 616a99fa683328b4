// One text of a language, taken apart when it is read, so that showing it only joins pieces.
//
//     "Welcome, {Player.FirstName}!"   what a query answers
//     "[^GP_TITLE] {$1}"               another key's text in capitals; what the caller gave with the key
//     "[{WorldEvent.Country}]"         the text of the key that a query answers
//     "{$1} {$1|lap|laps}"             one word for 1, another for any other number
#pragma once
#include "game/core/data/context.h"
#include <string>
#include <string_view>
#include <vector>

struct LocaleEntry {
    enum class Capitalisation { None, Upper, Lower };
    enum class Kind { Query, Key, LocalisedQuery };
    struct Sub {
        ContextQuery query; // a key stands in it with its brackets
        Kind kind;
        Capitalisation caps;
        std::string one, many; // what is shown instead of a number; both empty: the number
    };

    std::vector<std::string> parsed; // one more than there are subs: before, between and after them
    std::vector<Sub> subs;
    std::string metaData;
    bool isStatic = true;       // can't change while the language stays the same
    bool tagForReparse = false; // translated again when somebody asks for it

    // Answers what is wrong with the text, or nothing. A wrong one is still good for something.
    std::string Read(std::string_view text);
};
