// Small work on texts.
#pragma once
#include <string>
#include <string_view>

void ReplaceAll(std::string& text, std::string_view from,
                std::string_view to); // nothing stands for an empty `from`
