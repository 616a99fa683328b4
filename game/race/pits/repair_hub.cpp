#include "game/race/pits/repair_hub.h"
#include "engine/base/shuffle.h"
#include "engine/input/input.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/core/tools/blends.h"
#include "game/input/detector.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/pits/pit_minigame.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"
#include <cmath>

namespace {
const Action steering = "Steer", direct = "SteerDirect", across = "UI X", up = "UI Y", choose = "UISelect",
             goOn = "UIContinue";
}

void RepairHub::Describe(Type<RepairHub>& type) {
    type.link("racingContext", &RepairHub::racingContext, Link::Above).field("radius", &RepairHub::radius);
    type.field("enteringPitMessage", &RepairHub::enteringPitMessage);
}

void RepairHub::OnCreated() {
    choices = Owner().GetAll<RepairChoice>(Among::All);
}

// ---- what is on offer ----

void RepairHub::AddChoices(RepairChoice::Category category, bool needsRepair) {
    for (const Ref<RepairChoice>& choice : choices) {
        if (choice->category != category || std::ranges::count(visibleChoices, choice) ||
            std::ranges::count(pendingChoices, choice))
            continue;
        choice->ShowHideBrokenAnimation(needsRepair);
        (visibleChoices.size() < Places ? visibleChoices : pendingChoices).push_back(choice);
    }
}

// The worst first: what has no place on the wheel comes later.
void RepairHub::OfferRepairs() {
    using enum RepairChoice::Category;
    PitMinigame& pits = *racingContext->pitMinigame;
    const Vehicle& car = *racingContext->vehicle;
    const float front = car.frontWing ? car.frontWing->damage : 0,
                rear = car.rearWing ? car.rearWing->damage : 0;
    const auto offer = [&](RepairChoice::Category category, float damage, float from) {
        if (damage > from)
            AddChoices(category, category != FrontWing && category != RearWing && damage >= 100);
        pits.itemsNeedRepair |= damage >= 100;
    };
    offer(FrontWing, front, 70);
    offer(RearWing, rear, 70);
    offer(Engine, racingContext->engineWear, 60);
    offer(Suspension, racingContext->suspensionWear, 60);
    offer(Brakes, racingContext->brakesWear, 60);
    offer(Gearbox, racingContext->gearboxWear, 60);
    offer(FrontWing, front, 50);
    offer(RearWing, rear, 50);
}

void RepairHub::OnEnabled() {
    if (!racingContext || !racingContext->vehicle || !racingContext->pitMinigame)
        return;
    visibleChoices.clear();
    pendingChoices.clear();
    indicated = {};
    AddChoices(RepairChoice::Category::Tyre, false);
    racingContext->pitMinigame->itemsNeedRepair = false;
    const bool racing = TWK::PreRacePit != 1;
    if (racing)
        OfferRepairs();
    for (const Ref<RepairChoice>& choice : choices) {
        choice->Owner().Switch(false);
        choice->available = true;
        choice->selected = false;
    }
    const float count = static_cast<float>(visibleChoices.size());
    directions.clear();
    for (std::size_t i = 0; i < visibleChoices.size(); ++i)
        directions.push_back(2 * static_cast<float>(i) / count + 0.5f);
    spinAngle = 0;
    spinSpeed = 0;
    if (racing) {
        Shuffle(directions, Owner().InWorld().FrameSeed(), 20);
        spinSpeed = Perks::PerkRegistry::pitWheelRateMod * 10;
    }
}

// ---- its movement ----

bool RepairHub::Ready() const {
    return racingContext && racingContext->pitMinigame && racingContext->pitMinigame->carStopped &&
           !racingContext->pitMinigame->pendingHints;
}

void RepairHub::OnStep() {
    if (enteringPitMessage)
        enteringPitMessage->Switch(!Ready());
    if (!Ready())
        return;
    spinSpeed *= 0.97f;
    if (spinSpeed < 0.5f)
        spinSpeed /= 2;
}

