/*
 * Fills a price button from its price settings and switches it between two looks. Initialize
 * stores the price and has InitializeControls draw it: the sprite comes from the currency
 * catalogue, the text from the price itself. ChangeState works apart from that and touches only
 * the button and its image.
 */
#include "foundation/input/buttons/ButtonWithCurrencyInfo.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/CurrencySettings.h"

ENGINE_DESCRIBE(App::ButtonWithCurrencyInfo) {
    ENGINE_FIELD(priceSettings);
    ENGINE_FIELD(currencyImage);
    ENGINE_FIELD(currencyQuantityText);
    ENGINE_FIELD(button);
    ENGINE_FIELD(enabledlStateButtonIcon);
    ENGINE_FIELD(disabledStateButtonIcon);
}

namespace App {

void ButtonWithCurrencyInfo::Initialize(const App::PriceSettings& price) {
    priceSettings = price;
    InitializeControls();
}

void ButtonWithCurrencyInfo::InitializeControls() {
    const auto settings = SettingsManager::CurrencySettings();
    // Without the catalogue, or without an entry for this currency, the image keeps the sprite it
    // has; the price text is written all the same.
    const CurrencySetting* currency = settings ? (*settings)[priceSettings.CurrencyType()] : nullptr;
    if (currency && currencyImage) currencyImage->SetSprite(currency->CurrencySprite());
    if (currencyQuantityText) currencyQuantityText->SetText(priceSettings.GetFormatWithSymbol());
}

void ButtonWithCurrencyInfo::ChangeState(bool isEnabled) {
    // Both flags change together, so a button that is switched off neither reacts nor stays
    // enabled.
    button->SetInteractable(isEnabled);
    button->SetEnabled(isEnabled);
    if (const auto image = button->FindComponent<engine::Image>())
        image->SetSprite(isEnabled ? enabledlStateButtonIcon : disabledStateButtonIcon);
}

void ButtonWithCurrencyInfo::Select() { button->Select(); }
engine::Ref<engine::RectTransform> ButtonWithCurrencyInfo::RectFrame() const {
    return button->FindComponent<engine::RectTransform>();
}

}
