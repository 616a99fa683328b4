#include "engine/input/recording.h"
#include "engine/base/fault.h"
#include "engine/base/text.h"
#include <algorithm>
#include <charconv>

namespace {
constexpr std::string_view HoldWords[] = {"", " held", " press"};

// The shortest text that gives the same number again, to the last bit.
template <class Number> std::string Exact(Number number) {
    char text[32];
    return {text, std::to_chars(text, std::end(text), number).ptr};
}

template <class Number> bool ReadExact(std::string_view text, Number& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && number - number == 0;
}

bool ReadLine(const std::vector<std::string_view>& words, Recording& recording) {
    std::uint64_t frame = 0;
    if (words.size() < 2 || !ReadExact(words[0], frame) || frame < recording.frames)
        return false;
    recording.frames = frame;
    if (words[1] == "end")
        return words.size() == 2;
    if (words[1] == "lasts") {
        Recording::Length length{frame, 0};
        if (words.size() != 3 || !ReadExact(words[2], length.seconds) || length.seconds < 0)
            return false;
        recording.lengths.push_back(length);
        return true;
    }
    Recording::Change change{frame, 0, {}, 0, Recording::Hold::No};
    if (words[1] != "player" || words.size() < 5 || !ReadExact(words[2], change.player) ||
        change.player < 0 || !ReadExact(words[4], change.value))
        return false;
    std::string action(words[3]); // a name with blanks is written with _
    std::ranges::replace(action, '_', ' ');
    change.action = Action(action);
    for (std::size_t i = 5; i < words.size(); ++i)
        if (words[i] == "key")
            change.key = true;
        else if (words[i] == "held" || words[i] == "press")
            change.hold = words[i] == "held" ? Recording::Hold::Held : Recording::Hold::Pressed;
        else
            return false;
    recording.changes.push_back(change);
    return true;
}
} // namespace

double Recording::LengthOf(std::uint64_t frame) const {
    const auto next = std::ranges::upper_bound(lengths, frame, {}, &Length::frame);
    return next == lengths.begin() ? 0.02 : std::prev(next)->seconds;
}

std::string Recording::Text() const {
    std::string text;
    auto length = lengths.begin();
    const auto tellLengths = [&](std::uint64_t until) {
        for (; length != lengths.end() && length->frame <= until; ++length)
            text += Exact(length->frame) + " lasts " + Exact(length->seconds) + "\n";
    };
    for (const Change& change : changes) {
        tellLengths(change.frame);
        std::string action = change.action.name.Text();
        std::ranges::replace(action, ' ', '_');
        text += Exact(change.frame) + " player " + Exact(change.player) + " " + action + " " +
                Exact(change.value) + std::string(HoldWords[static_cast<std::size_t>(change.hold)]) +
                (change.key ? " key\n" : "\n");
    }
    tellLengths(frames);
    return text + Exact(frames) + " end\n";
}

Recording Recording::Read(std::string_view text) {
    Recording recording;
    int number = 0;
    for (const std::string_view line : Split(text, '\n')) {
        ++number;
        std::vector<std::string_view> words = Split(line, ' ');
        std::erase(words, std::string_view());
        if (!words.empty() && !words[0].starts_with('#') && !ReadLine(words, recording))
            throw Fault("line " + std::to_string(number) + " of a recording: " + Quoted(line));
    }
    return recording;
}
