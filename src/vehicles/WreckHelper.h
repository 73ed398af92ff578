#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Keeps the camera on what is left of the hero's vehicle, for a moment.
class WreckHelper final : public engine::Component {
    ENGINE_TYPE(WreckHelper)
public:
    /// Turns the wreck's turret as the tank's was.
    void FixTankTower(const engine::Ref<engine::Sceneling>& cameraTarget, const engine::Ref<engine::Sceneling>& tower);
};

}
