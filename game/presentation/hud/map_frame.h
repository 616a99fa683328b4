// How a circuit lies on a flat map: seen from above, the world's x to the right and z up.
#pragma once
#include "engine/base/values.h"
#include <vector>

struct MapFrame {
    Vec3 middle{0};   // the place of the world that lies in the middle of the map
    float length = 1; // between the two points that lie furthest apart, units
    float angle = 0;  // degrees to turn the map by, so that these two stand one above the other

    // A long and narrow circuit does not lie in the middle of its square but towards the left edge.
    static MapFrame Of(const std::vector<Vec3>& points);

    Vec2 Place(Vec3 point) const { // on a map on which the two are 1 apart
        return Vec2(point.x - middle.x, point.z - middle.z) / length;
    }
};
