#include "game/people/types.h"
#include "game/people/attire_table.h"
#include "game/people/driver_feed.h"
#include "game/people/head_feeds.h"
#include "game/people/head_generator.h"
#include "game/people/portrait.h"
#include "game/people/trophy_room.h"

void AddPeopleTypes(Types& types) {
    types.add<PlayerAttireTable, PlayerHeadGenerator, DriverFeed, CustomCharacter, EyeLargener>();
    types.add<AppearanceFeed, ExpressionFeed, PlayerSkinFeed, PlayerAttireFeed, SuitFeed, Hop, Portrait>();
    types.add<TrophyRoomDisplay>();
}
