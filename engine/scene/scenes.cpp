/*
 * Finds scenes by name or number and hands the chosen one to World::ChangeScene, which builds it
 * when the next frame begins. Load goes there at once by way of Begin; LoadInBackground only notes
 * what to read, and Present works through that a little each frame until it may call Begin itself.
 * A non-empty `next` is what marks a background load as under way.
 */
#include "engine/scene/scenes.h"
#include "engine/base/text.h"
#include "engine/scene/content.h"
#include "engine/scene/texts.h"
#include <algorithm>

namespace {
constexpr int FilesAFrame = 4; // read in the background

std::vector<std::string> Numbered(World& world) {
    const std::string list = world.Use<Texts>().Read("scenes/Numbers").value_or("");
    std::vector<std::string> names;
    for (std::string_view line : Split(list, '\n'))
        names.emplace_back(line);
    return names;
}
} // namespace

int Scenes::Number() const {
    const std::vector<std::string> names = Numbered(world);
    const auto found = std::ranges::find(names, Name());
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

// A negative number becomes a huge one in the cast and so fails the bound as well.
std::string Scenes::NameOf(int number) const {
    const std::vector<std::string> names = Numbered(world);
    const auto place = static_cast<std::size_t>(number);
    return place < names.size() ? names[place] : "";
}

std::string Scenes::File(std::string_view scene) const {
    std::string inner(scene);
    std::ranges::replace(inner, '/', '.');
    const Loader& loader = world.Use<Content>().Reader();
    if (loader.Has("scenes." + inner))
        return "scenes." + inner;
    // The dot before the name keeps "Ring" from matching "Lowland Ring". When several folders have
    // such a scene, the first in AllNames wins.
    for (std::string& name : loader.AllNames())
        if (name.starts_with("scenes.") && name.ends_with("." + inner))
            return name;
    return {};
}

std::string Scenes::Known(std::string_view scene) const {
    std::string file = File(scene);
    if (file.empty()) {
        std::vector<std::string> known;
        for (const std::string& name : world.Use<Content>().Reader().AllNames())
            if (name.starts_with("scenes."))
                known.push_back(name.substr(name.rfind('.') + 1));
        Log(Level::Error, "there is no scene " + Quoted(scene) + Nearest(scene, known));
    }
    return file;
}

bool Scenes::Load(std::string_view scene) {
    const std::string file = Known(scene);
    if (file.empty())
        return false;
    // Dropping `next` is enough to stop a background load, as Present looks at it first. An
    // unknown scene returns earlier and leaves that load running.
    next.clear();
    Begin(file);
    return true;
}

void Scenes::Begin(const std::string& file) {
    // The lambda holds its own copy of `file`, because it runs after this call has returned. If
    // reading throws, `loaded` is not told.
    world.ChangeScene(file.substr(file.rfind('.') + 1), [this, file](Object& top) {
        world.Use<Content>().Reader().Load(file, top);
        loaded.Tell();
    });
}

bool Scenes::LoadInBackground(std::string_view scene, bool enter) {
    next = Known(scene);
    unread = {next};
    mayEnter = enter;
    return !next.empty();
}

// Present comes last in a frame, so that the next frame can begin with what is ready.
void Scenes::Present() {
    if (next.empty())
        return;
    Loader& loader = world.Use<Content>().Reader();
    // What a file needs joins the same list, so Ready holds only once all of that is read too. Ten
    // files take three calls: 4, 4 and 2.
    for (int i = 0; i < FilesAFrame && !unread.empty(); ++i) {
        const std::string name = std::move(unread.back());
        unread.pop_back();
        for (std::string& needed : loader.ReadAhead(name))
            unread.push_back(std::move(needed));
    }
    // Emptying `next` in the same step keeps the following frame from beginning the scene again.
    if (Ready() && mayEnter)
        Begin(std::exchange(next, {}));
}
