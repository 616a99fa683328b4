/*
 * Moves one field between two values in real time, and back again. OnCreated binds the field and
 * reads both ends; Play, Back and Leave each hand a start, a goal and a time to Begin, which
 * replaces whatever was under way, and OnFrame carries it on.
 */
#include "engine/animation/motion.h"
#include "engine/animation/movement.h"
#include "engine/base/text.h"
#include "engine/scene/world.h"
#include <algorithm>
#include <cmath>

void Motion::Describe(Type<Motion>& type) {
    type.field("of", &Motion::of).field("field", &Motion::field).field("from", &Motion::from);
    type.field("to", &Motion::to).field("time", &Motion::time).field("wait", &Motion::wait);
    type.field("ease", &Motion::ease)
        .field("backTime", &Motion::backTime)
        .field("backEase", &Motion::backEase);
    type.field("start", &Motion::start);
    type.operation("Play", &Motion::Play).operation("Back", &Motion::Back).operation("End", &Motion::End);
}

void Motion::OnCreated() {
    const std::string what = of + "." + field;
    moved = Moved(Owner(), what);
    if (!moved.Mixes())
        throw Fault(Quoted(what) + " has no middle between two values");
    // Both ends start as the value the field has now, so an empty `from` or `to` means that value.
    first = last = moved.Get();
    if ((!from.empty() && !moved.Read(from, first)) || (!to.empty() && !moved.Read(to, last)))
        throw Fault(field + " wants " + moved.Wants());
}

void Motion::OnEnabled() {
    if (start && moved.There())
        Play();
}

void Motion::Begin(const MovedValue& value, const MovedValue& end, float seconds, float after, Ease how) {
    begin = value;
    goal = end;
    length = seconds;
    // Waiting is time below 0: with a wait of 0.5 it starts at -0.5, and Eased answers 0 until
    // that has passed.
    passed = -after;
    now = how;
    moving = moved.There();
    if (moving && Owner().InWorld().Use<Movement>().less) { // only what fades takes its time
        passed = 0;
        // An alpha of 0.4 seconds then takes 0.1; other fields get length 0 and are at their goal
        // at once.
        length = field == "alpha" ? std::min(length, Movement::Fade) : 0;
        moving = length > 0;
    }
    if (moved.There())
        Show(moving ? 0 : 1);
}

void Motion::Play() {
    Begin(first, last, time, wait, ease);
}

void Motion::Back() {
    // Starts from the present value, so turning back halfway does not jump.
    Begin(moved.Get(), first, backTime, 0, backEase);
}

void Motion::Leave() {
    Begin(moved.Get(), first, LeaveTime, 0, Ease::In);
}

void Motion::End() {
    // Only the time is changed; the next OnFrame shows the goal.
    passed = length;
}

void Motion::Show(float share) {
    MovedValue value = begin;
    moved.Mix(value, goal, share);
    moved.Set(value);
}

void Motion::OnFrame() {
    if (!moving)
        return;
    passed += static_cast<float>(Owner().InWorld().clock.RealDelta());
    moving = passed < length;
    Show(moving ? Eased(now, passed / length) : 1);
}
