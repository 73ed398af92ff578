#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}

namespace App {

/// How a buy button looks: dark while the player cannot pay, with the price, on it or beside it, in red.
class OfferLook final : public engine::Component {
    ENGINE_TYPE(OfferLook)
public:
    static void Show(const engine::Ref<engine::Button>& button, const engine::Ref<engine::Text>& price, bool canPay);

private:
    std::optional<engine::Color> m_Plate, m_Caption, m_Price; ///< while he can
};

}
