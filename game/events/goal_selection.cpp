#include "game/events/goal_selection.h"
#include "engine/canvas/graphic.h"
#include "engine/scene/copy.h"
#include "engine/scene/search.h"
#include "game/core/data/career.h"
#include "game/core/text/figures.h"
#include "game/core/text/scene_texts.h"
#include "game/events/goal_kinds.h"
#include "game/tweaks/twk.h"

using Goal = GoalSelection::Type;

std::span<const Word> Words(GoalSelection::Type) {
    static constexpr Word words[] = {
        {"None", 0},
#define GOAL(name) {#name, int(Goal::name)},
#include "game/events/goals.inc"
#undef GOAL
    };
    return words;
}

// ---- the fields of each kind ----

namespace {
using Self = GoalSelection;
constexpr GoalFields fields[] = {
    {},
#define GOAL(name) {#name, &Self::goal##name, &Self::progress##name, &Self::reward##name},
#include "game/events/goals.inc"
#undef GOAL
};

struct Number {
    std::string key;
    int Self::*value;
    bool saved = true;
};

// All whole numbers by the names that texts use.
const std::vector<Number>& Numbers() {
    static const std::vector<Number> all = [] {
        std::vector<Number> list{{"Reward1", &Self::reward1},
                                 {"Reward2", &Self::reward2},
                                 {"Reward3", &Self::reward3},
                                 {"EventsRaced", &Self::eventsRaced},
                                 {"GoalEndFixture", &Self::goalEndFixture},
                                 {"PitstopCount", &Self::pitstopCount, false},
                                 {"SpecBeatRival", &Self::specBeatRival},
                                 {"SpecBeatTTBy", &Self::specBeatTTBy},
                                 {"SpecOvertakeBoost", &Self::specOvertakeBoost},
                                 {"SpecOvertake", &Self::specOvertake},
                                 {"SpecOvertakeLap", &Self::specOvertakeLap},
                                 {"CountOvertakeBoost", &Self::countOvertakeBoost},
                                 {"CountOvertake", &Self::countOvertake},
                                 {"CountOvertakeLap", &Self::countOvertakeLap}};
        for (const GoalFields& kind : fields)
            if (kind.goal) {
                const std::string name(kind.name);
                list.push_back({"Goal" + name, kind.goal});
                list.push_back({"Progress" + name, kind.progress});
                list.push_back({"Reward" + name, kind.reward});
            }
        return list;
    }();
    return all;
}

constexpr std::pair<std::string_view, Goal Self::*> slots[] = {
    {"Goal1", &Self::goal1}, {"Goal2", &Self::goal2}, {"Goal3", &Self::goal3}};
constexpr std::pair<std::string_view, std::string Self::*> descriptions[] = {
    {"Goal1String", &Self::goal1String},
    {"Goal2String", &Self::goal2String},
    {"Goal3String", &Self::goal3String}};
constexpr std::pair<std::string_view, int Self::*> rewardTexts[] = {
    {"Reward1String", &Self::reward1}, {"Reward2String", &Self::reward2}, {"Reward3String", &Self::reward3}};

template <class List> auto Find(const List& list, std::string_view key) {
    const auto found = std::ranges::find(list, key, [](const auto& each) -> std::string_view {
        if constexpr (requires { each.key; })
            return each.key;
        else
            return each.first;
    });
    return found == std::end(list) ? nullptr : &*found;
}
} // namespace

const GoalFields& FieldsOf(GoalSelection::Type kind) {
    const auto number = static_cast<std::size_t>(kind);
    return fields[number < std::size(fields) ? number : 0];
}

// ---- the three that count ----

bool GoalSelection::NotPursuing(TypeMask kinds) const {
    return std::ranges::none_of(slots,
                                [&](const auto& slot) { return (Mask(this->*slot.second) & kinds) != 0; });
}

void GoalSelection::Increase(Type kind) {
    const GoalFields& field = FieldsOf(kind);
    if (!IsGoalActive(kind) || this->*field.progress >= this->*field.goal)
        return;
    // Some want so many rivals within one race or lap.
    const std::pair<int*, int> counts[] = {{&countOvertakeBoost, specOvertakeBoost},
                                           {&countOvertake, specOvertake},
                                           {&countOvertakeLap, specOvertakeLap}};
    constexpr Type counted[] = {Type::OvertakeBoost, Type::Overtake, Type::OvertakeLap};
    for (std::size_t i = 0; i < std::size(counts); ++i)
        if (kind == counted[i]) {
            const auto& [count, wanted] = counts[i];
            if (*count >= wanted || ++*count < wanted)
                return;
        }
    ++(this->*field.progress);
}

int GoalSelection::GetRewardValue(Type kind) const {
    const GoalFields& field = FieldsOf(kind);
    return field.reward ? this->*field.reward : 0;
}

