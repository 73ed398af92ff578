/*
 * Describes the hero's abilities to the engine, field by field. It includes the full Blueprint
 * type, which the header merely forward declares. A field added to the item has to be added here
 * too, or the description lacks it.
 */
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::AbilitySettingsItem) {
    ENGINE_FIELD(icon);
    // Still part of the description, although blueprintRef is the link to the blueprint.
    ENGINE_FIELD(blueprintPath);
    ENGINE_FIELD(blueprintRef);
    ENGINE_FIELD(useParent);
    ENGINE_FIELD(isPassive);
    ENGINE_FIELD(isToggle);
    ENGINE_FIELD(isButtonPress);
    ENGINE_FIELD(useAttackButton);
    ENGINE_FIELD(isMovementBlocked);
    ENGINE_FIELD(isManualDeactivation);
    ENGINE_FIELD(baseDamage);
    ENGINE_FIELD(duration);
    ENGINE_FIELD(reuseTime);
    ENGINE_FIELD(castTime);
    ENGINE_FIELD(minEnergyRequired);
    ENGINE_FIELD(energyCost);
    ENGINE_FIELD(consumeEnergyWhenActive);
    ENGINE_FIELD(consumeEnergyOnAttackButton);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(maxRange);
    ENGINE_FIELD(useTargetPosition);
    ENGINE_FIELD(animationParameter);
    ENGINE_FIELD(disableWeaponWhileUsing);
    ENGINE_FIELD(restrictedRunningModes);
}
ENGINE_DESCRIBE(App::AbilitySettings) { DescribeItems(type); }
