// The face of a head: one group of parts for each mood. Under a helmet it leaves out what that covers, and
// who is fuming does so.
#pragma once
#include "game/core/data/context.h"

class Particles;

class CustomCharacter : public Component {
public:
    struct ExpressionConfig {
        std::string id;
        List<Ref<Object>> enabled; // that show it
        static void Describe(Type<ExpressionConfig>& type);
    };
    List<ExpressionConfig> expressions; // the last one of an id counts
    bool showShoulders = true, showHelmet = false;

    void FeedAppearance(IContext& who); // shows how he feels now
    void SetExpression(std::string expression);
    const std::string& Shown() const { return currentExpression; }

    void OnCreated() override { Initialise(); }
    static void Describe(Type<CustomCharacter>& type);

private:
    void Initialise();
    void GatherHidden(Object& object);

    std::string currentExpression;
    std::map<std::string, const ExpressionConfig*, std::less<>> expressionDict;
    List<Ref<Object>> conditionals, helmetHide; // of any expression; that a helmet covers
    Ref<Object> helmet, shoulders;
    List<Ref<Particles>> particles;
    bool helmetVisCache = false, initialised = false;
};
