// A screen as its author writes it, with the tweaks and whom it asks.
#pragma once
#include "engine/base/log.h"
#include "engine/canvas/types.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/twk.h"
#include "game/ui/subtext.h"
#include "game/ui/widgets/types.h"
#include "tests/engine/scene/shelf.h"

// Answers what a test tells it, and nothing to all else.
class Somebody : public BaseMonoContext {
public:
    std::map<std::string, Value, std::less<>> answers;
    std::string UID() const override { return "Somebody"; }
    Value Contextualise(std::string_view key) override {
        const auto found = answers.find(key);
        return found == answers.end() ? Value() : found->second;
    }
    void ContextSet(std::string_view key, const Value& value) override { answers[std::string(key)] = value; }
    static void Describe(Type<Somebody>&) {}
};

class WidgetTest : public Shelf {
protected:
    std::string errors;
    LogListener listener{[this](Level level, std::string_view text) {
        if (level == Level::Error)
            errors += std::string(text) + "\n";
    }};
    Somebody& somebody = world.Kept().AddChild(Name("Somebody")).Add<Somebody>();

    WidgetTest() {
        AddCanvasTypes(types);
        AddWidgetTypes(types);
        types.add<Subtext>();
        Object& root = world.Kept().AddSleeping(Name("Tweaks"));
        root.Add<Tweaks>().makeSingleton = true;
        root.Wake();
        for (const TweakRegistry::Entry& entry : TWK::Get())
            entry.tweak->Clear();
        Context::Box("Somebody", &somebody);
    }
    Object& Make(const std::string& inside) {
        const std::string name = "Screen" + std::to_string(++made); // a file is read once
        Write("scenes/" + name, "<object name=\"Screen\">" + inside + "</object>");
        Object& screen = loader.Load("scenes." + name, world.Scene());
        EXPECT_EQ(loader.complaints, std::vector<std::string>());
        return screen;
    }
    void Frame() { world.Frame(1 / 60.0); }

private:
    int made = 0;
};
