// Capitals and small letters of UTF-8 texts. Some languages have rules of their own.
#pragma once
#include <string>
#include <string_view>

enum class Capitals { Plain, German, Turkish };

std::string UpperCase(std::string_view text, Capitals rules = Capitals::Plain); // German: ß becomes SS
std::string LowerCase(std::string_view text);

// For texts whose style shows them in capitals, letter by letter. A German ß becomes a capital ß of our
// fonts.
char32_t UpperLetter(char32_t letter, Capitals rules);

void AppendUtf8(std::string& text, char32_t letter);
