#pragma once
#include "engine/core/Event.h"
#include "world/ai/modules/WalkModules.h"
#include "world/population/IResetable.h"

namespace engine {
class Body;
}

namespace App {

class AbstractVehicleDriver;
class FastFoodDeliverySpot;
class VehicleComponents;

/// Keeps an NPC with its bicycle, board or unicycle: walks back to it, stands it up and rides, and gets off when
/// attacked. A policeman chases the wanted player on it.
class StreetVehicleAIModule final : public AIModule {
    ENGINE_TYPE(StreetVehicleAIModule)
public:
    engine::Ref<VehicleComponents> myVehicle;
    engine::Event<> OnLooseVehicle; ///< the vehicle is gone; the module has disabled itself

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(float) override;
    void OnBeforeRun();
    void OnAfterStop();
    std::array<engine::Ref<AbstractVehicleDriver>, 4> Drivers() const;
    bool IsChasingPlayer() const;
    void Ride(AbstractVehicleDriver& driver);
    void GetOn(AbstractVehicleDriver& driver);

    DurationTimer getInVehicleTimer;
};

/// A taxi or ambulance customer: boards the stopped vehicle, and finishes the mission at its destination.
/// Idle until its public fields are set; a stop that failed shows as an empty `carRigidbody`.
class TaxiStopperAIModule final : public AIModule, public IResetable {
    ENGINE_TYPE(TaxiStopperAIModule)
public:
    void ResetStates() override;

    engine::Ref<engine::Sceneling> targetHandle;
    engine::Ref<engine::Body> carRigidbody;
    int missionKey = 0;

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(float) override;
    void Arrive();
};

/// A food customer: walks to the stopped truck, chooses for five seconds and walks on. Idle until its fields are set.
class FastFoodDeliveryStopperAIModule final : public AIModule, public IResetable {
    ENGINE_TYPE(FastFoodDeliveryStopperAIModule)
public:
    void ResetStates() override;

    engine::Ref<FastFoodDeliverySpot> spot;
    engine::Ref<engine::Sceneling> targetHandle;
    engine::Ref<engine::Body> carRigidbody;
    int missionKey = 0;

private:
    void OnEnable() override;
    void OnDespawned() override { ResetStates(); }
    void OnUpdate(float) override;

    engine::Ref<FreeWalkAIModule> freeWalkAIModule; ///< enabled afterwards
    DurationTimer choosingFoodTimer;
};

}
