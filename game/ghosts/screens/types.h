#pragma once

class Types;
void AddGhostScreenTypes(Types& types);
