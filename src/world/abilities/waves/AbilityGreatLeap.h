#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/waves/AbilityWaveBase.h"

namespace App {

class GreatLeapController;

/// The hero leaps high, sinks back slowly and, when the leap was high enough, strikes the ground where he lands.
class AbilityGreatLeap final : public AbilityWaveBase {
    ENGINE_TYPE(AbilityGreatLeap)
public:
    AbilityGreatLeap() { vehicleDamageMultiplier = 3; }
    float GetFinalDamage() override { return Raised(Ability::GetFinalDamage(), power); }
    float GetImpactRadius() { return Raised(GetFinalRadius(), radius); }

    // Asked by the controller in each frame of the flight
    void SetEffectArmed();
    /// True once for each leap, and shows the landing effect then.
    bool IsOnGround();
    void Collision(engine::Vector3 position);
    /// A power whose time was up in the air ends now.
    void OnLanded() {
        if (!IsRunning()) AbilityWaveBase::OnDeactivated();
    }

private:
    void OnActivated(engine::Vector3) override;
    void OnUpdate(float deltaTime) override;
    void OnDeactivated() override;
    void OnDisabled() override;
    void OnOwnerDied() override;
    void OnObjectDestroyed() override;
    float GetForceMultiplier(GravityTarget&) override { return 0.1f; }
    float GetLiftForce(GravityTarget&) override { return 0.2f; }
    bool IsApplyDamage(GravityTarget&) override { return false; }
    void OnCollisionHit(GravityTarget& target) override;
    void Jump();
    void AbortLeap();
    /// Zero without ground below.
    engine::Vector3 GetGroundPositionByHero() const;

    AttributeType power = AttributeType::GroundHitDamagePower;
    AttributeType radius = AttributeType::GroundHitRadius;
    engine::Held<engine::Blueprint> effectBlueprint; ///< shown at the landing
    engine::Ref<GreatLeapController> leapController;
    double decelerationStart = 0; ///< physics time at which the leap began; 0 when none is under way
    bool jumpEffectArmed = false; ///< high enough to strike on landing
};

/// Watches the flight of a great leap. It leaves the power's object meanwhile, so it outlasts the power's duration.
class GreatLeapController final : public engine::Component {
    ENGINE_TYPE(GreatLeapController)
public:
    void Activate(const engine::Ref<AbilityGreatLeap>& ability);
    /// Back under the power, at once.
    void Park();
    bool IsCorrectGroundHit() const { return flyDuration > 1; }

private:
    void OnFrame(float deltaTime) override;
    engine::Runlet Deactivate();

    engine::Ref<AbilityGreatLeap> abilityGreatLeap;
    float flyDuration = 0; ///< seconds since the jump
};

}
