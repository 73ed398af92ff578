#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class VehicleComponents;

class CameraManager final : public GameplayManager {
    ENGINE_TYPE(CameraManager)
public:
    /// The click of a shelf in any shop.
    void PlaySlideSound();
    void SetVehicleCamera(const engine::Ref<VehicleComponents>& vehicle);
};

}
