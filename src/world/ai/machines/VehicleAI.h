#pragma once
#include "engine/core/Event.h"
#include "world/ai/AbstractAIScript.h"
#include "world/vehicles/IVehicleComponent.h"

namespace App {

class GameplayDirector;

/// An AI script that is a part of its vehicle: override the hooks you need.
class VehicleAIScript : public AbstractAIScript, public IVehicleComponent {
    ENGINE_TYPE(VehicleAIScript)
public:
    void Initialize(const engine::Ref<VehicleComponents>& hub) final;
    void Deinitialize() final { OnDeinitialize(); }
    void Spawn() final { OnSpawned(); }
    void Despawn() final { OnDespawned(); }

protected:
    virtual void OnInitialize(const engine::Ref<VehicleComponents>&) {}
    virtual void OnDeinitialize() {}
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}

    engine::Ref<VehicleComponents> vehicle;
    engine::Ref<GameplayDirector> gameplayDirector;
};

/// The base of state-machine AI. Everything but `Initialize` does nothing until that has run.
class AIController : public BaseBehaviour {
    ENGINE_TYPE(AIController)
public:
    bool IsInitialized() const { return m_IsInitialized; }
    void Initialize();
    void Spawn(engine::Vector3 position);
    void Despawn();
    void Respawn();

    /// Without a listener, `OnDeinitialize` is skipped too.
    engine::Event<const engine::Ref<AIController>&> ControllerDestroy;

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnSpawn(engine::Vector3) {}
    virtual void OnDespawn() {}
    virtual void OnRespawn() {}
    virtual void OnUpdate() {}

private:
    void OnFrame(float) override;
    void OnObjectDestroyed() override;

    bool m_IsInitialized = false;
};

namespace AI {

/// An AI controller on the root of a vehicle, initialised by its hub.
class AIVehicleController : public AIController, public IVehicleComponent {
    ENGINE_TYPE(AIVehicleController)
public:
    const engine::Ref<VehicleComponents>& Vehicle() const { return vehicle; }
    void Initialize(const engine::Ref<VehicleComponents>& hub) override;
    void Deinitialize() override {}
    // The hub's spawn and despawn do not start or stop the AI; `AIController`'s do.
    void Spawn() override {}
    void Despawn() override {}
    using AIController::Spawn;

protected:
    engine::Ref<VehicleComponents> vehicle;
};

}
}
