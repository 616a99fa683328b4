// Texts on the canvas that game code sets.
#pragma once
#include "engine/canvas/graphic.h"
#include "engine/canvas/text.h"
#include "game/core/text/locale.h"

namespace MyExtensions {

void SetUnlocalisedText(Text& text,
                        std::string_view key);        // it is translated, again when buttons get other names
void SetLocalisedText(Text& text, std::string value); // as it is, from now on
// On the first text of the object or below it. Nothing when there is none, as in all that follow.
void SetLocalisedText(Object& object, std::string_view key);
void SetText(Object& object, std::string_view text); // one that begins with '[' is translated

void SetChildText(Object& object, std::string_view child, std::string_view text, bool autolocalise = true);
void SetChildUnlocalisedText(Object& object, std::string_view child, std::string_view key);
std::string GetChildText(Object& object, std::string_view child);
Ref<Text> GetChildTextObject(Object& object, std::string_view child);
Ref<Image> GetImage(Object& object, std::string_view child);

// With the words that the nearest Subtext above gives to texts that have a '?'.
std::string Subtext(const Component& component, std::string text);

} // namespace MyExtensions
