#pragma once
#include "agents/AgentComponent.h"
#include "agents/InteractiveObject.h"
#include "engine/core/List.h"

namespace App {

/// Looks along the hero's weapon.
class AimingController final : public PlayerAgentComponent {
    ENGINE_TYPE(AimingController)
public:
    bool IsAiming() const;
    bool CanAim() const;

    float additionalZoom = 0;      ///< what the zoom controls ask for, until the aiming camera takes it
};

/// Notices what the hero can use.
class InteractiveObjectSensor final : public SimpleAgentComponent<PlayerAgent> {
public:
    engine::List<engine::Ref<InteractiveObject>> availableInteractions;
};

}
