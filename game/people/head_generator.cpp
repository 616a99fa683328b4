#include "game/people/head_generator.h"
#include "engine/base/number.h"
#include "engine/base/text.h"
#include "engine/scene/search.h"
#include "engine/stage/shape.h"
#include "engine/stage/stage.h"
#include "game/career/cast_list.h"
#include "game/career/staff_character.h"
#include "game/people/attire_table.h"
#include "game/people/custom_character.h"
#include "game/people/driver_feed.h"
#include "game/people/head_feeds.h"

namespace {
constexpr int GeneratedHelmets = 62;
constexpr float HigherForMen = 0.033f; // units, of the helmet

int Wrapped(int number, std::size_t count) {
    const int many = static_cast<int>(count);
    return many ? (number % many + many) % many : 0;
}
template <class T> const T* PickFrom(const std::vector<T>& list, int number) {
    return list.empty() ? nullptr : &list[static_cast<std::size_t>(Wrapped(number, list.size()))];
}
} // namespace

void PlayerHeadGenerator::HeadElement::Describe(Type<HeadElement>& type) {
    type.field("gender", &HeadElement::gender).field("type", &HeadElement::type);
    type.field("index", &HeadElement::index).field("componentId", &HeadElement::componentId);
    type.field("description", &HeadElement::description).field("covers", &HeadElement::covers);
}

void PlayerHeadGenerator::Describe(Type<PlayerHeadGenerator>& type) {
    using Self = PlayerHeadGenerator;
    type.field("playerHelmetLiveries", &Self::playerHelmetLiveries).field("elements", &Self::elements);
    type.field("template", &Self::headTemplate).field("components", &Self::components);
}

// ---- the catalogue ----

void PlayerHeadGenerator::OnCreated() {
    BaseCharacter::generateHead = [](BaseCharacter& character) {
        const Ref<PlayerHeadGenerator> generator = Inst(character.Owner().InWorld());
        return generator ? generator->Generate(character.appearanceCode, character) : Ref<Object>();
    };
    if (inst)
        return;
    inst = this;
    BuildCatalogue();
}

Ref<PlayerHeadGenerator> PlayerHeadGenerator::Inst(World& world) {
    if (!inst && (inst = FindFirst<PlayerHeadGenerator>(world)))
        inst->BuildCatalogue();
    return inst;
}

void PlayerHeadGenerator::BuildCatalogue() {
    elementDict.clear();
    for (const HeadElement& element : elements)
        elementDict[element.gender][element.type].push_back(element);
    for (int i = 0; i < GeneratedHelmets; ++i) {
        const std::string number = std::to_string(i + 1);
        const HeadElement helmet{"N", "Helmet", i, "Helmet_" + std::string(number.size() < 2, '0') + number,
                                 "[HELMET" + std::to_string(i) + "]"};
        for (const char* gender : {"F", "M"})
            elementDict[gender]["Helmet"].push_back(helmet);
    }
}

const PlayerHeadGenerator::HeadElement* PlayerHeadGenerator::Pick(std::string_view gender,
                                                                  std::string_view type, int number) const {
    const auto kinds = elementDict.find(gender);
    if (kinds == elementDict.end())
        return nullptr;
    const auto list = kinds->second.find(type);
    return list == kinds->second.end() ? nullptr : PickFrom(list->second, number);
}

std::string PlayerHeadGenerator::GetCode(std::string_view gender, std::string_view type, int number) const {
    const HeadElement* element = Pick(gender, type, number);
    return element ? element->componentId : "";
}

std::string PlayerHeadGenerator::GetDescription(std::string_view gender, std::string_view type,
                                                int number) const {
    const HeadElement* element = Pick(gender, type, number);
    return element ? element->description : "";
}

int PlayerHeadGenerator::Count(std::string_view gender, std::string_view type) const {
    const auto kinds = elementDict.find(gender);
    const auto list = kinds == elementDict.end() ? Kinds::const_iterator() : kinds->second.find(type);
    return kinds == elementDict.end() || list == kinds->second.end() ? 0
                                                                     : static_cast<int>(list->second.size());
}

// ---- heads ----

