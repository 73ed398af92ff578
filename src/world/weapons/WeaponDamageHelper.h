#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

class Health;
class HitZone;
class WeaponSettingsItem;
enum class DamageTypes : int32_t;

/// Turns weapon settings into damage. The AI damage override does not apply here, only in `HitData`.
struct WeaponDamageHelper {
    /// Passed as damage: take the amount from the settings.
    static constexpr float FromSettings = std::numeric_limits<float>::lowest();

    /// Does nothing without a health.
    static void ApplyDamage(const engine::Ref<Health>& health, const engine::Ref<WeaponSettingsItem>& settings,
                            const engine::Ref<engine::Sceneling>& owner, float damage = FromSettings);
    /// Human damage for humanoids; vehicle damage for everything else, animals included.
    static float GetDamage(const engine::Ref<WeaponSettingsItem>& settings, const engine::Ref<Health>& health);
    /// Human damage for every agent, animals included.
    static float GetDamage(const engine::Ref<WeaponSettingsItem>& settings, const engine::Ref<HitZone>& hitZone);
    static DamageTypes GetDamageType(const engine::Ref<WeaponSettingsItem>& settings,
                                     const engine::Ref<Health>& health);
    static bool IsHuman(const engine::Ref<Health>& health);
};

}
