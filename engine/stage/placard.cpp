/*
 * Resolves the picture that a placard shows, wraps it in the placard's own material, and keeps the
 * stage's list in step with enabling and disabling.
 */
#include "engine/stage/placard.h"
#include "engine/stage/stage.h"

std::shared_ptr<Texture> Placard::Shown() {
    if (given)
        return given;
    // The stage is asked only when the text differs from the last one looked up, so repeated calls
    // cost one comparison.
    if (foundName != texture) {
        foundName = texture;
        found = Owner().InWorld().Use<Stage>().FindTexture(texture, &Owner());
    }
    return found;
}

const Material& Placard::Face() {
    static const Name picture("_MainTex");
    face.Set(picture, Shown());
    return face;
}

void Placard::OnEnabled() {
    Enter(Owner().InWorld().Use<Stage>().placards, this);
}

void Placard::OnDisabled() {
    Leave(Owner().InWorld().Use<Stage>().placards, this);
}

void Placard::Describe(Type<Placard>& type) {
    type.field("texture", &Placard::texture).field("size", &Placard::size).field("colour", &Placard::colour);
    type.field("turns", &Placard::turns).field("glows", &Placard::glows);
}
