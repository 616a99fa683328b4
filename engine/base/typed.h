// What players type and others send becomes part of keys, marked texts and saves. This takes out what would
// mean something there: brackets, '|' and control characters. What is longer than `most` letters is cut.
#pragma once
#include <string>
#include <string_view>

std::string CleanTyped(std::string_view text, std::size_t most);
