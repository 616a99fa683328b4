#include "game/friends/unlock_four.h"
#include "engine/routine/waits.h"
#include "game/input/players.h"
#include "game/tweaks/friends.h"

namespace {
struct Grip {
    Action action;
    float way; // at least so far, to this side
};

bool Held(const Grip& grip) {
    return PlayerInputWrapper::GetPlayer(0).GetAxis(grip.action) * grip.way > 0.5f;
}
} // namespace

void UnlockFour::OnEnabled() {
    TWK::MaxPlayers = 4;
}

Routine UnlockFour::CheatCode() {
    static const Grip Code[] = {{"LeftShoulder", 1}, {"RightShoulder", 1}, {"Accelerate", 1},
                                {"Accelerate", -1},  {"DPadUp", 1},        {"DPadRight", 1},
                                {"DPadDown", 1},     {"DPadLeft", 1}};
    TWK::MaxPlayers = 2;
    for (std::size_t next = 0; next < std::size(Code); co_await NextFrame()) {
        const bool another = std::ranges::any_of(Code, [&](const Grip& grip) {
            const auto place = static_cast<std::size_t>(&grip - Code);
            return place != next && place + 1 != next && Held(grip);
        });
        next = another ? 0 : Held(Code[next]) ? next + 1 : next;
    }
    TWK::MaxPlayers = 4;
}
