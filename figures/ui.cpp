// What a frame costs in which nothing changes, on screens full of rules and feeds.
#include "engine/canvas/text.h"
#include "engine/scene/world.h"
#include "figures/figure.h"
#include "game/core/data/tweaks.h"
#include "game/ui/text_feed.h"
#include "game/ui/widgets/visibility.h"

namespace {
constexpr int Screens = 30, Widgets = 100; // a tenth of the screens is shown

class Tier : public BaseMonoContext {
public:
    std::string UID() const override { return "TierF3"; }
    Value Contextualise(std::string_view key) override {
        return key == "SeasonNumber" ? Value(3) : key == "Name" ? Value("Formula 3") : Value();
    }
    static void Describe(Type<Tier>&) {}
};

// Three in four are rules, as on a real screen, the others feeds that look in every frame.
void Fill(Object& screen) {
    const char* rules[] = {
        "UseKPH=1",   "Bux>=500", "Tier.SeasonNumber=3", "Tier.Name!=League", "League<oneof>F1,F2,F3",
        "Bux>=<10,20"};
    const char* feeds[] = {"Bux", "Tier.Name", "Tier.SeasonNumber"};
    for (int i = 0; i < Widgets; ++i) {
        Object& part = screen.AddChild(Name("Part"));
        if (i % 4 > 0) {
            part.Add<SetGelDotVis>().condition = rules[i % std::size(rules)];
            continue;
        }
        part.Add<Text>();
        TextFeed& feed = part.Add<TextFeed>();
        feed.text = part.Get<Text>();
        feed.contentKey = feeds[i / 4 % std::size(feeds)];
        feed.update = Feed::UpdatePolicy::Continuous;
    }
}
} // namespace

int main() {
    World world;
    Object& root = world.Kept().AddSleeping(Name("Root"));
    root.Add<Tweaks>().makeSingleton = true;
    Context::Box("Tier", &root.Add<Tier>());
    root.Wake();
    Object& top = world.Scene().AddSleeping(Name("Screens"));
    top.Add<DoodadPump>();
    for (int i = 0; i < Screens; ++i) {
        Object& screen = top.AddChild(Name("Screen"));
        screen.Switch(i % 10 == 0);
        Fill(screen);
    }
    top.Wake();
    world.Frame(0.02);
    Print("ui.rules", Best(1000, [&] { world.Frame(0.02); }), "ms");
}
