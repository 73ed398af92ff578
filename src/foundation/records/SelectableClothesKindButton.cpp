/*
 * Shows whether a kind of clothes is selected and chooses the message that a click stands for. A
 * click selects this button but deselects no other, so that is left to whoever owns the group.
 */
#include "foundation/records/SelectableClothesKindButton.h"

#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/MessageID.h"

ENGINE_DESCRIBE(App::SelectableClothesKindButton) {
    ENGINE_FIELD(m_ClothesKind);
    ENGINE_FIELD(m_imageBG);
    ENGINE_FIELD(m_SelectedColor);
    ENGINE_FIELD(m_ImagePicture);
    ENGINE_FIELD(m_ImageSelected);
    ENGINE_FIELD(m_ColorBackup);
}

namespace App {

void SelectableClothesKindButton::SetIsSelected(bool isSelected) {
    m_IsSelected = isSelected;
    // The normal colour comes from the settings and is not read from the image.
    m_imageBG->SetColor(isSelected ? m_SelectedColor : m_ColorBackup);
    m_ImageSelected->Sceneling()->SetActive(isSelected);
}

engine::Name SelectableClothesKindButton::GetMessageId() const {
    if (m_ClothesKind == ClothesKind::Character) return MessageID::InputSignal::CharacterSelectorClicked;
    return MessageID::InputSignal::ClothesKindClicked;
}

void SelectableClothesKindButton::OnPointerClick_Internal() {
    // Runs first, so anything it triggers still finds the old selection state here.
    AbstractMessageButton::OnPointerClick_Internal();
    SetIsSelected(true);
}

}
