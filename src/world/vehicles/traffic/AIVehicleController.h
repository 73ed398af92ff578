#pragma once
#include "world/ai/machines/VehicleAI.h"

namespace App {
class AIVehicleModesHandler;
class CurveVehicleController;
class RoadSeeker;
class TargettingVehicleController;
class VehicleStuckManager;
class VehiclesManager;
}

namespace App::Vehicles::Car::Navigation {

/// Ties a car's AI scripts to the life cycle of its hub, and sends a blocked car on a detour to a point further along
/// its road.
class AIVehicleController final : public VehicleAIScript {
    ENGINE_TYPE(AIVehicleController)
private:
    static constexpr float DetourDistance = 20; ///< metres

    void OnInitialize(const engine::Ref<VehicleComponents>&) override;
    void OnSpawned() override;
    void OnDespawned() override;
    void StartDetour();
    void EndDetour();

    engine::Ref<AIVehicleModesHandler> aiModesHandler;
    engine::Ref<CurveVehicleController> curveController;
    engine::Ref<TargettingVehicleController> targettingController;
    engine::Ref<RoadSeeker> seeker;
    engine::Ref<VehicleStuckManager> stuckManager;
    engine::Ref<VehiclesManager> vehiclesManager;
};

}
