/*
 * Describes the rows and columns of a key binding list to the engine and fills the rows from their
 * definitions. A group row shows a localized heading, while a binding row hands its action name to
 * its input helper.
 */
#include "input/hints/InputBindingRows.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "input/hints/InputHelper.h"

ENGINE_DESCRIBE(App::InputBindingRowDefinition) { type.Field("InputAction", &InputBindingRowDefinition::InputAction); }
ENGINE_DESCRIBE(App::InputBindingGroupRowDefinition) {
    type.Field("groupNameID", &InputBindingGroupRowDefinition::groupNameID);
    type.Field("bindings", &InputBindingGroupRowDefinition::bindings);
}
ENGINE_DESCRIBE(App::InputBindingGroupRow) { type.Field("groupName", &InputBindingGroupRow::groupName); }
ENGINE_DESCRIBE(App::InputBindingRow) { type.Field("inputHelper", &InputBindingRow::inputHelper); }
ENGINE_DESCRIBE(App::InputGroupContent) {
    type.Field("Column_Description", &InputGroupContent::Column_Description);
    type.Field("Column_Primary", &InputGroupContent::Column_Primary);
    type.Field("Column_Secondary", &InputGroupContent::Column_Secondary);
}
ENGINE_DESCRIBE(App::InputBinding) {
    type.Field("inputAction", &InputBinding::inputAction);
    type.Field("inputHelper", &InputBinding::inputHelper);
}

namespace App {

void InputBindingGroupRow::Initialize(const InputBindingGroupRowDefinition& definition) {
    // Kept because RefreshText looks the heading up by its ID again each time; it must therefore
    // be set before the first refresh.
    m_definition = definition;
    RefreshText();
}

// Can be called again at any time after Initialize, and then takes whatever text the localization
// gives for the same ID.
void InputBindingGroupRow::RefreshText() { groupName->SetText(LocalizationManager::GetLocalizedText(m_definition.groupNameID)); }
void InputBindingRow::Initialize(const InputBindingRowDefinition& definition) { inputHelper->SetInputActionName(definition.InputAction); }

}
