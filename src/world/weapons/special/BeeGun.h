#pragma once
#include "world/characters/damage/IHitZoneListener.h"
#include "world/weapons/FirearmWeapon.h"

namespace App {

class PlayerAnimatorHandler;
class VehicleComponents;

/// A hitscan gun that does no damage itself, but sets a swarm on its victim's head.
class BeeGun final : public FirearmWeapon, public IHitZoneListener<Agent>, public IHitZoneListener<VehicleComponents> {
    ENGINE_TYPE(BeeGun)
public:
    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override {
        HitAgent(agent);
    }
    void HitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                    const HitData&) override;

private:
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void HitAgent(const engine::Ref<Agent>& agent);

    engine::Held<engine::Blueprint> beeBlueprint; ///< carries `Bees`
    engine::Held<engine::Blueprint> trailBlueprint;
};

/// A pooled swarm. It keeps its victim from fighting, and deals the weapon's damage seven seconds after his animation
/// has reached the bee death. Animals have no such animation, so there the seconds begin at once.
class Bees final : public engine::Component {
    ENGINE_TYPE(Bees)
public:
    static constexpr int Choke = 301; ///< the animator's value for the attack

    /// Ignored while it is on a victim.
    void SetTarget(const engine::Ref<Agent>& target, const engine::Ref<engine::Sceneling>& attacker,
                   const engine::Ref<WeaponSettingsItem>& settings);

private:
    void OnFrame(float deltaTime) override;
    void OnTargetDespawned(const engine::Ref<Agent>&);
    void TryDoLongScream(float deltaTime);
    void ClearAggresion() const;
    void Impact();
    void LeaveTarget();

    bool m_IsRunning = false;
    engine::Ref<PlayerAnimatorHandler> m_AnimHandler; ///< may be missing
    engine::Ref<Agent> m_Target;
    engine::Ref<engine::Sceneling> m_Attacker;
    engine::Ref<WeaponSettingsItem> m_Settings;
    float m_ScreamTimer = 0; ///< seconds until the next scream
    float m_KillTimer = 0;   ///< seconds until the damage; 0 before it has started
};

}
