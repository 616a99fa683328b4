// The content check: everything that content names must exist.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/notes.h"
#include "engine/scene/scenes.h"
#include <algorithm>

void Loader::CheckAll() {
    std::unordered_map<const Component*, std::string> spokenOf;
    places = &spokenOf;
    std::vector<Object*> all;
    std::vector<std::string> names = AllNames();
    // Parts of a screen call what only the whole screen has: scenes bring it along.
    std::ranges::stable_partition(names, [](const std::string& name) { return name.starts_with("scenes."); });
    for (const std::string& name : names)
        all.push_back(&Template(name));
    places = nullptr;
    const auto ask = [&](Component& component) {
        for (const Types::Check& check : types.Checks())
            if (component.Info().Is(*check.type))
                if (const std::string wrong = check.question(component); !wrong.empty())
                    Complain(spokenOf[&component] + ": " + std::string(component.Info().name) + ": " + wrong);
    };
    for (Object* top : all)
        top->Walk([&](Object& object) {
            for (auto& component : object.Components())
                ask(*component);
        });
    Scenes& scenes = world.Use<Scenes>();
    std::string name;
    for (int number = 0; !(name = scenes.NameOf(number)).empty(); ++number)
        if (!scenes.Exists(name))
            Complain("scenes/Numbers.txt:" + std::to_string(number + 1) + ": there is no scene " +
                     Quoted(name));
    for (const auto& check : types.ChecksOfAll())
        check(world, [this](const std::string& wrong) { Complain(wrong); });
}

// A mistake in a template is told once, not again for each of its users.
void Loader::Complain(const std::string& line) {
    constexpr std::size_t Most = 1000; // the first ones say enough
    if (complaints.size() >= Most)
        return;
    const std::size_t arrow = line.rfind(" -> ");
    const std::string_view itself = std::string_view(line).substr(arrow == line.npos ? 0 : arrow + 4);
    if (std::ranges::any_of(complaints, [&](const std::string& known) { return known.ends_with(itself); }))
        return;
    Log(Level::Error, line);
    complaints.push_back(line);
}
