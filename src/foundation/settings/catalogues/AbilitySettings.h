#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Sprite.h"
#include "foundation/records/CharacterMode.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {
class Blueprint;
}

namespace App {

/// A super power of the hero.
class AbilitySettingsItem final : public SettingsItem {
    ENGINE_TYPE(AbilitySettingsItem)
public:
    APP_SETTING(engine::Held<engine::Sprite>, icon, Icon)
    std::string blueprintPath; ///< not read
    APP_SETTING(engine::AssetLink<engine::Blueprint>, blueprintRef, BlueprintRef)
    APP_SETTING(bool, useParent, UseParent)             ///< without a holder it hangs on its owner
    APP_SETTING(bool, isPassive, IsPassive)             ///< always on, no button
    APP_SETTING(bool, isToggle, IsToggle)               ///< one press starts it, the next one stops it
    APP_SETTING(bool, isButtonPress, IsButtonPress)     ///< acts when pressed, not while held
    APP_SETTING(bool, useAttackButton, UseAttackButton) ///< the attack button works it while it is on
    APP_SETTING(bool, isMovementBlocked, IsMovementBlocked)
    APP_SETTING(bool, isManualDeactivation, IsManualDeactivation) ///< only the player ends it
    APP_SETTING(float, baseDamage, BaseDamage)                    ///< before skills
    APP_SETTING(float, duration, Duration)                        ///< seconds, as the next two
    APP_SETTING(float, reuseTime, ReuseTime)
    APP_SETTING(float, castTime, CastTime)
    APP_SETTING(float, minEnergyRequired, MinEnergyRequired) ///< 0..100, to start
    APP_SETTING(float, energyCost, EnergyCost)               ///< 0..100
    APP_SETTING(bool, consumeEnergyWhenActive, ConsumeEnergyWhenActive)
    APP_SETTING(bool, consumeEnergyOnAttackButton, ConsumeEnergyOnAttackButton)
    APP_SETTING(float, radius, Radius)
    APP_SETTING(float, maxRange, MaxRange)
    APP_SETTING(bool, useTargetPosition, UseTargetPosition)  ///< aims at what the crosshair points at
    APP_SETTING(int, animationParameter, AnimationParameter) ///< of the hero's animator
    APP_SETTING(bool, disableWeaponWhileUsing, DisableWeaponWhileUsing)
    APP_SETTING(CharacterMode, restrictedRunningModes, RestrictedRunningModes) ///< in which it can't be used
};

class AbilitySettings final : public SettingsAsset<AbilitySettingsItem> {
    ENGINE_TYPE(AbilitySettings)
public:
    static constexpr int MaxAbilities = 3; ///< that the hero can have at hand
};

}
