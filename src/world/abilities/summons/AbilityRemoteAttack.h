#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/Ability.h"

namespace App {

class VehicleComponents;

/// Hurts the nearest living person or vehicle in view from a distance, once for each of its delays.
class AbilityRemoteAttack : public Ability {
    ENGINE_TYPE(AbilityRemoteAttack)
public:
    /// Needs a target; it has no cooldown of its own.
    bool CanActivate() override;
    float GetFinalDamage() override { return Raised(Ability::GetFinalDamage(), power); }
    float GetFinalDistance() { return Raised(GetFinalRadius(), radius); }
    float GetDamage(bool isVehicle) {
        return GetFinalDamage() * (isVehicle ? vehicleDamageMultiplier : humanDamageMultiplier);
    }

protected:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    /// Deals with the driver of a struck vehicle. Clears `isVehicle` when he became the target.
    virtual void OnVehicleApplyDamage(const engine::Ref<VehicleComponents>& vehicleComponents, bool& isVehicle);
    static void DisplayHitEffect(const engine::Held<engine::Blueprint>& effect, engine::Vector3 position);

    engine::List<DurationTimer> damageTimers;
    engine::LifeRef<engine::Sceneling> target;

private:
    engine::Ref<engine::Sceneling> GetTargetByCameraView();
    void ApplyDamage(const engine::Ref<engine::Sceneling>& victim);
    void HitVehicle(const engine::Ref<engine::Sceneling>& victim);
    void HitHumanoid(const engine::Ref<engine::Sceneling>& victim);
    void TryDoLongScream(const engine::Ref<engine::Sceneling>& victim);

    AttributeType power = AttributeType::VoodooHitDamagePower;
    AttributeType radius = AttributeType::VoodooHitDamageDistance;
    engine::List<float> applyDamageInTimes{1.0f};            ///< seconds after the activation, one for each hit
    float disableHeroAnimationTime = 1;                      ///< seconds that the pose is held
    engine::Held<engine::Blueprint> effectEnemyHitBlueprint; ///< may be missing
    float humanDamageMultiplier = 1, vehicleDamageMultiplier = 3;
    int AnimationIDEnemyFrom = 1, AnimationIDEnemyTo = 4; ///< knock-out animations, both included
    engine::Ref<engine::AudioSource> audioSourceScream;   ///< may be missing
    DurationTimer animationHeroOffTimer;
};

/// The remote attack with a doll and a pin. It stops a car instead of only emptying it.
class AbilityVoodoo final : public AbilityRemoteAttack {
    ENGINE_TYPE(AbilityVoodoo)
private:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnDeactivated() override;
    void OnVehicleApplyDamage(const engine::Ref<VehicleComponents>& vehicleComponents, bool& isVehicle) override;
    void Initialization();
    void FollowHands();

    engine::Held<engine::Blueprint> effectPuppetHit;
    engine::Ref<engine::Sceneling> puppet, knife; ///< children
    /// The slots "WeaponSlot" and "Voodoo" of the rig.
    engine::Ref<engine::Sceneling> leftHandTransform, rightHandTransform;
};

}
