// Names of the painted layers, and where single pictures lie in them.
#pragma once
#include "art/kit/base.h"

namespace art {
enum Layer {
    plain,
    adverts,
    signs,
    town,
    flats,
    glass,
    timber,
    crowd,
    tyre,
    screen,
    ribs,
    wire,
    lamp,
    garage,
    advertsThousands, // the same boards as they were in earlier decades: the shader puts them in their place
    advertsNineties,
    advertsEighties,
    layers
};

// Texture places are left, top, right, bottom.
inline vec4 Advert(int n) { // eight rows of two
    n = ((n % 16) + 16) % 16;
    float u = (n & 1) * 0.5f, v = n / 2 * 0.125f;
    return {u + 0.004f, v + 0.004f, u + 0.496f, v + 0.121f};
}
enum Sign { metres150, metres100, metres50, arrow, firstNumber, chequered = 14, greenLight = 15 };
inline vec4 SignPicture(int n) { // four rows of four
    float u = n % 4 * 0.25f, v = n / 4 * 0.25f;
    return {u + 0.004f, v + 0.004f, u + 0.246f, v + 0.246f};
}
} // namespace art
