// The game from its first start on, played by keys, pad and mouse alone.
#include "game/tweaks/twk.h"
#include "tools/player.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace {
std::string Asked(const char* name, const char* usual) {
    const char* text = std::getenv(name);
    return text ? text : usual;
}

#ifdef __SANITIZE_ADDRESS__ // ten times as slow
constexpr const char* Begin = "MRC_UI";
#else
constexpr const char* Begin = "MRC_Title";
#endif

// PLAYER_SEED, PLAYER_DEVICE, PLAYER_SKILL, PLAYER_SCENE and PLAYER_RACES let him play another game, or a
// longer one.
TEST(Keys, LeadFromTheFirstStartIntoACareer) {
    const std::string device = Asked("PLAYER_DEVICE", "keys");
    Player player({.device = device == "pad"     ? Player::Device::Pad
                             : device == "mouse" ? Player::Device::Mouse
                                                 : Player::Device::Keys,
                   .seed = std::stoull(Asked("PLAYER_SEED", "1")),
                   .skill = std::stof(Asked("PLAYER_SKILL", "0.95")),
                   .scene = Asked("PLAYER_SCENE", Begin),
                   .talks = std::getenv("PLAYER_TALKS") != nullptr});
    const int races = std::stoi(Asked("PLAYER_RACES", "1"));
    EXPECT_NO_THROW(
        player.Play([&] { return TWK::CareerRaces >= races && player.InWorld().SceneName() == "MRC_UI"; }));
}
} // namespace
