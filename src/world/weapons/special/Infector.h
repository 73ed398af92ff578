#pragma once
#include "world/characters/damage/IHitZoneListener.h"
#include "world/characters/damage/StatusEffect.h"
#include "world/weapons/FirearmWeapon.h"

namespace engine {
enum class HumanBone : uint8_t;
}

namespace App {

class LimbController;

/// A hitscan gun that does no damage itself, but infects with a deadly disease.
class Infector final : public FirearmWeapon,
                       public IHitZoneListener<Agent>,
                       public IHitZoneListener<VehicleComponents> {
    ENGINE_TYPE(Infector)
public:
    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override {
        ApplyDamageToAgent(agent);
    }
    void HitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                    const HitData&) override;

private:
    void OnInitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void ApplyDamageToAgent(const engine::Ref<Agent>& agent);

    engine::Held<engine::Blueprint> m_TrailBlueprint;
    float m_HitUpPower = 1; ///< metres per second, given to a vehicle
    engine::AssetLink<engine::Blueprint> m_DiseaseBlueprintRef;
};

/// Its victim chokes and yells, may lose forearms and head, and dies when it ends.
class InfectorDisease final : public NegativeStatusEffect {
    ENGINE_TYPE(InfectorDisease)
private:
    static constexpr float CUT_CHANCE = 0.5f; ///< for each limb
    static constexpr float Off = -1;

    void OnActivate(const engine::Ref<IAttackableObject>& target) override;
    void OnDeactivate() override;
    void OnUpdate(float deltaTime) override;
    void OnAgentTargetDespawned(const engine::Ref<Agent>& agent) override;
    void UpdateLimb(float& timer, engine::HumanBone bone, float deltaTime);

    // Seconds until it happens, or `Off`
    float m_LeftHandTimer = Off, m_RightHandTimer = Off, m_HeadCutTimer = Off, m_ScreamTimer = Off;
    engine::Ref<LimbController> m_LimbController; ///< may be missing
    bool m_HasLeft = false;                       ///< the victim is back in his pool, where nobody dies
};

}
