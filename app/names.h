// Names that join code and content: nothing but this check notices when one side is renamed.
#pragma once
#include "engine/scene/type.h"

// Reads the sources beside the content, so only who builds the game is told. Each screen and dialog that code
// opens stands in content, and each key that code asks for has a text.
void AddNameChecks(Types& types);

// Component types that no content names, no code adds and no other type builds on: players never meet them.
std::vector<std::string> IdleTypes(const Types& types);
