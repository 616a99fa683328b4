// A wide place that stands still: ground, roads, buildings, woods. Art builds it as plain lists, cut into
// cells, so that what is out of sight or far away costs little. Lengths in units.
#pragma once
#include "engine/stage/mesh.h"
#include "engine/stage/texture.h"
#include <limits>

struct Scenery {
    static constexpr float Everywhere = std::numeric_limits<float>::infinity();

    // What a part is made of decides how it is drawn; near things first.
    enum class Finish {
        Built, // painted by layers of `paint`: a point's alpha is its layer, its gloss the lamplight there
        Crowd, // the same, jumping; texture: when, and how much
        Road,  // stone and grass; a point's alpha says which, texture x is the lamplight
        Grass,
        Plant,
        PlantFar,
        Grove, // many plants in one mesh, shuffled: a first part of it is an even, thinner wood
        Land,
        LandFar,
        Water,
        Backdrop, // mountains, in thin air
        Wire,     // seen through
        Count
    };

    struct Part {
        std::shared_ptr<Mesh> mesh;
        Finish finish = Finish::Built;
        float from = 0, to = Everywhere; // units from the camera between which it shows
        bool shades = false;             // throws shadows that are drawn anew for what is close
        bool small = false;              // those are left out where the picture is small
        bool still = false;              // throws shadows that are drawn once, for the distance
    };

    // What stands in many places.
    struct Kind {
        struct Level {
            std::shared_ptr<Mesh> mesh;
            Finish finish = Finish::Plant;
            float from = 0;
        };
        std::vector<Level> levels;   // nearest first
        std::shared_ptr<Mesh> shade; // throws its shadow; may be missing
    };
    struct Copy {
        glm::mat4 place{1};
        glm::vec4 tint{1}; // colour of leaves; alpha is the lamplight there
        Vec3 centre{0};
        float radius = 0;
        int kind = 0;
    };
    struct Group { // of copies that stand close to each other
        Vec3 centre{0};
        float radius = 0;
        std::size_t first = 0, count = 0;
        float to = Everywhere; // beyond it parts stand for them
        bool thins = false;    // the player may ask for fewer
    };

    struct Glow { // a lamp that is seen itself
        Vec3 place;
        float size;
        Vec3 light;
        bool lamp = false; // goes on and off with the daylight's lamps
    };
    struct Cloud { // angles in radians, sizes as shares of the distance
        float angle, height, width, high;
        float layer, turned, clear, cover;
    };

    std::vector<Part> parts;
    std::vector<Kind> kinds;
    std::vector<Copy> copies;
    std::vector<Group> groups;
    std::vector<Glow> glows;
    std::vector<Cloud> clouds;
    std::vector<std::shared_ptr<Texture>> paint, cloudPaint; // layers, each list of one size
    std::vector<std::string> complaints;                     // of its text: for whoever asked for it to tell
    std::vector<Vec3> worth;              // places that the shadows for the distance must reach
    std::function<float(Vec3)> lamplight; // 0 to 1 at a place
};
