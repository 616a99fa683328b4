// Draws one view of a world into a picture: shadows, wet roads, solid things, sky, and what one sees through.
#pragma once
#include "engine/render/draw_list.h"
#include "engine/render/light_now.h"
#include "engine/render/sight.h"
#include "engine/render/textures.h"
#include "engine/stage/quality.h"

// Shadows of all that stands still, drawn once.
struct StillShadow {
    std::unique_ptr<Target> target;
    glm::mat4 matrix{1}; // from the world to its texture
};

class WorldPainter {
public:
    static constexpr const char* Detail = "detail"; // the texture that all surfaces share
    WorldPainter(MeshBuffers& meshes, Textures& textures, Skins& skins);
    ~WorldPainter();
    WorldPainter(const WorldPainter&) = delete;
    WorldPainter& operator=(const WorldPainter&) = delete;

    struct View {
        const Sight& sight;
        const LightNow& light;
        const Air& air;
        const Quality& quality;
        const StillShadow& still;
        unsigned paint, clouds; // texture arrays
        glm::vec4 road;         // what mirrors: height = x + y * X + z * Z, metres
        float seconds;
        bool sky;
    };
    // The list is sorted already.
    void Draw(const View& view, const Target& target, DrawList& list, Stage& stage);
    StillShadow Bake(DrawList& list, const glm::mat4& light, int texels);
    const StillShadow& Open() const { return open; } // nothing stands in the light

    // Of a material on a canvas, ready to draw with; null: it has none.
    const Program* WearOnCanvas(const Material& material, const Stage& stage);

    int Calls() const { return calls; }         // draw calls since the last question
    int Triangles() const { return triangles; } // the same
    void Count() { calls = triangles = 0; }

private:
    void Fit(const View& view, const Target& target);
    void Send(const View& view);
    void BindPictures(const View& view, Stage& stage);
    void SendInstances(const DrawList& list);
    void Flush();
    void DrawBatches(const std::vector<DrawList::Batch>& batches, const Program& program, bool materials,
                     Stage* stage);
    void DrawDepth(const glm::mat4& light, const std::vector<DrawList::Batch>& batches);
    void DrawCoat(int coat, const DrawList& list, const View& view, Stage& stage);
    void DrawMirror(const View& view, DrawList& list, Stage& stage);
    void DrawSky(const View& view, const DrawList& list);
    void DrawSpecks(const Program& program, const Sight& sight, const Speck* sprites, std::size_t count,
                    float tall = 1);
    void DrawPuffs(const DrawList& list, const Sight& sight);
    void DrawRibbons(const std::vector<MeshPoint>& ribbons, bool added);

    MeshBuffers& meshes;
    Textures& textures;
    Skins& skins;
    Coats coats;
    StillShadow open;
    std::unique_ptr<Target> nearShadows[2], mirrors[2];
    unsigned viewBuffer = 0, instances = 0, nothing = 0, spriteLayout = 0, spriteBuffer = 0;
    unsigned ribbonLayout = 0, ribbonBuffer = 0;
    std::vector<Speck> under; // lamps in wet roads
    int calls = 0, triangles = 0;
    std::size_t queued = 0; // triangles since the last flush
    const bool byProcessor;
    struct __GLsync* drawing = nullptr; // passes when the last queue but one is drawn
};
