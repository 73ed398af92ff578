/*
 * Describes the abilities of the catalogue: how one is triggered, what it costs, how long it runs
 * and what it reaches. There is no logic here, just the link between field names and members. The
 * name strings are separate from the C++ identifiers, so renaming a member does not rename its
 * field.
 */
#include "settings/catalogues/AbilitySettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::AbilitySettingsItem) {
    type.Field("icon", &AbilitySettingsItem::icon);
    // The blueprint can be given as a path or as a reference; both are registered, and no choice
    // between them is made here.
    type.Field("blueprintPath", &AbilitySettingsItem::blueprintPath);
    type.Field("blueprintRef", &AbilitySettingsItem::blueprintRef);
    type.Field("useParent", &AbilitySettingsItem::useParent);
    // Passive, toggle and button press are separate fields rather than values of one enum, so the
    // description itself does not make them exclude each other.
    type.Field("isPassive", &AbilitySettingsItem::isPassive);
    type.Field("isToggle", &AbilitySettingsItem::isToggle);
    type.Field("isButtonPress", &AbilitySettingsItem::isButtonPress);
    type.Field("useAttackButton", &AbilitySettingsItem::useAttackButton);
    type.Field("isMovementBlocked", &AbilitySettingsItem::isMovementBlocked);
    type.Field("isManualDeactivation", &AbilitySettingsItem::isManualDeactivation);
    type.Field("baseDamage", &AbilitySettingsItem::baseDamage);
    type.Field("duration", &AbilitySettingsItem::duration);
    type.Field("reuseTime", &AbilitySettingsItem::reuseTime);
    type.Field("castTime", &AbilitySettingsItem::castTime);
    type.Field("minEnergyRequired", &AbilitySettingsItem::minEnergyRequired);
    type.Field("energyCost", &AbilitySettingsItem::energyCost);
    type.Field("consumeEnergyWhenActive", &AbilitySettingsItem::consumeEnergyWhenActive);
    type.Field("consumeEnergyOnAttackButton", &AbilitySettingsItem::consumeEnergyOnAttackButton);
    type.Field("radius", &AbilitySettingsItem::radius);
    type.Field("maxRange", &AbilitySettingsItem::maxRange);
    type.Field("useTargetPosition", &AbilitySettingsItem::useTargetPosition);
    type.Field("animationParameter", &AbilitySettingsItem::animationParameter);
    type.Field("disableWeaponWhileUsing", &AbilitySettingsItem::disableWeaponWhileUsing);
    type.Field("restrictedRunningModes", &AbilitySettingsItem::restrictedRunningModes);
}
ENGINE_DESCRIBE(App::AbilitySettings) { DescribeItems(type); }
