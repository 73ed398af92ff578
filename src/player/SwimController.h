#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// Swimming and walking in water.
class SwimController final : public BaseBehaviour {
    ENGINE_TYPE(SwimController)
public:
    /// Whether the ship shop may be offered meanwhile.
    bool IsAllowedShipShop() const { return m_IsAllowedShipShop; }
    void SetIsAllowedShipShop(bool isAllowed) { m_IsAllowedShipShop = isAllowed; }

private:
    bool m_IsAllowedShipShop = true;
};

}
