#include "art/maps.h"
#include "art/kit/ink.h"

namespace art {
std::shared_ptr<Texture> PaintMinimap(const Circuit& circuit) {
    constexpr float wide = 320, high = 192, edge = 16;
    Vec2 low(1e9f), top(-1e9f);
    const auto onPaper = [](const Spot& spot) { return Vec2(-spot.p.x, -spot.p.z); }; // north is up
    for (const Spot& spot : circuit.spots)
        low = glm::min(low, onPaper(spot)), top = glm::max(top, onPaper(spot));
    const Vec2 room = Vec2(wide, high) - 2 * edge, size = glm::max(top - low, Vec2(1));
    const float scale = std::min(room.x / size.x, room.y / size.y);
    const auto place = [&](const Spot& spot) {
        return Vec2(wide, high) / 2.f + (onPaper(spot) - (low + top) / 2.f) * scale;
    };
    Path line;
    for (std::size_t i = 0; i < circuit.spots.size(); i += 4)
        i ? line.Line(place(circuit.spots[i])) : line.Move(place(circuit.spots[i]));
    line.Close();

    Bitmap bitmap(static_cast<int>(wide), static_cast<int>(high));
    Painter painter(bitmap, 1);
    painter.Line(line, White, 9);
    const Spot& start = circuit.spots.front(); // a bar across the road
    const Vec2 across = glm::normalize(Vec2(-start.r.x, -start.r.z)) * 12.f;
    painter.Line(Path().Move(place(start) - across).Line(place(start) + across), White, 6);
    auto texture = std::make_shared<Texture>(bitmap.width, bitmap.height);
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x)
            texture->Pixels()[std::size_t(y * bitmap.width + x)] =
                u8vec4(255, 255, 255, bitmap.Row(bitmap.height - 1 - y)[x][3]);
    return texture;
}
} // namespace art
