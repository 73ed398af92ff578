/*
 * Drives a selectable tile: a click marks it selected, which swaps the background colour and shows
 * the selection image, and then tells the owner through a callback.
 */
#include "activities/shop/SelectableCategoryItemControl.h"
#include "engine/ui/Image.h"

ENGINE_DESCRIBE(App::SelectableCategoryItemControl) {
    ENGINE_FIELD(m_imageBG);
    ENGINE_FIELD(m_SelectedColor);
    ENGINE_FIELD(m_ImagePicture);
    ENGINE_FIELD(m_ImageSelected);
}

namespace App {

void SelectableCategoryItemControl::Initialize(SelectedCallback onSelected) {
    m_OnSelected = std::move(onSelected);
    // Must be read before the first SetIsSelected, while the background still has its unselected
    // colour, since deselecting paints this value back.
    m_ColorBackup = m_imageBG->GetColor();
    m_RectFrame = FindComponent<engine::RectTransform>();
}

void SelectableCategoryItemControl::SetIsSelected(bool isSelected) {
    m_IsSelected = isSelected;
    m_imageBG->SetColor(isSelected ? m_SelectedColor : m_ColorBackup);
    m_ImageSelected->Sceneling()->SetActive(isSelected);
}

void SelectableCategoryItemControl::SetSprite(const engine::Held<engine::Sprite>& sprite) {
    m_ImagePicture->SetSprite(sprite);
}

// Selects before calling back, so the callback already sees IsSelected() as true. Other tiles are
// left as they are, and a click on a selected tile reports again.
void SelectableCategoryItemControl::OnPointerClick(const engine::PointerEvent&) {
    SetIsSelected(true);
    if (m_OnSelected) m_OnSelected(this);
}

}
