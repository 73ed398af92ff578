#pragma once
#include "engine/scene/Layers.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilitySounds.h"

namespace App {

class Health;
class VehicleComponents;

/// A gas cloud at the hero's feet: people in it choke and turn hostile, then vomit, or choke to the end when weak.
class AbilityToxicFart final : public Ability {
    ENGINE_TYPE(AbilityToxicFart)
public:
    float GetDamageMultiplier() const;
    float GetDistanceMultiplier() const;
    void ReportMeleeAttack(const engine::Ref<Health>& target);

private:
    using Person = engine::Ref<engine::Sceneling>;

    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override { EndCloud(); }
    void OnOwnerDied() override;
    void OnObjectDestroyed() override;

    void CheckTargets();
    bool TryAdd(const Person& person);
    void CatchPedestrian(const engine::Ref<Agent>& agent);
    void CatchRider(const engine::Ref<VehicleComponents>& vehicle);
    engine::Runlet StartChoking(engine::LifeRef<engine::Sceneling> person);
    void DecreaseHealth();
    void Vomit(const Person& person);
    void StartFinalFit(const Person& person);
    void EndCloud();
    static bool IsWoman(const Person& person);
    static void Say(const Person& person, const AbilityClips& clips);

    AbilityClips commentMale, commentFemale, painMale, painFemale;
    engine::Ref<engine::Sceneling> particleEffectFart;                ///< the puff behind the hero
    engine::Ref<engine::Sceneling> particleEffectGround;              ///< the cloud; the centre of the search
    engine::List<engine::Ref<engine::Sceneling>> particleEffectVomit; ///< each carries an `AbilityToxicFartVomit`
    engine::LayerMask layerMaskAll;
    float radius = 3; ///< metres

    engine::List<engine::LifeRef<engine::Sceneling>> targets;
    double activationTime = 0; ///< physics time
    float DamageMultiplier = 1, DistanceMultiplier = 1;
    engine::CallHandle m_Check, m_HealthStep;
};

}
