#include "engine/net/bytes.h"
#include "engine/base/fault.h"
#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

void ByteWriter::Put(std::uint32_t value, int count) {
    for (int i = 0; i < count; ++i)
        bytes += static_cast<char>(value >> (8 * i) & 0xff);
}

ByteWriter& ByteWriter::Byte(int value) {
    Put(static_cast<std::uint32_t>(value), 1);
    return *this;
}

ByteWriter& ByteWriter::Short(int value) {
    Put(static_cast<std::uint32_t>(value), 2);
    return *this;
}

ByteWriter& ByteWriter::Int(std::int32_t value) {
    Put(static_cast<std::uint32_t>(value), 4);
    return *this;
}

ByteWriter& ByteWriter::Float(float value) {
    Put(std::bit_cast<std::uint32_t>(value), 4);
    return *this;
}

ByteWriter& ByteWriter::Text(std::string_view text) {
    text = text.substr(0, 0xffff);
    Put(static_cast<std::uint32_t>(text.size()), 2);
    bytes += text;
    return *this;
}

std::uint32_t ByteReader::Take(std::size_t count) {
    if (rest.size() < count)
        throw Fault("a message is too short");
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < count; ++i)
        value |= static_cast<std::uint32_t>(static_cast<unsigned char>(rest[i])) << (8 * i);
    rest.remove_prefix(count);
    return value;
}

float ByteReader::Float() {
    const float value = std::bit_cast<float>(Take(4));
    if (!std::isfinite(value))
        throw Fault("a message holds a number that is none");
    return value;
}

std::string ByteReader::Text(std::size_t most) {
    const std::size_t size = Take(2);
    if (size > most || size > rest.size())
        throw Fault("a message has a text that is too long");
    const std::string text(rest.substr(0, size));
    rest.remove_prefix(size);
    return text;
}

std::string ByteReader::Rest(std::size_t most) {
    if (rest.size() > most)
        throw Fault("a message is too long");
    return std::string(std::exchange(rest, {}));
}

void ByteReader::End() const {
    if (!rest.empty())
        throw Fault("a message is too long");
}
