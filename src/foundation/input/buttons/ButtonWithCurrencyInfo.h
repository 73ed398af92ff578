/*
 * Declares a button component that shows a price. The price set in content is drawn in the first
 * frame, and a later Initialize replaces it.
 */
#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"
#include "foundation/save/PriceSettings.h"

namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
}

namespace App {

/// A button that tells what it costs.
class ButtonWithCurrencyInfo final : public engine::Component {
    ENGINE_TYPE(ButtonWithCurrencyInfo)
public:
    void Initialize(const App::PriceSettings& price);
    void InitializeControls();
    void ChangeState(bool isEnabled);
    /// For keys and gamepad.
    void Select();

    const engine::Ref<engine::Button>& Button() const { return button; }
    // The type is written with App:: because inside the class the bare name means this getter.
    const App::PriceSettings& PriceSettings() const { return priceSettings; }
    engine::Ref<engine::RectTransform> RectFrame() const;

private:
    // Passes a copy, as Initialize assigns to the very field that the price is read from. A price
    // given before the first frame is kept and drawn again.
    void OnFirstFrame() override { Initialize(App::PriceSettings(priceSettings)); }

    App::PriceSettings priceSettings;
    engine::Ref<engine::Image> currencyImage; ///< may be missing, like the text
    engine::Ref<engine::Text> currencyQuantityText;
    engine::Ref<engine::Button> button;
    engine::Held<engine::Sprite> enabledlStateButtonIcon, disabledStateButtonIcon;
};

}
