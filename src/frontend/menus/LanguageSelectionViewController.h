#pragma once
#include "world/gui/BaseController.h"

namespace App {

class LanguageSelectionView;

class LanguageSelectionViewController final : public BaseController<LanguageSelectionView> {
    ENGINE_TYPE(LanguageSelectionViewController)
public:
    struct ItemData {
        ENGINE_RECORD(ItemData)
        std::string Language;   ///< as devices call it
        std::string FileName;   ///< of its texts
        std::string Text;       ///< what it calls itself
        bool IsEnabled = false; ///< in use
    };

    /// Whatever shows a text takes it from the tables again.
    static void RefreshTexts();

private:
    void OnInitialize() override;
    void OnShow(bool) override;
    void SelectItem(const ItemData& item);
    void RefreshGameLanguage(const ItemData& item);

    engine::List<ItemData> dataItems;
};

}
