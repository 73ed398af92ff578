#include "foundation/gui/controls/OfferLook.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/gui/TextColors.h"

ENGINE_DESCRIBE(App::OfferLook) {}

namespace App {

void OfferLook::Show(const engine::Ref<engine::Button>& button, const engine::Ref<engine::Text>& price, bool canPay) {
    constexpr engine::Color Grey{0.24f, 0.27f, 0.35f, 1};
    const auto look = button->Sceneling()->FindOrAdd<OfferLook>();
    const auto plate = button->FindComponent<engine::Image>();
    if (!look->m_Plate) look->m_Plate = plate->GetColor();
    if (!look->m_Price) look->m_Price = price->GetColor();
    plate->SetColor(canPay ? *look->m_Plate : Grey);
    price->SetColor(canPay ? *look->m_Price : TextColors::Refusal);
}

}
