#include "game/online/types.h"
#include "game/online/chat_box.h"
#include "game/online/game_manager.h"
#include "game/online/launcher.h"
#include "game/online/online_cars.h"

void AddOnlineTypes(Types& types) {
    types.add<Launcher, ChatBox, OnlineCars>();
    types.add<MRC::GameManager>();
}
