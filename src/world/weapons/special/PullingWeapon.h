#pragma once
#include "engine/effects/Particles.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/weapons/FirearmWeapon.h"

namespace App {

class IAttackableObject;
class VehicleComponents;

/// A firearm that grabs the person or vehicle it hits, drags it to a point in front of the muzzle and holds it there.
class PullingWeapon : public FirearmWeapon {
    ENGINE_TYPE(PullingWeapon)
public:
    enum class EState : int32_t { None, Pulling, Holding };
    using Target = engine::Ref<IAttackableObject>;

    void SetTarget(const Target& newTarget);
    void ReleaseTarget();

protected:
    PullingWeapon() = default;
    void OnUpdate(float deltaTime) override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;

    virtual void OnTargetLost(const Target&) {}
    virtual void OnTargetSet(const Target&) {}
    /// Once, when the target has reached the hold point.
    virtual void OnTargetHolding(const Target&) {}
    virtual void OnReleaseTarget(const Target&) {}
    virtual engine::Ref<engine::Sceneling> GetDraggingPoint(const Target& target) const;
    virtual void SetAgentTarget(const engine::Ref<Agent>& agent);
    virtual void SetVehicleTarget(const engine::Ref<VehicleComponents>& vehicle);

    Target m_Target;

private:
    void PullTarget(const Target& target, float deltaTime);
    /// True when the state has changed.
    bool SetState(EState state) { return std::exchange(m_State, state) != state; }

    float m_PullingSpeed = 20; ///< metres per second
    engine::List<engine::Ref<engine::Collider>> m_Colliders;
    float m_Offset = 0; ///< metres from the muzzle to the hold point: the diagonal of the target's size
    EState m_State = EState::None;
    engine::Ref<engine::Sceneling> m_TargetDraggingPoint;
    BodyHold m_Hold;
};

/// Swallows what it has pulled in: a person at once, a vehicle after shrinking it.
class VacuumGun final : public PullingWeapon {
    ENGINE_TYPE(VacuumGun)
private:
    struct EffectShape {
        engine::Between startSize;
        float radius, radiusThickness;
    };

    void OnArm() override;
    void OnDisarm() override;
    void OnActivatePreviewMode() override;
    void OnDeactivatePreviewMode() override;
    void OnUpdate(float deltaTime) override;
    void OnInitialize() override;
    bool CanAttack() const override { return !m_ScaleRunlet; }
    void OnTargetHolding(const Target& target) override;
    void OnReleaseTarget(const Target&) override { ResetParticleEffect(); }
    void SetAgentTarget(const engine::Ref<Agent>& agent) override;

    void UpdateEffect();
    void SetParticleEffect(const EffectShape& shape);
    void ResetParticleEffect();
    engine::Runlet ScaleDown_Runlet(Target target);
    void OnScaleDownCompleted(const Target& target);
    void CancelScaleDown();

    engine::Ref<engine::Particles> m_Effect; ///< the suction, shown while it pulls
    engine::Held<engine::AudioClip> m_FinishSound;
    engine::Ref<engine::Renderer> m_TubeRenderer;              ///< may be missing
    engine::AssetLink<engine::Material> m_TubePreviewMaterial; ///< worn by the tube in a preview

    engine::RunletHandle m_ScaleRunlet;
    BodyHold m_ScaleHold; ///< gives the shrinking vehicle its size back
    engine::Vector3 m_EffectPositionOrg;
    engine::Quaternion m_EffectRotationOrg;
    EffectShape m_EffectShapeOrg{};
    engine::Held<engine::Material> m_TubeMaterialOrg;
};

}
