#include "game/core/data/context.h"
#include "engine/base/log.h"
#include "game/core/data/career.h"
#include <deque>
#include <unordered_map>

void IContext::ContextSet(std::string_view query, const Value&) {
    Log(Level::Information, "Failed to set " + std::string(query) + " on " + UID());
}

Provider::Provider(const AnyRef& object) : thing(object), context(dynamic_cast<IContext*>(object.Target())) {}

IContext* Provider::operator->() const {
    if (!Get())
        ThrowEmpty(typeid(IContext));
    return context;
}

Provider BaseContext::Registered(std::string_view uid) {
    const auto found = registry.find(uid);
    return found == registry.end() ? Provider() : found->second;
}

const std::shared_ptr<ContextFree>& ContextFree::Inst() {
    static const auto& inst = *new auto(std::make_shared<ContextFree>());
    static const bool known = registry.insert_or_assign(inst->UID(), inst).second;
    static_cast<void>(known);
    return inst;
}

// ---- boxes ----

namespace {
struct Boxes {
    std::deque<std::pair<std::string, ContextBox>> list; // a deque, so that they stay where they are
    std::unordered_map<std::string_view, ContextBox*> places;
};

Boxes& All() {
    // Never destroyed: who is in them may outlive all else.
    static Boxes& boxes = *[] {
        CareerData::saveAllCareerData.Add(ContextBox::SaveCareerData);
        return new Boxes;
    }();
    return boxes;
}
} // namespace

ContextBox& ContextBox::Get(std::string_view name) {
    Boxes& all = All();
    if (const auto found = all.places.find(name); found != all.places.end())
        return *found->second;
    auto& [kept, box] = all.list.emplace_back(std::string(name), ContextBox());
    box.unboxed = ContextFree::Inst();
    all.places.emplace(kept, &box);
    return box;
}

void ContextBox::SaveCareerData() {
    std::string names;
    for (const auto& [name, box] : All().list)
        if (IContext* context = box.unboxed.Get()) {
            CareerData::SaveString("CTX_" + name, context->UID());
            names += name + "|";
        }
    CareerData::SaveString("BoxedContexts", names);
}

Value ContextBox::Item(std::string_view key) const {
    IContext* context = unboxed.Get();
    return context ? context->Contextualise(key) : Value();
}

void ContextBox::Item(std::string_view key, const Value& value) {
    if (IContext* context = unboxed.Get())
        context->ContextSet(key, value);
    else
        Log(Level::Information, "Nobody is there to take " + std::string(key));
}

ContextBox& Context::Box(std::string_view name, Provider provider) {
    ContextBox& box = ContextBox::Get(name);
    box.unboxed = std::move(provider);
    return box;
}

// ---- queries ----

ContextQuery::ContextQuery(std::string_view text) {
    const std::size_t dot = text.find('.');
    const std::string_view box = dot != text.npos        ? text.substr(0, dot)
                                 : text.starts_with('[') ? "Locale"
                                                         : "";
    boxedContext = &ContextBox::Get(box);
    query = dot == text.npos ? text : text.substr(dot + 1);
}

std::string ContextQuery::AsString() const {
    const Value answer = Item(query);
    return answer ? answer.Text() : "NULL";
}

float ContextQuery::AsFloat() const {
    return boxedContext ? Item(query).ToFloat() : 123.4f;
}

int ContextQuery::AsInt() const {
    return boxedContext ? Item(query).ToInt() : 1234;
}

namespace {
template <class Number> int Order(Number one, Number other) {
    return one > other ? 1 : one < other ? -1 : 0;
}
} // namespace

int ContextQuery::Compare(std::string_view text) const {
    return CompareTexts(AsString(), text);
}

int ContextQuery::Compare(float number) const {
    return Order(AsFloat(), number);
}

int ContextQuery::Compare(int number) const {
    return Order(AsInt(), number);
}

void ContextQuery::Set(const Value& value) const {
    if (boxedContext)
        boxedContext->Item(query, value);
}

std::string LocalisedQuery::AsString() const {
    return Localised(ContextQuery::AsString());
}

std::string Localised(std::string_view key) {
    static const ContextBox& locale = ContextBox::Get("Locale");
    return locale.Item(key).Text();
}
