#pragma once
#include "engine/assets/Assets.h"
#include "world/abilities/Ability.h"
#include "world/weapons/IDamageBlocker.h"

namespace engine {
class Blueprint;
}

namespace App {

class ExoskeletonTentacles;

/// The power of the charged tentacles: the hero rises on them, takes no damage, and each second knocks down and ignites
/// the people around him.
class AbilityTentaclesEscape final : public Ability, public IDamageBlocker {
    ENGINE_TYPE(AbilityTentaclesEscape)
public:
    static constexpr const char* ESCAPE_ABILITY_ID = "Ability.Tentacles.Escape";

    /// Whether screens may offer it: only while the tentacles are in use.
    static bool CanSelect(const engine::Ref<PlayerAgent>& player);
    /// Depends on the charge of the tentacles alone.
    bool CanActivate() override;
    bool IsDamageBlocked(float) override { return IsRunning(); }

private:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnDeactivated() override;
    engine::Ref<ExoskeletonTentacles> Tentacles() const;
    void PlayGroudEffect();
    void GiveDamageInRadius();

    engine::AssetLink<engine::Blueprint> m_GroundEffectAssetReference; ///< may be missing
    float m_DamageInterval = 1;                                        ///< seconds
    float m_Radius = 4;                                                ///< metres; an attribute of the hero
    float m_DamageTime = 0;                                            ///< seconds since the last strike
};

}
