// A moving picture: a row of textures shown one after the other. Where there is no such row, its first
// picture stands still, and everything else is the same.
#pragma once
#include "engine/scene/object.h"
#include "engine/stage/texture.h"

class Film : public Component {
public:
    std::string film; // art's textures "NAME/0", "NAME/1", ... or the single one "NAME"
    float speed = 12; // pictures a second
    bool loops = true;

    void Prepare();
    bool Prepared() const { return !pictures.empty(); }
    void Play(); // prepares it too
    void Stop(); // back to its first picture
    bool Playing() const { return playing; }
    std::shared_ptr<Texture> Picture() const; // to be shown now; null until it is prepared

    void OnFrame() override;
    void OnDisabled() override { Stop(); }
    static void Describe(Type<Film>& type);

private:
    std::vector<std::shared_ptr<Texture>> pictures;
    std::string preparedFilm;
    bool playing = false;
    float time = 0;
};