float GoalSelection::GetProgressFraction(Type kind) const {
    const GoalFields& field = FieldsOf(kind);
    if (!field.goal || this->*field.goal < 1)
        return 0;
    return std::min(static_cast<float>(this->*field.progress) / static_cast<float>(this->*field.goal), 1.0f);
}

void GoalSelection::CloneFrom(GoalSelection& other) {
    CopyFields(*this, other);
}

// ---- shown ----

void GoalSelection::ViewActive(Object& root, const List<Ref<Object>>& templates) {
    int hook = 0;
    for (const auto& [name, slot] : slots)
        ViewGoal(root, this->*slot, "Hook" + std::to_string(hook++), templates);
}

void GoalSelection::ViewGoal(Object& root, Type kind, std::string_view hook,
                             const List<Ref<Object>>& templates) {
    const Ref<Object> place = ::Find(root, hook);
    if (!place)
        return;
    while (!place->Children().empty())
        place->Children().front()->Discard();
    place->Switch(kind != Type::None); // the other goals share its room
    Object& shown = root.InWorld().Copy(*templates[static_cast<std::size_t>(kind)], *place);
    MyExtensions::SetChildText(shown, "Text_Target_Desc", GetTargetDescription(kind), false);
    MyExtensions::SetChildText(shown, "Text_Reward_Value", MyExtensions::ToBux(GetRewardValue(kind)), false);
    if (const Ref<Object> bar = ::Find(shown, "Img_C_Fill"))
        bar->Get<Image>()->fill = GetProgressFraction(kind);
}

// ---- by name ----

std::string GoalSelection::UID() const {
    return std::string(Owner().GetName().Text());
}

Value GoalSelection::Contextualise(std::string_view key) {
    if (const auto* number = Find(Numbers(), key))
        return this->*number->value;
    if (const auto* slot = Find(slots, key))
        return static_cast<int>(this->*slot->second);
    if (const auto* text = Find(descriptions, key))
        return this->*text->second;
    if (const auto* reward = Find(rewardTexts, key))
        return MyExtensions::ToBux(this->*reward->second);
    if (key == "WorstImpact")
        return worstImpact;
    if (key == "GoalFixturesLeft")
        return GoalFixturesLeft();
    if (key == "GoalFixturesLeftNeg")
        return -GoalFixturesLeft();
    if (key.starts_with("Frac"))
        for (const Word& word : Words(Type()))
            if (word.value > 0 && word.text == key.substr(4))
                return GetProgressFraction(static_cast<Type>(word.value));
    return BaseMonoContext::Contextualise(key);
}

void GoalSelection::ContextSet(std::string_view key, const Value& value) {
    if (const auto* number = Find(Numbers(), key))
        this->*number->value = value.ToInt();
    else if (const auto* text = Find(descriptions, key))
        this->*text->second = value.Text();
    else if (key == "WorstImpact")
        worstImpact = value.ToFloat();
    else if (const auto* slot = Find(slots, key)) {
        const int kind = value.As<int>();
        if (!(value == Value(kind)) || kind < 0 || kind >= static_cast<int>(Type::Count))
            throw Fault("a goal is chosen by the number of its kind");
        this->*slot->second = static_cast<Type>(kind);
    } else
        BaseMonoContext::ContextSet(key, value);
}

// ---- the career ----

void GoalSelection::SaveCareerData() {
    for (const Number& number : Numbers())
        if (number.saved)
            CareerData::SaveObject(UID() + "_" + number.key, this->*number.value);
    for (const auto& [name, slot] : slots)
        CareerData::SaveString(UID() + "_" + std::string(name),
                               Words(Type())[static_cast<std::size_t>(this->*slot)].text);
}

void GoalSelection::LoadCareerData() {
    for (const Number& number : Numbers())
        if (number.saved)
            CareerData::LoadObjects(UID() + "_" + number.key, this->*number.value);
    for (const auto& [name, slot] : slots) {
        const std::string kind = CareerData::LoadString(UID() + "_" + std::string(name));
        for (const Word& word : Words(Type()))
            if (word.text == kind || std::to_string(word.value) == kind)
                this->*slot = static_cast<Type>(word.value);
    }
}

void GoalSelection::OnEnabled() {
    RegisterProvider();
    CareerData::saveAllCareerData.Add(*this, [this] { SaveCareerData(); });
    CareerData::loadAllCareerData.Add(*this, [this] { LoadCareerData(); });
    Context::Box(UID(), this);
}

void GoalSelection::OnDisabled() {
    CareerData::saveAllCareerData.Remove(*this);
    CareerData::loadAllCareerData.Remove(*this);
}

void GoalSelection::Describe(::Type<GoalSelection>& type) {
    for (const auto& [key, text] : descriptions)
        type.field(key, text);
    for (const auto& [key, slot] : slots)
        type.field(key, slot);
    type.field("worstImpact", &Self::worstImpact);
    for (const Number& number : Numbers())
        type.field(number.key, number.value);
}
