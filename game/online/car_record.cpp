#include "game/online/car_record.h"
#include "engine/base/number.h"
#include "engine/net/bytes.h"
#include <algorithm>

namespace {
constexpr float Fastest = 200; // units a second, along each axis
constexpr int Fine = 32767, Coarse = 255;
} // namespace

// Velocities are cut, intents go to the nearest step, halves to the even one.
int CarRecord::Pack(float value, float least, float most, int steps) {
    const float share = std::clamp((value - least) / (most - least), 0.0f, 1.0f) * static_cast<float>(steps);
    return steps == Fine ? static_cast<int>(share) : HalfEven(static_cast<double>(share));
}

float CarRecord::Unpack(int packed, float least, float most, int steps) {
    const float share = static_cast<float>(packed) / static_cast<float>(steps);
    return least + (most - least) * std::clamp(share, 0.0f, 1.0f);
}

std::string CarRecord::Write() const {
    ByteWriter record;
    for (int i = 0; i < 3; ++i)
        record.Float(position[i]);
    record.Float(rotation.x).Float(rotation.y).Float(rotation.z).Float(rotation.w);
    for (int i = 0; i < 3; ++i)
        record.Short(Pack(velocity[i], -Fastest, Fastest, Fine));
    record.Short(Pack(accelerationIntent, -1, 1, Coarse)).Short(Pack(steeringIntent, -1, 1, Coarse));
    record.Short(tick).Float(timer).Int(tick == 1 && pitting);
    return std::move(record.bytes);
}

CarRecord CarRecord::Read(std::string_view bytes) {
    ByteReader record(bytes);
    CarRecord read;
    for (int i = 0; i < 3; ++i)
        read.position[i] = record.Float();
    read.rotation.x = record.Float();
    read.rotation.y = record.Float();
    read.rotation.z = record.Float();
    read.rotation.w = record.Float();
    for (int i = 0; i < 3; ++i)
        read.velocity[i] = Unpack(record.Short(), -Fastest, Fastest, Fine);
    read.accelerationIntent = Unpack(record.Short(), -1, 1, Coarse);
    read.steeringIntent = Unpack(record.Short(), -1, 1, Coarse);
    read.tick = record.Short();
    read.timer = record.Float();
    read.pitting = record.Int() == 1;
    record.End();
    return read;
}
