#include "game/ghosts/ghost_lap.h"
#include "engine/base/fault.h"
#include "game/core/text/figures.h"
#include "game/core/text/loc.h"

std::string LB_Entry::TimeString() const {
    return Blank() ? "-" : MyExtensions::MinutesSecondsThousandths(time);
}

namespace {
constexpr std::string_view Mark = "GHOST1\r\n"; // breaks when somebody converts line ends
constexpr std::size_t LongestName = 24, LongestText = 255;

std::uint32_t Sum(std::string_view bytes) {
    std::uint32_t sum = 2166136261u;
    for (const char byte : bytes)
        sum = (sum ^ static_cast<std::uint8_t>(byte)) * 16777619;
    return sum;
}

// Numbers of four bytes, the lowest first; texts behind their length.
void PutNumber(std::string& file, std::uint32_t value) {
    for (int i = 0; i < 4; ++i)
        file += static_cast<char>(value >> (8 * i));
}
void PutText(std::string& file, std::string_view text) {
    text = text.substr(0, LongestText);
    file += static_cast<char>(text.size());
    file += text;
}

struct Reader {
    std::string_view rest;

    std::string_view Take(std::size_t count) {
        if (count > rest.size())
            throw Fault("it is cut off");
        const std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    int Number() {
        std::uint32_t value = 0;
        const std::string_view bytes = Take(4);
        for (std::size_t i = 0; i < 4; ++i)
            value |= std::uint32_t(static_cast<std::uint8_t>(bytes[i])) << (8 * i);
        return static_cast<int>(value);
    }
    std::string_view Text() { return Take(static_cast<std::uint8_t>(Take(1)[0])); }
};

// Its thirds make up the lap, and the drive is as long as the lap.
void Check(const GhostLap& lap, int league) {
    constexpr int Longest = 10 * 60 * 10'000, Hundredth = 100; // ten-thousandths of a second
    const LB_Entry& entry = lap.entry;
    if (entry.team / 100 != league - 1 || entry.team % 100 >= 10 || entry.team < 0)
        throw Fault("its car belongs to another league");
    for (const int time : {entry.time, entry.s1, entry.s2, entry.s3})
        if (time <= 0 || time > Longest)
            throw Fault("nobody drives a lap in that time");
    if (!lap.record.RecordAvailable())
        throw Fault("nobody has driven it");
    const int thirds = (entry.s1 + entry.s2 + entry.s3) * Hundredth;
    if (std::abs(entry.time - thirds) > 4 * Hundredth)
        throw Fault("its thirds do not make up the lap");
    if (lap.record.EstimatedTime() * 10'000 < static_cast<float>(entry.time - 4 * Hundredth))
        throw Fault("its drive ends before the lap does");
}
} // namespace

std::string WriteGhost(const GhostLap& lap) {
    const LB_Entry& entry = lap.entry;
    const std::string_view notes = lap.record.Notes();
    std::string file(Mark);
    PutText(file, lap.event);
    PutText(file, entry.name);
    for (const int number :
         {entry.team, entry.time, entry.s1, entry.s2, entry.s3, static_cast<int>(notes.size())})
        PutNumber(file, static_cast<std::uint32_t>(number));
    file += notes;
    PutNumber(file, Sum(file));
    return file;
}

GhostLap ReadGhost(std::string_view file, std::string_view event, int league) {
    if (!file.starts_with(Mark))
        throw Fault("it is no recorded lap");
    Reader reader{file.substr(Mark.size())};
    GhostLap lap;
    lap.event = reader.Text();
    if (lap.event != event)
        throw Fault("it was driven elsewhere");
    lap.entry.name = CleanTyped(reader.Text(), LongestName);
    for (int* number : {&lap.entry.team, &lap.entry.time, &lap.entry.s1, &lap.entry.s2, &lap.entry.s3})
        *number = reader.Number();
    const int length = reader.Number();
    if (length < 0 || length % GhostRecord::FrameSize != 0 ||
        length / GhostRecord::FrameSize > GhostRecord::MostFrames)
        throw Fault("its drive is too long");
    lap.record.SetNotes(reader.Take(static_cast<std::size_t>(length)));
    const std::uint32_t sum = Sum(file.substr(0, file.size() - reader.rest.size()));
    if (static_cast<std::uint32_t>(reader.Number()) != sum || !reader.rest.empty())
        throw Fault("it is damaged");
    Check(lap, league);
    return lap;
}
