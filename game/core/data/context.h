// Who answers questions by name. Texts and displays name a box and a property, "Tier.SeasonNumber"; whoever
// is in that box at the moment answers.
#pragma once
#include "engine/scene/component.h"
#include "game/core/data/value.h"
#include <map>
#include <memory>

class IContext {
public:
    virtual ~IContext() = default;
    virtual std::string UID() const = 0;
    virtual Value Contextualise(std::string_view key) = 0;               // the value of a property
    virtual void ContextSet(std::string_view query, const Value& value); // what it does not take is logged
    virtual std::string ListProperties() { return "UNDEFINED"; }         // for the console
    virtual void SaveCareerData() {}
    virtual void LoadCareerData() {}
};

class BaseContext;

// A handle to whoever answers: a component for as long as it is there, a plain object as long as it is held.
class Provider {
public:
    Provider() = default;
    Provider(std::nullptr_t) {}
    Provider(Thing* object) : Provider(AnyRef(object)) {}
    Provider(const AnyRef& object); // answers nothing when the object is no provider
    template <std::derived_from<BaseContext> T> Provider(std::shared_ptr<T> object)
        : thing(object.get()), context(object.get()), kept(std::move(object)) {}

    explicit operator bool() const { return static_cast<bool>(thing); }
    IContext* Get() const { return thing ? context : nullptr; }
    IContext* operator->() const; // throws when nobody is there any more
    Thing* Object() const { return thing.Target(); }

private:
    AnyRef thing;
    IContext* context = nullptr;
    std::shared_ptr<IContext> kept;
};

// A provider that is no component. Boxes share it: Context::Box("Slot1Car",
// std::make_shared<SlotCarAppearance>()).
class BaseContext : public Thing, public IContext {
public:
    // By UID, whatever their base. It and what it holds stay until the very end of the program.
    static inline auto& registry = *new std::map<std::string, Provider, std::less<>>;
    static Provider Registered(std::string_view uid); // an empty one when there is none

    Value Contextualise(std::string_view key) override { return "UNKNOWN " + std::string(key); }
};

// A provider in a scene.
class BaseMonoContext : public Component, public IContext {
public:
    Value Contextualise(std::string_view) override { return "UNDEFINED"; }
    void RegisterProvider() { BaseContext::registry.insert_or_assign(UID(), this); }
};

// Answers every property with its name. Is in each box that nobody has filled.
class ContextFree : public BaseContext {
public:
    static const std::shared_ptr<ContextFree>& Inst();
    std::string UID() const override { return "ContextFree"; }
    Value Contextualise(std::string_view key) override { return key; }
};

// A named place for one provider. Boxes stay for good, so that they can be held.
class ContextBox {
public:
    Provider unboxed;

    static ContextBox& Get(std::string_view name);
    static void SaveCareerData(); // who is in which box, for people who look into a save

    Value Item(std::string_view key) const; // nothing when nobody is in it
    void Item(std::string_view key, const Value& value);
};

struct Context {
    static ContextBox& Box(std::string_view name, Provider provider);
};

// "Box.Property", taken apart once. Without a dot, a text that begins with '[' is for the box "Locale", any
// other names a tweak.
class ContextQuery {
public:
    ContextBox* boxedContext;
    std::string query;

    explicit ContextQuery(std::string_view text);
    ContextQuery(std::string_view property, ContextBox* box) : boxedContext(box), query(property) {}
    virtual ~ContextQuery() = default;

    Value Item(std::string_view key) const { return boxedContext ? boxedContext->Item(key) : Value(); }
    virtual std::string AsString() const; // "NULL" for nothing
    float AsFloat() const;
    int AsInt() const;
    template <class T> auto As() const { return Item(query).As<T>(); } // an empty T for anything else

    int Compare(std::string_view text) const; // below 0, 0 or above 0
    int Compare(float number) const;
    int Compare(int number) const;
    void Set(const Value& value) const;
};

// Its text is translated.
class LocalisedQuery : public ContextQuery {
public:
    using ContextQuery::ContextQuery;
    std::string AsString() const override;
};

// The text that a key stands for in the language of the game.
std::string Localised(std::string_view key);
