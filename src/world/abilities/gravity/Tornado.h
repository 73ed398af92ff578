#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/WhoIs.h"
#include "foundation/settings/catalogues/VehicleInteractSettings.h"
#include "world/abilities/Ability.h"
#include "world/abilities/gravity/TornadoItems.h"

namespace App {

class VehicleInteractManager;

/// A kinematic body with a capsule trigger that captures the people and vehicles that enter it.
class Tornado final : public engine::Component, public ITornado {
    ENGINE_TYPE(Tornado)
public:
    /// A `maxDistance` or `radius` of 0 keeps the authored one; a `damage` of 0 takes a share of the health instead.
    void Initialize(const WhoIsMask& allHumansDef, engine::Vector3 position, const AbilitySounds& sounds,
                    const engine::Ref<engine::Sceneling>& owner, float maxDistance, float radius, float damage);
    /// The manager decides what may be taken; without it, all.
    void Activate(std::shared_ptr<VehicleInteractManager> vehicleInteractManager);
    /// Drops everything.
    void Deactive();

    engine::Ref<engine::Body> TornadoRigidBody() const override { return m_Body; }
    float RotateForceRatio() const override { return rotateForceRatio; }
    float SpringStrengthRatio() const override { return springStrengthRatio; }
    float HumanTornadoLift() const override { return humanTornadoLift; }
    engine::Vector3 HumanRotationAxis() const override { return humanRotationAxis; }
    float VehicleTornadoLift() const override { return vehicleTornadoLift; }
    engine::Vector3 VehicleRotationAxis() const override { return vehicleRotationAxis; }

private:
    void OnPhysicsStep(float step) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
    bool TryAddHumanOrVehicle(const engine::Ref<engine::Collider>& other);
    template <class Item>
    void AddTornadoItem(const engine::Ref<engine::Sceneling>& object);

    float maxDistance = 20; ///< metres; what drifts farther is pulled back
    float radius = 10;      ///< metres, of the trigger
    bool releaseObjectOnExitTrigger = false;
    float fallDamageMultiplier = 0.3f; ///< share of the maximum health
    float rotateForceRatio = 11;       ///< newtons for each kilogram
    float springStrengthRatio = 0.45f; ///< newtons per metre for each kilogram
    float humanTornadoLift = 10;       ///< degrees that the force is tilted upwards
    engine::Vector3 humanRotationAxis = engine::Vector3::Up;
    float vehicleTornadoLift = 10;
    engine::Vector3 vehicleRotationAxis = engine::Vector3::Up;
    float fallDuration = 6; ///< seconds that a released body may fall

    bool isInitialized = false, isActivated = false;
    engine::List<engine::Ref<engine::Sceneling>> m_LeftBehind; ///< bikes whose riders it took
    std::shared_ptr<VehicleInteractManager> m_VehicleInteractManager;
    engine::Ref<engine::Sceneling> owner;
    engine::Ref<engine::Body> m_Body;
    AbilitySounds sounds;
    WhoIsMask allHumansDef;
    float damage = 0;
    engine::List<engine::Ref<TornadoItemBase>> targets;
};

/// Raises a tornado at the target point when its cast ends. It needs a cast phase.
class AbilityTornado final : public Ability {
    ENGINE_TYPE(AbilityTornado)
public:
    bool CanActivate() override { return !IsRunning() && IsAbilityAvaiableInRunningMode(); }
    float GetFinalDamage() override;
    float GetEnergyConsumationModifier() override;

private:
    void OnActivated(engine::Vector3 position) override;
    void OnCastingFinished() override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;

    AbilitySounds sounds;
    engine::Held<engine::Blueprint> tornadoTemplate;
    float maxDistance = 15;        ///< metres
    std::string m_InteractSkillID; ///< its level picks the row of the next
    VehicleInteractSettings m_VehicleInteractSettings;

    engine::Ref<Tornado> tornado;
    std::shared_ptr<VehicleInteractManager> m_VehicleInteractManager;
};

/// Placeholders that content may name; they do nothing.
class AbilityLiftBase {};
class Storm final : public engine::Component {
    ENGINE_TYPE(Storm)
};

}
