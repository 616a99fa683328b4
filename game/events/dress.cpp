#include "game/events/dress.h"
#include "engine/stage/shape.h"

namespace {
// A mark is thrown onto a part of the car: from a corner along both edges of the picture, in the direction in
// which one looks at it. Units, from the middle of the car.
struct Mark {
    int slot; // of the sponsors' five places
    Vec3 corner, along, up, look;
    bool bothSides = false; // the car has it on the other side, too
};
constexpr float High = 0.375f;                                  // of a mark, for its width
constexpr Vec3 Left{1, 0, 0}, Behind{0, 0, 1}, Above{0, -1, 0}; // what one looks along
const std::vector<Mark> body{{0, {0, 0.82f, -0.8f}, {0, 0, -0.95f}, {0, 0.95f * High, 0}, Left, true},
                             {1, {0, 0.24f, 0.35f}, {0, 0, -1.05f}, {0, 1.05f * High, 0}, Left, true}},
    frontWing{{2, {1.25f, 0, 3.27f}, {-1, 0, 0}, {0, 0, -High}, Above},
              {2, {-0.25f, 0, 3.27f}, {-1, 0, 0}, {0, 0, -High}, Above}},
    rearWing{{3, {-0.6f, 1.2f, 0}, {1.2f, 0, 0}, {0, 1.2f * High, 0}, Behind},
             {4, {0, 1.02f, -2.45f}, {0, 0, -0.55f}, {0, 0.55f * High, 0}, Left, true}};

// The form that the shader of liveries reads: rows, whose last values say which picture, and since when.
glm::mat4 Throw(const Mark& mark, int sponsor, float since) {
    const auto edge = [](Vec3 way) { return way / glm::dot(way, way); };
    const float column = static_cast<float>(sponsor % 5) * 0.2f,
                row = static_cast<float>(9 - sponsor / 5) * 0.1f;
    return glm::transpose(glm::mat4(glm::vec4(mark.corner, mark.bothSides ? 1 : 0),
                                    glm::vec4(edge(mark.along), column), glm::vec4(edge(mark.up), row),
                                    glm::vec4(mark.look, since)));
}

// The front wings of the first eras stand further back.
float FrontWingSetBack(const std::string& mesh) {
    return !mesh.ends_with("/front-wing")       ? 0
           : mesh.find("eighties") != mesh.npos ? 0.19f
           : mesh.find("nineties") != mesh.npos ? 0.07f
                                                : 0;
}

const std::vector<Mark>& MarksOn(const std::string& mesh) {
    static const std::vector<Mark> none;
    return mesh.ends_with("/body")         ? body
           : mesh.ends_with("/front-wing") ? frontWing
           : mesh.ends_with("/rear-wing")  ? rearWing
                                           : none;
}

void AddMarks(Material& material, const std::string& mesh, IContext& sponsors) {
    static const Name places[] = {Name("projectionDataA"), Name("projectionDataB"), Name("projectionDataC"),
                                  Name("projectionDataD")};
    constexpr int NoMarksAtAll = 999;
    const float back = FrontWingSetBack(mesh);
    const std::vector<Mark>& marks = MarksOn(mesh);
    static constexpr std::pair<const char*, const char*> slots[] = {{"SponsorA", "SponsorATime"},
                                                                    {"SponsorB", "SponsorBTime"},
                                                                    {"SponsorC", "SponsorCTime"},
                                                                    {"SponsorD", "SponsorDTime"},
                                                                    {"SponsorE", "SponsorETime"}};
    const bool plain = sponsors.Contextualise(slots[0].first).ToInt() == NoMarksAtAll;
    for (std::size_t i = 0; i < marks.size(); ++i) {
        Mark mark = marks[i];
        mark.corner.z -= back;
        const auto& [who, since] = slots[mark.slot];
        const int sponsor = sponsors.Contextualise(who).ToInt();
        const bool taken = !plain && sponsor >= 0 && sponsor < 50;
        material.Set(places[i],
                     taken ? Throw(mark, sponsor, sponsors.Contextualise(since).ToFloat()) : glm::mat4(0));
    }
}

constexpr std::string_view OwnHelmet = "/helmet/";

// "car/eighties/body" and "livery/eighties/own0" become those of another shell of the era.
void PutOn(std::string& name, const std::string& shell) {
    const std::size_t from = name.find('/') + 1, to = name.find('/', from);
    const std::string era = name.substr(from, to - from);
    name.replace(from, to - from, era.substr(0, era.find('.')) + (shell.empty() ? "" : "." + shell));
}
} // namespace

// "livery/twenties/0" becomes that of another team.
void WearLivery(Object& car, int livery) {
    for (const Ref<Shape>& shape : car.GetAll<Shape>(Among::All))
        for (std::string& name : shape->materials)
            if (name.starts_with("livery/"))
                name = name.substr(0, name.rfind('/') + 1) + std::to_string(livery);
}

void PaintCar(Object& car, const CarPaint& paint) {
    static const Name first("_LiveryCol_A"), second("_LiveryCol_B");
    for (const Ref<Shape>& shape : car.GetAll<Shape>(Among::All)) {
        const bool wears =
            std::ranges::any_of(shape->materials, [](auto& name) { return name.starts_with("livery/"); });
        if (wears || shape->mesh.find(OwnHelmet) != std::string::npos)
            PutOn(shape->mesh, paint.shell);
        for (std::size_t part = 0; part < shape->materials.size(); ++part) {
            std::string& name = shape->materials[part];
            if (!name.starts_with("livery/"))
                continue;
            PutOn(name, paint.shell);
            name = name.substr(0, name.rfind('/') + 1) + paint.pattern;
            Material& own = shape->Own(part);
            own.Set(first, paint.first);
            own.Set(second, paint.second);
            if (paint.sponsors)
                AddMarks(own, shape->mesh, *paint.sponsors.Get());
        }
    }
}

void WearHelmet(Object& car, int number, bool letters) {
    constexpr int Shapes = 6; // of patterns
    for (const Ref<Shape>& shape : car.GetAll<Shape>(Among::All))
        if (const std::size_t at = shape->mesh.find(OwnHelmet); at != std::string::npos) {
            shape->mesh = shape->mesh.substr(0, at + OwnHelmet.size()) + std::to_string(number % Shapes) +
                          (letters ? ".open" : "");
            shape->materials = {"helmet/" + std::to_string(number)};
            shape->Owner().Switch(true);
        }
}
