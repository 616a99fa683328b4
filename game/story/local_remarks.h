// What the commentator says before a race of friends: who is fastest here, who always loses to whom.
#pragma once
#include <string>

class Random;

std::string PickAppropriateMPCommentary(Random& chance); // translated
