// Keeps a text component at what a query answers, or at what a key says just now.
#pragma once
#include "engine/canvas/text.h"
#include "game/ui/feed.h"

class TextFeed : public Feed {
public:
    Ref<Text> text;
    std::string colourKey; // a colour tweak, or none
    static void Describe(Type<TextFeed>& type);

protected:
    void Refresh() override;

private:
    std::string Answer();
    std::optional<std::uint32_t> chance; // a key with several texts keeps the one that came first
};
