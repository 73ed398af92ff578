#pragma once
#include "world/abilities/Ability.h"
#include "world/abilities/gravity/GravityTargetManager.h"

namespace App {

class PlayerAnimatorHandler;
class VehicleComponents;

/// The longest side of the box collider on the object, unscaled; nothing without one.
std::optional<float> LongestBoxSide(const engine::Ref<engine::Sceneling>& object);
/// Damage of the kind `Ability`, without a weapon, as a share of the victim's maximum health.
void ApplyShareOfHealth(const engine::Ref<engine::Sceneling>& victim, float share,
                        const engine::Ref<engine::Sceneling>& aggressor);

/// Base of the powers that gather the bodies around a point as gravity targets. It searches and ticks; when to lift,
/// pull or throw is up to the power.
class AbilityGravityBase : public Ability {
    ENGINE_TYPE(AbilityGravityBase)
protected:
    void OnInitialized() override;
    void OnPhysicsStep(float step) override { TickTargets(targets, step); }

    /// Appends what is new in the sphere; true when something was hit and `found` is not empty.
    virtual bool GetTargetsInRadius(engine::Vector3 position, float radius, GravityTargetList& found);
    /// Ignores the power's owner.
    virtual void AddHumanTarget(const engine::Ref<engine::Sceneling>& object, GravityTargetList& found);
    virtual void AddTarget(const engine::Ref<engine::Sceneling>& object, TargetType type, GravityTargetList& found);
    virtual bool Contains(const engine::Ref<engine::Sceneling>& object, const GravityTargetList& found) {
        return ContainsOwner(found, object);
    }
    virtual GravityTargetPtr GetOrCreateGravityTarget(TargetType type, const engine::Ref<engine::Sceneling>& object) {
        return GravityTarget::Create(type, object, sounds);
    }
    // On the power's own audio source
    virtual void PlayRandomImpactClip(GravityTarget& target);
    virtual void PlayRandomKillClip(GravityTarget& target);

    engine::LayerMask targetMask = LayerMasks::Of({Layers::Impact, Layers::Enemy});
    AbilitySounds sounds;
    bool m_IsIgnorePlayerInVehicles = false; ///< while the hero sits in a vehicle, no vehicle is taken
    WhoIsMask allHumansDef = AllHumansMask();
    engine::Ref<PlayerAnimatorHandler> animatorHandler; ///< the hero's
    GravityTargetList targets;                          ///< ticked while the power is shown

private:
    std::array<engine::Ref<engine::Collider>, 64> colliders;
};

/// Throws the rider off a bicycle, board or motorbike, clear of it and of the ground, and returns him. Not the user.
engine::Ref<Agent> ThrowRiderClear(const engine::Ref<VehicleComponents>& vehicle,
                                   const engine::Ref<engine::Sceneling>& user);

}
