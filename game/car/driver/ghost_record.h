// A drive of a car: noted in every second physics step, played back with a state for each of them. Its own
// values are those of the step that is being played.
//
//     record.Begin();                     // once, before the drive
//     record.Store(car);                  // in each physics step
//     record.BeginPlayback();
//     while (record.Retrieve()) ...       // the same
#pragma once
#include "game/car/driver/led.h"
#include <cstdint>
#include <string_view>

class GhostRecord : public DriveMoment {
public:
    static constexpr int FrameSize = 16;     // bytes of one note
    static constexpr int MostFrames = 9'000; // six minutes; what comes later is not noted

    // Records that were cloned share their notes. Each knows how many of them are its own.
    std::shared_ptr<std::vector<std::uint8_t>> buffer;
    int recordOffset = 0, playbackOffset = 0; // bytes noted, and played; 0: not begun

    void Begin(); // with notes of its own
    void Store(const Vehicle& car);
    void Store(const DriveMoment& moment);
    bool RecordAvailable() const { return recordOffset > 0; }
    float EstimatedTime() const; // seconds; the largest number when nothing is noted
    void CloneFrom(const GhostRecord& other);

    void BeginPlayback() { playbackOffset = 0; }
    bool Retrieve(); // plays another physics step; false at the end

    std::string_view Notes() const;
    void SetNotes(std::string_view notes); // whole notes only; any bytes are a drive that a car can follow

private:
    DriveMoment Decode();
    DriveMoment earlier, later;
    bool everyOther = true;
};
