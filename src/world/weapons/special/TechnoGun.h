#pragma once
#include "world/characters/damage/IHitZoneListener.h"
#include "world/characters/damage/StatusEffect.h"
#include "world/weapons/FirearmWeapon.h"

namespace engine {
class Body;
class LightningBeam;
struct RayHit;
}

namespace App {

class DestroyableVegetation;

/// Plays music that makes everybody in range dance and every vehicle hop, while its lightning beam does the damage.
/// It needs an attack speed of 0, or the beam goes out between shots.
class TechnoGun final : public FirearmWeapon,
                        public IHitZoneListener<DestroyableVegetation>,
                        public IHitZoneListener<Agent> {
    ENGINE_TYPE(TechnoGun)
public:
    void HitZoneHit(const engine::Ref<DestroyableVegetation>& plant, const engine::Ref<HitZone>&,
                    const HitData&) override;
    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override;

private:
    void OnUpdate(float deltaTime) override;
    void OnInitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void OnTargetHit(const engine::RayHit& hit, engine::Vector3 attackDir);
    void UpdateAreaEffects();
    void ProcessAgentTarget(const engine::Ref<Agent>& agent);

    engine::Ref<engine::LightningBeam> m_Beam;
    engine::Ref<engine::Sceneling> m_AreaEffect;
    engine::AssetLink<engine::Blueprint> m_StatusEffectBlueprintRef; ///< carries a `DanceStatusEffect`
    engine::Ref<engine::AudioSource> m_MusicAudio;

    float m_AreaEffectTimer = 0;   ///< seconds of area effect and music left
    float m_ChangeBeamTimer = 0;   ///< seconds of fire until the beam's width changes
    float m_CheckTargetsTimer = 0; ///< seconds of fire until the next dance check
    engine::List<engine::Ref<VehicleComponents>> m_Vehicles;
    engine::List<engine::Ref<Agent>> m_Agents;
};

/// The living dance; the dead bounce to the beat.
class DanceStatusEffect final : public NegativeStatusEffect {
    ENGINE_TYPE(DanceStatusEffect)
private:
    void OnActivate(const engine::Ref<IAttackableObject>& target) override;
    void OnDeactivate() override;
    void OnUpdate(float deltaTime) override;

    int m_ChokeAnim = 0; ///< the dance, as the animator's "Choke" value
    float m_Timer = 0;   ///< seconds until the next bounce
    engine::Ref<engine::Body> m_HipsRigidbody;
};

}
