#include "game/people/trophy_room.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "engine/stage/particles.h"
#include "engine/stage/shape.h"
#include "engine/stage/stage.h"
#include "game/career/looks.h"
#include "game/career/trophy_cabinet.h"
#include "game/core/data/adapters.h"
#include "game/core/data/cont.h"
#include "game/core/flow/pump.h"
#include "game/core/text/locale.h"
#include "game/core/tools/blends.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/story.h"
#include <cmath>

namespace {
constexpr int Leagues = 5;
}

void TrophyRoomDisplay::Describe(Type<TrophyRoomDisplay>& type) {
    using Self = TrophyRoomDisplay;
    type.base<Touchable>().field("shelves", &Self::shelfObjects).field("leftEnd", &Self::leftEnd);
    type.field("title", &Self::title).field("body", &Self::body).field("count", &Self::count);
    type.field("progressBar", &Self::progressBar);
    type.field("lockedMaterial", &Self::lockedMaterial).field("inspectedMaterial", &Self::inspectedMaterial);
    type.field("newAwardMaterial", &Self::newAwardMaterial);
    type.field("trophyCam", &Self::trophyCam).field("zoomedOutCam", &Self::zoomedOutCam);
    type.field("chosenLight", &Self::chosenLight).field("nearest", &Self::nearest);
    type.operation("ToggleZoom", &Self::ToggleZoom).operation("Back", &Self::Back);
    type.operation("NavLeftRight", &Self::NavLeftRight).operation("NavUpDown", &Self::NavUpDown);
}

void TrophyRoomDisplay::OnCreated() {
    const glm::mat4 toLeftEnd = glm::inverse(leftEnd->Matrix());
    for (const Ref<Object>& row : shelfObjects) {
        Shelf& shelf = shelves.emplace_back();
        for (const auto& place : row->Children()) {
            Location& here = shelf.emplace_back();
            here.target = *place->Children().front();
            here.camera = place->Child("Eye");
            here.spotlight = place->Child("Spotlight");
            here.across = (toLeftEnd * here.target->Matrix()[3]).x;
            here.index = static_cast<int>(shelf.size()) - 1;
            if (const Ref<Shape> shape = here.target->Get<Shape>()) {
                here.metal = shape->colour;
                here.gloss = shape->gloss;
            }
            here.pfx = place->GetAll<Particles>(Among::All);
            for (const Ref<Particles>& glitter : here.pfx)
                glitter->SetEmission(false);
        }
    }
    glowing = Owner().InWorld().Use<Stage>().FindMaterial(newAwardMaterial, &Owner());
    targetCam = zoomedOutCam;
}

// ---- what the career has won ----

void TrophyRoomDisplay::OnEnabled() {
    TWK::TrophyRoomZoom = TWK::PromptVisitTrophies = 0;
    targetCam = zoomedOutCam;
    lerpRate = 1;
    TrophyCabinet::UpdateProgress();
    ShowTrophies();
    ShowCars();
    ShowNearest();
    if (count && TrophyCabinet::inst)
        count->text = std::to_string(TrophyCabinet::inst->owned.size()) + "/" +
                      std::to_string(TrophyCabinet::inst->trophies.size());
}

// What is not won yet is dull, and has no colour of its own.
void TrophyRoomDisplay::Wear(const Location& location, const std::string& material) {
    const bool locked = material == lockedMaterial;
    for (const Ref<Shape>& shape : location.target->GetAll<Shape>(Among::All))
        if (!shape->materials.empty()) {
            shape->materials[0] = material;
            shape->colour = locked ? Colour() : location.metal;
            shape->gloss = locked ? 0 : location.gloss;
        }
}

void TrophyRoomDisplay::ShowTrophies() {
    for (Shelf& shelf : shelves)
        for (Location& here : shelf) {
            const std::string& id = here.target->GetName().Text();
            if (!TrophyCabinet::Exists(id))
                continue;
            const bool won = TrophyCabinet::Awarded(id);
            here.turns = won;
            here.progress = won ? 1 : TrophyCabinet::Progress(id);
            if (here.spotlight)
                here.spotlight->Switch(won);
            for (const Ref<Particles>& glitter : here.pfx)
                glitter->SetEmission(won);
            Wear(here, !won                           ? lockedMaterial
                       : TrophyCabinet::Inspected(id) ? inspectedMaterial
                                                      : newAwardMaterial);
        }
}

