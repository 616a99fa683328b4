#pragma once

class Types;
void AddRaceTypes(Types& types);
