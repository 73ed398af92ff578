/*
 * Turns a weapon's settings and one impact into a filled `HitData`. The overload that takes a ray
 * hit unpacks its point and normal and hands over to the longer one. That one runs the damage to
 * the living and the damage to everything else through `GetDamage`, and falls back on
 * `GetAttackDirApproximately` when the caller passes a zero direction.
 */
#include "world/characters/damage/HitData.h"
#include "engine/loop/Time.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Sceneling.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

namespace App {

using engine::Ref;
using engine::Vector3;

HitData HitData::GetHitData(const Ref<IHitZoneListener<>>& listener, const Ref<WeaponSettingsItem>& weaponSettings,
                            const Ref<engine::Sceneling>& attacker, bool isPlayer, Vector3 hitPosition,
                            Vector3 hitNormal, Vector3 attackDirection) {
    const WeaponDamageSettings& damage = weaponSettings->m_WeaponDamage;
    const auto amount = [&](const DamageSettings& settings) {
        return GetDamage(settings, isPlayer, damage.m_IsDamagePerSecond);
    };
    // `CustomImpactEffect` is left out and stays empty, so a caller who wants one sets it on the
    // result.
    return {
        .WeaponSettings = weaponSettings,
        .Attacker = attacker,
        .Listener = listener,
        .Position = hitPosition,
        .Normal = hitNormal,
        .Direction = attackDirection == Vector3() ? GetAttackDirApproximately(attacker, hitPosition) : attackDirection,
        .AgentDamage = amount(damage.m_HumanDamage),
        .AgentDamageType = damage.m_HumanDamage.m_DamageType,
        .VehicleDamage = amount(damage.m_VehicleDamage),
        .VehicleDamageType = damage.m_VehicleDamage.m_DamageType,
        .CrimeMultiplier = damage.m_CrimeMultiplier,
    };
}

HitData HitData::GetHitData(const Ref<IHitZoneListener<>>& listener, const Ref<WeaponSettingsItem>& weaponSettings,
                            const Ref<engine::Sceneling>& attacker, bool isPlayer, const engine::RayHit& hit,
                            Vector3 attackDirection) {
    return GetHitData(listener, weaponSettings, attacker, isPlayer, hit.point, hit.normal, attackDirection);
}

float HitData::GetDamage(const DamageSettings& settings, bool isPlayer, bool isDamagePerSecond) {
    // Returned before the scaling by time, so a short frame cannot shrink a kill.
    if (settings.m_IsInstantKill) return std::numeric_limits<float>::max();
    // An override of 0 or less means none. With damage 10 and override 4 the hero deals 10 and
    // anybody else 4.
    const float damage = !isPlayer && settings.m_AIDamageOverride > 0 ? settings.m_AIDamageOverride : settings.m_Damage;
    // 30 a second deals 0.6 in a frame of 0.02 seconds.
    return isDamagePerSecond ? damage * engine::Time::Delta() : damage;
}

// The result is not normalized: it is as long as the distance, and zero without an attacker.
Vector3 HitData::GetAttackDirApproximately(const Ref<engine::Sceneling>& attacker, Vector3 hitPosition) {
    return attacker ? hitPosition - (attacker->Position() + Vector3::Up) : Vector3();
}

}
