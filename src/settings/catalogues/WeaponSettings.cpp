/*
 * Describes the weapon catalogue and selects weapons by category. A weapon entry is built from
 * nested parts for aiming, damage and ammunition, and the damage part in turn holds human, vehicle
 * and explosion settings. Each part is registered as a type of its own, so a field added to one
 * needs a line in that part's block and not in the weapon's. The category lookup reads the same
 * entries directly and keeps no index.
 */
#include "settings/catalogues/WeaponSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

// The pitch limits are two separate values, and m_IsAllowedLookAtTargetWithoutAiming is a flag of
// its own beside the general look-at flag, so neither flag implies the other in the data.
ENGINE_DESCRIBE(App::AimingShootingSettings) {
    type.Field("m_IsAllowedCustomIK", &AimingShootingSettings::m_IsAllowedCustomIK);
    type.Field("m_IsAlloweLookAtTarget", &AimingShootingSettings::m_IsAlloweLookAtTarget);
    type.Field("m_IsAllowedLookAtTargetWithoutAiming", &AimingShootingSettings::m_IsAllowedLookAtTargetWithoutAiming);
    type.Field("m_IsAlwaysPositiveAxisY", &AimingShootingSettings::m_IsAlwaysPositiveAxisY);
    type.Field("m_CenterPointOffset_Z", &AimingShootingSettings::m_CenterPointOffset_Z);
    type.Field("m_CameraOffset", &AimingShootingSettings::m_CameraOffset);
    type.Field("m_CameraMinPitch", &AimingShootingSettings::m_CameraMinPitch);
    type.Field("m_CameraMaxPitch", &AimingShootingSettings::m_CameraMaxPitch);
    type.Field("m_CameraDistance", &AimingShootingSettings::m_CameraDistance);
}
// m_IsInstantKill and m_AIDamageOverride stand beside m_Damage and do not replace it, so an entry
// can carry values for all three at once.
ENGINE_DESCRIBE(App::DamageSettings) {
    type.Field("m_IsInstantKill", &DamageSettings::m_IsInstantKill);
    type.Field("m_IsHeat", &DamageSettings::m_IsHeat);
    type.Field("m_Damage", &DamageSettings::m_Damage);
    type.Field("m_AIDamageOverride", &DamageSettings::m_AIDamageOverride);
    type.Field("m_HitForce", &DamageSettings::m_HitForce);
    type.Field("m_DamageType", &DamageSettings::m_DamageType);
}
ENGINE_DESCRIBE(App::HumanDamageSettigns) {
    type.Field("m_CutLimbsChance", &HumanDamageSettigns::m_CutLimbsChance);
    type.Field("m_IgniteChance", &HumanDamageSettigns::m_IgniteChance);
}
// m_Force and m_MassToForceMultiplier are both registered whatever m_CalculateFromMass says, so
// switching that flag loses neither value.
ENGINE_DESCRIBE(App::ExplosionSettings) {
    type.Field("m_Radius", &ExplosionSettings::m_Radius);
    type.Field("m_Force", &ExplosionSettings::m_Force);
    type.Field("m_VerticalOffset", &ExplosionSettings::m_VerticalOffset);
    type.Field("m_UpwardModifier", &ExplosionSettings::m_UpwardModifier);
    type.Field("m_CalculateFromMass", &ExplosionSettings::m_CalculateFromMass);
    type.Field("m_MassToForceMultiplier", &ExplosionSettings::m_MassToForceMultiplier);
    type.Field("m_AllowTriggerCast", &ExplosionSettings::m_AllowTriggerCast);
}
// Damage to humans and to vehicles is held in separate members and can be tuned apart. m_Explosion
// is registered even when m_ApplyExplosion is off, so its values may be filled in without being
// switched on.
ENGINE_DESCRIBE(App::WeaponDamageSettings) {
    type.Field("m_HumanDamage", &WeaponDamageSettings::m_HumanDamage);
    type.Field("m_VehicleDamage", &WeaponDamageSettings::m_VehicleDamage);
    type.Field("m_CrimeMultiplier", &WeaponDamageSettings::m_CrimeMultiplier);
    type.Field("m_IsDamagePerSecond", &WeaponDamageSettings::m_IsDamagePerSecond);
    type.Field("m_ApplyExplosion", &WeaponDamageSettings::m_ApplyExplosion);
    type.Field("m_Explosion", &WeaponDamageSettings::m_Explosion);
}
// These m_Prices belong to the ammunition; the weapon entry has an m_Prices of its own, and
// changing one leaves the other as it was.
ENGINE_DESCRIBE(App::AmmoSettings) {
    type.Field("m_IsInfinite", &AmmoSettings::m_IsInfinite);
    type.Field("m_ConsumeOverTime", &AmmoSettings::m_ConsumeOverTime);
    type.Field("m_ConsumePerSecond", &AmmoSettings::m_ConsumePerSecond);
    type.Field("m_ShopAmmo", &AmmoSettings::m_ShopAmmo);
    type.Field("m_ClipSize", &AmmoSettings::m_ClipSize);
    type.Field("m_InitialAmmo", &AmmoSettings::m_InitialAmmo);
    type.Field("m_Prices", &AmmoSettings::m_Prices);
    type.Field("m_AmmoIcon", &AmmoSettings::m_AmmoIcon);
}
// m_AllowTriggerCast also exists in ExplosionSettings. The two are distinct members, so a weapon
// and its explosion can differ here.
ENGINE_DESCRIBE(App::WeaponSettingsItem) {
    type.Field("m_IsEventItem", &WeaponSettingsItem::m_IsEventItem);
    type.Field("m_GunLoad", &WeaponSettingsItem::m_GunLoad);
    type.Field("m_WeaponCategory", &WeaponSettingsItem::m_WeaponCategory);
    type.Field("m_GunType", &WeaponSettingsItem::m_GunType);
    type.Field("m_IsAllowedAimingShooting", &WeaponSettingsItem::m_IsAllowedAimingShooting);
    type.Field("m_IsAllowedIdleState", &WeaponSettingsItem::m_IsAllowedIdleState);
    type.Field("m_AimingShootingSettings", &WeaponSettingsItem::m_AimingShootingSettings);
    type.Field("m_WeaponDamage", &WeaponSettingsItem::m_WeaponDamage);
    type.Field("m_NumberOfAttacks", &WeaponSettingsItem::m_NumberOfAttacks);
    type.Field("m_IsPelletsProjectile", &WeaponSettingsItem::m_IsPelletsProjectile);
    type.Field("m_Range", &WeaponSettingsItem::m_Range);
    type.Field("m_ProjectileSpeed", &WeaponSettingsItem::m_ProjectileSpeed);
    type.Field("m_IsAutomat", &WeaponSettingsItem::m_IsAutomat);
    type.Field("m_AttackSpeed", &WeaponSettingsItem::m_AttackSpeed);
    type.Field("m_ReloadDuration", &WeaponSettingsItem::m_ReloadDuration);
    type.Field("m_Dispersion", &WeaponSettingsItem::m_Dispersion);
    type.Field("m_IgnoreImpactEffect", &WeaponSettingsItem::m_IgnoreImpactEffect);
    type.Field("m_AllowTriggerCast", &WeaponSettingsItem::m_AllowTriggerCast);
    type.Field("m_AmmoSettings", &WeaponSettingsItem::m_AmmoSettings);
    type.Field("m_NameID", &WeaponSettingsItem::m_NameID);
    type.Field("m_Icon", &WeaponSettingsItem::m_Icon);
    type.Field("m_RestrictedRunningModes", &WeaponSettingsItem::m_RestrictedRunningModes);
    type.Field("m_TransformSetting", &WeaponSettingsItem::m_TransformSetting);
    type.Field("m_Prices", &WeaponSettingsItem::m_Prices);
    type.Field("m_LootItemTransformSetting", &WeaponSettingsItem::m_LootItemTransformSetting);
    type.Field("m_RotateAroundAxis", &WeaponSettingsItem::m_RotateAroundAxis);
    type.Field("m_PreviewSettings", &WeaponSettingsItem::m_PreviewSettings);
    type.Field("m_BlueprintRef", &WeaponSettingsItem::m_BlueprintRef);
    type.Field("m_AssetReferenceSprite", &WeaponSettingsItem::m_AssetReferenceSprite);
    type.Field("m_CustomCrosshair", &WeaponSettingsItem::m_CustomCrosshair);
}
ENGINE_DESCRIBE(App::WeaponSettings) { DescribeItems(type); }

namespace App {

// Scans the whole catalogue and builds a new list on each call, keeping catalogue order: for items
// A, B and C with categories 1, 2 and 1, asking for 1 gives A then C. Callers that need the result
// often should hold on to it.
engine::List<engine::Ref<WeaponSettingsItem>> WeaponSettings::operator[](WeaponCategory category) {
    engine::List<engine::Ref<WeaponSettingsItem>> found;
    // The loop variable must stay a reference, because its address goes into the result. With a
    // copy per iteration, that address would refer to a temporary that ends with the iteration.
    for (WeaponSettingsItem& item : items)
        if (item.m_WeaponCategory == category) found.Add(&item);
    // A category without weapons gives an empty list and no log message, so callers should check
    // before taking a first element.
    return found;
}

}
