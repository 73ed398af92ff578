#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class AIPointController;
class AIVehicleModesHandler;
class CarController;
class CarNavigationRaycasts;
class ContainerDetectorController;
class DumpsterManager;
class GarbageTruckManager;
class ManualVehicleController;
class SkidBrake;
class TargettingVehicleController;
class VehicleModesHandler;

/// Lets a garbage truck in traffic leave the road for a full container, empty it and back out again.
class GarbageTruckAI final : public UpdatableVehicleComponent {
    ENGINE_TYPE(GarbageTruckAI)
public:
    /// The truck has entered a container's trigger.
    void CheckDistanceAndRotation();
    /// The truck has left it.
    void StopCollect();

    engine::Ref<engine::Sceneling> Target() const;
    /// Without one the truck follows the roads again.
    void SetTarget(const engine::Ref<engine::Sceneling>& target);
    bool IsReversingNow() const;

    void GoFront() { Drive(1, 0); }
    void GoFrontRight() { Drive(1, 1); }
    /// Unlike the others it does not switch to manual driving.
    void GoFrontLeft() { SetInputs(1, -1); }
    void GoBackRight() { Drive(-1, 1); }
    void GoBackLeft() { Drive(-1, -1); }

private:
    struct BackOut {
        float driven = 0, waited = 0; ///< seconds
    };

    void OnInitialize() override;
    void OnSpawn() override;
    void OnDespawn() override { ReleasePoint(); }
    void OnPhysicsStep(float deltaTime) override;
    void FindTarget();
    void ApproachFinish(float distance, float deltaTime);
    /// Nudges the truck onto the line of approach.
    void RotateToDumpster(float deltaTime);
    void GoTarget();
    void StartCollect();
    void GoBack();
    /// Brakes for obstacles behind, and ends backing out without a trigger.
    void ContinueBackOut(float deltaTime);
    void CheckOtherDumpster();
    void ResetParameters();
    void ReleasePoint();
    float FlatDistance() const;  ///< metres to the target
    float AngleToTarget() const; ///< degrees, unsigned

    void SetInputs(float vertical, float horizontal);
    void SetManualController();
    void Drive(float vertical, float horizontal);
    void Reversing() { Drive(-1, 0); }
    void StayAINavigate() { Drive(0, 0); }
    void ClearManualNavigate();

    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<AIVehicleModesHandler> aiVehicleModesHandler;
    engine::Ref<ManualVehicleController> manualVehicleController;
    engine::Ref<TargettingVehicleController> targettingVehicleController;
    engine::Ref<CarController> carCtrl;
    engine::Ref<SkidBrake> skidBrake;
    engine::Ref<CarNavigationRaycasts> m_Probes;
    engine::Ref<GarbageTruckManager> garbageTruckManager;
    engine::Ref<ContainerDetectorController> containerDetector;
    engine::Ref<DumpsterManager> dumpsterManager; ///< missing in scenes without containers
    DurationTimer actionDumpsterTimer, checkDumpsterTimer, liftingDumpsterTimer, reversingTimer;
    std::optional<BackOut> m_BackOut; ///< while it backs out
    engine::Ref<AIPointController> actualAIPoint, prevAIPoint;
    bool collecting = false; ///< lifting or backing out
    bool canMove = true;     ///< the final approach may correct its pose
    float defaultTopSpeed = 0;
};

}
