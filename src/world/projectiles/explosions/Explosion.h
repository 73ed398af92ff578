#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/data/ObjectManager.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/IHitZoneListener.h"

namespace engine {
class AudioSource;
}

namespace App {

class Agent;
class BreakableItem;
class DestroyableVegetation;
class IHitZoneOwner;
class VehicleComponents;
struct ExplosionSettings;

/// A blast: hits every owner of hit zones in its weapon's radius once, pushes loose bodies, breaks props and makes a
/// noise. Take one from the `ExplosionManager`; one outside the pool sweeps once for each `Explode` and never ends.
class Explosion : public BaseBehaviour,
                  public IManagedSceneling,
                  public IHitZoneListener<Agent>,
                  public IHitZoneListener<VehicleComponents>,
                  public IHitZoneListener<BreakableItem>,
                  public IHitZoneListener<DestroyableVegetation> {
    ENGINE_TYPE(Explosion)
public:
    /// At the hit data's position, with the explosion settings of its weapon.
    void Explode(const HitData& hitData, engine::LayerMask layerMask);
    /// Ends it and gives it back.
    void Deactivete();

    const std::string& AssetGUID() const override { return m_AssetGUID; }
    bool IsActive() const override { return m_IsActive; }
    void Initialize(const std::string& assetGUID, const engine::Ref<GameplayDirector>& director,
                    const ReturnToCache& returnToCache) override;
    void Deinitialize() override { OnDeinitialize(); }
    void Deactivate() override { Deactivete(); }
    void UpdateStatus(float deltaTime) override;

    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>& zone, const HitData& data) override {
        OnAgentHit(agent, zone, data);
    }
    void HitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                    const HitData& data) override {
        OnVehicleHit(vehicle, zone, data);
    }
    void HitZoneHit(const engine::Ref<BreakableItem>& item, const engine::Ref<HitZone>& zone, const HitData&) override;
    void HitZoneHit(const engine::Ref<DestroyableVegetation>& plant, const engine::Ref<HitZone>&,
                    const HitData&) override {
        OnVegetationHit(plant);
    }

    double EndTime = 0; ///< seconds since the scene was loaded

protected:
    virtual void OnInitialize() {}
    virtual void OnExplode() {}
    virtual void OnUpdate(float) {}
    virtual void OnDeactivate() {}
    virtual void OnDeinitialize() {}
    virtual void OnAgentHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) {
        PushRagdoll(agent);
    }
    virtual void OnVehicleHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                              const HitData& data);
    virtual void OnVegetationHit(const engine::Ref<DestroyableVegetation>& plant);
    virtual bool CanBreak(const engine::Ref<BreakableItem>& item) const;

    engine::Ref<GameplayDirector> m_GameplayDirector;

private:
    const ExplosionSettings& Settings() const;
    void ProcessTargets(HitData hitData, float radius, engine::LayerMask layerMask);
    void OnBreakableItemHit(const engine::Ref<BreakableItem>& item, const engine::Ref<HitZone>& zone);
    void PushLooseBody(const engine::Ref<engine::Collider>& collider);
    void PushRagdoll(const engine::Ref<Agent>& agent);

    float m_Lifetime = 1; ///< seconds
    bool m_CanBreakTree = false;
    bool m_IsPeriodic = false; ///< sweeps again and again, like a cloud
    float m_Interval = 1;      ///< seconds between two sweeps

    engine::Ref<engine::AudioSource> m_AudioSource; ///< may be missing
    bool m_IsActive = false;
    float m_Radius = 0;        ///< metres
    float m_IntervalTimer = 0; ///< seconds to the next sweep
    std::string m_AssetGUID;
    HitData m_HitData;
    engine::LayerMask m_LayerMask;
    ReturnToCache m_ReturnToCache;
    engine::List<engine::Ref<IHitZoneOwner>> m_Processed; ///< hit in this sweep
    std::array<engine::Ref<engine::Collider>, 512> m_Colliders;
};

}
