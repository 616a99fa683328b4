#include "game/presentation/sound/volumes.h"

Volumes Volumes::Now() {
    return {};
}
