#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "world/abilities/Ability.h"

namespace engine {
class IBeamEffect;
}

namespace App {

/// What a beam power does to whatever is in its trigger. Its object is shown while the beam is on.
class Beam : public BaseBehaviour {
    ENGINE_TYPE(Beam)
public:
    /// Without `audio` it takes the first source below it.
    void Initialize(const engine::Ref<Agent>& owner, const engine::Ref<engine::AudioSource>& audio);
    void Activate();
    void Deactivate();
    bool IsActive() const { return m_IsActive; }
    const engine::Ref<Agent>& Owner() const { return m_Owner; }

    float Damage = 0; ///< for each physics step
    float Range = 0;  ///< metres

protected:
    virtual void OnInitialize() {}
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}

private:
    void OnPhysicsStep(float) override;

    bool m_IsActive = false;
    engine::Ref<Agent> m_Owner;
    engine::Ref<engine::AudioSource> _audio; ///< plays while it is on; may be missing
};

/// A continuous beam at the crosshair. Laser, lightning, frost, plasma and life drain differ only in their templates.
class AbilityBeam final : public Ability {
    ENGINE_TYPE(AbilityBeam)
public:
    bool IsBeam() const override { return true; }
    bool AlwaysUpdate() override { return controlHandAnimation; }
    bool CanActivate() override;
    float GetFinalDamage() override;
    float GetFinalRange() override;
    float GetEnergyConsumationModifier() override { return Percentual(energyModifier); }

private:
    void OnInitialized() override;
    void OnConfigure() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnLateFrame(float) override;
    void OnDeactivated() override;
    void OnOwnerDied() override { Deactivate(); }

    bool IsValidState() const;
    void ActivateBeam();
    void DeactivateBeam();
    void SetHandWeight(float weight);
    void TurnToTarget();

    engine::Ref<engine::Sceneling> controlledObject; ///< shown while the beam is on; may be missing
    AttributeType damageModifier{}, rangeModifier{}, energyModifier{};

    bool controlHandAnimation = false; ///< it hangs on the hero's hand
    bool isActivation = false;
    bool isBeamAnimationReady = false; ///< the hand is raised
    float m_HandWeight = 0;            ///< 0..1, this beam's own: the hero may have several
    engine::Ref<Beam> beam;
    engine::List<engine::Ref<engine::IBeamEffect>> beamEffects;
};

}
