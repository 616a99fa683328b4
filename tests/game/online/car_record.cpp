#include "game/online/car_record.h"
#include "engine/base/fault.h"
#include <gtest/gtest.h>

TEST(CarRecord, ArrivesAsItWasSentWithinAFewSteps) {
    CarRecord sent;
    sent.position = {10, -2.5f, 3000};
    sent.rotation = {0.5f, 0.5f, -0.5f, 0.5f};
    sent.velocity = {250, -200, 12.3f}; // nobody is that fast
    sent.accelerationIntent = 0;
    sent.steeringIntent = -1;
    sent.timer = 61.5f;
    sent.tick = 1;
    sent.pitting = true;
    const std::string bytes = sent.Write();
    EXPECT_EQ(bytes.size(), 48u);
    const CarRecord read = CarRecord::Read(bytes);
    EXPECT_EQ(read.position, sent.position);
    EXPECT_EQ(read.rotation, sent.rotation);
    EXPECT_EQ(read.velocity.x, 200);
    EXPECT_EQ(read.velocity.y, -200);
    EXPECT_NEAR(read.velocity.z, 12.3f, 0.02f);
    EXPECT_NEAR(read.accelerationIntent, 0.0039f, 0.0001f); // 127.5 steps go to the even neighbour
    EXPECT_EQ(read.steeringIntent, -1);
    EXPECT_EQ(read.timer, 61.5f);
    EXPECT_TRUE(read.pitting);
    for (const std::string& wrong : {bytes.substr(1), bytes + "x", std::string(48, '\xff'), std::string()})
        EXPECT_THROW(CarRecord::Read(wrong), Fault);
}