// The player's people will call: their heads are ready before that, one a frame.
void PlayerHeadGenerator::OnFrame() {
    const Ref<CastList> cast = CastList::inst;
    if (!cast || inst.Get() != this)
        return;
    BaseCharacter* const callers[] = {cast->hiredEngineer.Get(), cast->hiredCommercial.Get(),
                                      cast->hiredPitCrew.Get(), cast->commentator.Get()};
    for (BaseCharacter* who : callers)
        if (who && !who->appearance && !who->appearanceCode.empty()) {
            who->Appearance();
            return;
        }
}

// A pair without a number is nothing to choose by.
Ref<Object> PlayerHeadGenerator::Generate(std::string_view code, BaseCharacter& character) {
    if (code.empty())
        return {};
    const std::vector<std::string_view> items = Split(code, ',');
    List<ChosenElement> chosen;
    for (std::size_t i = 1; i + 1 < items.size(); i += 2)
        if (const auto number = ParseInt(items[i + 1]))
            chosen.push_back({std::string(items[0]), std::string(items[i]), *number});
    return Generate(chosen, character);
}

// Also of those who have gone with their career.
void PlayerHeadGenerator::Forget(const BaseCharacter& character) {
    std::erase_if(generatedHeads, [&](const Made& made) {
        if (made.character && made.character.Get() != &character)
            return false;
        if (made.head)
            made.head->Destroy();
        return true;
    });
}

Ref<Object> PlayerHeadGenerator::Generate(const List<ChosenElement>& chosen, BaseCharacter& character) {
    Forget(character);
    Object& head = Owner().InWorld().Copy(*headTemplate, Owner());
    generatedHeads.push_back({character, head});
    const Ref<DriverFeed> feed = head.Get<DriverFeed>();
    feed->driver = character;
    feed->helmetHide.clear();
    if (!chosen.empty() && chosen[0].gender == "M" && feed->helmet)
        feed->helmet->at.y += HigherForMen;
    const PlayerAttireTable& attire = *PlayerAttireTable::inst;
    Look look;
    look.hat = std::ranges::any_of(chosen, [this](const ChosenElement& part) {
        const HeadElement* element = Pick(part.gender, part.type, part.index);
        return element && element->covers;
    });
    for (const ChosenElement& part : chosen) {
        if (part.type == "Skin")
            look.skin = *PickFrom(attire.skin, part.index);
        else if (part.type == "HCOL")
            look.hair = *PickFrom(attire.hairMat, part.index);
        else if (const HeadElement* element = Pick(part.gender, part.type, part.index);
                 element && !element->componentId.empty())
            Fit(head, *element, look);
    }
    for (const Ref<Shape>& shape : head.GetAll<Shape>(Among::All))
        head.InWorld().Use<Stage>().Expect(*shape);
    const bool player = CastList::inst && CastList::inst->thePlayer.Get() == &character;
    for (const Ref<EyeLargener>& eyes : head.GetAll<EyeLargener>(Among::All))
        eyes->isPlayer = player;
    character.ContextSet("SkinMaterial", look.skin);
    if (dynamic_cast<StaffCharacter*>(
            &character)) // drivers bring a suit of their own, all others wear a jacket
        if (const Ref<Shape> shoulders = feed->shoulders ? feed->shoulders->Get<Shape>() : Ref<Shape>())
            shoulders->materials[0] = attire.clothing.front();
    return head;
}

// A model's name tells whose it is, where it goes, and whether it takes a colour: "M2 Neutral Brows_HCOL".
void PlayerHeadGenerator::Fit(Object& head, const HeadElement& element, const Look& look) {
    static const Name Hides("HelmetHide");
    for (const auto& model : components->Children()) {
        const std::string& name = model->GetName().Text();
        if (name.find(element.componentId) == name.npos)
            continue;
        for (const auto& place : head.Children()) {
            if (name.find(place->GetName().Text()) == name.npos)
                continue;
            Object& part = head.InWorld().Copy(*model, *place);
            part.Switch(true);
            if (part.Tag() == Hides)
                head.Get<DriverFeed>()->helmetHide.push_back(part);
            const Ref<Shape> shape = part.Get<Shape>();
            if (shape && look.hat && element.type == "Hair")
                shape->mesh += "/hat";
            if (shape && !shape->materials.empty())
                for (const auto& [end, material] : {std::pair("_Skin", &look.skin), {"_HCOL", &look.hair}})
                    if (name.find(end) != name.npos && !material->empty())
                        shape->materials[0] = *material;
        }
    }
}
