#include "art/car/teams.h"

namespace art {
const std::vector<Team>& Teams() {
    static const std::vector<Team> t{
        {"Ember", "NORTHLINE", "wobble oil", 0xe0161e, 0xffffff, 0x14161c, 0, 7, 0xffd21a},
        {"Brume", "VOLTA NINE", "TORQUE+", 0x0b3ec8, 0xffcf1a, 0xffffff, 5, 12, 0xff5a1f},
        {"Ostra", "KURVENWERK", "Meridian", 0xffc800, 0x15181e, 0xe0161e, 2, 3, 0x1db6c9},
        {"Verdane", "HALCYON", "pit stop cola", 0x0d9a4e, 0xf6f6f0, 0xffcf1a, 3, 21, 0xf6f6f0},
        {"Tangerin", "MERIDIAN", "Northline", 0xff5200, 0x13305e, 0xffffff, 4, 5, 0x13305e},
        {"Nocturne", "TORQUE+", "Volta Nine", 0x1c2230, 0x17d0cf, 0xffffff, 1, 44, 0x17d0cf},
        {"Magenta", "pit stop cola", "HALCYON", 0xe52a86, 0xffffff, 0x2a1c52, 2, 9, 0xffffff},
        {"Polar", "WOBBLE OIL", "Kurvenwerk", 0xf2f4f6, 0xe0161e, 0x1458d8, 3, 18, 0xe0161e},
        {"Purpura", "NORTHLINE", "TORQUE+", 0x6c2bd0, 0xffa51e, 0xffffff, 0, 30, 0xffa51e},
        {"Azur", "VOLTA NINE", "Meridian", 0x5cc3f2, 0x10284e, 0xff6a1f, 4, 27, 0xff6a1f},
    };
    return t;
}
} // namespace art
