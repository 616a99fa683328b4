#include "game/people/driver_feed.h"
#include "engine/scene/search.h"
#include "engine/stage/shape.h"
#include <utility>

void DriverFeed::Describe(Type<DriverFeed>& type) {
    type.field("helmet", &DriverFeed::helmet).field("shoulders", &DriverFeed::shoulders);
    type.field("expressions", &DriverFeed::expressions).field("helmetHide", &DriverFeed::helmetHide);
    type.field("showShoulders", &DriverFeed::showShoulders).field("showHelmet", &DriverFeed::showHelmet);
    type.field("driver", &DriverFeed::driver);
}

void DriverFeed::Dress(Object& head, const std::shared_ptr<Material>& suit) {
    Ref<Object> dressed = Find(head, "Shoulders_All_Attire");
    if (!dressed)
        dressed = Find(head, "Shoulders");
    const Ref<Shape> shape = dressed ? dressed->Get<Shape>() : Ref<Shape>();
    if (shape && suit)
        shape->SetShared(0, suit);
}

void DriverFeed::OnCreated() {
    cachedShowHelmet = helmet && helmet->Switched();
    cachedShowShoulders = shoulders && shoulders->Switched();
    for (const Ref<Object>& hidden : helmetHide)
        hidden->Switch(!cachedShowHelmet);
}

void DriverFeed::Refresh() {
    if (std::exchange(cachedShowHelmet, showHelmet) != showHelmet) {
        if (helmet)
            helmet->Switch(showHelmet);
        for (const Ref<Object>& hidden : helmetHide)
            hidden->Switch(!showHelmet);
    }
    if (std::exchange(cachedShowShoulders, showShoulders) != showShoulders && shoulders)
        shoulders->Switch(showShoulders);
    const std::string expression = driver ? driver->Contextualise("Expression").As<std::string>() : "";
    if (expression.empty() || std::exchange(cachedExpression, expression) == expression)
        return;
    for (const Ref<Object>& face : expressions)
        face->Switch(face->GetName().Text() == expression);
}
