#pragma once
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/VehicleInteractSettings.h"
#include "world/abilities/gravity/AbilityGravityBase.h"

namespace App {

class AbilityAcidSpherePostcontainer;
class VehicleInteractManager;

/// A dark sphere that lifts what is near, draws in what is around and swallows what reaches its core.
class AbilityBlackHole final : public AbilityGravityBase {
    ENGINE_TYPE(AbilityBlackHole)
public:
    float GetEnergyConsumationModifier() override { return Percentual(AttributeType::BlackHoleEnergyCost); }
    float GetAbilityRadiusModifier() const { return Percentual(AttributeType::AbilityRadiusModifier); }

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override;
    void OnPhysicsStep(float step) override;
    void OnDeactivated() override;
    void OnDisabled() override;
    void AddHumanTarget(const engine::Ref<engine::Sceneling>& object, GravityTargetList& found) override;
    void AddTarget(const engine::Ref<engine::Sceneling>& object, TargetType type, GravityTargetList& found) override;

    void SetBlackHoleRadius();
    engine::Runlet LiftTargets();
    void CheckTargetsInZeroGravity();
    void CheckTargetsInAbsorbRadius();
    void CheckTargetsInDestroyRadius();
    void PullIn(GravityTarget& target);
    static float GetPullForce(const GravityTarget& target);
    float GetLiftForceMultiplier(const GravityTarget& target) const;
    void Despawn(const GravityTargetPtr& target);
    void Fall();

    engine::Ref<engine::Sceneling> effectBlueprint; ///< a child
    engine::Ref<engine::Sceneling> m_Sphere;        ///< carries a `Jx_FX_ScaleUp`; may be missing
    engine::Ref<engine::Sceneling> centerBlackHole;
    float liftRadius = 10, absorbRadius = 15, destroyRadius = 3; ///< metres
    float impulseRadius = 10;                                    ///< metres; the pull is five times stronger beyond it
    float humanLiftForceMultiplier = 1.5f, vehicleLiftForceMultiplier = 2.5f; ///< upper bounds
    float forceApplicationDuration = 9.5f;                                    ///< seconds
    AbilityClips absorbClips;
    float m_CrimeMultiplier = 2;
    std::string m_InteractSkillID;                     ///< its level says what may be taken; empty: everything
    VehicleInteractSettings m_VehicleInteractSettings; ///< the levels of that skill; none: everything

    std::shared_ptr<VehicleInteractManager> m_VehicleInteractManager;
    engine::Vector3 m_OriginalLocalScale;
    DurationTimer forceApplicationTimer;
    bool isActivated = false;
};

/// A bubble of acid that catches the people and vehicles at the crosshair, rises with them and eats them.
class AbilityAcidSphere final : public AbilityGravityBase {
    ENGINE_TYPE(AbilityAcidSphere)
public:
    bool CanActivate() override;
    float GetEnergyConsumationModifier() override { return Percentual(energyModifier); }

private:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnPhysicsStep(float step) override;
    void OnDeactivated() override;
    void OnObjectDestroyed() override;

    std::span<const engine::Ref<engine::Collider>> FindColliders(engine::Vector3 position);
    bool HasCorrectTarget(engine::Vector3 position);
    static bool IsCorrectHuman(const engine::Ref<HumanAgent>& human);
    void TargetDetection(engine::Vector3 position);
    void SphereExpansion(float deltaTime);
    engine::Vector3 GetSphereSizeByTarget(const engine::Ref<engine::Sceneling>& object) const;
    void TryDoDamage();

    AttributeType energyModifier{};
    engine::Ref<engine::Sceneling> acidSphereBlueprint, splashParticles; ///< children
    engine::Ref<AbilityAcidSpherePostcontainer> postContainer;           ///< a child while the power is ready
    float targetRadius = 5;                                              ///< metres
    float damage = 10;                                                   ///< of each pulse
    float vehicleMultiplier = 5;
    engine::Vector3 sphereDefaultScale = engine::Vector3::One;
    float maxAxisSize = 6; ///< metres; the largest catch that the bubble adapts to

    std::array<engine::Ref<engine::Collider>, 64> m_Found;
    engine::Vector3 targetPosition;
    double blockMovement = 0; ///< physics time before which the bubble does not rise
    engine::CallHandle m_Pulse;
};

/// Brings a rock down at a slant: what is near dies, what is around is hurled away.
class AbilitySpawnRock final : public AbilityGravityBase {
    ENGINE_TYPE(AbilitySpawnRock)
public:
    float GetEnergyConsumationModifier() override { return Percentual(AttributeType::BlackHoleProjectileEnergyCost); }

private:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;
    engine::Vector3 GetNewAbilityPosition(engine::Vector3 point) const;
    void RockCollision();
    void Kill(GravityTarget& target);
    void OnLanding(GravityTarget& target);
    void Damage(const GravityTarget& target, float shareOfHealth);

    engine::Ref<engine::Sceneling> effectBlueprint; ///< a child; its rock flies along its -z
    float impactRadius = 10, killRadius = 5;        ///< metres
    float heightOnGroudOfEffect = 6;                ///< metres above the point at which the rock starts
    float tiltAngleSpawnZone = -45;                 ///< degrees of pitch
    float humanDamageMultiplier = 1, vehicleDamageMultiplier = 0.9f; ///< share of the maximum health lost on landing
    engine::Vector3 currentPosition;
};

}