// Of all that can be counted and is not won, the one with the least to go.
void TrophyRoomDisplay::ShowNearest() {
    const TrophyCabinet::TrophyData* best = nullptr;
    if (const Ref<TrophyCabinet> cabinet = TrophyCabinet::inst)
        for (const TrophyCabinet::TrophyData& trophy : cabinet->trophies)
            if (!TrophyCabinet::Awarded(trophy.id) && trophy.progress > (best ? best->progress : 0))
                best = &trophy;
    if (nearest)
        nearest->text = best ? Locale::Get("[TROPHY_NEAREST]") + " " + Locale::Get(best->title) + ", " +
                                   std::to_string(static_cast<int>(best->progress * 100)) + "%\n" +
                                   Locale::Get(best->description)
                             : "";
}

// The last shelf begins with the five leagues, from the lowest on.
void TrophyRoomDisplay::ShowCars() {
    Shelf& shelf = shelves.back();
    for (int i = 0; i < std::min(Leagues, static_cast<int>(shelf.size())); ++i) {
        Object& model = *shelf[static_cast<std::size_t>(i)].target;
        model.Switch(BoxWinningCar(Leagues - i) != nullptr); // it is painted now
    }
}

// ---- looking around ----

void TrophyRoomDisplay::OnFrame() {
    static const Name Emission("_EmissionColor");
    const Clock& clock = Owner().InWorld().clock;
    const float glow = std::max(0.0f, static_cast<float>(std::sin(clock.Time() * 3))) * 0.5f;
    glowing->Set(Emission, glm::vec4(glow, glow, glow, 1));
    constexpr float Widest = 50; // degrees: a flat one is never seen from its edge
    for (const Shelf& shelf : shelves)
        for (const Location& here : shelf)
            if (here.turns)
                here.target->turn.y = Widest * static_cast<float>(std::sin(clock.Time()));

    const float share = MyExtensions::FR_LerpScaled(std::clamp(lerpRate, 0.0f, 1.0f), clock.Delta());
    const Pose from = WorldPose(trophyCam->Owner()), to = WorldPose(*targetCam);
    SetWorldPose(trophyCam->Owner(), {glm::mix(from.position, to.position, share),
                                      glm::slerp(from.rotation, to.rotation, share)});
    if (const Ref<Camera> lens = targetCam->Get<Camera>())
        trophyCam->view = glm::mix(trophyCam->view, lens->view, share);
    lerpRate = glm::mix(lerpRate, 0.5f, MyExtensions::FR_LerpScaled(0.05f, clock.Delta()));
}

// The first place of the first shelf for a trophy that has none.
TrophyRoomDisplay::Location& TrophyRoomDisplay::FindLocation(std::string_view id, int& shelf) {
    for (shelf = 0; shelf < static_cast<int>(shelves.size()); ++shelf)
        for (Location& here : shelves[static_cast<std::size_t>(shelf)])
            if (here.target->GetName().Text() == id)
                return here;
    shelf = 0;
    return shelves.at(0).at(0);
}

TrophyRoomDisplay::Location* TrophyRoomDisplay::GetLocationAt(float across, int shelf) {
    Shelf& row = shelves.at(static_cast<std::size_t>(shelf));
    const auto away = [across](const Location& here) { return std::abs(here.across - across); };
    const auto nearest = std::ranges::min_element(row, {}, away);
    return nearest == row.end() ? nullptr : &*nearest;
}

