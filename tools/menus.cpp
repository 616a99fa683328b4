// How he finds his way through menus.
#include "engine/canvas/field.h"
#include "engine/canvas/hand.h"
#include "engine/canvas/scroll.h"
#include "engine/scene/search.h"
#include "game/events/world_event.h"
#include "game/screens/event_cards.h"
#include "tools/player.h"

namespace {
// What a person takes a button for, by its words. What leads on is pressed first, what leads back when all else
// has been tried; 0: never.
struct Taste {
    const char* text;
    float worth;
};
constexpr float Plain = 1, Bored = 0.02f;
constexpr Taste Tastes[] = {
    {"[START]", 8},     {"[CONTINUE]", 8},     {"[RACES]", 8},           {"[HINT_RACE]", 8},
    {"[RACE_GO]", 8},   {"[LEARN_FIRST]", 8},  {"[RESUME]", 4},          {"[BACK]", 0.05f},
    {"[QUIT_GAME]", 0}, {"[DELETE]", 0},       {"[HUB_CAREERS]", 0},     {"[SETTINGS_OPEN]", 0.01f},
    {"[RESTART]", 0},   {"[QUIT_RACE]", 0},    {"[HUB_FRIENDS]", 0.01f}, {"[HOT_LAPS]", 0.01f},
    {"[ONLINE]", 0},    {"[LESSONS_SKIP]", 0}, {"[LESSONS_CAREER]", 0},
};
} // namespace

float Player::Worth(const Option& option) const {
    float worth = Plain;
    for (const Taste& taste : Tastes)
        if (option.Bears(taste.text))
            worth = taste.worth;
    if (leaving && (option.Bears("[QUIT_RACE]") || option.Bears("[LESSONS_CAREER]")))
        worth = 8;
    const auto tried = tries.find(option.path);
    return worth * (option.lit ? 2.f : 1.f) *
           std::pow(0.5f, tried == tries.end() ? 0 : static_cast<float>(tried->second));
}

const Player::Option* Player::Choose(const std::vector<Option>& options) {
    if (!wishes.empty())
        for (const Option& option : options)
            if (option.Bears(wishes.front())) {
                wishes.pop_front();
                return &option;
            }
    const Option* best = nullptr;
    float most = 0;
    for (const Option& option : options)
        if (const float worth = Worth(option); worth > most) {
            most = worth;
            best = &option;
        }
    return best;
}

// Where events are listed he looks for the one that he was sent to: on the cards of this place, then at the next.
bool Player::SeekEvent(const std::vector<Option>& options) {
    if (errand.empty())
        return false;
    if (std::ranges::any_of(options, [](const Option& option) { return option.Bears("[RACE_GO]"); }) &&
        WorldEvent::Current()->raceType != errand) { // somebody wants another race of him
        Tap("Escape", PadB);
        return true;
    }
    const Ref<RaceEventsList> list = RaceEventsList::Inst;
    if (!list || !list->selectedCard || !list->continueButton)
        return false;
    const std::string button = list->continueButton->Path();
    const auto bears = [&](const Ref<RaceEventsListCard>& card) {
        return card && !card->locked && card->worldEvent && card->worldEvent->raceType == errand;
    };
    if (bears(list->selectedCard) ||
        std::ranges::none_of(options, [&](const Option& option) { return option.path.starts_with(button); }))
        return false;
    const auto& cards = list->currentEntries;
    const auto wanted = std::ranges::find_if(cards, bears),
               chosen = std::ranges::find(cards, list->selectedCard);
    if (wanted == cards.end())
        Tap("RightArrow", PadRight);
    else if (wanted > chosen)
        Tap("DownArrow", PadDown);
    else
        Tap("UpArrow", PadUp);
    return true;
}

