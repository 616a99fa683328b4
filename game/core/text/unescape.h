// Backslash notation in language tables: \n, \t, \x41, \u00df, \101, \{ and the like.
#pragma once
#include <optional>
#include <string>
#include <string_view>

std::optional<std::string> Unescaped(std::string_view text); // none when a backslash means nothing
