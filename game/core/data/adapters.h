// Small providers that put other data behind a box.
#pragma once
#include "game/core/data/context.h"

// Somebody else with a face that does not change, as in a news picture.
class ExpressionProxy : public BaseContext {
public:
    Provider source;
    std::string expression; // "Live": the one that the source has

    ExpressionProxy(Provider source, std::string expression)
        : source(std::move(source)), expression(std::move(expression)) {}
    std::string UID() const override { return "NONE"; }
    Value Contextualise(std::string_view key) override;
};

// Somebody of whom texts need to know one thing only: Context::Box("Staff",
// std::make_shared<GenderSource>("F")).
class GenderSource : public BaseContext {
public:
    std::string gender; // M or F
    explicit GenderSource(std::string gender) : gender(std::move(gender)) {}
    std::string UID() const override { return "GenderSource"; }
    Value Contextualise(std::string_view key) override {
        return key == "Gender" ? Value(gender) : BaseContext::Contextualise(key);
    }
};

// What a car looks like, without the car.
class SlotCarAppearance : public BaseContext {
public:
    int bodyShell = 0, bodyShellPattern = 0;
    Colour liveryA{0, 0, 0, 0}, liveryB{0, 0, 0, 0};
    int sponsorA = -1, sponsorB = -1, sponsorC = -1, sponsorD = -1, sponsorE = -1; // -1: none
    float sponsorATime = -1, sponsorBTime = -1, sponsorCTime = -1, sponsorDTime = -1, sponsorETime = -1;
    int mobileControlMethod = 0;

    std::string UID() const override { return "SCA"; }
    Value Contextualise(std::string_view key) override;
};

// The colours that stand for something everywhere.
class ColoursAndGradients : public Component {
public:
    static inline Ref<ColoursAndGradients> inst;
    Gradient relationshipGradient;                         // from the worst relationship to the best
    Colour RelationshipGradient(float relationship) const; // -3 to 3

    void OnCreated() override { inst = this; }
    static void Describe(Type<ColoursAndGradients>& type);
};
