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
    };

    void Build(const std::vector<const Solid*>& meshes);
    // The first that a short way meets before `met.share` of it, on one of the layers.
    void Meet(Vec3 from, Vec3 to, int layers, Met& met) const;
    // Calls a function with each piece that may be in a box.
    template <class Function> void Within(Vec3 low, Vec3 high, Function&& function) const {
        if (columns == 0)
            return;
        const auto [left, front, right, back] = Squares(low, high);
        for (int row = front; row <= back; ++row)
            for (int column = left; column <= right; ++column) {
                const auto square = static_cast<std::size_t>(row * columns + column);
                const Listed* const end = listed.data() + begins[square + 1];
                for (const Listed* each = listed.data() + begins[square]; each != end; ++each)
                    if (each->left <= high.x && each->right >= low.x && each->front <= high.z &&
                        each->back >= low.z && each->bottom <= high.y && each->top >= low.y &&
                        (each->column == column || column == left) && (each->row == row || row == front))
                        function(pieces[each->piece]); // in the first square only
            }
    }

private:
    struct Listed { // in a square: the piece's box, to pass over it without a look at the piece
        float left, right, front, back, bottom, top;
        std::uint32_t piece;
        int column, row; // of the first square that it is in
    };
    void List(); // which pieces lie in each square
    // Squares that a box covers: from column and row, to column and row.
    std::array<int, 4> Squares(Vec3 low, Vec3 high) const;

    std::vector<Piece> pieces;
    std::vector<std::uint32_t> begins; // where a square's list begins
    std::vector<Listed> listed;
    Vec3 corner{0};
    float side = 1;
    int columns = 0, rows = 0;
};
