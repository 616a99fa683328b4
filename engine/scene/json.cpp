#include "engine/scene/json.h"
#include "engine/scene/component.h"
#include <nlohmann/json.hpp>

using Json = nlohmann::json;

namespace {
void Put(std::string& out, const Kind& kind, const void* value);

std::string InQuotes(const std::string& text) {
    return Json(text).dump(-1, ' ', false, Json::error_handler_t::replace);
}

void PutFields(std::string& out, const TypeInfo& type, const void* owner) {
    out += '{';
    for (const Field& field : type.fields)
        if (!field.kind->target) {
            out += (out.back() == '{' ? "" : ",") + InQuotes(std::string(field.name)) + ":";
            Put(out, *field.kind, field.In(const_cast<void*>(owner)));
        }
    out += '}';
}

void Put(std::string& out, const Kind& kind, const void* value) {
    if (kind.record)
        return PutFields(out, *kind.record, value);
    if (kind.item) {
        out += '[';
        for (std::size_t i = 0, count = kind.size(value); i < count; ++i) {
            out += i ? "," : "";
            Put(out, *kind.item, kind.at(const_cast<void*>(value), i));
        }
        out += ']';
    } else if (!kind.write) {
        out += "null";
    } else {
        const std::string text = kind.write(value);
        out += kind.bare ? (text == "yes" ? "true" : text == "no" ? "false" : text) : InQuotes(text);
    }
}

// What a plain value would look like in content.
std::string Plain(const Json& from) {
    return from.is_string()    ? from.get<std::string>()
           : from.is_boolean() ? (from.get<bool>() ? "yes" : "no")
           : from.is_number()  ? from.dump()
                               : "";
}

void Take(const Json& from, const Kind& kind, void* value) {
    if (kind.record && from.is_object()) {
        for (const Field& field : kind.record->fields)
            if (const auto member = from.find(field.name); member != from.end())
                Take(*member, *field.kind, field.In(value));
    } else if (kind.item && from.is_array()) {
        kind.resize(value, 0);
        kind.resize(value, from.size());
        for (std::size_t i = 0; i < from.size(); ++i)
            Take(from[i], *kind.item, kind.at(value, i));
    } else if (kind.read && from.is_string() != kind.bare && from.is_primitive() && !from.is_null()) {
        kind.read(Plain(from), value);
    }
}
} // namespace

std::string ToJson(const Kind& kind, const void* value) {
    std::string out;
    Put(out, kind, value);
    return out;
}

std::string ToJson(const Component& component) {
    std::string out;
    PutFields(out, component.Info(), &component);
    return out;
}

bool FromJson(std::string_view text, const Kind& kind, void* value) {
    const Json from = Json::parse(text, nullptr, false);
    if (from.is_discarded() || !(kind.record ? from.is_object() : kind.item ? from.is_array() : true))
        return false;
    Take(from, kind, value);
    return true;
}
