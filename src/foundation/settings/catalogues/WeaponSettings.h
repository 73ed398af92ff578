/*
 * Declares the weapon catalogue and the nested records that make up a weapon: aiming, damage,
 * explosion and ammunition. A weapon holds these by value, so each has its own settings and shares
 * none with another weapon. Through its interfaces the same record serves shops, previews and the
 * player's collection. The catalogue finds weapons by gun type or by category and gets its list of
 * products for the shops from its base class.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/math/Vector.h"
#include "engine/ui/Sprite.h"
#include "foundation/records/CharacterMode.h"
#include "foundation/records/DamageTypes.h"
#include "foundation/records/GunLoad.h"
#include "foundation/records/UI_CrosshairInfo.h"
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/settings/SettingsAsset.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace engine {
// Enough for the links to a model below; the source file includes the full class.
class Blueprint;
}

namespace App {

// With the underlying type given, the enum can be stored and compared here without its values
// being known. The full definition has to name the same type, and the same goes for
// WeaponCategory.
enum class GunType : int32_t;
enum class WeaponCategory : int32_t;

/// How the hero aims.
struct AimingShootingSettings {
    // At the starting values the camera may tilt 60 degrees either way, a range of 120 in all. The
    // minimum has to stay below the maximum.
    ENGINE_RECORD(AimingShootingSettings)
    APP_SETTING(bool, m_IsAllowedCustomIK, IsAllowedCustomIK)
    APP_SETTING(bool, m_IsAlloweLookAtTarget, IsAllowedLookAtTarget)
    APP_SETTING(bool, m_IsAllowedLookAtTargetWithoutAiming, IsAllowedLookAtTargetWithoutAiming, true)
    APP_SETTING(bool, m_IsAlwaysPositiveAxisY, IsAlwaysPositiveAxisY)
    APP_SETTING(float, m_CenterPointOffset_Z, CenterPointOffset_Z, 0.25f)
    APP_SETTING(engine::Vector3, m_CameraOffset, CameraOffset, 0.4f, -0.25f, 0.25f)
    APP_SETTING(float, m_CameraMinPitch, CameraMinPitch, -60) ///< degrees
    APP_SETTING(float, m_CameraMaxPitch, CameraMaxPitch, 60)
    APP_SETTING(float, m_CameraDistance, CameraDistance, 1)
};

// Used as it is for vehicles, and as the base of the settings for people.
struct DamageSettings {
    // Damage and its override both start at 30. Raising only m_Damage to 50 therefore strengthens
    // the hero's hits while everybody else stays at 30; with the override at 0 the others use the
    // 50 too.
    ENGINE_RECORD(DamageSettings)
    APP_SETTING(bool, m_IsInstantKill, IsInstantKill)
    APP_SETTING(bool, m_IsHeat, IsHeat) ///< heats people in place of hurting them
    APP_SETTING(float, m_Damage, Damage, 30)
    APP_SETTING(float, m_AIDamageOverride, AIDamageOverride, 30) ///< of everybody but the hero, unless 0
    APP_SETTING(float, m_HitForce, HitForce)
    APP_SETTING(App::DamageTypes, m_DamageType, DamageTypes, App::DamageTypes::Shot)
};

// Adds the effects that only make sense on a body, so the settings for vehicles don't carry them.
struct HumanDamageSettigns : DamageSettings {
    ENGINE_RECORD(HumanDamageSettigns)
    APP_SETTING(float, m_CutLimbsChance, CutLimbsChance) ///< 0..1
    APP_SETTING(float, m_IgniteChance, IgniteChance)     ///< 0..1
};

// Part of every weapon's damage settings, whether or not the weapon explodes; m_ApplyExplosion
// there is the switch.
struct ExplosionSettings {
    ENGINE_RECORD(ExplosionSettings)
    APP_SETTING(float, m_Radius, Radius, 5) ///< metres
    APP_SETTING(float, m_Force, Force, 10)
    APP_SETTING(float, m_VerticalOffset, VerticalOffset)
    APP_SETTING(float, m_UpwardModifier, UpwardModifier)
    APP_SETTING(bool, m_CalculateFromMass, CalculateFromMass)
    APP_SETTING(float, m_MassToForceMultiplier, MassToForceMultiplier, 1)
    APP_SETTING(bool, m_AllowTriggerCast, AllowTriggerCast, true)
};

/// What a hit does.
struct WeaponDamageSettings {
    // People and vehicles have separate figures, so a weapon can be strong against one and weak
    // against the other. To rebalance a weapon fully, change both.
    ENGINE_RECORD(WeaponDamageSettings)
    APP_SETTING(HumanDamageSettigns, m_HumanDamage, HumanDamage)
    APP_SETTING(DamageSettings, m_VehicleDamage, VehicleDamage) ///< to vehicles and everything else
    APP_SETTING(float, m_CrimeMultiplier, CrimeMultiplier, 1)
    APP_SETTING(bool, m_IsDamagePerSecond, IsDamagePerSecond)
    APP_SETTING(bool, m_ApplyExplosion, ApplyExplosion) ///< makes the next, too
    APP_SETTING(ExplosionSettings, m_Explosion, Explosion)
};

// These prices are for ammunition; the weapon has its own in WeaponSettingsItem.
struct AmmoSettings {
    // A new weapon comes with the clip and the initial ammunition added up: a clip of 12 and an
    // initial 24 make 36 in GetTotalInitialAmmo. That sum doesn't look at m_IsInfinite.
    ENGINE_RECORD(AmmoSettings)
    APP_SETTING(bool, m_IsInfinite, IsInfinite)
    APP_SETTING(bool, m_ConsumeOverTime, ConsumeOverTime) ///< while firing, not by the shot
    APP_SETTING(int, m_ConsumePerSecond, ConsumePerSecond)
    APP_SETTING(int, m_ShopAmmo, ShopAmmo) ///< sold at once
    APP_SETTING(int, m_ClipSize, ClipSize)
    APP_SETTING(int, m_InitialAmmo, InitialAmmo) ///< given with the weapon, besides a full clip
    APP_SETTING(ShopPrices, m_Prices, Prices)
    APP_SETTING(engine::Held<engine::Sprite>, m_AmmoIcon, AmmoIcon)

    void SetAmmoIcon(const engine::Held<engine::Sprite>& icon) { m_AmmoIcon = icon; }
};

/// A weapon: how it shoots, hits, is held and sold.
class WeaponSettingsItem final : public SettingsItem,
                                 public ICollectableWeapon,
                                 public IVendorProduct,
                                 public IKeyloadSettingsItem,
                                 public IPreviewSettings {
    // The attack speed is a pause and not a rate, so a smaller number fires faster: 0.1 seconds
    // between attacks means about 10 a second, 0.5 means 2.
    ENGINE_TYPE(WeaponSettingsItem)
public:
    APP_SETTING(bool, m_IsEventItem, IsEventItem) ///< of a game event
    GunLoad m_GunLoad;
    // WeaponSettings::operator[] selects by this field and FindWeaponSettingsItemByGunType by the
    // next one.
    APP_SETTING(App::WeaponCategory, m_WeaponCategory, WeaponCategory)
    APP_SETTING(App::GunType, m_GunType, GunType)
    APP_SETTING(bool, m_IsAllowedAimingShooting, IsAllowedAimingShooting)
    APP_SETTING(bool, m_IsAllowedIdleState, IsAllowedIdleState, true)
    APP_SETTING(App::AimingShootingSettings, m_AimingShootingSettings, AimingShootingSettings)
    APP_SETTING(WeaponDamageSettings, m_WeaponDamage, WeaponDamage)
    APP_SETTING(int, m_NumberOfAttacks, NumberOfAttacks, 1) ///< by one shot
    APP_SETTING(bool, m_IsPelletsProjectile, IsPelletsProjectile)
    APP_SETTING(float, m_Range, Range)                     ///< metres
    APP_SETTING(float, m_ProjectileSpeed, ProjectileSpeed) ///< m/s
    APP_SETTING(bool, m_IsAutomat, IsAutomat)              ///< fires while the trigger is held
    APP_SETTING(float, m_AttackSpeed, AttackSpeed)         ///< seconds between attacks
    APP_SETTING(float, m_ReloadDuration, ReloadDuration)   ///< seconds
    APP_SETTING(float, m_Dispersion, Dispersion)
    APP_SETTING(bool, m_IgnoreImpactEffect, IgnoreImpactEffect)
    APP_SETTING(bool, m_AllowTriggerCast, AllowTriggerCast)
    APP_SETTING(App::AmmoSettings, m_AmmoSettings, AmmoSettings)
    APP_SETTING(int, m_NameID, NameID) ///< text
    APP_SETTING(engine::Held<engine::Sprite>, m_Icon, Icon)
    APP_SETTING(CharacterMode, m_RestrictedRunningModes, RestrictedRunningModes) ///< in which it can't be used
    APP_SETTING(App::TransformSetting, m_TransformSetting, TransformSetting)     ///< in the hand and in previews
    ShopPrices m_Prices;
    // Separate from the transform for the hand, so placing the pickup doesn't shift the weapon
    // when it is held.
    APP_SETTING(App::TransformSetting, m_LootItemTransformSetting, LootItemTransformSetting)
    APP_SETTING(engine::Vector3, m_RotateAroundAxis, RotateAroundAxis, 0, 1, 0) ///< as a thing to pick up
    App::PreviewSettings m_PreviewSettings;
    // The model is only linked, as is the sprite below, whereas m_Icon holds its sprite directly.
    APP_SETTING(engine::AssetLink<engine::Blueprint>, m_BlueprintRef, BlueprintRef)
    engine::AssetLink<engine::Sprite> m_AssetReferenceSprite;
    // May be empty, in which case the crosshair of the weapon's kind applies.
    APP_SETTING(engine::Held<UI_CrosshairInfo>, m_CustomCrosshair, CustomCrosshair) ///< else that of its kind

    const std::string& ID() const override { return SettingsItem::ID(); }
    // The method is const but has to give a reference that allows changes, hence the cast. It
    // refers to this same record and not to a copy, so writing through it is only valid if the
    // record wasn't created const.
    engine::Ref<WeaponSettingsItem> Settings() const override { return const_cast<WeaponSettingsItem*>(this); }
    int TitleID() const override { return m_NameID; }
    int DescriptionID() const override { return 0; }
    // Returns the held icon and not the linked sprite that SpriteReference() gives, so a new
    // picture may have to be set in both fields.
    const engine::Held<engine::Sprite>& Image() const override { return m_Icon; }
    // The price of the weapon alone; that of its ammunition is in m_AmmoSettings.
    const ShopPrices& Prices() const override { return m_Prices; }
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return m_BlueprintRef; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return m_AssetReferenceSprite; }
    // App:: is needed because the method hides the type of the same name.
    const App::PreviewSettings& PreviewSettings() const override { return m_PreviewSettings; }
    /// What a new one holds.
    int GetTotalInitialAmmo() const { return m_AmmoSettings.m_ClipSize + m_AmmoSettings.m_InitialAmmo; }
};

// As a VendorProductsAsset it offers the shops each record in its list, without filtering by
// category or by m_IsEventItem.
class WeaponSettings final : public VendorProductsAsset<WeaponSettingsItem> {
    // The using declaration below keeps the base's operator[] within reach. Without it, the
    // overload for categories would hide the inherited ones.
    ENGINE_TYPE(WeaponSettings)
public:
    using VendorProductsAsset::operator[];
    // Gives a single record even if several weapons have that gun type; to get a group, use the
    // operator with a category.
    engine::Ref<WeaponSettingsItem> FindWeaponSettingsItemByGunType(GunType gunType) {
        return items.Find([&](const WeaponSettingsItem& item) { return item.m_GunType == gunType; });
    }
    /// All of that category.
    engine::List<engine::Ref<WeaponSettingsItem>> operator[](WeaponCategory category);
};

}
