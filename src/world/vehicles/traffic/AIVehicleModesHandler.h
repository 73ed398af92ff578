#pragma once
#include "world/ai/AbstractAIScript.h"

namespace App {

class CarNavmeshController;
class CurveVehicleController;
class IVehicleController;
class RoadSeeker;
class SkidBrake;
class TargettingVehicleController;

enum class AIVehicleMode : int32_t {
    Common, ///< follows the roads
    Target, ///< drives straight at a point or an object
    Manual, ///< other code sets the inputs
    Navmesh ///< pursues over the navigation mesh
};

/// Drives with the inputs that other code writes.
class ManualVehicleController final : public AbstractAIScript {
    ENGINE_TYPE(ManualVehicleController)
public:
    float VerticalInput = 0;   ///< throttle, -1..1
    float HorizontalInput = 0; ///< steering, -1..1

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float) override;

    engine::Ref<IVehicleController> vehicleController;
    engine::Ref<SkidBrake> skidBrake;
};

/// Enables exactly one of a car's driving controllers, and none while it is disabled itself.
class AIVehicleModesHandler final : public AbstractAIScript {
    ENGINE_TYPE(AIVehicleModesHandler)
public:
    /// A disabled handler only stores the mode.
    void SetMode(AIVehicleMode value);
    AIVehicleMode Mode() const { return mode; }
    void Spawn();
    void Despawn();

    AIVehicleMode mode = AIVehicleMode::Common; ///< change it with `SetMode`

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { Spawn(); }
    void OnObjectDisabled() override { Despawn(); }
    void FindControllers();
    /// Disables the controllers of all other modes.
    void DisableOthers(std::optional<AIVehicleMode> kept) const;

    engine::Ref<CurveVehicleController> curveVehicleController;
    engine::Ref<TargettingVehicleController> targettingVehicleController;
    engine::Ref<RoadSeeker> roadSeeker;
    engine::Ref<SkidBrake> skidBrake;
    engine::Ref<ManualVehicleController> manualVehicleController; ///< may be missing
    engine::Ref<CarNavmeshController> carNavmeshController;       ///< may be missing
    engine::Ref<IVehicleController> vehicleController;
    bool initialized = false;
};

}
