#include "engine/canvas/types.h"
#include "engine/base/text.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/counter.h"
#include "engine/canvas/field.h"
#include "engine/canvas/group.h"
#include "engine/canvas/meter.h"
#include "engine/canvas/missing.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/scroll.h"
#include "engine/canvas/slider.h"

namespace {
Screen& ScreenOf(const Component& component) {
    return component.Owner().InWorld().Use<Screen>();
}

std::string WrongSprite(Screen& screen, const std::string& name) {
    return name.empty() || screen.HasSprite(name) ? "" : "no sprite " + Quoted(name);
}

std::string Wrong(Button& button) {
    std::string wrong = WrongSprite(ScreenOf(button), button.chosenSprite);
    for (const char* form : {"", ".high", ".down", ".off"})
        if (wrong.empty() && button.face)
            wrong = WrongSprite(ScreenOf(button), button.sprite + form);
    return wrong;
}

std::string Wrong(Text& text) {
    Screen& screen = ScreenOf(text);
    if (!screen.HasFont(text.font))
        return "no font " + Quoted(text.font);
    std::string wrong = MissingLetter(screen, text.text);
    for (const std::string& sprite : screen.SpritesIn(text.text, text.sheet))
        wrong = wrong.empty() ? WrongSprite(screen, sprite) : wrong;
    return wrong;
}

// Any field that holds a colour by name.
std::string WrongTone(Component& component) {
    const auto wrong = [&](const Tone& tone) { return !ScreenOf(component).HasColour(tone); };
    for (const Field& field : component.Info().fields) {
        std::vector<const Tone*> tones;
        if (field.kind == &kindOf<Tone>)
            tones.push_back(static_cast<const Tone*>(field.In(&component)));
        if (field.kind == &kindOf<List<Tone>>)
            for (const Tone& tone : *static_cast<const List<Tone>*>(field.In(&component)))
                tones.push_back(&tone);
        for (const Tone* tone : tones)
            if (wrong(*tone))
                return "no colour " + Quoted(tone->word.Text());
    }
    return "";
}
} // namespace

void AddCanvasTypes(Types& types) {
    types.add<Rect, Row, Column, Grid, Mask, Stand, Canvas, Reshape, Image, Picture, Polygon, Rays, Text>();
    types.add<Button, Slider, Toggle, TextField, ScrollView, TouchEvents, Counter, Meter>();
    types.check<Image>([](Image& image) { return WrongSprite(ScreenOf(image), image.sprite); });
    types.check<Button>([](Button& button) { return Wrong(button); });
    types.check<Text>([](Text& text) { return Wrong(text); });
    types.check<Component>([](Component& component) { return WrongTone(component); });
}
