#include "engine/base/typed.h"

std::string CleanTyped(std::string_view text, std::size_t most) {
    constexpr std::string_view Marks = "[]{}<>|\x7f";
    std::string result;
    std::size_t letters = 0;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if (byte < ' ' || Marks.find(c) != Marks.npos)
            continue;
        if ((byte & 0xc0) != 0x80 && ++letters > most) // the first byte of a letter
            break;
        result += c;
    }
    return result;
}