void Player::Decide() {
    const std::vector<Option> options = Look();
    Notice(options);
    if (SeekEvent(options) || UseGarage(options))
        return;
    const auto aimed = std::ranges::find(options, aim, &Option::path);
    const Option* const next = aimed != options.end() ? &*aimed : Choose(options);
    if (!next)
        return GoOn();
    if (aimed == options.end() && Worth(*next) < Bored) { // nothing here leads on: back, and try again
        tries.clear();
        Tell("(back)");
        return Tap("Escape", PadB);
    }
    GoTo(*next);
}

// Nothing to choose from: whatever is shown, the usual press leads on.
void Player::GoOn() {
    if (leaving)
        return Tap("Escape", PadStart);
    if (!told.empty())
        return TryNext();
    if (nature.device == Device::Mouse) {
        constexpr Vec2 Edge(0.985f, 0.35f); // nothing to choose lies there
        return Click(world.Use<Screen>().Size() * Edge);
    }
    Tap("Return", PadA);
}

namespace {
struct Way {
    const char* key;
    PadPart button;
    Vec2 to;
};
constexpr Way Ways[] = {{"UpArrow", PadUp, {0, 1}},
                        {"DownArrow", PadDown, {0, -1}},
                        {"LeftArrow", PadLeft, {-1, 0}},
                        {"RightArrow", PadRight, {1, 0}}};

// The first step of the shortest way, as somebody finds it who knows the screen; null: no way leads there.
const Way* FirstStep(Screen& screen, Control* from, Control* to) {
    std::map<Control*, const Way*> first{{from, nullptr}};
    std::deque<Control*> open{from};
    while (!open.empty() && !first.contains(to)) {
        Control* const at = open.front();
        open.pop_front();
        for (const Way& way : Ways)
            if (Control* const next = screen.Next(*at, way.to); next && !first.contains(next)) {
                first[next] = first[at] ? first[at] : &way;
                open.push_back(next);
            }
    }
    const auto found = first.find(to);
    return found != first.end() ? found->second : nullptr;
}
} // namespace

// Turns the wheel over a list until what he wants of it comes into view. Answers whether it has to come.
bool Player::ScrollTo(const Option& option) {
    const Ref<ScrollView> list = InParents<ScrollView>(option.control->Owner());
    const Ref<Rect> view = list ? list->Owner().Get<Rect>() : Ref<Rect>();
    if (!view)
        return false;
    const Vec2 low(view->ToScreen() * Vec3(0, 0, 1)), high(view->ToScreen() * Vec3(view->Size(), 1));
    const bool before = option.at.y > high.y || option.at.x < low.x,
               after = option.at.y < low.y || option.at.x > high.x;
    if (before == after)
        return false;
    actor.Point(Vec2((low.x + high.x) / 2, world.Use<Screen>().Size().y - (low.y + high.y) / 2));
    Do([this, before] { actor.Wheel(before ? 1.f : -1.f); }, Rest);
    return true;
}

void Player::GoTo(const Option& option) {
    constexpr int Farthest = 40; // presses
    if (aim != option.path) {
        aim = option.path;
        steps = 0;
    }
    const auto arrive = [&] {
        ++tries[option.path];
        Tell("[" + (option.words.empty() ? option.path : option.words) + "]");
        aim.clear();
    };
    if (nature.device == Device::Mouse) {
        if (++steps <= Farthest && ScrollTo(option))
            return;
        arrive();
        return Click(option.at);
    }
    if (option.lit) {
        arrive();
        Tap("Return", PadA);
        if (dynamic_cast<TextField*>(option.control.Get()))
            TypeName();
        return;
    }
    Control* const from =
        world.Use<Screen>().HandOf(0).Selected(); // perhaps nothing that he can press just now
    if (++steps > Farthest || !from) {
        ++tries[option.path]; // no way leads there
        Tell("(cannot reach " + option.path + ")");
        aim.clear();
        return Do([] {}, Rest);
    }
    const Way* const way = FirstStep(world.Use<Screen>(), from, option.control.Get());
    if (!way) {
        steps = Farthest;
        return Do([] {}, 1);
    }
    Tap(way->key, way->button);
}
