#pragma once

class Types;
void AddGhostTypes(Types& types);
