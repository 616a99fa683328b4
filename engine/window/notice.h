// A box of the desktop's own, for a game that cannot show anything itself.
#pragma once
#include <string>

void ShowNotice(const char* title,
                const std::string& text); // waits until it is closed; nothing without a desktop