// Who steers with keys or a real wheel has no stick to point with; moving the mouse ends that for keys.
void RepairHub::ChooseMode() {
    Input& input = Owner().InWorld().Use<Input>();
    if (racingContext->playerIndex == 0 && TWK::MouseControllerHide != 1) {
        hasUsedKeyboardSteer |= racingContext->player->GetAxis(steering) != 0;
        if (input.Devices().mouseWay != Vec2(0))
            hasUsedKeyboardSteer = false;
        autoHighlightTopmost = hasUsedKeyboardSteer;
    } else {
        hasUsedKeyboardSteer = false;
        const int player = racingContext->playerIndex;
        const bool keysOnly = player > 0 && input.Player(player).Pads().empty();
        autoHighlightTopmost =
            racingContext->useSteeringPitwheelStyle || keysOnly || ControllerDetector::HoldsWheel(player);
    }
}

void RepairHub::Spin() {
    const float passed = static_cast<float>(Owner().InWorld().clock.Delta());
    spinAngle += spinSpeed * passed;
    if (!autoHighlightTopmost)
        return;
    const float steer = racingContext->player->GetAxis(steering);
    if (steer * steerSpinRate < 0)
        steerSpinRate = 0;
    steerSpinRate += std::clamp(1.1f - std::abs(steer), 0.0f, 1.0f) * (steer - steerSpinRate);
    const float frames = passed / MyExtensions::defaultFrameTime;
    spinAngle += steerSpinRate * TWK::PitwheelSteerRate / 180 * frames *
                 (racingContext->player->GetAxis(direct) != 0 ? 3.0f : 1.0f);
}

void RepairHub::Place() {
    for (std::size_t i = 0; i < visibleChoices.size(); ++i) {
        RepairChoice& choice = *visibleChoices[i];
        if (!choice.Owner().Switched()) {
            choice.Owner().Switch(true);
            choice.CheckForAutoRepair();
        }
        const float angle = (directions[i] + spinAngle) * static_cast<float>(M_PI);
        choice.Owner().Get<Rect>()->position = Vec2(std::cos(angle), std::sin(angle)) * radius;
    }
}

void RepairHub::FillPlaces() {
    for (Ref<RepairChoice>& choice : visibleChoices) {
        if (pendingChoices.empty())
            return;
        if (choice->available)
            continue;
        choice->Owner().Switch(false);
        choice = pendingChoices.front();
        pendingChoices.erase(pendingChoices.begin());
        choice->Owner().Switch(true);
    }
}

// ---- choosing ----

// What lies in the direction of the stick, or is topmost, or under the pointer.
Ref<RepairChoice> RepairHub::Indicated() const {
    if (racingContext->canRepair != 1 || PitMinigame::blockParts)
        return {};
    const Vec2 way = autoHighlightTopmost
                         ? Vec2(0, 1)
                         : Vec2(racingContext->player->GetAxis(across), racingContext->player->GetAxis(up));
    Ref<RepairChoice> nearest;
    float best = 0;
    for (const Ref<RepairChoice>& choice : visibleChoices) {
        if (glm::length(way) <= 0.3f) {
            if (choice->pointed)
                return choice;
        } else if (const float near = glm::dot(way, choice->Owner().Get<Rect>()->position); near > best) {
            best = near;
            nearest = choice;
        }
    }
    return nearest;
}

void RepairHub::Point() {
    const Ref<RepairChoice> before = std::exchange(indicated, Indicated());
    if (before)
        before->selected = false;
    racingContext->pitHintSelect = static_cast<bool>(indicated);
    if (!indicated)
        return;
    if (indicated != before)
        Hullabaloo::AutoPlay("Select");
    indicated->selected = true;
    if (racingContext->player->GetButtonDown(choose) || racingContext->player->GetButtonDown(goOn))
        indicated->InitiateRepair(0, false);
}

void RepairHub::OnFrame() {
    if (!racingContext || !racingContext->player)
        return;
    ChooseMode();
    if (!Ready())
        return;
    Spin();
    Place();
    FillPlaces();
    Point();
}
