/*
 * Implements the rows of the language and reset lists and the entry of a city. The two list rows
 * draw themselves from an optional record: setting it refreshes the row, and a click passes the
 * record on to Selected. The city entry is set up once with its scene, title and picture link, and
 * then loads or drops the picture as it is shown and hidden.
 */
#include "frontend/menus/MenuListItems.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizedText.h"

ENGINE_DESCRIBE(App::LanguageListItemControl) {
    ENGINE_FIELD(imageSelected);
    ENGINE_FIELD(text);
    ENGINE_FIELD(buttonEnable);
}
ENGINE_DESCRIBE(App::SaveResetListItemControl) {
    ENGINE_FIELD(text);
    ENGINE_FIELD(buttonSelect);
}
ENGINE_DESCRIBE(App::CitySelectionListItemControl) {
    ENGINE_FIELD(m_TitleText);
    ENGINE_FIELD(m_Image);
}

namespace App {

void LanguageListItemControl::Initialize() {
    // AddUnique keeps a repeated Initialize from making one click count twice.
    buttonEnable->Clicked().AddUnique(this, &LanguageListItemControl::OnClicked);
    m_RectFrame = FindComponent<engine::RectTransform>();
}

void LanguageListItemControl::SetData(std::optional<ItemData> newData) {
    data = std::move(newData);
    Refresh();
}

void LanguageListItemControl::SetSelected(bool isSelected) {
    m_IsSelected = isSelected;
    Refresh();
}

void LanguageListItemControl::Refresh() {
    text->SetText(data ? data->Text : "");
    // imageSelected may be absent. Without data the mark is left alone, as the next line hides the
    // whole row.
    if (data && imageSelected) imageSelected->Sceneling()->SetActive(data->IsEnabled);
    Sceneling()->SetActive(data.has_value());
}

void LanguageListItemControl::OnClicked() {
    if (Selected && data) Selected(ItemData(*data)); // a copy: the list may fill the row anew
    // The callback may have changed which language is in use, so the row is drawn again
    // afterwards.
    Refresh();
}

void SaveResetListItemControl::Initialize() {
    buttonSelect->Clicked().AddUnique(this, &SaveResetListItemControl::OnClicked);
    m_RectFrame = FindComponent<engine::RectTransform>();
}

void SaveResetListItemControl::SetData(std::optional<ItemData> newData) {
    data = std::move(newData);
    Refresh();
}

void SaveResetListItemControl::Refresh() {
    text->SetText(data ? data->Name : "");
    Sceneling()->SetActive(data.has_value());
}

void SaveResetListItemControl::OnClicked() {
    if (Selected && data) Selected(ItemData(*data));
}

void CitySelectionListItemControl::Initialize(const std::string& sceneID, int titleID,
                                              const engine::AssetLink<engine::Texture>& textureReference,
                                              SelectedCallback selectedCallback) {
    m_SceneID = sceneID;
    m_TitleText->SetTextID(titleID);
    m_TitleText->ReloadText();
    m_TextureReference = textureReference;
    m_SelectedCallback = std::move(selectedCallback);
    m_Button = FindInChildren<engine::Button>(true);
    m_Button->Clicked().AddUnique(this, &CitySelectionListItemControl::OnClicked);
}

void CitySelectionListItemControl::Deinitialize() {
    // Removes all listeners of the button, including any added elsewhere. The check covers an
    // entry that was never initialized.
    if (m_Button) m_Button->Clicked().Clear();
    ReleaseAssets();
}

void CitySelectionListItemControl::Show() {
    // An entry that already has its picture does not load it again, so repeated calls are cheap.
    if (!m_Image->GetTexture()) m_Image->SetTexture(m_TextureReference.Load());
}

// The empty texture is also the sign by which Show knows that it has to load.
void CitySelectionListItemControl::ReleaseAssets() { m_Image->SetTexture({}); }

// Needs Initialize first, which finds the button.
void CitySelectionListItemControl::SelectButton() {
    engine::EventSystem::SetFirstSelected(m_Button->Sceneling());
    m_Button->Select();
}

}
