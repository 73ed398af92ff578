/*
 * Picks one of a weapon's two damage records, human or vehicle, by what was hit, and turns it into
 * the amount and type that ApplyDamage passes to the health. The settings must not be empty once
 * there is a health to damage.
 */
#include "world/weapons/WeaponDamageHelper.h"
#include "engine/core/Payload.h"
#include "engine/loop/Time.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"

namespace App {

using engine::Ref;

namespace {

const DamageSettings& DamageRecord(const WeaponSettingsItem& settings, bool isHuman) {
    return isHuman ? settings.m_WeaponDamage.m_HumanDamage : settings.m_WeaponDamage.m_VehicleDamage;
}

// Damage per second is scaled by the current time step: 50 a second at a delta of 0.02 s gives 1
// per call, so such a weapon has to call this once per step.
float DamageAmount(const WeaponSettingsItem& settings, bool isHuman) {
    const DamageSettings& record = DamageRecord(settings, isHuman);
    const float damage = record.m_IsInstantKill ? std::numeric_limits<float>::max() : record.m_Damage;
    return settings.m_WeaponDamage.m_IsDamagePerSecond ? damage * engine::Time::Delta() : damage;
}

}

void WeaponDamageHelper::ApplyDamage(const Ref<Health>& health, const Ref<WeaponSettingsItem>& settings,
                                     const Ref<engine::Sceneling>& owner, float damage) {
    if (!health) return;
    // Only the exact marker is replaced; a passed 0 stays 0.
    if (damage == FromSettings) damage = GetDamage(settings, health);
    // An instant kill that a caller has scaled up is infinite, and resistances would make NaN of that.
    damage = std::min(damage, std::numeric_limits<float>::max());
    health->ApplyDamage(damage, GetDamageType(settings, health), owner, settings->m_GunType,
                        settings->m_WeaponDamage.m_CrimeMultiplier);
}

float WeaponDamageHelper::GetDamage(const Ref<WeaponSettingsItem>& settings, const Ref<Health>& health) {
    return DamageAmount(*settings, IsHuman(health));
}

float WeaponDamageHelper::GetDamage(const Ref<WeaponSettingsItem>& settings, const Ref<HitZone>& hitZone) {
    // An empty zone takes the vehicle record.
    return DamageAmount(*settings, hitZone && hitZone->Owner().Is<Agent>());
}

DamageTypes WeaponDamageHelper::GetDamageType(const Ref<WeaponSettingsItem>& settings, const Ref<Health>& health) {
    // The same test as in GetDamage for a health, so amount and type come from one record.
    return DamageRecord(*settings, IsHuman(health)).m_DamageType;
}

bool WeaponDamageHelper::IsHuman(const Ref<Health>& health) { return health && health->Agent.Is<HumanAgent>(); }

}
