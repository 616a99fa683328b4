// The paper on which a circuit is drawn, with the flag of its country.
#pragma once
#include "engine/canvas/graphic.h"

class UIMinimapHelper : public Component {
public:
    Ref<Picture> minimap, sight; // sight: what the place looks like
    Ref<Image> flag;
    Ref<Object> mapFull, mapAlt; // signs for the two layouts
    bool current = false;        // shows by itself where the next race is

    void SetAltVisible(bool visible);
    void ShowMinimapTrack(std::string_view name); // "Valdor Mirror Alt"; nothing hides it
    void ShowMinimapFlag(std::string_view sprite);
    void OnEnabled() override;
    static void Describe(Type<UIMinimapHelper>& type);

private:
    void Show(Picture& picture, const std::string& name);
};
