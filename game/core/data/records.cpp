#include "game/core/data/records.h"
#include <algorithm>

namespace {
constexpr char Bar = '|', HiddenBar = '\x1f';

std::string Exchanged(std::string_view text, char from, char to) {
    std::string result(text);
    std::ranges::replace(result, from, to);
    return result;
}
} // namespace

std::string Packed(std::string_view text) {
    return Exchanged(text, Bar, HiddenBar);
}

std::string Unpacked(std::string_view field) {
    return Exchanged(field, HiddenBar, Bar);
}

std::vector<std::string_view> Fields(std::string_view record, char separator) {
    std::vector<std::string_view> fields;
    for (std::size_t end = record.find(separator); end != record.npos; end = record.find(separator)) {
        fields.push_back(record.substr(0, end));
        record.remove_prefix(end + 1);
    }
    fields.push_back(record);
    return fields;
}

bool MyExtensions::SameWord(std::string_view one, std::string_view other) {
    const auto small = [](char letter) {
        return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter;
    };
    return std::ranges::equal(one, other, {}, small, small);
}
