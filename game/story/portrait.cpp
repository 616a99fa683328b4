#include "game/story/portrait.h"
#include "game/career/base_character.h"

void Portrait::Describe(Type<Portrait>& type) {
    type.field("box", &Portrait::box).link("image", &Portrait::image, Link::Here);
}

namespace {
constexpr int Heads = 24; // that art has of each gender

struct Face {
    std::string_view expression, mood;
};
constexpr Face Faces[] = {{"Happy", "happy"}, {"Angry", "angry"},      {"Fuming", "angry"},
                          {"Injured", "sad"}, {"Surprised", "cheeky"}, {"Thinking", "cheeky"}};

std::string Crowd(IContext& who) {
    unsigned sum = 0; // by the letters of the name: no other order is known here
    for (const char letter : who.Contextualise("FullName").Text())
        sum = sum * 31 + static_cast<unsigned char>(letter);
    return (who.Contextualise("Gender").Text() == "F" ? "woman" : "man") + std::to_string(sum % Heads);
}
} // namespace

std::string HeadOf(const Provider& who) {
    if (!who.Get())
        return "reporter.calm";
    const std::string expression = who->Contextualise("Expression").Text();
    const auto face = std::ranges::find(Faces, expression, &Face::expression);
    const std::string head = dynamic_cast<ShadyCharacter*>(who.Object())        ? "shady"
                             : dynamic_cast<IncidentalCharacter*>(who.Object()) ? "reporter"
                                                                                : Crowd(*who.Get());
    return head + "." + std::string(face == std::end(Faces) ? "calm" : face->mood);
}

void Portrait::OnFrame() {
    if (std::string sprite = "head/" + HeadOf(ContextBox::Get(box).unboxed); sprite != image->sprite)
        image->sprite = std::move(sprite);
}
