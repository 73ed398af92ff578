#pragma once
#include "engine/physics/Body.h"
#include "foundation/records/VehicleType.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class BicycleAnimator;
class BicycleResetor;
class CyclistAnimController;
class SuspensionManager;
class UnicycleAnimatorHandler;

/// Switches who moves a bicycle, board or unicycle. Each call applies its whole setup, so it may be repeated.
class StreetVehicleModesHelper final : public UpdatableVehicleComponent {
    ENGINE_TYPE(StreetVehicleModesHelper)
public:
    StreetVehicleMode Mode() const { return mode; }
    /// Only records the mode; nothing is switched.
    void SetMode(StreetVehicleMode value) { mode = value; }
    /// Nobody controls it: it rolls and falls freely.
    void SetFreeState();
    /// Holds it upright for one second.
    void SetEmptyStanding();
    /// The hub must have its driver already.
    void SetPlayerState();
    void SetAIState();

    bool ModifyRigidbodyProperties = true;
    engine::List<engine::Ref<engine::Collider>> wheelHubs; ///< their objects are active only while the player rides
    engine::Ref<engine::Sceneling> defaultColliders;       ///< active while nobody rides
    engine::Ref<engine::Sceneling> playerStateColliders;   ///< active while anybody rides
    float playerStateMass = 1;                             ///< kg, with the rider
    float playerStateDrag = 0, playerStateAngularDrag = 0;
    float freeStateDrag = 0, freeStateAngularDrag = 0;

private:
    void OnInitialize() override;
    void OnSpawn() override;
    void OnUpdate(float) override;
    void Enter(StreetVehicleMode value);
    void EnableControllers();
    void StandUpright();
    void ResetBicycle();
    void RestCompanions();

    StreetVehicleMode mode = StreetVehicleMode::EmptyStanding;
    VehicleType vehicleType = VehicleType::Bicycle;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<engine::Component> aIVehicleController, playerVehicleController;
    // Each kind has only its own companions
    engine::Ref<BicycleAnimator> bicycleAnimator;
    engine::Ref<SuspensionManager> bicycleSuspension;
    engine::Ref<BicycleResetor> bicycleResetor;
    engine::Ref<engine::Component> skateboardAudio, skateboardStuckManager;
    engine::Ref<UnicycleAnimatorHandler> unicycleAnimatorHandler;
    engine::Ref<CyclistAnimController> cyclistAnimController; ///< of the last player on a jointed bicycle
    DurationTimer emptyStandingTimer;
    float defaultMass = 1, defaultDrag = 0, defaultAngularDrag = 0;
};

}
