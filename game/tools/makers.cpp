/*
 * Three separate tools that turn authors' material into new data. The first samples a wheel's
 * picture along arcs around its middle and saves what it finds as a PNG; the second looks for
 * matching points in two meshes and stores normals as colours. Both do their work once, when they
 * start. The third runs when its operation Fix is called: it rewrites whole language texts line by
 * line and passes the lines that begin with a listed key through FixLine.
 */
#include "game/tools/makers.h"
#include "engine/base/fault.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/canvas/markup.h"
#include "engine/scene/texts.h"
#include "engine/stage/png.h"
#include "engine/stage/stage.h"
#include "engine/store/folder.h"
#include <cmath>
#include <filesystem>
#pragma GCC diagnostic ignored "-Wmaybe-uninitialized" // g++ 12 sees one in <regex> that is none
#include <regex>

// ---- a picture for wheels that turn ----

namespace {
// Between pixels; a whole number is the middle of one.
float RedAt(const Texture& texture, float x, float y) {
    const float left = std::floor(x), low = std::floor(y);
    const auto red = [&](float across, float up) {
        return texture.Get(static_cast<int>(left + across), static_cast<int>(low + up)).red;
    };
    const float share = x - left;
    // Blends two neighbours across in each of two rows, then the rows. At x = 2.25 pixel 2 counts
    // for three quarters and pixel 3 for one quarter.
    return std::lerp(std::lerp(red(0, 0), red(1, 0), share), std::lerp(red(0, 1), red(1, 1), share), y - low);
}

// 0 to 255: the middle of a pixel's way, turned by up to `span` degrees to each side.
int Smeared(const Texture& source, float x, float y, int span) {
    const Vec2 middle(static_cast<float>(source.Width() / 2), static_cast<float>(source.Height() / 2));
    float sum = 0;
    // Steps of two degrees from -span to span make span + 1 samples, which is the divisor below: a
    // span of 45 takes 46, and a span of 0 takes just the pixel itself.
    for (int angle = -span; angle <= span; angle += 2) {
        const float turn = glm::radians(static_cast<float>(angle)), c = std::cos(turn), s = std::sin(turn);
        sum += RedAt(source, middle.x + x * c - y * s, middle.y + x * s + y * c);
    }
    // The cast cuts off fractions, so the small addition keeps a sum that rounding left just below
    // a whole number from losing a step.
    return static_cast<int>(sum / static_cast<float>(span + 1) * 255 + 0.001f);
}
} // namespace

std::shared_ptr<Texture> BlurMaker::Blur(const Texture& source) {
    constexpr int Step = 5, Widest = 45;
    auto result = std::make_shared<Texture>(source.Width(), source.Height());
    for (int j = 0; j < source.Height(); ++j)
        for (int i = 0; i < source.Width(); ++i) {
            // Halves are whole numbers here as in Smeared, so that without a turn the sample falls
            // exactly on pixel (i, j).
            const auto x = static_cast<float>(i - source.Width() / 2),
                       y = static_cast<float>(j - source.Height() / 2);
            // Tries 0, 5, 10 and so on up to 45 degrees until the average reaches one step of 255.
            // If none does, the loop ends at 50 and the pixel gets 255 for "not seen at all".
            int least = 0;
            while (least <= Widest && Smeared(source, x, y, least) < 1)
                least += Step;
            result->Pixels()[static_cast<std::size_t>(j * source.Width() + i)] = Texture::Pixel(
                least <= Widest ? least : 255, Smeared(source, x, y, 0), Smeared(source, x, y, Widest), 255);
        }
    return result;
}

void BlurMaker::OnStarted() {
    World& world = Owner().InWorld();
    result = Blur(*world.Use<Stage>().FindTexture(source, &Owner()));
    const Files& own = world.Use<Folder>();
    const auto file = own.Place("SaveImages/Blurred.png");
    if (!file || own.Folder().empty())
        throw Fault("there is no folder to write the blurred picture to");
    std::filesystem::create_directories(file->parent_path());
    SavePng(*result, *file);
    Log(Level::Information, "Wrote " + file->string());
}

void BlurMaker::Describe(Type<BlurMaker>& type) {
    type.field("source", &BlurMaker::source);
}

// ---- normals for wheels with edges ----

std::shared_ptr<Mesh> WheelMaker::Merge(const Mesh& polygonal, const Mesh& smooth) {
    // Near is compared with a squared distance, so points match when they are less than 0.01 units
    // apart.
    constexpr float Near = 0.0001f, Shortest = 0.00001f; // units, squared; units
    auto merged = std::make_shared<Mesh>(polygonal);
    // Points without a partner keep zero in all four parts; an alpha of 1 marks those that found a
    // normal.
    merged->colours.assign(merged->points.size(), glm::vec4(0));
    for (std::size_t i = 0; i < merged->points.size(); ++i) {
        const MeshPoint& point = merged->points[i];
        for (const MeshPoint& other : smooth.points) {
            const Vec3 apart = other.at - point.at, normal = other.Normal();
            // Where surfaces lie back to back, points can share a place; the second test refuses
            // normals that face away or stand at a right angle. Of several partners the last one
            // counts.
            if (glm::dot(apart, apart) >= Near || glm::dot(normal, point.Normal()) <= 0)
                continue;
            const float length = glm::length(normal);
            merged->colours[i] = glm::vec4(length > Shortest ? normal / length : Vec3(0), 1);
        }
    }
    return merged;
}

