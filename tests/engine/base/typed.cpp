/*
 * Typed text loses markup and control characters; its limit counts letters, not bytes.
 */
#include "engine/base/typed.h"
#include <gtest/gtest.h>

TEST(Typed, NamesMeanNothing) {
    EXPECT_EQ(CleanTyped("<b>[A]{x}|\n\x01Zoë\x7f", 99), "bAxZoë");
    EXPECT_EQ(CleanTyped("Zoëlle", 3), "Zoë");
}
