// Joins the game's sound system with the sounds that are made by code, and with a loudspeaker.
#pragma once

class Types;
class World;

void AddSoundChecks(Types& types); // content names only sounds that there are
void StartSound(World& world, bool device);
