// Messages between machines, byte by byte: low bytes first, the same on every machine.
//
// What is read comes from outside. A reader throws a Fault for a message that is too short, too long, or
// holds a number that is none; whoever reads catches it and drops the message.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

class ByteWriter {
public:
    std::string bytes;
    ByteWriter& Byte(int value);
    ByteWriter& Short(int value); // -32768 to 32767
    ByteWriter& Int(std::int32_t value);
    ByteWriter& Float(float value);
    ByteWriter& Text(std::string_view text); // cut after 65535 bytes

private:
    void Put(std::uint32_t value, int count);
};

class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : rest(bytes) {}
    int Byte() { return static_cast<int>(Take(1)); }
    int Short() { return static_cast<std::int16_t>(Take(2)); }
    std::int32_t Int() { return static_cast<std::int32_t>(Take(4)); }
    float Float();
    std::string Text(std::size_t most); // longer ones throw
    std::string Rest(std::size_t most); // all that is left
    void End() const;                   // throws when something is left

private:
    std::uint32_t Take(std::size_t count);
    std::string_view rest;
};
