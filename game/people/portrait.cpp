#include "game/people/portrait.h"
#include "engine/scene/search.h"
#include "engine/stage/stage.h"
#include "game/core/tools/search.h"
#include "game/ui/widgets/mesh_feeds.h"

namespace {
constexpr int Studio = 31;                   // the layer: no other camera sees it
constexpr float Deep = -4000, Gap = 30;      // units: below any ground, and between two studios
constexpr int Smallest = 32, Largest = 1024; // pixels

// The same light for everybody, whatever the weather outside. Swapped in for as long as a face is drawn.
const Air& StudioAir() {
    static const Air air = [] {
        Air made;
        made.fog = false;
        made.daylight.above = Vec3(0.62f, 0.60f, 0.66f);
        made.daylight.below = Vec3(0.42f, 0.34f, 0.36f);
        made.daylight.zenith = made.daylight.horizon = Vec3(0.55f, 0.55f, 0.6f);
        made.daylight.glow = Vec3(0);
        made.daylight.exposure = 0.74f;
        return made;
    }();
    return air;
}
struct Outside {
    Air air;
    std::vector<Light*> lights;
} outside;
} // namespace

void Portrait::Describe(Type<Portrait>& type) {
    type.field("box", &Portrait::box).field("lively", &Portrait::lively).field("helmet", &Portrait::helmet);
    type.link("image", &Portrait::image, Link::Here).field("studio", &Portrait::studio);
}

// The studio is the scene's, not the canvas's: what lies below a canvas would stand on it.
void Portrait::Furnish() {
    static int number = 0;
    World& world = Owner().InWorld();
    place = world.Copy(*studio, world.Scene(), [this](Object& copy) {
        copy.at = {static_cast<float>(++number % 1000) * Gap, Deep, 0};
        seat = copy.Child("Seat");
        MyExtensions::SetLayerRecursively(*seat, Studio);
        for (const Ref<Feed>& feed : copy.GetAll<Feed>(Among::All))
            if (!feed.As<MeshFeed>()) // what he holds is not his own
                feed->contentKey = box + ".Appearance";
        Below<AppearanceFeed>(copy)->ChangeHelmetVisibility(helmet);
        camera = Below<Camera>(copy);
        camera->layers = 1 << Studio;
        lamp = Below<Light>(copy);
        lamp->Switch(false); // it shines for faces alone
        copy.Switch(false);
    });
    Stage& stage = world.Use<Stage>();
    before = camera->beforeCull.Hear([&stage, light = lamp](Camera&) {
        outside = {stage.air, std::exchange(stage.lights, {light.Get()})};
        stage.air = StudioAir();
    });
    after = camera->afterDraw.Hear([this, &stage](Camera&) {
        stage.air = outside.air;
        stage.lights = std::move(outside.lights);
        drawn = true;
    });
}

void Portrait::Show(std::string other) {
    if (std::exchange(box, std::move(other)) != box)
        Leave();
}

void Portrait::ShowHelmet(bool shown) {
    if (std::exchange(helmet, shown) != shown)
        Leave();
}

void Portrait::Leave() {
    OnDestroyed();
    place = {};
    look = {};
}

void Portrait::OnEnabled() {
    look = {};
    OnFrame();
}

// Twice as fine as the screen would be wasted: cameras draw smooth edges.
void Portrait::FitPicture() {
    const Ref<Rect> rect = Owner().Get<Rect>();
    const glm::mat3& shown = rect->ToScreen();
    const glm::ivec2 size(
        glm::clamp(rect->Size() * glm::length(Vec2(shown[0])), Vec2(Smallest), Vec2(Largest)));
    if (camera->picture && std::abs(camera->picture->Height() - size.y) <= size.y / 16)
        return;
    camera->picture = Texture::ForCamera(size.x, size.y);
    image->texture = camera->picture;
}

bool Portrait::LooksDifferent() {
    const Provider& who = ContextBox::Get(box).unboxed;
    const Look now{who ? who->Contextualise("Appearance").As<Object>() : Ref<Object>(),
                   who ? who->Contextualise("Expression").Text() : "", camera->picture->Height()};
    if (now == look)
        return false;
    look = now;
    return true;
}

void Portrait::OnFrame() {
    if (box.empty())
        return;
    if (!place)
        Furnish();
    if (!(Owner().Get<Rect>()->Size().y > 0))
        return; // not laid out yet
    FitPicture();
    if (LooksDifferent())
        drawn = false;
    image->tint.alpha = look.head ? 1 : 0;
    place->Switch(look.head && (lively || !drawn));
    if (lively)
        Pose();
}

// Eyes shut for a moment every few seconds, and nobody holds his head quite still. Where the picture cannot
// keep up with that, he sits still for a while.
void Portrait::Pose() {
    constexpr float Blink = 0.13f, Every = 3.4f, Slow = 0.04f, Rest = 10; // seconds
    constexpr int Patience = 5;                                           // frames
    const float passed = static_cast<float>(Owner().InWorld().clock.RealDelta());
    rest = std::max(0.0f, rest - passed);
    slowFrames = rest > 0 || passed < Slow ? 0 : slowFrames + 1;
    const Ref<Object> lids = Find(*seat, "Blink");
    if (slowFrames > Patience) {
        rest = Rest;
        drawn = false; // once more, with open eyes
    }
    camera->Switch(!drawn || rest <= 0);
    if (lids)
        lids->Switch(rest <= 0 && std::fmod(time + 1, Every) < Blink);
    if (rest > 0)
        return;
    time += passed;
    seat->turn =
        Vec3(2.2f * std::sin(time * 1.3f), 180 + 7 * std::sin(time * 0.7f), 1.6f * std::sin(time * 0.9f));
}

void Portrait::OnDisabled() {
    if (place)
        place->Switch(false);
}

void Portrait::OnDestroyed() {
    if (place)
        place->Destroy();
}
