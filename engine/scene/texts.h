// Text resources: what authors write as plain text, such as languages and scripts.
#pragma once
#include "engine/base/files.h"
#include "engine/scene/service.h"

class World;

class Texts : public Service {
public:
    explicit Texts(World&) {}
    void Open(std::filesystem::path folder) { files = Files(std::move(folder)); }

    // Read("Languages/EN") is the text of content/Languages/EN.txt; none when there is no such file. What is no
    // text has its own ending: Read("sights/valdor.png").
    std::optional<std::string> Read(std::string_view path) const {
        return files.Read(std::string(path) + (path.ends_with(".png") ? "" : ".txt"));
    }

private:
    Files files;
};
