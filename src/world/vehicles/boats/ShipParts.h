#pragma once
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/VehicleManagerBase.h"

namespace App {

class InputActions;
class PlayerAnimatorHandler;
class ShipController;

/// Wakes a ship for the character at its helm, and puts it to sleep when he leaves.
class ShipManager final : public VehicleManagerBase, public IUpdatableVehicleComponent {
    ENGINE_TYPE(ShipManager)
public:
    bool IsActive() const override { return bool(m_Owner); }
    const engine::Ref<engine::Sceneling>& Owner() const { return m_Owner; }
    const engine::Ref<ShipController>& Controller() const { return controller; }
    void Activate(const engine::Ref<engine::Sceneling>& owner);
    void Deactivate();
    void Update(float) override;

private:
    void OnObjectCreated() override;
    void OnContactEnter(const engine::Contact& contact) override;
    void DuckBelowBridges(float deltaTime);

    float m_Duck = 0;                       ///< share of the way from standing to crouching
    engine::Ref<engine::Sceneling> m_Crash; ///< shown for a moment at a hard knock; may be missing
    engine::Ref<engine::Sceneling> m_Owner;
    engine::Ref<ShipController> controller;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
};

class PlayerShipControl final : public engine::Component, public IPlayerVehicleController {
    ENGINE_TYPE(PlayerShipControl)
public:
    bool IsControlEnabled() const override { return IsEnabled(); }
    void SetControlEnabled(bool isEnabled) override { SetEnabled(isEnabled); }

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;

    engine::Ref<InputActions> input;
    engine::Ref<ShipController> shipController;
};

/// Keeps a wake level on the surface below its ship, and scales it by the speed.
class WaterSurfaceParticles final : public UpdatableVehicleComponent {
    ENGINE_TYPE(WaterSurfaceParticles)
private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnUpdate(float deltaTime) override;

    float offset = 0.2f; ///< metres above the surface
    engine::Ref<ShipController> m_ship;
    engine::Ref<engine::Sceneling> initParent;
    engine::Vector3 m_initScale, initLocalPos;
    float m_InitYaw = 0; ///< degrees
};

}
