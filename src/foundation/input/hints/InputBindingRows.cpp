/*
 * Fills the rows of the list of keys from their definitions. A heading row turns a text id into
 * localized text. An action row hands the action's name to its InputHelper, which shows the keys,
 * and puts the pictures of the touch controls into images of its own.
 */
#include "foundation/input/hints/InputBindingRows.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionBuilder.h"
#include "foundation/input/InputActionsDefinition.h"
#include "foundation/input/hints/InputHelper.h"

ENGINE_DESCRIBE(App::InputBindingRowDefinition) { ENGINE_FIELD(InputAction); }
ENGINE_DESCRIBE(App::InputBindingGroupRowDefinition) {
    ENGINE_FIELD(groupNameID);
    ENGINE_FIELD(bindings);
}
ENGINE_DESCRIBE(App::InputBindingGroupRow) { ENGINE_FIELD(groupName); }
ENGINE_DESCRIBE(App::InputBindingRow) {
    ENGINE_FIELD(inputHelper);
    ENGINE_FIELD(touchControls);
}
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
    // The copy is kept because RefreshText needs the id again after this call.
    m_definition = definition;
    RefreshText();
}

void InputBindingGroupRow::RefreshText() {
    groupName->SetText(LocalizationManager::GetLocalizedText(m_definition.groupNameID));
}

void InputBindingRow::Initialize(const InputBindingRowDefinition& definition) {
    inputHelper->SetInputActionName(definition.InputAction);
    ShowTouchControls(definition.InputAction);
}

void InputBindingRow::ShowTouchControls(const std::string& actionName) {
    engine::List<engine::Held<engine::Sprite>> pictures;
    const auto gather = [&](const auto& controls) {
        for (const InputDefinition& control : controls)
            if (control.icon) pictures.Add(control.icon);
    };
    // An unknown action leaves the list of pictures empty, so the loop below hides the images.
    if (const auto action = ServiceLocator::Get<InputActionDefinitionProvider>()->TryGet(actionName)) {
        gather(action->touchScreenGroup.buttons);
        gather(action->touchScreenGroup.axisList);
        gather(action->touchScreenGroup.axes2List);
    }
    // Pictures go to images by index, buttons first, then the two kinds of axes. With three images
    // and two pictures the third image is hidden; with five pictures the last two are not shown.
    for (int i = 0; i < touchControls.Count(); ++i) {
        touchControls[i]->Sceneling()->SetActive(i < pictures.Count());
        if (i < pictures.Count()) touchControls[i]->SetSprite(pictures[i]);
    }
}

}
