#include "engine/stage/light.h"
#include "engine/stage/stage.h"

std::vector<Word> Words(Light::Kind) {
    return {{"sun", 0}, {"lamp", 1}};
}

Vec3 Light::Linear() const {
    return LinearLight(colour) * strength;
}

void Light::OnEnabled() {
    Enter(Owner().InWorld().Use<Stage>().lights, this);
}

void Light::OnDisabled() {
    Leave(Owner().InWorld().Use<Stage>().lights, this);
}

void Light::Describe(Type<Light>& type) {
    type.field("kind", &Light::kind).field("colour", &Light::colour).field("strength", &Light::strength);
    type.field("reach", &Light::reach).field("shadows", &Light::shadows);
}
