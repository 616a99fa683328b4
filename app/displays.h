// Lets the settings reach the window.
#pragma once

class Window;
class World;

// With `remember` it stands as it was left the last time. `words` are the program's own: the settings may ask
// for a new start.
void OfferDisplays(World& world, Window& window, bool remember, char** words);
