#include "quests/HintDefinition.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HintDefinition) {
    type.Field("CustomText", &HintDefinition::CustomText);
    type.Field("InputActionName", &HintDefinition::InputActionName);
    type.Field("UseCustomLocalizationID", &HintDefinition::UseCustomLocalizationID);
    type.Field("CustomLocalizationID", &HintDefinition::CustomLocalizationID);
    type.Field("DontClear", &HintDefinition::DontClear);
    type.Field("VisibleWithGamepad", &HintDefinition::VisibleWithGamepad);
    type.Field("VisibleWithKeyboard", &HintDefinition::VisibleWithKeyboard);
    type.Field("ShowDuringQuests", &HintDefinition::ShowDuringQuests);
    type.Field("MaxHintCount", &HintDefinition::MaxHintCount);
    type.Field("IgnoreInstanceShown", &HintDefinition::IgnoreInstanceShown);
    type.Field("DissapearWhenUsed", &HintDefinition::DissapearWhenUsed);
    type.Field("AutoDissapearIn", &HintDefinition::AutoDissapearIn);
}
