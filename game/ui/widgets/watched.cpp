#include "game/ui/widgets/watched.h"
#include "engine/base/number.h"
#include "engine/base/text.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/twk.h"
#include <utility>

WatchedQuery::WatchedQuery(std::string_view written, As as)
    : query(written), as(as), plain(ParseFloat(written)), text(written), number(Value(written).ToFloat()) {}

bool WatchedQuery::Read() {
    if (plain)
        return std::exchange(fresh, false);
    if (!AsksTweaks()) {
        tweaksKnown = 0;
        return ReadAnswer(query.Item(query.query));
    }
    const TweakRegistry& tweaks = TWK::Get();
    if (tweaksKnown != tweaks.Version()) {
        tweaksKnown = tweaks.Version();
        tweak = tweaks.Find(query.query);
        if (!tweak)
            return ReadAnswer(query.query);
    }
    return tweak && ReadTweak(*tweak);
}

// Then the tweak can be held, instead of being found by name in every frame.
bool WatchedQuery::AsksTweaks() const {
    static const ContextBox& unnamed = ContextBox::Get("");
    return query.boxedContext == &unnamed && Tweaks::inst &&
           unnamed.unboxed.Object() == Tweaks::inst.Target();
}

bool WatchedQuery::ReadTweak(Tweak& from) {
    const bool first = std::exchange(fresh, false);
    seen = {};
    missing = false;
    if (as == As::Number) {
        const float before = std::exchange(number, from.AsFloat());
        return first || number != before;
    }
    const std::string& now = from.AsString();
    if (now == text)
        return first;
    text = now;
    return true;
}

bool WatchedQuery::ReadAnswer(Value now) {
    if (Tweak* answered = now.AsTweak())
        return ReadTweak(*answered);
    if (!fresh && now == seen && !now.Object()) // an object may have got another name
        return false;
    fresh = false;
    missing = !now;
    text = missing ? "NULL" : now.Text();
    number = now.ToFloat();
    seen = std::move(now);
    return true;
}

// ---- for the content check ----

std::string TweakComplaint(std::string_view name) {
    if (TWK::Get().Find(name))
        return "";
    std::vector<std::string> known;
    for (const TweakRegistry::Entry& entry : TWK::Get())
        known.push_back(entry.name);
    return "there is no tweak " + Quoted(name) + Nearest(name, known);
}

std::string QueryComplaint(std::string_view written) {
    // Anybody may be in a box, and a '?' may become anything.
    return written.find_first_of(".?[") != written.npos ? "" : TweakComplaint(written);
}
