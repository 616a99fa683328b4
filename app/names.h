// Names that join code and content: nothing but this check notices when one side is renamed.
#pragma once
#include "engine/scene/type.h"

// Reads the sources beside the content, so only who builds the game is told. Each screen and dialog that code
// opens stands in content, and each key that code asks for has a text.
void AddNameChecks(Types& types);
