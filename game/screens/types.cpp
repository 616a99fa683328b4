#include "game/screens/types.h"
#include "game/screens/finance.h"

void AddCareerScreenTypes(Types& types) {
    types.add<SceneScreen, Screen_Finance>();
}
