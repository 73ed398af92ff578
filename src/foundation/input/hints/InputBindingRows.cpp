#include "foundation/input/hints/InputBindingRows.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/input/hints/InputHelper.h"

ENGINE_DESCRIBE(App::InputBindingRowDefinition) { ENGINE_FIELD(InputAction); }
ENGINE_DESCRIBE(App::InputBindingGroupRowDefinition) {
    ENGINE_FIELD(groupNameID);
    ENGINE_FIELD(bindings);
}
ENGINE_DESCRIBE(App::InputBindingGroupRow) { ENGINE_FIELD(groupName); }
ENGINE_DESCRIBE(App::InputBindingRow) { ENGINE_FIELD(inputHelper); }
ENGINE_DESCRIBE(App::InputGroupContent) {
    ENGINE_FIELD(Column_Description);
    ENGINE_FIELD(Column_Primary);
    ENGINE_FIELD(Column_Secondary);
}
ENGINE_DESCRIBE(App::InputBinding) {
    ENGINE_FIELD(inputAction);
    ENGINE_FIELD(inputHelper);
}

namespace App {

void InputBindingGroupRow::Initialize(const InputBindingGroupRowDefinition& definition) {
    m_definition = definition;
    RefreshText();
}

void InputBindingGroupRow::RefreshText() {
    groupName->SetText(LocalizationManager::GetLocalizedText(m_definition.groupNameID));
}

void InputBindingRow::Initialize(const InputBindingRowDefinition& definition) {
    inputHelper->SetInputActionName(definition.InputAction);
}

}
