// A line of the championship's table.
#pragma once
#include "engine/base/fault.h"
#include "engine/base/ref.h"

class TeamData;

struct Standing {
    Ref<TeamData> team;
    int before = 0, now = 0; // points: up to the last grand prix, and with it
};
