// Rooms for races online, in a program of their own: the one who came first may leave, and the others go on.
#pragma once
#include <string>

class World;

// Serves them at one of this machine's addresses until nobody has been there for so many seconds; 0: for
// ever. Answers what the program ends with.
int ServeRooms(const std::string& address, double patience);

// Whoever looks for a room at an address of this machine finds one.
void OfferRooms(World& world);
