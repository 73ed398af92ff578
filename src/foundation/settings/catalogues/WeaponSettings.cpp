/*
 * Tells the engine which fields the weapon records consist of, and finds the weapons of a
 * category. Each nested struct has a description of its own, and a record that contains one names
 * it as a single field. The names are those of the members in the header, so renaming a member
 * there means changing it here too.
 */
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::AimingShootingSettings) {
    ENGINE_FIELD(m_IsAllowedCustomIK);
    ENGINE_FIELD(m_IsAlloweLookAtTarget);
    ENGINE_FIELD(m_IsAllowedLookAtTargetWithoutAiming);
    ENGINE_FIELD(m_IsAlwaysPositiveAxisY);
    ENGINE_FIELD(m_CenterPointOffset_Z);
    ENGINE_FIELD(m_CameraOffset);
    ENGINE_FIELD(m_CameraMinPitch);
    ENGINE_FIELD(m_CameraMaxPitch);
    ENGINE_FIELD(m_CameraDistance);
}
ENGINE_DESCRIBE(App::DamageSettings) {
    ENGINE_FIELD(m_IsInstantKill);
    ENGINE_FIELD(m_IsHeat);
    ENGINE_FIELD(m_Damage);
    ENGINE_FIELD(m_AIDamageOverride);
    ENGINE_FIELD(m_HitForce);
    ENGINE_FIELD(m_DamageType);
}
// Names only the fields that this struct adds; those of its base, DamageSettings, are in the
// description above.
ENGINE_DESCRIBE(App::HumanDamageSettigns) {
    ENGINE_FIELD(m_CutLimbsChance);
    ENGINE_FIELD(m_IgniteChance);
}
ENGINE_DESCRIBE(App::ExplosionSettings) {
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Force);
    ENGINE_FIELD(m_VerticalOffset);
    ENGINE_FIELD(m_UpwardModifier);
    ENGINE_FIELD(m_CalculateFromMass);
    ENGINE_FIELD(m_MassToForceMultiplier);
    ENGINE_FIELD(m_AllowTriggerCast);
}
// The damage to people and to vehicles are two separate fields of different types, so their values
// don't affect each other.
ENGINE_DESCRIBE(App::WeaponDamageSettings) {
    ENGINE_FIELD(m_HumanDamage);
    ENGINE_FIELD(m_VehicleDamage);
    ENGINE_FIELD(m_CrimeMultiplier);
    ENGINE_FIELD(m_IsDamagePerSecond);
    ENGINE_FIELD(m_ApplyExplosion);
    ENGINE_FIELD(m_Explosion);
}
ENGINE_DESCRIBE(App::AmmoSettings) {
    ENGINE_FIELD(m_IsInfinite);
    ENGINE_FIELD(m_ConsumeOverTime);
    ENGINE_FIELD(m_ConsumePerSecond);
    ENGINE_FIELD(m_ShopAmmo);
    ENGINE_FIELD(m_ClipSize);
    ENGINE_FIELD(m_InitialAmmo);
    ENGINE_FIELD(m_Prices);
    ENGINE_FIELD(m_AmmoIcon);
}
// Covers the fields that the header declares for a weapon. A field added there needs a line here
// as well, or the description won't include it.
ENGINE_DESCRIBE(App::WeaponSettingsItem) {
    ENGINE_FIELD(m_IsEventItem);
    ENGINE_FIELD(m_GunLoad);
    ENGINE_FIELD(m_WeaponCategory);
    ENGINE_FIELD(m_GunType);
    ENGINE_FIELD(m_IsAllowedAimingShooting);
    ENGINE_FIELD(m_IsAllowedIdleState);
    ENGINE_FIELD(m_AimingShootingSettings);
    ENGINE_FIELD(m_WeaponDamage);
    ENGINE_FIELD(m_NumberOfAttacks);
    ENGINE_FIELD(m_IsPelletsProjectile);
    ENGINE_FIELD(m_Range);
    ENGINE_FIELD(m_ProjectileSpeed);
    ENGINE_FIELD(m_IsAutomat);
    ENGINE_FIELD(m_AttackSpeed);
    ENGINE_FIELD(m_ReloadDuration);
    ENGINE_FIELD(m_Dispersion);
    ENGINE_FIELD(m_IgnoreImpactEffect);
    ENGINE_FIELD(m_AllowTriggerCast);
    ENGINE_FIELD(m_AmmoSettings);
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_RestrictedRunningModes);
    ENGINE_FIELD(m_TransformSetting);
    ENGINE_FIELD(m_Prices);
    ENGINE_FIELD(m_LootItemTransformSetting);
    ENGINE_FIELD(m_RotateAroundAxis);
    ENGINE_FIELD(m_PreviewSettings);
    ENGINE_FIELD(m_BlueprintRef);
    ENGINE_FIELD(m_AssetReferenceSprite);
    ENGINE_FIELD(m_CustomCrosshair);
}
// The catalogue declares no fields itself, so the inherited DescribeItems does the work.
ENGINE_DESCRIBE(App::WeaponSettings) { DescribeItems(type); }

namespace App {

// Goes through the whole catalogue on each call and keeps its order. A category without weapons
// gives an empty list.
engine::List<engine::Ref<WeaponSettingsItem>> WeaponSettings::operator[](WeaponCategory category) {
    engine::List<engine::Ref<WeaponSettingsItem>> found;
    // The loop variable has to be a reference: the address of a copy would be no use once the loop
    // moves on.
    for (WeaponSettingsItem& item : items)
        if (item.m_WeaponCategory == category) found.Add(&item);
    // The list is new but its entries refer to the catalogue's own records, so a change made
    // through one changes the catalogue.
    return found;
}

}
