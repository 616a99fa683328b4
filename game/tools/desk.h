// The developers' desk: console and figures over whatever scene runs, and keys that only developers have.
#pragma once

class World;

void OpenDesk(World& world); // stays until the program ends
