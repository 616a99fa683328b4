#include "engine/stage/material.h"
#include <algorithm>

namespace {
// A texture's scale and offset are a vector beside it.
Name PlacingOf(Name texture) {
    return Name(texture.Text() + "_ST");
}
} // namespace

ShaderValues::Value& ShaderValues::At(Name name) {
    for (auto& [known, value] : values)
        if (known == name)
            return value;
    return values.emplace_back(name, 0.0f).second;
}

const ShaderValues::Value* ShaderValues::Find(Name name) const {
    const auto found = std::ranges::find(values, name, &std::pair<Name, Value>::first);
    return found == values.end() ? nullptr : &found->second;
}

float ShaderValues::Number(Name name) const {
    const Value* value = Find(name);
    const float* number = value ? std::get_if<float>(value) : nullptr;
    return number ? *number : Vector(name).x;
}

glm::vec4 ShaderValues::Vector(Name name) const {
    const Value* value = Find(name);
    const glm::vec4* vector = value ? std::get_if<glm::vec4>(value) : nullptr;
    return vector ? *vector : glm::vec4(0);
}

Colour ShaderValues::GetColour(Name name) const {
    const glm::vec4 parts = Vector(name);
    return {parts.r, parts.g, parts.b, parts.a};
}

ShaderValues::TexturePtr ShaderValues::GetTexture(Name name) const {
    const Value* value = Find(name);
    const TexturePtr* texture = value ? std::get_if<TexturePtr>(value) : nullptr;
    return texture ? *texture : nullptr;
}

glm::vec4 ShaderValues::Placing(Name texture) const {
    const Value* value = Find(PlacingOf(texture));
    return value ? std::get<glm::vec4>(*value) : glm::vec4(1, 1, 0, 0);
}

void ShaderValues::SetOffset(Name texture, Vec2 offset) {
    const glm::vec4 now = Placing(texture);
    Set(PlacingOf(texture), glm::vec4(now.x, now.y, offset.x, offset.y));
}

void ShaderValues::SetScale(Name texture, Vec2 scale) {
    const glm::vec4 now = Placing(texture);
    Set(PlacingOf(texture), glm::vec4(scale.x, scale.y, now.z, now.w));
}
