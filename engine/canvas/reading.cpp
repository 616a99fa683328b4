#include "engine/canvas/reading.h"
#include "engine/canvas/hand.h"
#include "engine/scene/search.h"
#include <set>

namespace {
bool CanBeSeen(Object& object) {
    constexpr float Least = 0.1f;
    float alpha = 1;
    for (Ref<Object> up = &object; up; up = up->Parent())
        if (const Ref<Rect> rect = up->Get<Rect>())
            alpha *= rect->alpha;
    return alpha >= Least;
}

// A sprite keeps its name, in brackets.
std::string WithoutMarks(std::string_view text) {
    std::string words;
    while (!text.empty()) {
        const std::size_t end = text.front() == '<' ? text.find('>') : text.npos;
        if (end == text.npos) {
            words += text.front();
            text.remove_prefix(1);
            continue;
        }
        if (const std::string_view mark = text.substr(1, end - 1); mark.starts_with("sprite"))
            words += "(" + std::string(mark.substr(7)) + ")";
        text.remove_prefix(end + 1);
    }
    return words;
}

Vec2 MiddleOf(const Rect& rect) {
    return Vec2(rect.ToScreen() * Vec3(rect.Size() / 2.0f, 1));
}
} // namespace

std::vector<Reading> ReadScreen(World& world) {
    Screen& screen = world.Use<Screen>();
    const Vec2 room = screen.Size();
    std::vector<Reading> all;
    std::set<const Control*> told;
    const auto add = [&](Object& object, const Ref<Text>& text, const Ref<Control>& control) {
        const Ref<Rect> rect = object.Get<Rect>();
        if (!rect || !CanBeSeen(object))
            return;
        const Vec2 at = MiddleOf(*rect);
        if (at.x < 0 || at.y < 0 || at.x > room.x || at.y > room.y)
            return;
        const bool usable = control && control->usable && screen.CanReach(*control);
        all.push_back({text ? WithoutMarks(text->text) : "", at, text, control,
                       control && control->SelectedBy(0), usable});
        told.insert(control.Get());
    };
    for (const Ref<Text>& text : FindAll<Text>(world))
        if (text->Running() && !text->text.empty())
            add(text->Owner(), text, InParents<Control>(text->Owner()));
    for (const Ref<Control>& control : FindAll<Control>(world))
        if (!told.contains(control.Get()) && control->CanBeSelected())
            add(control->Owner(), nullptr, control);
    std::ranges::stable_sort(all, [](const Reading& a, const Reading& b) {
        constexpr float Line = 12; // pixels that still count as the same line
        return std::abs(a.at.y - b.at.y) > Line ? a.at.y > b.at.y : a.at.x < b.at.x;
    });
    return all;
}
