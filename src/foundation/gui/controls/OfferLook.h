#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}

namespace App {

/// How a button with a price looks: grey with a red caption while the player cannot pay.
class OfferLook final : public engine::Component {
    ENGINE_TYPE(OfferLook)
public:
    static void Show(const engine::Ref<engine::Button>& button, const engine::Ref<engine::Text>& price, bool canPay);

private:
    std::optional<engine::Color> m_Plate, m_Price; ///< while he can
};

}
