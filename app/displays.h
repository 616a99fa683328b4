// Lets the settings reach the window.
#pragma once

class Store;
class Window;
class World;

// `words` are the program's own: the settings may ask for a new start.
void OfferDisplays(World& world, Window& window, char** words);
void RestoreDisplay(const Store& store, Window& window); // it stands as it was left the last time
