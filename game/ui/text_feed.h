// Keeps a text component at what a query answers, or at what a key says just now.
#pragma once
#include "engine/canvas/text.h"
#include "game/core/data/context.h"
#include <optional>

class TextFeed : public Component {
public:
    enum class UpdatePolicy { None, Enabled, Frame, Late }; // the last two also when it is enabled

    Ref<Text> text;
    std::string contentKey; // "Tier.Name", "Bux", "[WELCOME]"
    std::string colourKey;  // a colour tweak, or none
    UpdatePolicy update = UpdatePolicy::Frame;

    void Refresh();
    void OnEnabled() override;
    void OnFrame() override;
    void OnLate() override;
    static void Describe(Type<TextFeed>& type);

private:
    std::string Answer();
    std::optional<ContextQuery> content; // made from the key at the first refresh
    std::uint32_t chance = 0;            // a key with several texts keeps the one that came first
};
std::vector<Word> Words(TextFeed::UpdatePolicy);
