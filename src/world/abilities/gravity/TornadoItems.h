#pragma once
#include "world/abilities/gravity/GravityTarget.h"

namespace engine {
class SpringJoint;
}

namespace App {

class Health;
class IParalyzable;
class RagdollInteractor;

/// The tuning that captured bodies read from their tornado.
class ITornado {
public:
    virtual ~ITornado() = default;
    virtual engine::Ref<engine::Body> TornadoRigidBody() const = 0;
    virtual float RotateForceRatio() const = 0;
    virtual float SpringStrengthRatio() const = 0;
    virtual float HumanTornadoLift() const = 0;
    virtual engine::Vector3 HumanRotationAxis() const = 0;
    virtual float VehicleTornadoLift() const = 0;
    virtual engine::Vector3 VehicleRotationAxis() const = 0;
};

/// Put on whatever a tornado captures: ties it to the tornado by a spring, whirls it around, lets it fall when it is
/// released, and then gives the body back and removes itself. It outlives the tornado.
class TornadoItemBase : public engine::Component {
    ENGINE_TYPE(TornadoItemBase)
public:
    /// Also on one that still falls from an earlier capture. Stays inactive without a body.
    void Activate(const engine::Ref<ITornado>& tornado);
    /// Ends at the first impact, or after this many seconds.
    void Fall(float deactivateAfter);
    void Deactivate();
    void PlaySound(const engine::Held<engine::AudioClip>& clip) const;
    virtual const AbilityClips* KillSounds() const { return nullptr; }

    bool IsActive() const { return m_IsActive; }
    GravityState State() const { return m_State; }
    const engine::Ref<engine::Body>& Rigidbody() const { return holderRigidBody; }

    engine::Listener<TornadoItemBase&, const engine::Contact&> CollisionHit;

protected:
    /// Sets `holderRigidBody` and `m_Mass`, and takes the body over through `m_Hold`.
    virtual void OnActivate() = 0;
    virtual void OnUpdate() {}
    virtual float TornadoLift() const = 0; ///< degrees
    virtual engine::Vector3 RotateAxis() const = 0;
    void WatchImpacts(const engine::Ref<engine::Body>& body);

    engine::Ref<ITornado> tornado;
    engine::Ref<engine::Body> holderRigidBody; ///< the forces act on it
    float m_Mass = 0;                          ///< kg
    BodyHold m_Hold;

private:
    static constexpr float angle = 130; ///< degrees from outwards to the spiralling force

    void OnFrame(float deltaTime) final;
    void OnPhysicsStep(float step) final;
    void OnObjectDestroyed() final { RemoveSpring(); }
    void SetSpringJoint();
    void RemoveSpring();
    void MoveAnchor();

    bool m_IsActive = false;
    GravityState m_State = GravityState::None;
    engine::Ref<engine::AudioSource> m_Audio; ///< may be missing
    engine::Ref<engine::SpringJoint> springJoint;
    engine::Vector3 rotateForce; ///< newton metres of spin
    bool isOnGroudAfterFalling = false;
    DurationTimer deactivationTimer{TimeType::Fixed};
};

class HumanTornadoItem final : public TornadoItemBase {
    ENGINE_TYPE(HumanTornadoItem)
public:
    /// The dead are silent.
    const AbilityClips* KillSounds() const override;

private:
    void OnActivate() override;
    float TornadoLift() const override { return tornado->HumanTornadoLift(); }
    engine::Vector3 RotateAxis() const override { return tornado->HumanRotationAxis(); }

    engine::Ref<Health> health;
    engine::Ref<RagdollInteractor> interactor;
};

class VehicleTornadoItem final : public TornadoItemBase {
    ENGINE_TYPE(VehicleTornadoItem)
private:
    void OnActivate() override;
    void OnUpdate() override;
    float TornadoLift() const override { return tornado->VehicleTornadoLift(); }
    engine::Vector3 RotateAxis() const override { return tornado->VehicleRotationAxis(); }

    engine::List<engine::Ref<IParalyzable>> paralyzables;
};

}
