/*
 * Switches a price text between filling its parent alone and standing beside a currency icon. Each
 * pass through SetImagePrice first restores the layout without an icon and then adds the icon if
 * the case calls for it. A missing icon, currency entry or sprite therefore leaves a complete
 * plain layout. Nothing is stored here; all state lives in the text and icon passed in.
 */
#include "activities/shop/rows/PriceControlHelper.h"

#include "engine/scene/Sceneling.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/CurrencySettings.h"

namespace App {

void PriceControlHelper::SetImagePrice(engine::Text& text, const Icon& icon, CurrencyType currencyType, bool isBought,
                                       bool isOneBuyItem, const Layout& layout) {
    text.Frame()->SetAnchoredPosition(layout.anchoredWithoutImage);
    SetInactiveImagePrice(icon, text, layout.offsetMin, layout.offsetMax);
    // An owned one-time item gets no icon, but an owned item that can be bought again keeps it.
    if (currencyType == CurrencyType::Jx_Coin && !(isBought && isOneBuyItem))
        SetActiveImage(text, icon, currencyType, layout);
}

void PriceControlHelper::SetInactiveImagePrice(const Icon& icon, engine::Text& text, engine::Vector2 offsetMin,
                                               engine::Vector2 offsetMax) {
    if (icon) icon->Sceneling()->SetActive(false);
    // The fitter is switched off before stretching, as it would otherwise go on setting the text's
    // size against the anchors.
    if (const auto fitter = text.FindComponent<engine::SizeFitter>()) fitter->SetEnabled(false);
    SetAnchoredStretchStretch(text, offsetMin, offsetMax);
}

void PriceControlHelper::SetActiveImage(engine::Text& text, const Icon& icon, CurrencyType currencyType,
                                        const Layout& layout) {
    const CurrencySetting* currency = (*SettingsManager::CurrencySettings())[currencyType];
    if (currency && currency->currencyShopItemPriceSprite)
        SetActiveImage(text, icon, currency->currencyShopItemPriceSprite, layout);
}

void PriceControlHelper::SetActiveImage(engine::Text& text, const Icon& icon,
                                        const engine::Held<engine::Sprite>& sprite, const Layout& layout) {
    if (!icon) return;
    icon->SetSprite(sprite);
    icon->Sceneling()->SetActive(true);
    // This position lasts only for a text without a size fitter; with one,
    // SetAnchoredPresetMiddleCenter sets its own.
    text.Frame()->SetAnchoredPosition(layout.anchoredWithImage);
    if (const auto fitter = text.FindComponent<engine::SizeFitter>()) {
        SetAnchoredPresetMiddleCenter(text, layout.heightText);
        fitter->SetEnabled(true);
    }
}

void PriceControlHelper::SetAnchoredStretchStretch(engine::Text& text, engine::Vector2 offsetMin,
                                                   engine::Vector2 offsetMax) {
    const auto rect = text.Frame();
    rect->SetAnchors({0, 0}, {1, 1});
    rect->SetPivot({0.5f, 0.5f});
    rect->SetOffsets(offsetMin, offsetMax);
}

void PriceControlHelper::SetAnchoredPresetMiddleCenter(engine::Text& text, float heightText) {
    const auto rect = text.Frame();
    rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect->SetPivot({0.5f, 0.5f});
    rect->SetAnchoredPosition({10, 0});
    // With both anchors at one point the size delta is the size itself: the height becomes
    // heightText, and the width starts at 0 for the size fitter to set.
    rect->SetSizeDelta({0, heightText});
}

}
