#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include <algorithm>
#include <fstream>

namespace fs = std::filesystem;

// Only plain steps downwards. A link in the folder was put there by its owner and may be followed.
std::optional<fs::path> Files::Place(std::string_view name) const {
    const bool odd = std::ranges::any_of(name, [](char c) {
        return static_cast<unsigned char>(c) < ' ' || c == '\\' || c == ':' || c == 127;
    });
    const fs::path path(name);
    if (odd || folder.empty() || name.empty() || path.is_absolute() || path.filename().empty() ||
        std::ranges::any_of(path, [](const fs::path& step) { return step == ".." || step == "."; }))
        return {};
    return folder / path;
}

std::optional<std::string> Files::Read(std::string_view name) const {
    const auto place = Place(name);
    std::error_code error;
    if (!place || !fs::is_regular_file(*place, error))
        return {};
    std::ifstream stream(*place, std::ios::binary);
    if (!stream)
        return {};
    std::string text(fs::file_size(*place, error), '\0');
    stream.read(text.data(), static_cast<std::streamsize>(text.size()));
    text.resize(static_cast<std::size_t>(stream.gcount()));
    return text;
}

// Written beside the old one and then put in its place, so that a game that is killed leaves one of the two.
bool Files::Write(std::string_view name, std::string_view text) const {
    const auto place = Place(name);
    std::error_code error;
    if (place) {
        fs::create_directories(place->parent_path(), error);
        fs::path fresh = *place;
        fresh += ".new";
        std::ofstream stream(fresh, std::ios::binary);
        stream.write(text.data(), static_cast<std::streamsize>(text.size()));
        stream.close();
        if (stream)
            fs::rename(fresh, *place, error);
        if (stream && !error)
            return true;
        fs::remove(fresh, error);
    }
    Log(Level::Error, "The file " + Quoted(name) + " could not be written");
    return false;
}

bool Files::Delete(std::string_view name) const {
    const auto place = Place(name);
    std::error_code error;
    return place && fs::is_regular_file(*place, error) && fs::remove(*place, error);
}

std::vector<std::string> Files::Names(std::string_view inner) const {
    std::vector<std::string> names;
    const auto place = inner.empty() ? folder : Place(inner);
    std::error_code error;
    if (place)
        for (fs::directory_iterator entry(*place, error), end; !error && entry != end; entry.increment(error))
            if (entry->is_regular_file(error))
                names.push_back(entry->path().filename().string());
    std::ranges::sort(names);
    return names;
}
