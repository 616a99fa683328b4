#include "engine/stage/film.h"
#include "engine/stage/stage.h"

void Film::Prepare() {
    if (preparedFilm == film && Prepared())
        return;
    preparedFilm = film;
    pictures.clear();
    Stage& stage = Owner().InWorld().Use<Stage>();
    for (int i = 0; stage.Knows(stage.art.texture, film + "/" + std::to_string(i)); ++i)
        pictures.push_back(stage.FindTexture(film + "/" + std::to_string(i), &Owner()));
    if (pictures.empty())
        pictures.push_back(stage.FindTexture(film, &Owner()));
}

void Film::Play() {
    Prepare();
    playing = true;
}

void Film::Stop() {
    playing = false;
    time = 0;
}

std::shared_ptr<Texture> Film::Picture() const {
    if (pictures.empty())
        return nullptr;
    const std::size_t at = static_cast<std::size_t>(time * speed);
    return pictures[loops ? at % pictures.size() : std::min(at, pictures.size() - 1)];
}

void Film::OnFrame() {
    if (!playing)
        return;
    time += static_cast<float>(Owner().InWorld().clock.RealDelta());
    playing = loops || time * speed < static_cast<float>(pictures.size());
}

void Film::Describe(Type<Film>& type) {
    type.field("film", &Film::film).field("speed", &Film::speed).field("loops", &Film::loops);
    type.operation("Prepare", &Film::Prepare).operation("Play", &Film::Play).operation("Stop", &Film::Stop);
}
