#include "engine/canvas/counter.h"
#include "engine/animation/ease.h"
#include "engine/animation/movement.h"
#include "engine/canvas/text.h"
#include "engine/scene/world.h"
#include <cmath>

namespace {
std::string Spaced(int number) { // 12 450
    std::string text = std::to_string(std::abs(static_cast<long>(number)));
    for (std::size_t i = text.size(); i > 3; i -= 3)
        text.insert(i - 3, 1, ' ');
    return number < 0 ? "-" + text : text;
}
} // namespace

void Counter::Describe(Type<Counter>& type) {
    type.field("value", &Counter::value).field("time", &Counter::time);
    type.operation("Set", &Counter::Set).operation("Add", &Counter::Add);
}

void Counter::OnEnabled() {
    shown = from = to = value;
    Show();
}

void Counter::Show() {
    if (const Ref<Text> text = Owner().Get<Text>())
        text->text = Spaced(shown);
}

void Counter::OnFrame() {
    if (to != value) {
        from = shown;
        to = value;
        passed = 0;
    }
    if (shown == to)
        return;
    passed += static_cast<float>(Owner().InWorld().clock.RealDelta());
    const bool less = Owner().InWorld().Use<Movement>().less;
    const float share = less ? 1 : Eased(Ease::Out, passed / time);
    shown = share >= 1 ? to : from + static_cast<int>(std::lround(static_cast<float>(to - from) * share));
    Show();
}
