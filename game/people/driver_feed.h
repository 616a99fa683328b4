// On the head of a character: shows its mood, and the helmet and shoulders that the screen wants.
#pragma once
#include "game/career/base_character.h"

class DriverFeed : public Component {
public:
    Ref<Object> helmet, shoulders;
    List<Ref<Object>> expressions; // named after what they show
    List<Ref<Object>> helmetHide;  // what a helmet covers, such as hair
    bool showShoulders = false, showHelmet = false;
    Ref<BaseCharacter> driver; // whose head it is

    static void Dress(Object& head, const std::shared_ptr<Material>& suit);

    void OnCreated() override;
    void OnEnabled() override { Refresh(); }
    void OnFrame() override { Refresh(); }
    static void Describe(Type<DriverFeed>& type);

private:
    void Refresh();
    std::string cachedExpression;
    bool cachedShowShoulders = false, cachedShowHelmet = false;
};
