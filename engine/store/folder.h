// The folder in which the game may write: pictures, what developers put out, the player's own texts.
#pragma once
#include "engine/base/files.h"
#include "engine/scene/service.h"

class World;

class Folder : public Service, public Files {
public:
    explicit Folder(World&) {}
    void Open(std::filesystem::path folder) { static_cast<Files&>(*this) = Files(std::move(folder)); }
};
