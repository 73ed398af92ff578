#pragma once
#include "world/abilities/gravity/GravityTarget.h"

namespace engine {
enum class HumanBone : uint8_t;
}

namespace App {

class HumanAgent;
class IParalyzable;
class RagdollHelper;
class RagdollInteractor;

/// A person: a ragdoll from the first activation on, who cannot stand up until released. Reports impacts while falling.
class HumanGravityTarget : public GravityTarget {
public:
    using GravityTarget::GravityTarget;

    const engine::Ref<App::HumanAgent>& HumanAgent() const { return m_HumanAgent; }
    engine::Ref<engine::Body> HoldRigidbody() const override { return holdRigidbody; }
    const AbilityClips& KillSounds() const override;

    engine::Ref<engine::Body> GetPelvisRigidbody() const;
    engine::Ref<engine::Body> GetRandomRigidbody() const;
    float GetTotalMass() const;
    /// Never the same part twice in a row.
    void SetRandomHoldRigidbody();
    /// False, and no change, when that bone has no body.
    bool SetHoldRigidbody(engine::HumanBone bone);
    void SetRecoverFromRagdoll(bool canRecover) { Hold().BlockStandUp(!canRecover); }
    /// He gets up by himself after so many seconds; goes with `Fall` and the same time.
    void SetAutoStandUp(float time);
    /// Of all parts, until he falls.
    void SetDrag(float drag);
    void SetZeroVelocity();
    /// Moves the whole ragdoll so that its hold part is there.
    void SetPosition(engine::Vector3 position);

protected:
    void OnSetOwner() override;
    void OnActivate() override;
    void OnReset() override;
    void OnZeroGravityChanged(bool isActive) override;
    void OnUpdate(float deltaTime) override;
    void Push(const engine::Ref<engine::Body>& body, engine::Vector3 force, engine::Push mode) override;

private:
    engine::Ref<App::HumanAgent> m_HumanAgent;
    engine::Ref<engine::Body> holdRigidbody;
    engine::Ref<RagdollHelper> helper;
    engine::Ref<RagdollInteractor> interactor; ///< may be missing
    engine::List<engine::Ref<engine::Body>> bodyParts;
    bool m_HasDetectors = false;
};

/// A vehicle or a prop: anything with one body on its root. Paralysed while it is moved; reports every impact.
class VehicleGravityTarget : public GravityTarget {
public:
    using GravityTarget::GravityTarget;
    void Paralyze(float duration);

protected:
    virtual void InitParalyzables();
    void OnSetOwner() override;
    void OnActivate() override;
    void OnReset() override;
    void OnUpdate(float deltaTime) override;

    engine::List<engine::Ref<IParalyzable>> paralyzables;

private:
    bool m_HasDetector = false;
};

/// Lets a boss be listed like any target. It has no body, so it never moves and ends at its first `Update`.
class BossGravityTarget final : public GravityTarget {
public:
    explicit BossGravityTarget(AbilityClips impactSounds = {}) : GravityTarget(std::move(impactSounds)) {}
};

}
