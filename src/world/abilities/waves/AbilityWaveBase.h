#pragma once
#include "foundation/records/DamageTypes.h"
#include "world/abilities/Ability.h"
#include "world/abilities/gravity/GravityTargetManager.h"

namespace App {

/// Base of the powers that strike everything around one point and fling it away. A power decides where and when it
/// strikes and whom it kills outright; the search, the lift and the throw happen here.
class AbilityWaveBase : public Ability {
    ENGINE_TYPE(AbilityWaveBase)
public:
    /// Those of the last search, in the order they were found.
    const GravityTargetList& Targets() const { return gravityTargetManager.Targets; }

protected:
    using VehicleTypes = GravityTargetManager::VehicleTypes;
    /// Empty: every target may be lifted.
    using CanLiftTest = std::function<bool(GravityTarget&)>;
    enum class Murder { Unreported, Reported };

    void OnInitialized() override;
    void OnDeactivated() override;
    void OnPhysicsStep(float step) override;

    virtual void ClearTargets() { gravityTargetManager.ClearTargets(); }
    virtual float GetDamageMultiplier(GravityTarget& target);
    virtual float GetForceMultiplier(GravityTarget&) { return 1; }
    virtual DamageTypes GetDamageType() { return DamageTypes::Explosion; }
    virtual float GetLiftForce(GravityTarget&) { return 1; }
    /// Not normalised afterwards: a longer vector throws harder. The base points away from the owner.
    virtual engine::Vector3 GetThrowDirection(GravityTarget& target);
    /// Whether the target is damaged in the moment it is lifted.
    virtual bool IsApplyDamage(GravityTarget&) { return true; }
    virtual void OnLiftHumanTarget(HumanGravityTarget& target, float deactivateAfter, bool reportsImpact);
    virtual void OnLiftVehicle(VehicleGravityTarget& target, float deactivateAfter, bool reportsImpact);
    virtual void OnApplyDamage(GravityTarget& target);
    /// The first impact of a lifted target. The base costs it its maximum health times its damage multiplier.
    virtual void OnCollisionHit(GravityTarget& target);

    /// Replaces the targets by those in the sphere; false when there are none. Animals there are hurt at once: they
    /// have no ragdoll that could be flung.
    bool GetTargetsInRadius(engine::Vector3 position, float radius, VehicleTypes notKickOffVehicleTypes = nullptr);
    void TryAddHumanOrVehicle(const engine::Ref<engine::Collider>& other,
                              VehicleTypes notKickOffVehicleTypes = nullptr);
    /// Lifts the idle humans now and the idle vehicles in the next frame, also when the power has ended by then.
    void LiftTargets(bool reportsImpact, CanLiftTest canLift = {});
    /// The killing blow: the target's full maximum health.
    void Kill(GravityTarget& target, DamageTypes type, Murder murder = Murder::Unreported);
    void KillWithin(engine::Vector3 centre, float radius, DamageTypes type, Murder murder = Murder::Unreported);
    /// Dents about half the parts of a vehicle, towards the owner.
    void DentVehicle(GravityTarget& target);
    /// Damage for an impact, with its sounds on the target.
    void HurtByImpact(GravityTarget& target, float damage, DamageTypes type);
    /// One impact clip and one death clip of the target, on the power's own audio source.
    void PlayStrikeSounds(GravityTarget& target);
    /// Rewinds the effect, which re-arms its falling model, and hides it.
    static void HideEffect(const engine::Ref<engine::Sceneling>& effect);

    /// 0 without a `Health`.
    static float MaxHealthOf(const GravityTarget& target);
    static bool IsHuman(const GravityTarget& target) { return target.Is<HumanGravityTarget>(); }
    /// Infinite if the target has lost its owner.
    static float DistanceTo(const GravityTarget& target, engine::Vector3 point);
    static engine::Vector3 DirectionFrom(engine::Vector3 point, const GravityTarget& target);

    engine::LayerMask targetMask = LayerMasks::Of({Layers::Impact, Layers::Enemy});
    WhoIsMask allHumansDef; ///< what the search takes for a person
    AbilitySounds sounds;
    float humanDamageMultiplier = 1;
    float vehicleDamageMultiplier = 1; ///< for every target that is not human

private:
    static engine::Runlet LiftVehiclesNextFrame(engine::Ref<AbilityWaveBase> power, bool reportsImpact,
                                                CanLiftTest canLift);
    template <class Kind, class Lift>
    void ForEachIdle(const CanLiftTest& canLift, Lift lift);
    void Fling(GravityTarget& target, float deactivateAfter);
    void FinishLift(GravityTarget& target, bool reportsImpact);

    std::array<engine::Ref<engine::Collider>, 64> colliders;
    GravityTargetManager gravityTargetManager;
};

}
