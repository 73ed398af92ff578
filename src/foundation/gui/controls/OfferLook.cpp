/*
 * Colours the plate, caption and price of a buy button by whether the player can pay. A component
 * on the button keeps the colours found at first, so repeated calls can switch both ways.
 */
#include "foundation/gui/controls/OfferLook.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/gui/TextColors.h"

ENGINE_DESCRIBE(App::OfferLook) {}

namespace App {

void OfferLook::Show(const engine::Ref<engine::Button>& button, const engine::Ref<engine::Text>& price, bool canPay) {
    constexpr engine::Color Dark{0.1f, 0.11f, 0.14f, 1}, Quiet{0.72f, 0.76f, 0.83f, 1};
    const auto look = button->Sceneling()->FindOrAdd<OfferLook>();
    const auto show = [canPay](const auto& graphic, std::optional<engine::Color>& own, engine::Color refused) {
        // Taken once only: a later call could find the refusal colour and keep that instead.
        if (!own) own = graphic->GetColor();
        graphic->SetColor(canPay ? *own : refused);
    };
    show(button->FindComponent<engine::Image>(), look->m_Plate, Dark);
    // The first text inside the button may be the price itself, which gets its own colour below.
    if (const auto caption = button->FindInChildren<engine::Text>(true); caption && caption != price)
        show(caption, look->m_Caption, Quiet);
    show(price, look->m_Price, TextColors::Refusal);
}

}
