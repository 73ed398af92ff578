/*
 * Resolves a hint's action by name, compares hints and builds the key for counting them. The
 * action is stored in a mutable field, so even const calls such as IsEqual fill it in.
 */
#include "foundation/gui/hints/HintDefinition.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"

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

namespace App {

void HintDefinition::TryLoadAction() const {
    if (AssignedAction) return;
    // Without an input service the action stays empty, and the next call tries again.
    if (const auto input = ServiceLocator::GetInput()) AssignedAction = input->GetActionByName(InputActionName);
}

bool HintDefinition::IsEqual(const HintDefinition& other) const {
    TryLoadAction();
    other.TryLoadAction();
    // Names decide while either action is unresolved.
    const bool isSameAction = AssignedAction && other.AssignedAction ? AssignedAction == other.AssignedAction
                                                                     : InputActionName == other.InputActionName;
    return isSameAction && CustomLocalizationID == other.CustomLocalizationID;
}

std::string HintDefinition::ToString() const {
    // There are no separators: "Jump", 3 and false begin the key "Jump3False".
    return engine::FormatFixed("{0}{1}{2}{3}", InputActionName, MaxHintCount, DissapearWhenUsed ? "True" : "False",
                               AutoDissapearIn);
}

HintDefinition HintDefinition::Clone() const {
    // The switch is part of ToString, so such a clone may be counted under another key.
    HintDefinition clone = *this;
    clone.DissapearWhenUsed = false;
    return clone;
}

}