void TrophyRoomDisplay::SetTargetLocation(Location& location) {
    TWK::HOFLocation = Locale::Get("[HOF_SHELF" + std::to_string(ShelfInView()) + "]");
    TWK::HOFShelf = ShelfInView();
    if (targetLocation) {
        const std::string& left = targetLocation->target->GetName().Text();
        if (TrophyCabinet::Exists(left)) // what is new glows until the player looks elsewhere
            Wear(*targetLocation, TrophyCabinet::Awarded(left) ? inspectedMaterial : lockedMaterial);
    }
    targetLocation = &location;
    if (chosenLight) {
        chosenLight->Switch(true);
        chosenLight->at = Vec3(location.target->Matrix()[3]);
    }
    const std::string& id = location.target->GetName().Text();
    TrophyCabinet::Inspect(id);
    const TrophyCabinet::TrophyData* trophy = TrophyCabinet::Find(id);
    if (!trophy) { // a champion's car
        title->text = Locale::Get("[HOF_" + id + "]");
        body->text = location.target->Switched() ? "" : Locale::Get("[HOF_" + id + "_TEXT]");
        progressBar->Switch(false);
        return;
    }
    title->text = Locale::Get(trophy->title);
    body->text = Locale::Get(trophy->description);
    const bool counts = trophy->progress >= 0;
    progressBar->Switch(counts);
    if (!counts)
        return;
    const float share = TrophyCabinet::Awarded(id) ? 1 : trophy->progress;
    if (const Ref<Object> fill = Find(*progressBar, "Fill"))
        fill->Get<Image>()->fill = share;
    TWK::AchievementPercentage = static_cast<int>(share * 100);
}

void TrophyRoomDisplay::Approach(Location& location) {
    SetTargetLocation(location);
    lerpRate = 0;
    targetCam = location.camera;
}

void TrophyRoomDisplay::ToggleZoom() {
    if (!targetLocation) {
        int shelf = 0;
        Location& last = FindLocation(TWK::LastTrophyAwarded, shelf);
        lookAt = {last.across, shelf};
        SetTargetLocation(last);
    }
    TWK::TrophyRoomZoom = 1 - TWK::TrophyRoomZoom;
    lerpRate = 0;
    targetCam = TWK::TrophyRoomZoom ? targetLocation->camera : zoomedOutCam;
}

void TrophyRoomDisplay::Back() {
    if (TWK::TrophyRoomZoom)
        ToggleZoom();
    else
        FlowPump::Message("MenuPop");
}

bool TrophyRoomDisplay::Feel(Gesture gesture, Touch& touch) {
    if (gesture == Gesture::Click)
        LookAt(touch.at);
    return gesture == Gesture::Click || gesture == Gesture::Down || gesture == Gesture::Up;
}

// A second touch leads back to the whole hall.
void TrophyRoomDisplay::LookAt(Vec2 pixel) {
    constexpr Vec3 middle(0, 0.3f, 0); // of a trophy, above where it stands
    Location* best = nullptr;
    float least = std::numeric_limits<float>::max();
    for (std::size_t shelf = 0; shelf < shelves.size(); ++shelf)
        for (Location& here : shelves[shelf]) {
            const Vec3 seen = trophyCam->ToScreen(Vec3(here.target->Matrix()[3]) + middle);
            if (const float away = glm::distance(Vec2(seen), pixel); seen.z > 0 && away < least) {
                least = away;
                best = &here;
                lookAt = {here.across, shelf};
            }
        }
    if (!best || (TWK::TrophyRoomZoom && best == targetLocation))
        return ToggleZoom();
    TWK::TrophyRoomZoom = 1;
    Approach(*best);
}

void TrophyRoomDisplay::NavLeftRight(int direction) {
    int step = direction, from = targetLocation ? targetLocation->index : 0;
    if (!TWK::TrophyRoomZoom) {
        lookAt.y = 1;
        from = direction < 0 ? 0 : static_cast<int>(shelves.at(1).size()) - 1;
        TWK::TrophyRoomZoom = 1;
        step = 0;
    }
    Shelf& shelf = shelves.at(static_cast<std::size_t>(ShelfInView()));
    const int count = static_cast<int>(shelf.size());
    Location& next = shelf.at(static_cast<std::size_t>((from + step + count) % count));
    lookAt.x = next.across;
    Approach(next);
}

void TrophyRoomDisplay::NavUpDown(int direction) {
    int step = direction;
    const int last = static_cast<int>(shelves.size()) - 1;
    if (!TWK::TrophyRoomZoom) {
        lookAt.y = direction <= 0 ? 0 : static_cast<float>(last);
        TWK::TrophyRoomZoom = 1;
        step = 0;
    }
    const int shelf = ShelfInView() + step;
    if (shelf < 0 || shelf > last)
        return;
    lookAt.y = static_cast<float>(shelf);
    if (Location* next = GetLocationAt(lookAt.x, shelf))
        Approach(*next);
}
