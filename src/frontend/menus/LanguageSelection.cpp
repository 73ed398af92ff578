/*
 * Lets the player pick the language of the game from a list and applies the choice at once. On
 * show, the controller hands its list to the view and marks the language in use. A click travels
 * from a row through ItemSelected back to the controller, which marks the new choice, loads its
 * texts, saves it and then has the shown texts read again.
 */
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/settings/SettingsManager.h"
#include "frontend/menus/ItemListView.h"
#include "frontend/menus/LanguageSelectionViewController.h"
#include "frontend/menus/MenuListItems.h"

namespace App {

class LanguageSelectionView final : public ItemListView {
    ENGINE_TYPE(LanguageSelectionView)
public:
    using ItemData = LanguageSelectionViewController::ItemData;

    PanelType GetViewType() const override { return PanelType::LanguageSelection; }

    engine::List<ItemData> Data;
    std::function<void(const ItemData&)> ItemSelected;

private:
    void FillRows() override {
        // Each row gets its own copy of ItemSelected, so the callback must be set before the rows
        // are filled.
        Fill<LanguageListItemControl>(Data, [this](LanguageListItemControl& row) { row.Selected = ItemSelected; });
    }
};

void LanguageSelectionViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->Close = [this] { viewsManager->BackNestedView(); };
    view->ItemSelected = [this](const ItemData& item) {
        SelectItem(item);
        RefreshGameLanguage(item);
    };
}

void LanguageSelectionViewController::OnShow(bool) {
    view->Data = dataItems;
    // The current language is compared with FileName, the same value that Load receives, while
    // SelectItem compares Language. Without a match, nothing is marked here.
    const auto current =
        std::ranges::find(dataItems, LocalizationManager::Instance().CurrentLanguage(), &ItemData::FileName);
    if (current != dataItems.end()) SelectItem(*current);
}

void LanguageSelectionViewController::SelectItem(const ItemData& item) {
    // Sets and clears in one pass, so the former choice loses its mark. Rows are matched by
    // Language.
    for (ItemData& each : view->Data) each.IsEnabled = each.Language == item.Language;
    view->DataChanged = true;
}

void LanguageSelectionViewController::RefreshGameLanguage(const ItemData& item) {
    LocalizationManager& texts = LocalizationManager::Instance();
    texts.SetIsDefaultLanguageEnable(false);
    texts.Load(item.FileName);
    texts.SaveSelectedLanguage();
    // Must follow Load, since the labels take their words from the tables again.
    RefreshTexts();
}

void LanguageSelectionViewController::RefreshTexts() {
    LocalizedText::ReloadAll();
    SettingsManager::RiseOnLanguageChanged();
    ServiceLocator::SendMessage(MessageID::GUI::LanguageChanged, LocalizationManager::Instance().CurrentLanguage());
}

}

ENGINE_DESCRIBE(App::LanguageSelectionView) {}
ENGINE_DESCRIBE(App::LanguageSelectionViewController::ItemData) {
    ENGINE_FIELD(Language);
    ENGINE_FIELD(FileName);
    ENGINE_FIELD(Text);
}
ENGINE_DESCRIBE(App::LanguageSelectionViewController) { ENGINE_FIELD(dataItems); }
