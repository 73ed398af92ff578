#pragma once
#include "world/characters/damage/HitData.h"
#include "world/weapons/FirearmWeapon.h"

namespace App {

class ParticlesGroup;
class VehicleComponents;

/// A hitscan gun. Its ray, particles and looping sound stay on for a moment after each shot.
class RayWeapon : public FirearmWeapon, public IHitZoneListener<Agent>, public IHitZoneListener<VehicleComponents> {
    ENGINE_TYPE(RayWeapon)
public:
    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>& zone, const HitData& data) final {
        OnAgentHitZoneHit(agent, zone, data);
    }
    void HitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                    const HitData& data) final {
        OnVehicleHitZoneHit(vehicle, zone, data);
    }

protected:
    void OnUpdate(float deltaTime) override;
    void OnInitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;

    virtual void OnAgentHitZoneHit(const engine::Ref<Agent>&, const engine::Ref<HitZone>&, const HitData&) {}
    virtual void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>&, const engine::Ref<HitZone>&,
                                     const HitData&) {}
    /// For every hit, with or without a hit zone.
    virtual void OnHit(const engine::RayHit&) {}
    virtual HitData GetHitData(const engine::Ref<HitZone>& zone, const engine::RayHit& hit, engine::Vector3 direction);

private:
    void ShowEffects(bool isOn);

    float m_SphereCastRadius = 0.1f;              ///< metres
    engine::Ref<engine::Sceneling> m_RayEffect;   ///< may be missing
    engine::Ref<ParticlesGroup> m_ParticlesGroup; ///< may be missing
    float m_ShootingTimer = 0;                    ///< seconds for which the effects stay on
};

class LaserWeapon final : public RayWeapon {
    ENGINE_TYPE(LaserWeapon)
};

class Flamethrower final : public RayWeapon {
    ENGINE_TYPE(Flamethrower)
};

/// Makes people choke.
class FireExtinguisher final : public RayWeapon {
    ENGINE_TYPE(FireExtinguisher)
private:
    void OnActivatePreviewMode() override;
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override;
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                             const HitData&) override;
    static void Choke(const engine::Ref<Agent>& agent);
};

}
