// How a surface looks: the name of its shader, and what the shader reads by name.
//
//     static const Name Wear("_Wear");
//     shape.Own().Set(Wear, 0.4f);
#pragma once
#include "engine/base/name.h"
#include "engine/stage/texture.h"
#include <glm/mat4x4.hpp>
#include <variant>

// Set a value as often as you like: only a new name costs memory.
class ShaderValues {
public:
    using TexturePtr = std::shared_ptr<Texture>;
    using Value = std::variant<float, glm::vec4, glm::mat4, TexturePtr>;

    void Set(Name name, float value) { At(name) = value; }
    void Set(Name name, glm::vec4 value) { At(name) = value; }
    void Set(Name name, Vec3 value) { At(name) = glm::vec4(value, 0); }
    void Set(Name name, Colour value) {
        At(name) = glm::vec4(value.red, value.green, value.blue, value.alpha);
    }
    void Set(Name name, const glm::mat4& value) { At(name) = value; }
    void Set(Name name, TexturePtr value) { At(name) = std::move(value); }
    void SetOffset(Name texture, Vec2 offset); // and how much of it shows: 1, 1 is all of it once
    void SetScale(Name texture, Vec2 scale);

    const Value* Find(Name name) const; // null: never set
    float Number(Name name) const;      // 0 when there is none; so are the next ones
    glm::vec4 Vector(Name name) const;
    Colour GetColour(Name name) const;
    TexturePtr GetTexture(Name name) const;
    glm::vec4 Placing(Name texture) const; // scale, then offset

    const auto& All() const { return values; }

private:
    Value& At(Name name);
    std::vector<std::pair<Name, Value>> values;
};

class Material : public ShaderValues {
public:
    std::string name;
    std::string shader = "solid"; // engine/render/shaders.cpp lists them
    // For whoever draws it: how many of its values were looked at, and whether its shader reads them all.
    mutable std::size_t seen = ~std::size_t(0);
    mutable bool understood = true;
    int order = 0; // among what one sees through: higher ones are drawn later, whatever their distance
};
