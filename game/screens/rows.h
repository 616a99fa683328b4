// How tables fill their rows: parts of a row are found by name, and a row may leave any of them out.
#pragma once
#include "engine/canvas/text.h"
#include "engine/scene/world.h"
#include "game/core/tools/search.h"
#include "game/people/portrait.h"

inline void SetRowText(Object& row, std::string_view name, std::string value) {
    if (const Ref<Text> text = MyExtensions::GetComponentInChild<Text>(row, name))
        text->Set(std::move(value));
}
// The face in a row is that of whoever is put into this box.
inline void SetRowFace(Object& row, const std::string& box, const Provider& who) {
    if (const Ref<Portrait> face = Below<Portrait>(row)) {
        Context::Box(box, who);
        face->Show(box);
    }
}
// A copy of a team's sign, or of nothing, where the row has a place for it.
inline void SetRowLogo(Object& row, std::string_view place, const Ref<Object>& logo) {
    const Ref<Object> holder = row.Find(place);
    if (!holder)
        return;
    MyExtensions::DestroyChildren(*holder);
    if (logo)
        row.InWorld().Copy(*logo, *holder).Switch(true);
}
inline void ShowRowPart(Object& row, std::string_view name, bool show) {
    if (const Ref<Object> part = row.Find(name))
        part->Switch(show);
}
