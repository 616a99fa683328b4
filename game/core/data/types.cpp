#include "game/core/data/types.h"
#include "game/core/data/adapters.h"
#include "game/core/data/career.h"
#include "game/core/data/default_tweaks.h"
#include "game/core/data/tweak_parts.h"

void AddDataTypes(Types& types) {
    types.add<Tweaks, DefaultTweaks, AnimatedTweak, CycleTweak, CareerData, ColoursAndGradients>();
    types.check(DefaultTweaks::Check);
}
