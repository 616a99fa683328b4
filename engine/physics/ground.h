// All meshes that stand still, seen from above in squares: what lies below a wheel, or ahead of a car, is
// found at once, whatever else there is in the world.
#pragma once
#include "engine/physics/triangles.h"
#include <array>

struct Met;
struct Solid;

class GroundMap {
public:
    struct Piece {
        TriangleTree::Face face; // in the world
        const Solid* solid;
        Vec3 low, high;
    };

    void Build(const std::vector<const Solid*>& meshes);
    // The first that a short way meets before `met.share` of it, on one of the layers.
    void Meet(Vec3 from, Vec3 to, int layers, Met& met) const;
    // Calls a function with each piece that may be in a box.
    template <class Function> void Within(Vec3 low, Vec3 high, Function&& function) const {
        if (columns == 0)
            return;
        const Rough box = RoughBox(low, high);
        const int left = Column(box.low), front = Row(box.low), right = Column(box.high),
                  back = Row(box.high);
        for (int row = front; row <= back; ++row)
            for (int column = left; column <= right; ++column) {
                const auto square = static_cast<std::size_t>(row * columns + column);
                for (std::uint32_t i = begins[square], end = begins[square + 1]; i != end; ++i) {
                    const Rough& each = listed[i];
                    if (each.Meets(box) && (column == left || column == Column(each.low)) &&
                        (row == front || row == Row(each.low))) // in the first square only
                        if (const Piece& piece = pieces[each.Piece()];
                            TriangleTree::Meets(piece.low, piece.high, low, high))
                            function(piece);
                }
            }
    }

private:
    // The box of a piece in so few bytes that a look at all pieces of a square takes a line or two of the
    // processor's memory. Three sides share a number, 15 bits and a spare one each: one subtraction compares
    // them all. Above them is the piece's number.
    struct Rough {
        static constexpr std::uint64_t Spare = 0x8000'8000'8000;
        std::uint64_t low, high; // the spare bits of `high` are set
        bool Meets(const Rough& other) const {
            return ((other.high - low) & (high - other.low) & Spare) == Spare;
        }
        std::uint32_t Piece() const { return static_cast<std::uint32_t>(low >> 48 | high >> 48 << 16); }
    };
    Rough RoughBox(Vec3 low, Vec3 high, std::uint64_t piece = 0) const;
    int Column(std::uint64_t side) const { return static_cast<int>(side & 0x7fff) >> shift; }
    int Row(std::uint64_t side) const { return Column(side >> 16); }
    void List(); // which pieces lie in each square

    std::vector<Piece> pieces;
    std::vector<std::uint32_t> begins; // where a square's list begins
    std::vector<Rough> listed;
    Vec3 corner{0}, fineness{0}, farthest{0}; // steps of a rough box in a unit, and to the far corner
    int shift = 0;                            // a square has 1 << shift of them
    int columns = 0, rows = 0;
};
