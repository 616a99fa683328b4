// Writes the README's table of controls from content/input/Controls.xml. With --check it only looks whether
// the table is still right, and whether all that the controls name exists.
#include "app/options.h"
#include "app/types.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/scene/loader.h"
#include <algorithm>
#include <fstream>
#include <sstream>

namespace {
constexpr std::string_view Begin = "<!-- controls: made by build/fast/controls -->\n",
                           End = "<!-- end of controls -->";

// "LeftTrigger" is "left trigger", "LeftX" is "left stick", "B" stays.
std::string Readable(std::string_view part) {
    static constexpr std::pair<std::string_view, std::string_view> words[] = {
        {"LeftX", "left stick"},
        {"LeftY", "left stick"},
        {"RightX", "right stick"},
        {"RightY", "right stick"},
        {"Up", "cross up"},
        {"Down", "cross down"},
        {"RightStick", "right stick pressed"},
        {"Comma", "comma"},
        {"Period", "full stop"},
    };
    for (const auto& [name, word] : words)
        if (part == name)
            return std::string(word);
    std::string text;
    for (const char letter : part) {
        const bool capital = std::isupper(static_cast<unsigned char>(letter));
        text += (capital && !text.empty() ? " " : "") + std::string(1, letter);
    }
    if (text.size() > 1 && !std::isdigit(static_cast<unsigned char>(text.back())))
        std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

// What does an action on one kind of device: "A, D or left arrow, right arrow".
std::string Parts(const List<Ref<InputMap>>& maps, std::string_view device, const Action& action) {
    std::string text;
    for (const Ref<InputMap>& map : maps) {
        if (map->device != device || !map->active)
            continue;
        std::string own;
        for (const Binding& binding : map->bind) {
            const std::string part =
                device == "Touch" || device == "Tilt" ? binding.name : Readable(binding.on);
            if (binding.action == action && !part.empty() && own.find(part) == own.npos)
                own += (own.empty() ? "" : ", ") + part;
        }
        if (!own.empty())
            text += (text.empty() ? "" : " or ") + own;
    }
    return text;
}

std::string Table(Object& controls) {
    const auto maps = controls.GetAll<InputMap>(Among::All);
    std::string table = "| | keyboard | game pad | touch |\n| --- | --- | --- | --- |\n";
    for (const Ref<InputActions>& list : controls.GetAll<InputActions>(Among::All))
        for (const ActionNote& action : list->action) {
            if (action.what.empty())
                continue;
            const std::string touch = Parts(maps, "Touch", action.name),
                              tilt = Parts(maps, "Tilt", action.name);
            table += "| " + action.what + " | " + Parts(maps, "Keyboard", action.name) + " | " +
                     Parts(maps, "Pad", action.name) + " | " + touch +
                     (touch.empty() || tilt.empty() ? "" : " or ") + tilt + " |\n";
        }
    return table;
}
} // namespace

int main(int count, char** words) try {
    const bool check = count > 1 && std::string_view(words[1]) == "--check";
    int mistakes = 0;
    const LogListener listener(
        [&](Level level, std::string_view) { mistakes += level != Level::Information; });
    Types types;
    AddTypes(types);
    World world;
    Loader loader(world, types, FindContent());
    Object& controls = loader.Template("input.Controls");
    world.Use<Input>().Use(controls);

    const std::filesystem::path file = FindContent().parent_path() / "README.md";
    std::string text = (std::ostringstream() << std::ifstream(file).rdbuf()).str();
    const std::size_t begin = text.find(Begin), end = text.find(End);
    if (begin == text.npos || end == text.npos)
        throw Fault("README.md has no place for the controls");
    const std::string before = text;
    text.replace(begin + Begin.size(), end - begin - Begin.size(), Table(controls));
    if (!check)
        std::ofstream(file) << text;
    else if (text != before)
        throw Fault("README.md tells old controls: build/fast/controls writes the new ones");
    return mistakes ? 1 : 0;
} catch (const std::exception& fault) {
    Log(Level::Error, fault.what());
    return 1;
}
