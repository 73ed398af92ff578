/*
 * Two explosions that leave a status effect on what they hit. Each registers its blueprint with
 * the status effects manager at initialization, and a later hit asks that manager for an instance
 * by the same blueprint; when none comes back, the target goes without. On a target that is
 * already affected they part ways: freezing leaves it alone, while gas renews what is running.
 */
#include "world/projectiles/explosions/StatusExplosions.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::FreezingExplosion) {
    ENGINE_FIELD(m_StatusDuration);
    ENGINE_FIELD(m_StatusEffectRef);
}

ENGINE_DESCRIBE(App::GasExplosion) { ENGINE_FIELD(m_StatusEffectBlueprint); }

namespace App {

using engine::Ref;

void FreezingExplosion::OnInitialize() {
    Explosion::OnInitialize();
    m_GameplayDirector->StatusEffectsManager()->Register(m_StatusEffectRef, 3);
}

void FreezingExplosion::OnAgentHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData& data) {
    SetStatusEffect(agent, data);
}

void FreezingExplosion::OnVehicleHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>& zone,
                                     const HitData& data) {
    // Vehicles take the base class's hit handling as well as the effect, while agents get the
    // effect alone.
    Explosion::OnVehicleHit(vehicle, zone, data);
    SetStatusEffect(vehicle, data);
}

void FreezingExplosion::SetStatusEffect(const Ref<IAttackableObject>& target, const HitData& data) {
    const auto effects = m_GameplayDirector->StatusEffectsManager();
    // Any active effect blocks this one, so a second hit does not lengthen the freeze.
    if (effects->GetActiveEffectOnTarget(target)) return;
    if (const auto effect = effects->GetInstance(m_StatusEffectRef))
        effect->Activate(target, data.Attacker, data.WeaponSettings, m_StatusDuration);
}

void GasExplosion::OnInitialize() {
    Explosion::OnInitialize();
    m_GameplayDirector->StatusEffectsManager()->Register(m_StatusEffectBlueprint, 3);
}

void GasExplosion::OnAgentHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData& data) {
    const auto effects = m_GameplayDirector->StatusEffectsManager();
    // This ends a repeated hit, so neither a second activation nor the challenge message below
    // follows it.
    if (const auto running = effects->GetActiveEffectOnTarget(agent)) return running->RestartTimer();
    const auto effect = effects->GetInstance(m_StatusEffectBlueprint);
    if (!effect) return;
    effect->Activate(agent, data.Attacker, data.WeaponSettings, 5);
    if (data.WeaponSettings->m_GunType == GunType::RiotGun)
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::GasPeopleWithRiotGun);
}

}
