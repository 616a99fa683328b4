// Lets colliders have the ground and the walls of circuits: mesh="valdor/Track".
#pragma once

class World;

void OfferGround(World& world);
