#pragma once
#include "engine/physics/Physics.h"
#include "foundation/app/BaseBehaviour.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/IHitZoneListener.h"

namespace engine {
class AudioSource;
class Trail;
}

namespace App {

class Agent;
class DestroyableVegetation;
class GameplayDirector;
class IHitZoneOwner;
class ImpactEffectsManager;
class VehicleComponents;
class WeaponSettingsItem;

/// The base of pooled shots: take one from the `ProjectileManager` and spawn it. Its closest hit goes to a hit zone or
/// leaves an impact, sets off its explosion and makes a noise; then it goes back to its pool.
class Projectile : public BaseBehaviour,
                   public IHitZoneListener<Agent>,
                   public IHitZoneListener<VehicleComponents>,
                   public IHitZoneListener<DestroyableVegetation> {
    ENGINE_TYPE(Projectile)
public:
    using ReturnToCache = std::function<void(const engine::Ref<Projectile>&)>;

    /// Once, by its pool.
    void Initialize(const engine::Ref<GameplayDirector>& director, ReturnToCache returnToCache);
    void Deinitialize();
    /// It ends once it is more than `range` metres from `position`.
    void Spawn(engine::Vector3 position, engine::Vector3 forward, float range,
               const engine::Ref<engine::Sceneling>& owner, bool isPlayer,
               const engine::Ref<WeaponSettingsItem>& weaponSettings, engine::LayerMask layerMask);
    void Despawn();
    void ResetToDefault();

    bool IsSpawned() const { return m_IsSpawned; }
    engine::Vector3 Forward() const { return Sceneling()->Forward(); }

    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>& zone, const HitData& data) override {
        OnAgentHitZoneHit(agent, zone, data);
    }
    void HitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                    const HitData& data) override {
        OnVehicleHitZoneHit(vehicle, zone, data);
    }
    void HitZoneHit(const engine::Ref<DestroyableVegetation>& plant, const engine::Ref<HitZone>& zone,
                    const HitData& data) override {
        OnDestroyableVegetationHitZoneHit(plant, zone, data);
    }

protected:
    Projectile() = default;

    virtual void OnInitialize() {}
    virtual void OnSpawn() {} ///< before it is shown
    virtual void OnSpawned() {}
    virtual void OnDespawn() {}
    virtual void OnDespawned() {}
    virtual void OnDeinitialize() {}
    virtual void OnUpdate(float) {}
    virtual void OnResetToDefault() {}
    // Called by the owner of a hit zone, before it takes the damage
    virtual void OnAgentHitZoneHit(const engine::Ref<Agent>&, const engine::Ref<HitZone>&, const HitData&) {}
    virtual void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>&, const engine::Ref<HitZone>&,
                                     const HitData&) {}
    virtual void OnDestroyableVegetationHitZoneHit(const engine::Ref<DestroyableVegetation>&,
                                                   const engine::Ref<HitZone>&, const HitData&) {}
    virtual bool IsValidTarget(const engine::Ref<IHitZoneOwner>&) const { return true; }
    virtual HitData GetHitData(const engine::RayHit& hit);
    virtual void ProcessHit(std::span<const engine::RayHit> hits, int hitsCount);
    virtual void OnHit(const engine::RayHit&) { Despawn(); }
    virtual void ExplodeOnMaxRangeReached() { Explode(Position(), {}); }

    /// Sets off its explosion, if it has one.
    void Explode(engine::Vector3 position, engine::Vector3 normal);

    engine::AssetLink<engine::Blueprint>
        m_ExplosionBlueprintRef;                               ///< on a hit and at the end of the range; may be unset
    engine::AssetLink<engine::Blueprint> m_CustomImpactEffect; ///< in place of the surface's own
    engine::AssetLink<engine::Blueprint> m_CustomWaterImpactEffect;
    bool m_ignoreOwner = false; ///< flies through everything of its shooter
    bool m_IsInitialized = false;
    bool m_IsPlayer = false;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Vector3 m_StartPos;
    engine::Ref<WeaponSettingsItem> m_WeaponSettings;
    engine::Ref<engine::Sceneling> m_Owner;
    engine::Ref<Agent> m_AgentOwner;             ///< nobody when a vehicle fired it
    float m_CurrentDistance = 0, m_MaxRange = 0; ///< metres from the start
    engine::LayerMask m_LayerMask;
    engine::Ref<ImpactEffectsManager> m_ImpactManager;
    engine::Ref<engine::AudioSource> m_Audio; ///< may be missing, like the next
    engine::Ref<engine::Trail> m_TrailRenderer;

private:
    void OnFrame(float deltaTime) final;

    bool m_IsSpawned = false;
    ReturnToCache m_ReturnToCache;
};

}
