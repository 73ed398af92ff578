#include "foundation/gui/controls/SmallControls.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::SelectableItemControl) {
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_imageBG);
    ENGINE_FIELD(m_SelectedColor);
    ENGINE_FIELD(m_Button);
}
ENGINE_DESCRIBE(App::StarsControl) {
    ENGINE_FIELD(starBlueprint);
    ENGINE_FIELD(maxStarCount);
    ENGINE_FIELD(starWidth);
    ENGINE_FIELD(starHeigth);
    ENGINE_FIELD(isCalculatedWidth);
    ENGINE_FIELD(calculatedAddWidth);
}

namespace App {

void SelectableItemControl::Initialize(Callback onSelected) {
    m_OnSelected = std::move(onSelected);
    m_ColorBackup = m_imageBG->GetColor();
}

std::string SelectableItemControl::Text() const { return m_Text ? m_Text->GetText() : ""; }

void SelectableItemControl::SetText(const std::string& text) {
    if (m_Text) m_Text->SetText(text);
}

void SelectableItemControl::SetIsSelected(bool isSelected) {
    m_IsSelected = isSelected;
    m_imageBG->SetColor(isSelected ? m_SelectedColor : m_ColorBackup);
}

void SelectableItemControl::Choose() {
    SetIsSelected(true);
    if (m_OnSelected) m_OnSelected(this);
}

void StarsControl::Show(int activeStarCount) {
    if (isCalculatedWidth)
        FindComponent<engine::RectTransform>()->SetWidth(calculatedAddWidth + starWidth * float(activeStarCount));
    for (int i = 0; i < activeStarCount; ++i) {
        const auto star = starBlueprint->Sceneling()->Clone(Sceneling());
        engine::RectTransform::Of(star)->SetSizeDelta({starWidth, starHeigth});
        star->SetActive(true);
    }
}

void StarsControl::Hide() {
    for (const auto& child : Sceneling()->Children())
        if (child->IsActiveSelf() && child->FindComponent<engine::Image>()) child->Destroy();
}

}
