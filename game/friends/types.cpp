#include "game/friends/types.h"
#include "game/friends/device_of.h"
#include "game/friends/leaderboard.h"
#include "game/friends/lobby.h"
#include "game/friends/options.h"
#include "game/friends/picker.h"
#include "game/friends/shared_keyboard.h"
#include "game/friends/unlock_four.h"

void AddFriendTypes(Types& types) {
    types.add<ScreenMultiplayer, MPlayerSlot, Picker, SharedKeyboard, Screen_MultiplayerOptions,
              Screen_MultiplayerLeaderboard, UnlockFour, DrivingKeys>();
}
