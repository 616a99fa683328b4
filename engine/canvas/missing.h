// For checks of content.
#pragma once
#include <string>
#include <string_view>

class Screen;

// What is said about a letter of the text that no font has; empty when all are there.
std::string MissingLetter(Screen& screen, std::string_view text);
