// Textures on the graphics card, made when they are first shown and renewed when their pixels change.
#pragma once
#include "engine/render/target.h"
#include "engine/stage/texture.h"
#include <map>

class Textures {
public:
    Textures();
    ~Textures();
    Textures(const Textures&) = delete;
    Textures& operator=(const Textures&) = delete;

    unsigned Fresh(Texture* texture); // its name on the graphics card, brought up to date; null: white
    void Bind(int unit, Texture* texture);
    const Target& TargetFor(Texture& texture); // that cameras draw into
    void Forget();                             // those that nobody has any more

    // Layers of one size in one texture, for pictures that belong together. Kept for the next who has the
    // same.
    unsigned ArrayOf(const std::vector<std::shared_ptr<Texture>>& layers);

private:
    struct Held {
        std::weak_ptr<Texture> owner;
        unsigned id = 0;
        std::uint64_t version = 0;
        std::unique_ptr<Target> target;
    };
    Held& Find(Texture& texture);
    struct HeldArray {
        std::vector<std::shared_ptr<Texture>> layers;
        unsigned id = 0;
    };
    std::map<const Texture*, Held> held;
    std::vector<HeldArray> arrays;
    unsigned white = 0;
};

// Liveries: one array for all cars, so that ten cars in ten colours are drawn at once.
class Skins {
public:
    static constexpr int Across = 1024; // pixels across, of each
    ~Skins();
    int Layer(Texture& texture, bool field); // of this picture; field: more of them will come
    void Bind(int unit);

private:
    struct Worn {
        std::weak_ptr<Texture> owner;
        const Texture* texture = nullptr;
    };
    void Grow(int layers);
    std::vector<Worn> layers;
    unsigned id = 0;
    int room = 0;
};
