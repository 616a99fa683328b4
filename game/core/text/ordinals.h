// 1st, 2nd, 3rd: what follows a position, as the language, the gender and the screen want it.
#pragma once
#include <string>
#include <string_view>

namespace MyExtensions {
std::string OrdinalM(int position, bool caps = false);
std::string OrdinalF(int position, bool caps = false);
std::string WithOrdinalM(int position, bool caps = false);
std::string WithOrdinalF(int position, bool caps = false);
} // namespace MyExtensions

class Ordinals {
public:
    // Each language decides for each usage, such as "RESULTS" or "DRIVEPODIUM", which form it shows.
    static std::string Get(int position, std::string_view usage, std::string_view gender);
};
