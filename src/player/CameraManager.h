#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class VehicleComponents;

class CameraManager final : public GameplayManager {
    ENGINE_TYPE(CameraManager)
public:
    void SetVehicleCamera(const engine::Ref<VehicleComponents>& vehicle);
};

}
