/*
 * Finds what a text such as "Face/Image.tint" names, once, and then reads and writes it directly.
 * There are three cases: a field, reached through `place` and its kind; a shader value, reached
 * through the shape's material; and a switch, which has no kind. Get, Set, Mix and Read are for
 * what Mixes, Text and SetText for what jumps. The owner may go first, so it is asked before
 * `place` is touched.
 */
#include "engine/animation/moved.h"
#include "engine/base/text.h"
#include "engine/stage/stage.h"

// Takes the first component whose type or one of its bases has the name, so a base such as
// "Graphic" finds what derives from it. Null when there is none.
Component* FindPart(const Object& object, std::string_view type) {
    for (auto& component : object.Components())
        for (const TypeInfo* info = &component->Info(); info; info = info->base)
            if (info->name == type)
                return component.get();
    return nullptr;
}

Moved::Moved(Object& from, std::string_view what) {
    // Cuts at the last slash: "Body/Arm/Image.tint" gives the path Body/Arm, the part Image and
    // the name tint. Without a slash the path is empty and `from` itself is meant.
    const std::size_t slash = what.rfind('/');
    const std::string_view path = what.substr(0, slash == what.npos ? 0 : slash);
    const std::string_view rest = what.substr(slash == what.npos ? 0 : slash + 1);
    const std::size_t dot = std::min(rest.find('.'), rest.size());
    const std::string_view part = rest.substr(0, dot), name = rest.substr(std::min(dot + 1, rest.size()));
    const Ref<Object> target = path.empty() ? Ref<Object>(from) : from.Child(path);
    Thing* thing = nullptr;
    const TypeInfo* type = nullptr;
    void* start = nullptr;
    if (target && part == "Object") {
        thing = target.Get();
        start = target.Get();
        type = &Described<Object>();
        object = true;
    } else if (Component* component = target ? FindPart(*target, part) : nullptr) {
        thing = component;
        start = component;
        type = &component->Info();
    }
    if (name.starts_with('_') && type && type->Is(typeOf<Shape>)) {
        // Worn needs both of these, so they are set before it is first called below.
        owner = thing;
        value = Name(name);
        const auto& reads = target->InWorld().Use<Stage>().reads;
        if (reads && !reads(Worn()->shader, value))
            throw Fault("the shader " + Quoted(Worn()->shader) + " has no use for " + value.Text());
        const ShaderValues::Value* now = Worn()->Find(value);
        // A value the material already has tells its own kind. Otherwise the name decides: with
        // "Color" in it, it is a colour, else a number.
        const bool colour = now ? std::holds_alternative<glm::vec4>(*now) : name.find("Color") != name.npos;
        kind = colour ? &kindOf<Colour> : &kindOf<float>;
        return;
    }
    const Field* field = type ? type->FindField(name) : nullptr;
    if (!thing || (!field && name != "active"))
        throw Fault("there is no " + Quoted(what) + " to move");
    owner = thing;
    // Only "active" gets here without a field. Its kind stays null, which marks a switch for Text
    // and SetText.
    if (!field)
        return;
    if (!field->kind->mix && !field->kind->read)
        throw Fault("nothing can move " + Quoted(what));
    kind = field->kind;
    place = field->In(start);
}

Material* Moved::Worn() const {
    // Null for plain fields, whose `value` is empty, and once the owner is gone. Get and Set
    // choose their way by it.
    return value && owner ? &static_cast<Shape*>(owner.Target())->Own() : nullptr;
}

// Call it only for what Mixes: a switch has no kind to copy with, and other kinds need not fit
// into four floats. All 0 when the owner is gone.
MovedValue Moved::Get() const {
    MovedValue now{};
    if (const Material* worn = Worn()) {
        const Colour colour = worn->GetColour(value);
        if (kind == &kindOf<float>)
            now[0] = worn->Number(value);
        else
            kind->copy(now.data(), &colour);
    } else if (owner)
        kind->copy(now.data(), place);
    return now;
}

void Moved::Set(const MovedValue& to) const {
    if (Material* worn = Worn()) {
        if (kind == &kindOf<float>)
            worn->Set(value, to[0]);
        else
            worn->Set(value, Colour{to[0], to[1], to[2], to[3]});
    } else if (owner)
        kind->copy(place, to.data());
}

void Moved::Mix(MovedValue& value, const MovedValue& other, float share) const {
    // A share of 1 copies exactly, without rounding, and never looks at the old value; Clips::Show
    // relies on this for the first clip of a layer.
    if (share == 1)
        value = other;
    else if (share != 0) // beyond 1 it goes too far, for a while
        kind->mix(value.data(), other.data(), share);
}

bool Moved::Read(std::string_view text, MovedValue& value) const {
    return kind->read(text, value.data());
}

std::string Moved::Text() const {
    if (!owner)
        return {};
    if (kind)
        return kind->write ? kind->write(place) : std::string();
    return Written(object ? static_cast<Object*>(owner.Target())->Switched()
                          : static_cast<Component*>(owner.Target())->On());
}

bool Moved::SetText(std::string_view text) const {
    // An owner that is gone counts as success, so false always means that the text is no such
    // value.
    if (!owner)
        return true;
    if (kind)
        return kind->read(text, place);
    bool on = false;
    if (!::Read(text, on))
        return false;
    if (object)
        static_cast<Object*>(owner.Target())->Switch(on);
    else
        static_cast<Component*>(owner.Target())->Switch(on);
    return true;
}
