#include "game/presentation/hud/component_monitor.h"
#include "engine/scene/world.h"
#include "game/car/vehicle.h"
#include "game/race/racing_context.h"
#include <cmath>

void ComponentMetadata::Describe(Type<ComponentMetadata>& type) {
    type.field("monitors", &ComponentMetadata::monitors);
    type.field("damage_Zero", &ComponentMetadata::damage_Zero)
        .field("damage_Moderate", &ComponentMetadata::damage_Moderate)
        .field("damage_High", &ComponentMetadata::damage_High)
        .field("damage_Destroyed", &ComponentMetadata::damage_Destroyed);
    type.field("damageReportDirection", &ComponentMetadata::damageReportDirection);
}

Colour ComponentMetadata::ColourOf(float damage, float flash) const {
    return damage < 50    ? Mix(damage_Zero, damage_Moderate, std::max(damage, 0.0f) / 50)
           : damage < 100 ? Mix(damage_Moderate, damage_High, (damage - 50) / 50)
           : damage < 105 ? Mix({0, 0, 0, 1}, damage_High, flash)
                          : damage_Destroyed;
}

void ComponentMetadata::Update(float damageReport, float damage, float flash) {
    constexpr float Stays = 0.9f, Most = 2, Jump = 0.15f;
    debugDamage = damage;
    const Colour colour = ColourOf(damage, flash);
    glow = std::clamp(damageReport, glow * Stays, std::max(Most, glow * Stays));
    for (const Ref<Graphic>& monitor : monitors) {
        monitor->tint = colour;
        monitor->Owner().scale = Vec3(1 + damageReportDirection * glow * Jump);
    }
}

void ComponentMonitor::Describe(Type<ComponentMonitor>& type) {
    type.order(20); // after the car, and what wears it
    type.field("racingContext", &ComponentMonitor::racingContext);
    type.field("frontWing", &ComponentMonitor::frontWing).field("rearWing", &ComponentMonitor::rearWing);
    type.field("engine", &ComponentMonitor::engine).field("brakes", &ComponentMonitor::brakes);
    type.field("suspension", &ComponentMonitor::suspension).field("gearbox", &ComponentMonitor::gearbox);
    type.field("warningIcon", &ComponentMonitor::warningIcon);
}

void ComponentMonitor::OnStep() {
    if (!racingContext || !racingContext->vehicle)
        return;
    const Vehicle& car = *racingContext->vehicle;
    const auto state = [](const auto& part, float wear) {
        return part.broken ? 105 : part.worn ? 102 : std::min(wear, 100.0f);
    };
    struct Row {
        ComponentMetadata& shown;
        float& report;
        float damage;
    };
    const RacingContext& wear = *racingContext;
    const Row rows[] = {{frontWing, car.frontWing->damageReport, car.frontWing->damage},
                        {rearWing, car.rearWing->damageReport, car.rearWing->damage},
                        {engine, car.engine->damageReport, state(*car.engine, wear.engineWear)},
                        {brakes, car.brakes->damageReport, state(*car.brakes, wear.brakesWear)},
                        {suspension, car.chassis->damageReport, state(*car.chassis, wear.suspensionWear)},
                        {gearbox, car.gearbox->damageReport, state(*car.gearbox, wear.gearboxWear)}};
    const float flash = static_cast<float>(std::sin(6 * Owner().InWorld().clock.Time())) * 0.5f + 0.5f;
    bool warns = false;
    for (const Row& row : rows) {
        row.shown.Update(std::exchange(row.report, 0.0f), row.damage, flash);
        warns |= row.damage >= 100;
    }
    if (warningIcon)
        warningIcon->Switch(warns);
}
