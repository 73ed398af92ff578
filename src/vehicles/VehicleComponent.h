/*
 * Gives vehicle parts a common life cycle: public calls arrive through IVehicleComponent and lead
 * to protected hooks, empty by default, that a derived part overrides. Parts that need a regular
 * step derive from the updatable variant, whose Update belongs to a separate interface and filters
 * the calls before OnUpdate.
 */
#pragma once
#include "app/BaseBehaviour.h"
#include "vehicles/IVehicleComponent.h"

namespace App {

class GameplayDirector;

class IUpdatableVehicleComponent {
public:
    // Virtual, so that deleting a part through this interface destroys the whole object.
    virtual ~IUpdatableVehicleComponent() = default;
    virtual void Update(float deltaTime) = 0;
};

/// The base of a vehicle's parts: write the hooks you need.
class VehicleComponent : public BaseBehaviour, public IVehicleComponent {
    ENGINE_TYPE(VehicleComponent)
public:
    void Initialize(const engine::Ref<VehicleComponents>& hub) override;
    void Deinitialize() override;
    void Spawn() override { OnSpawn(); }
    void Despawn() override { OnDespawn(); }

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnSpawn() {}
    virtual void OnDespawn() {}

    engine::Ref<GameplayDirector> gameplayDirector;
    engine::Ref<VehicleComponents> vehicle;
    bool isInitialized = false;
};

class UpdatableVehicleComponent : public VehicleComponent, public IUpdatableVehicleComponent {
    ENGINE_TYPE(UpdatableVehicleComponent)
public:
    // Final, so that a derived part cannot bypass the active check. While the part is inactive or
    // disabled its deltaTime is dropped, not saved up for the next OnUpdate.
    void Update(float deltaTime) final {
        if (IsActiveAndEnabled()) OnUpdate(deltaTime);
    }

protected:
    virtual void OnUpdate(float) {}
};

}
