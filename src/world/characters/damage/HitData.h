#pragma once
#include "engine/assets/Assets.h"
#include "engine/math/Vector.h"
#include "foundation/records/DamageTypes.h"
#include "world/characters/damage/IHitZoneListener.h"

namespace engine {
class Blueprint;
class Sceneling;
struct RayHit;
}

namespace App {

class WeaponSettingsItem;
struct DamageSettings;

/// What a weapon, a power or an explosion does to its target.
struct HitData {
    engine::Ref<WeaponSettingsItem> WeaponSettings;          ///< never null
    engine::Ref<engine::Sceneling> Attacker;                 ///< may be null
    engine::AssetLink<engine::Blueprint> CustomImpactEffect; ///< else that of the surface
    engine::Ref<IHitZoneListener<>> Listener;                ///< may be missing
    engine::Vector3 Position, Normal;
    engine::Vector3 Direction; ///< of any length: pushes grow with it
    float AgentDamage = 0;     ///< to the living
    DamageTypes AgentDamageType{};
    float VehicleDamage = 0; ///< to everything else
    DamageTypes VehicleDamageType{};
    float CrimeMultiplier = 0;

    /// Without a direction it comes from the attacker's chest. `isPlayer`: the hero attacks.
    static HitData GetHitData(const engine::Ref<IHitZoneListener<>>& listener,
                              const engine::Ref<WeaponSettingsItem>& weaponSettings,
                              const engine::Ref<engine::Sceneling>& attacker, bool isPlayer,
                              engine::Vector3 hitPosition, engine::Vector3 hitNormal, engine::Vector3 attackDirection);
    static HitData GetHitData(const engine::Ref<IHitZoneListener<>>& listener,
                              const engine::Ref<WeaponSettingsItem>& weaponSettings,
                              const engine::Ref<engine::Sceneling>& attacker, bool isPlayer, const engine::RayHit& hit,
                              engine::Vector3 attackDirection);
    /// Of this frame, for weapons that hurt by the second.
    static float GetDamage(const DamageSettings& settings, bool isPlayer, bool isDamagePerSecond);
    static engine::Vector3 GetAttackDirApproximately(const engine::Ref<engine::Sceneling>& attacker,
                                                     engine::Vector3 hitPosition);
};

}
