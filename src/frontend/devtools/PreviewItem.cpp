/*
 * Fills one grid entry with a picture, its item's ID and its category, and keeps its background in
 * step with its selection. Initialize hooks up the button; a click then flips the state, recolours
 * the entry and tells the owner through the callback.
 */
#include "frontend/devtools/PreviewItem.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/settings/catalogues/VendorProduct.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::GUI::Shop::PreviewItem) {
    ENGINE_FIELD(m_TextCategory);
    ENGINE_FIELD(m_TextName);
    ENGINE_FIELD(m_ImageSprite);
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_Backgroud);
    ENGINE_FIELD(m_SelectedColor);
    ENGINE_FIELD(m_DisabledColor);
}

namespace App::GUI::Shop {

void PreviewItem::Initialize(PreviewItemData data, bool isSelected, Callback onSelected) {
    Data = std::move(data);
    // Only settings that offer IPreviewSettings bring a framing. The others are shown just the
    // same, but Settings itself must not be null, as its ID is read below.
    if (const auto framed = Data.Settings.As<IPreviewSettings>()) m_PreviewSettings = framed->PreviewSettings();
    SetIsSelected(isSelected);
    m_OnSelected = std::move(onSelected);
    m_ImageSprite->SetSprite(Data.Sprite);
    m_TextName->SetText(Data.Settings->ID());
    m_TextCategory->SetText(Data.Category);
    AddClickListener(m_Button, this, &PreviewItem::OnClick);
}

void PreviewItem::Deinitialize() {
    Data = {};
    SetIsSelected(false);
    m_OnSelected = {};
    m_ImageSprite->SetSprite({});
    m_TextName->SetText({});
    m_TextCategory->SetText({});
}

void PreviewItem::OnClick() {
    // The flip comes before the callback, so the owner reads the new state from the entry it is
    // given.
    SetIsSelected(!m_IsSelected);
    if (m_OnSelected) m_OnSelected(*this);
}

// Changes state and colour together and does not call the owner, so code can select an entry
// without setting off the click's answer.
void PreviewItem::SetIsSelected(bool isSelected) {
    m_IsSelected = isSelected;
    SetColor();
}

void PreviewItem::SetColor() { m_Backgroud->SetColor(m_IsSelected ? m_SelectedColor : m_DisabledColor); }

}