void WheelMaker::OnStarted() {
    Stage& stage = Owner().InWorld().Use<Stage>();
    merged = Merge(*stage.FindMesh(polygonal, &Owner()), *stage.FindMesh(smooth, &Owner()));
    if (output)
        output->SetMesh(merged);
}

void WheelMaker::Describe(Type<WheelMaker>& type) {
    type.field("polygonal", &WheelMaker::polygonal).field("smooth", &WheelMaker::smooth);
    type.field("output", &WheelMaker::output);
}

// ---- messages of the pit wall ----

namespace {
// "<color=#FFD24A>!<": where it stands, and how long it is; none: no single letter has a colour.
std::pair<std::size_t, std::size_t> FindColouredLetter(std::string_view line) {
    constexpr std::string_view Begin = "<color=#";
    constexpr std::size_t Digits = 6;
    for (std::size_t at = line.find(Begin); at != line.npos; at = line.find(Begin, at + 1)) {
        std::string_view rest = line.substr(at + Begin.size());
        if (rest.size() <= Digits || rest[Digits] != '>')
            continue;
        rest.remove_prefix(Digits + 1);
        // TakeCode moves rest past one letter, which may be several bytes long, and a tag must
        // follow at once. The length returned includes that tag's "<": for
        // "<color=#FFD24A>!</color>" it is 17.
        if (!rest.empty() && TakeCode(rest) && rest.starts_with('<'))
            return {at, line.size() - rest.size() + 1 - at};
    }
    return {0, 0};
}
} // namespace

std::string FixPitmessages::FixLine(const std::string& line, const std::string& key) {
    static const std::regex size("<size=[^%]*%>"), lift("<voffset=[^e]*em>"), lifted("</voffset>");
    Log(Level::Information, "BEFORE: " + line);
    constexpr auto First = std::regex_constants::format_first_only;
    std::string fixed = std::regex_replace(line, size, "");
    fixed = std::regex_replace(std::regex_replace(fixed, lift, "", First), lifted, "", First);
    // Cuts the key before its bracket, so "[BOX]" becomes "[BOX_I]" and a tab.
    std::string icon = key.substr(0, key.find(']')) + "_I]\t";
    if (const auto [at, length] = FindColouredLetter(fixed); length > 0) {
        // The piece already ends in "<", so "/color>" completes the closing tag in the icon's
        // text.
        icon += fixed.substr(at, length) + "/color>";
        fixed.replace(at, length, "<");
    } else {
        // Without a coloured letter the icon's text is a single blank.
        icon += " ";
    }
    fixed += "\n" + icon;
    Log(Level::Information, "AFTER:  " + fixed);
    return fixed;
}

void FixPitmessages::Fix() {
    World& world = Owner().InWorld();
    const auto read = [&](const std::string& name) {
        if (auto text = world.Use<Texts>().Read(name))
            return std::move(*text);
        throw Fault("there is no text " + Quoted(name));
    };
    const auto lines = [](std::string_view text) { // as they stand, blanks included
        std::vector<std::string> all;
        // The bound includes the end of the text, so "a\n" gives "a" and an empty line, and
        // joining them again keeps the last line break.
        for (std::size_t from = 0; from <= text.size();) {
            const std::size_t end = std::min(text.find('\n', from), text.size());
            all.emplace_back(text.substr(from, end - from));
            from = end + 1;
        }
        return all;
    };
    std::vector<std::string> keys = lines(read(listOfKeys));
    // Each line starts with an empty string, so a blank entry left among the keys would match
    // lines that have no key.
    std::erase(keys, "");
    for (const std::string& language : languagesToFix) {
        std::string fixed;
        for (const std::string& line : lines(read(language))) {
            // The first key in the list's order that begins the line is taken, not the longest.
            const auto key =
                std::ranges::find_if(keys, [&](const std::string& each) { return line.starts_with(each); });
            fixed += (fixed.empty() ? "" : "\n") + (key == keys.end() ? line : FixLine(line, *key));
        }
        // Only what follows the last slash names the file: "texts/English" is written as
        // "English.txt". A name without a slash is used whole, since npos + 1 is 0.
        world.Use<Folder>().Write(language.substr(language.rfind('/') + 1) + ".txt", fixed);
    }
}

void FixPitmessages::Describe(Type<FixPitmessages>& type) {
    type.field("listOfKeys", &FixPitmessages::listOfKeys);
    type.field("languagesToFix", &FixPitmessages::languagesToFix).operation("Fix", &FixPitmessages::Fix);
}
