/*
 * Follows what hand 0 has selected and, only when that changes, swaps the line for the help of the
 * row around it, or empties it.
 */
#include "game/ui/screens/explanation.h"
#include "engine/canvas/hand.h"
#include "engine/scene/search.h"
#include "game/core/text/loc.h"

void Explanation::OnFrame() {
    const Ref<Control> selected = Owner().InWorld().Use<Screen>().HandOf(0).Selected();
    if (selected == shown)
        return;
    shown = selected;
    const Ref<Explained> row = selected ? InParents<Explained>(selected->Owner()) : Ref<Explained>();
    // Without a ']' find gives npos, so the whole text stays and takes the suffix.
    const std::string key = row ? row->text.substr(0, row->text.find(']')) + "_HELP]" : std::string();
    text->Set(Locale::Exists(key) ? MyExtensions::Loc(key) : std::string());
}
