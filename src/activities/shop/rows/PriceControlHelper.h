#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/save/CurrencyType.h"

namespace App {

/// Lays out a price with or without a currency icon. The icon may be missing.
struct PriceControlHelper {
    using Icon = engine::Ref<engine::Image>;
    /// In canvas units.
    struct Layout {
        engine::Vector2 anchoredWithImage, anchoredWithoutImage;
        engine::Vector2 offsetMin, offsetMax; ///< margins of a text that fills its parent
        float heightText = 0;                 ///< beside the icon
    };

    /// Only the premium currency has an icon, and not on a one-time item that is owned.
    static void SetImagePrice(engine::Text& text, const Icon& icon, CurrencyType currencyType, bool isBought,
                              bool isOneBuyItem, const Layout& layout);
    static void SetInactiveImagePrice(const Icon& icon, engine::Text& text, engine::Vector2 offsetMin,
                                      engine::Vector2 offsetMax);
    static void SetActiveImage(engine::Text& text, const Icon& icon, CurrencyType currencyType, const Layout& layout);
    static void SetActiveImage(engine::Text& text, const Icon& icon, const engine::Held<engine::Sprite>& sprite,
                               const Layout& layout);
    static void SetAnchoredStretchStretch(engine::Text& text, engine::Vector2 offsetMin, engine::Vector2 offsetMax);
    static void SetAnchoredPresetMiddleCenter(engine::Text& text, float heightText);
};

}
