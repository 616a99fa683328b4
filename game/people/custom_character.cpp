#include "game/people/custom_character.h"
#include "engine/scene/search.h"
#include "engine/stage/particles.h"

namespace {
bool HidesUnderHelmet(const Object& object) {
    static const Name Tag("HelmetHide");
    return object.Tag() == Tag;
}
} // namespace

void CustomCharacter::ExpressionConfig::Describe(Type<ExpressionConfig>& type) {
    type.field("id", &ExpressionConfig::id).field("enabled", &ExpressionConfig::enabled);
}

void CustomCharacter::Describe(Type<CustomCharacter>& type) {
    type.field("expressions", &CustomCharacter::expressions);
    type.field("showShoulders", &CustomCharacter::showShoulders);
    type.field("showHelmet", &CustomCharacter::showHelmet);
}

void CustomCharacter::Initialise() {
    if (std::exchange(initialised, true))
        return;
    helmet = Find(Owner(), "Helmet");
    shoulders = Find(Owner(), "Shoulders");
    for (const ExpressionConfig& config : expressions) {
        expressionDict[config.id] = &config;
        for (const Ref<Object>& part : config.enabled)
            if (!std::ranges::count(conditionals, part))
                conditionals.push_back(part);
    }
    if (helmet) {
        GatherHidden(Owner());
        helmet->Switch(false);
    }
    particles = Owner().GetAll<Particles>();
}

void CustomCharacter::GatherHidden(Object& object) {
    if (std::ranges::count(conditionals, Ref<Object>(object)))
        return;
    if (HidesUnderHelmet(object))
        return helmetHide.push_back(object);
    for (const auto& child : object.Children())
        GatherHidden(*child);
}

void CustomCharacter::FeedAppearance(IContext& who) {
    Initialise();
    const std::string expression = who.Contextualise("Expression").Text();
    if (shoulders)
        shoulders->Switch(showShoulders);
    if (helmet)
        helmet->Switch(showHelmet);
    if (std::exchange(helmetVisCache, showHelmet) != showHelmet)
        for (const Ref<Object>& hidden : helmetHide)
            hidden->Switch(!showHelmet);
    SetExpression(expression);
}

void CustomCharacter::SetExpression(std::string expression) {
    if (expression == currentExpression)
        return;
    currentExpression = std::move(expression);
    const bool fuming = currentExpression == "Fuming";
    for (const Ref<Particles>& steam : particles)
        steam->SetEmission(fuming);
    for (const Ref<Object>& part : conditionals)
        part->Switch(false);
    const auto config = expressionDict.find(fuming ? "Angry" : currentExpression);
    if (config == expressionDict.end())
        return;
    for (const Ref<Object>& part : config->second->enabled)
        part->Switch(!(helmetVisCache && HidesUnderHelmet(*part)));
}
