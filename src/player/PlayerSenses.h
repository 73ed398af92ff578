#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Looks along the hero's weapon.
class AimingController final : public PlayerAgentComponent {
    ENGINE_TYPE(AimingController)
public:
    bool IsAiming() const;
    bool CanAim() const;

    float additionalZoom = 0; ///< what the zoom controls ask for, until the aiming camera takes it
};

}
