#pragma once
#include "engine/core/List.h"
#include "world/characters/damage/HitZone.h"

namespace App {

/// Takes the hits on all zones of one owner, and shows them.
class HitZoneManagerBase : public BaseBehaviour {
    ENGINE_TYPE(HitZoneManagerBase)
public:
    bool OnHit(const engine::Ref<HitZone>& zone, const HitData& data);

protected:
    void Bind(const engine::Ref<IHitZoneOwner>& owner);
    virtual void TellListener(const engine::Ref<HitZone>& zone, const HitData& data) = 0;

    /// Handles the hit. False shows no impact.
    virtual bool ProcessHit(const engine::Ref<HitZone>& zone, const HitData& data) = 0;
    virtual SurfaceType GetSurfaceType() const = 0;
    virtual void OnInitialize() {}
    virtual void OnInitialized() {}

    engine::List<engine::Ref<HitZone>> m_HitZones;

private:
    bool m_IgnoreDecalEffect = false;   ///< impacts leave no marks
    bool m_IgnoreChildHitZones = false; ///< only the zones on its own object
    engine::Ref<ImpactEffectsManager> m_ImpactEffectsManager;
};

template <class T>
class HitZoneManager : public HitZoneManagerBase {
public:
    const engine::Ref<T>& HitZoneOwner() const { return m_HitZoneOwner; }
    void Initialize(const engine::Ref<T>& owner) {
        m_HitZoneOwner = owner;
        Bind(owner);
    }

private:
    void TellListener(const engine::Ref<HitZone>& zone, const HitData& data) override {
        if (const auto listener = data.Listener.As<IHitZoneListener<T>>())
            listener->HitZoneHit(m_HitZoneOwner, zone, data);
    }

    engine::Ref<T> m_HitZoneOwner;
};

}
