/*
 * Gathers the hit zones of one owner and answers their hits. `Bind` puts a callback into each zone
 * that leads to `OnHit`, which tells the listener, lets the subclass process the hit and then
 * spawns the impact.
 */
#include "world/characters/damage/HitZoneManager.h"
#include "engine/core/Describe.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/projectiles/ImpactEffectsManager.h"

ENGINE_DESCRIBE(App::HitZoneManagerBase) {
    ENGINE_FIELD(m_IgnoreDecalEffect);
    ENGINE_FIELD(m_IgnoreChildHitZones);
}

namespace App {

using engine::Ref;

void HitZoneManagerBase::Bind(const Ref<IHitZoneOwner>& owner) {
    m_ImpactEffectsManager = owner->ImpactEffectsManager();
    m_HitZones.Clear();
    if (m_IgnoreChildHitZones)
        Sceneling()->FindAll(m_HitZones);
    else
        Sceneling()->FindAllInChildren(m_HitZones, true);
    // The zones are collected but not yet set up here; `OnInitialized` below finds them ready.
    OnInitialize();
    for (const auto& zone : m_HitZones)
        zone->Initialize(owner, GetSurfaceType(), [self = Ref(this)](const Ref<HitZone>& zone, const HitData& data) {
            return self->OnHit(zone, data);
        });
    OnInitialized();
}

bool HitZoneManagerBase::OnHit(const Ref<HitZone>& zone, const HitData& data) {
    // Told first, so the listener also learns of hits that `ProcessHit` refuses.
    TellListener(zone, data);
    if (!ProcessHit(zone, data)) return false;
    if (!data.WeaponSettings->m_IgnoreImpactEffect && m_ImpactEffectsManager)
        m_ImpactEffectsManager->Spawn(zone, data.Position, data.Normal, data.CustomImpactEffect, m_IgnoreDecalEffect);
    return true;
}

}
