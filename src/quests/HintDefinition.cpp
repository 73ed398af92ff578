/*
 * Registers the settings of a hint under their member names. InstanceShown is left out, because it
 * is run-time state and not a setting.
 */
#include "quests/HintDefinition.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HintDefinition) {
    ENGINE_FIELD(CustomText);
    ENGINE_FIELD(InputActionName);
    ENGINE_FIELD(UseCustomLocalizationID);
    ENGINE_FIELD(CustomLocalizationID);
    ENGINE_FIELD(DontClear);
    ENGINE_FIELD(VisibleWithGamepad);
    ENGINE_FIELD(VisibleWithKeyboard);
    ENGINE_FIELD(ShowDuringQuests);
    ENGINE_FIELD(MaxHintCount);
    ENGINE_FIELD(IgnoreInstanceShown);
    ENGINE_FIELD(DissapearWhenUsed);
    ENGINE_FIELD(AutoDissapearIn);
}
