/*
 * Turns the texts of a clip into calls and values, and keeps the list of things that animations
 * move. An Act finds a component near the object and calls it; a Move splits its keys and answers
 * the value for a moment. Moves remembers for each thing its value from before, the one being
 * mixed and the one last written: Begin, then Mix for each layer, then Write. Move::Keys must have
 * read the keys before KeyAt or At is asked, as those look only at what it stored.
 */
#include "engine/animation/clip.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/world.h"
#include <algorithm>

void Act::Describe(Type<Act>& type) {
    type.field("at", &Act::at).field("call", &Act::call).field("with", &Act::with);
}

void Move::Describe(Type<Move>& type) {
    type.field("what", &Move::what).field("keys", &Move::keys).field("ease", &Move::ease);
}

void Animation::Describe(Type<Animation>& type) {
    type.field("name", &Animation::name).field("length", &Animation::length).field("loop", &Animation::loop);
    type.field("move", &Animation::move).field("act", &Animation::act);
}

namespace {
// The object itself comes first, then each child with everything below it before the next child.
Component* Below(const Object& top, std::string_view type) {
    if (Component* part = FindPart(top, type))
        return part;
    for (auto& child : top.Children())
        if (Component* part = Below(*child, type))
            return part;
    return nullptr;
}
} // namespace

void Act::Do(Object& from) const {
    // "Animator.Play" is split into the type and the operation. Without a dot the whole text is
    // the type and the operation is empty.
    const std::size_t dot = std::min(call.find('.'), call.size());
    const std::string_view type = std::string_view(call).substr(0, dot);
    Component* on = nullptr;
    // The nearest wins, from the object upwards; only if nobody above has the type is it looked
    // for below.
    for (Ref<Object> above = from; above && !on; above = above->Parent())
        on = FindPart(*above, type);
    if (!on)
        on = Below(from, type);
    if (!on)
        return Log(Level::Error, from.Path() + ": an animation found nobody for " + Quoted(call));
    Argument argument{with, {}};
    const Operation* operation = on->Info().FindOperation(call.substr(std::min(dot + 1, call.size())));
    // If the operation wants a thing, `with` is taken as the name of a child. The text goes along
    // in either case.
    if (operation && operation->argument && operation->argument->target && !with.empty())
        if (const Ref<Object> thing = from.Child(with))
            argument.thing = thing;
    from.InWorld().Invoke(*on, call.substr(std::min(dot + 1, call.size())), argument);
}

std::vector<Move::Key> Move::Split() const {
    std::vector<Key> result;
    // Commas part the keys, so a value cannot contain one. Only the first colon counts, so a value
    // may hold more of them.
    for (const std::string_view part : ::Split(keys, ',')) {
        const std::size_t colon = part.find(':');
        Key key;
        if (colon == part.npos || !Read(part.substr(0, colon), key.at))
            throw Fault("keys look like \"0: 64 0, 0.2: 0 0\", not " + Quoted(keys));
        // Two keys may share a time, which makes a jump; only going back is refused.
        if (!result.empty() && key.at < result.back().at)
            throw Fault("keys go on in time, unlike " + Quoted(keys));
        std::string_view value = part.substr(colon + 1);
        // A value of nothing but spaces becomes empty; spaces at its end stay.
        value.remove_prefix(std::min(value.find_first_not_of(' '), value.size()));
        key.text = value;
        result.push_back(std::move(key));
    }
    return result;
}

const std::vector<Move::Key>& Move::Keys(const Moved& moved) const {
    // Read once, for the first thing that asks, and kept from then on, so one Move must not serve
    // two kinds of fields.
    if (!known.empty())
        return known;
    std::vector<Key> read = Split();
    for (Key& key : read)
        if (moved.Mixes() && !moved.Read(key.text, key.value))
            throw Fault(what + " wants " + moved.Wants() + ", not " + Quoted(key.text));
    // Stored only after every key has been read: a fault leaves nothing half done behind.
    return known = std::move(read);
}

std::size_t Move::KeyAt(float time) const {
    // The last key that is not later than the time, or the first if all are later. Of keys at the
    // same time the last one counts.
    std::size_t key = 0;
    while (key + 1 < known.size() && known[key + 1].at <= time)
        ++key;
    return key;
}

MovedValue Move::At(float time, const Moved& moved) const {
    const std::size_t key = KeyAt(time);
    MovedValue value = known[key].value;
    // Before the first key and after the last the value stands still. Between keys at 0 and 0.2,
    // time 0.05 gives a share of 0.25, which is then eased. The next key is later than `time`, so
    // the division is never by zero.
    if (key + 1 < known.size() && time > known[key].at)
        moved.Mix(value, known[key + 1].value,
                  Eased(ease, (time - known[key].at) / (known[key + 1].at - known[key].at)));
    return value;
}

float Animation::Length() const {
    if (length > 0)
        return length;
    // Below 0 means not measured yet. The latest key or call sets the length: with keys up to 0.2
    // and a call at 0.5 it is 0.5.
    if (measured < 0) {
        measured = 0;
        for (const Move& each : move)
            for (const Move::Key& key : each.Split())
                measured = std::max(measured, key.at);
        for (const Act& each : act)
            measured = std::max(measured, each.at);
    }
    return measured;
}

int Moves::Add(Object& from, const std::string& what) {
    // The same text gets the same number. Things that were not found stay in the list too, so
    // asking again gives -1 without logging again.
    for (std::size_t i = 0; i < all.size(); ++i)
        if (all[i].what == what)
            return all[i].moved.There() ? static_cast<int>(i) : -1;
    One one;
    one.what = what;
    try {
        one.moved = Moved(from, what);
        // All three start with what the field holds, so nothing is written until an animation
        // brings another value.
        if (one.moved.Mixes())
            one.before = one.now = one.written = one.moved.Get();
        else
            one.textBefore = one.moved.Text();
    } catch (const Fault& fault) {
        Log(Level::Error, from.Path() + ": " + fault.what());
    }
    const bool there = one.moved.There();
    all.push_back(std::move(one));
    return there ? static_cast<int>(all.size() - 1) : -1;
}

bool Moves::Lost() const {
    return std::ranges::any_of(all, [](const One& one) { return !one.moved.There(); });
}

void Moves::Begin() {
    for (One& one : all) {
        one.now = one.before;
        one.text = nullptr;
    }
}

void Moves::Mix(std::size_t number, const MovedValue& to, float share) {
    all[number].moved.Mix(all[number].now, to, share);
}

// Code may write the same fields: as long as an animation stands still, what code wrote stays.
void Moves::Write() {
    for (std::size_t i = 0; i < all.size(); ++i) { // switching something may bring anything about
        One& one = all[i];
        if (one.moved.Mixes()) {
            // Noted as written before Set runs, so a Write that Set brings about does not write
            // this value again.
            if (one.now != one.written)
                one.moved.Set(one.written = one.now);
        } else if (one.text != one.textWritten) {
            // Compares which text it is, not what it says. Null means that no layer named one, and
            // the text from before returns.
            one.textWritten = one.text;
            one.moved.SetText(one.text ? *one.text : one.textBefore);
        }
    }
}

void Moves::Restore() {
    // With nothing mixed in between, Write puts back the values from before and leaves alone what
    // already has them.
    Begin();
    Write();
}
