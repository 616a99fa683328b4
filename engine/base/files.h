// Files in one of the application's own folders. No name leads out of it.
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Files {
public:
    Files() = default; // no folder: nothing is there and nothing can be written
    explicit Files(std::filesystem::path folder) : folder(std::move(folder)) {}
    const std::filesystem::path& Folder() const { return folder; }

    // A name may have folders in it: "Pictures/Finish.png".
    std::optional<std::string> Read(std::string_view name) const;   // none when it is missing
    bool Write(std::string_view name, std::string_view text) const; // whole or not at all; why not is logged
    bool Delete(std::string_view name) const;                       // whether there was one
    std::vector<std::string> Names(std::string_view inner = {}) const; // of the files in it, in order

    // Where a file of this name stands; none for a name that leads elsewhere.
    std::optional<std::filesystem::path> Place(std::string_view name) const;

private:
    std::filesystem::path folder;
};
