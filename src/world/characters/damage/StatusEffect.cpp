/*
 * Runs an effect on a target from `Activate` to its return to a cache. `Initialize` has to come
 * first, as it stores the callback with which `Deactivate` ends. In between, the effect hangs on
 * the target's object and listens for the despawn of an agent or a vehicle. `NegativeStatusEffect`
 * also holds an agent's animator handler for that time.
 */
#include "world/characters/damage/StatusEffect.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "world/characters/Agent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::StatusEffect) {}
ENGINE_DESCRIBE(App::NegativeStatusEffect) {}

namespace App {

using engine::Ref;

void StatusEffect::Initialize(const std::string& assetGUID, const Ref<GameplayDirector>& director,
                              const ReturnToCache& returnToCache) {
    m_AssetGUID = assetGUID;
    m_GameplayDirector = director;
    m_ReturnToCache = returnToCache;
    m_Audio = FindComponent<engine::AudioSource>();
    OnInitialize();
}

void StatusEffect::Activate(const Ref<IAttackableObject>& target, const Ref<engine::Sceneling>& attacker,
                            const Ref<WeaponSettingsItem>& weaponSettings, float duration) {
    m_Target = target;
    m_AgentTarget = target.As<Agent>();
    m_VehicleTarget = target.As<VehicleComponents>();
    m_Attacker = attacker;
    m_WeaponSettings = weaponSettings;
    m_Duration = duration;
    StartTime = engine::Time::SinceSceneLoaded();
    // A duration of 5 at second 100 gives an end at 105; 0 or less gives -1 for both values, which
    // means no set end.
    EndTime = duration > 0 ? StartTime + duration : -1;
    LifeTime = duration > 0 ? duration : -1;
    if (m_AgentTarget) m_AgentTarget->Despawned().AddUnique(this, &StatusEffect::OnAgentTargetDespawned);
    if (m_VehicleTarget) m_VehicleTarget->Despawned().AddUnique(this, &StatusEffect::OnVehicleTargetDespawned);
    Sceneling()->SetParent(target->Sceneling());
    Sceneling()->SetLocalPosition({});
    // Target and times are set by now, but `m_IsActive` is not: a `Deactivate` from in here would
    // do nothing.
    OnActivate(target);
    SetActive(true);
    m_IsActive = true;
}

void StatusEffect::Deactivate() {
    // Its final effect may despawn the target, which ends the effect again.
    if (!m_IsActive || m_IsEnding) return;
    struct Once {
        // The assignment below yields `m_IsEnding` itself, to which this reference is bound.
        bool& isOn;
        ~Once() { isOn = false; }
    } once{m_IsEnding = true}; // reset also on errors: the next tick ends it
    // Runs while the target is still known, for the final effect may need it.
    OnDeactivate();
    // Otherwise the despawn of a former target could end the effect while it serves another.
    if (m_AgentTarget) m_AgentTarget->Despawned().Remove(this, &StatusEffect::OnAgentTargetDespawned);
    if (m_VehicleTarget) m_VehicleTarget->Despawned().Remove(this, &StatusEffect::OnVehicleTargetDespawned);
    m_Target = {};
    m_AgentTarget = {};
    m_VehicleTarget = {};
    StartTime = EndTime = LifeTime = -1;
    m_IsActive = false;
    m_ReturnToCache(this); // which takes it off its target and hides it
}

void StatusEffect::RestartTimer() {
    // Counts the full time from now: with 5 seconds, a restart at 103 moves the end from 105 to
    // 108. Effects without a set end stay as they are.
    if (m_IsActive && LifeTime > 0) EndTime = engine::Time::SinceSceneLoaded() + LifeTime;
}

void NegativeStatusEffect::OnActivate(const Ref<IAttackableObject>& target) {
    StatusEffect::OnActivate(target);
    // Stays empty for vehicles.
    if (AgentTarget()) m_AnimatorHandler = AgentTarget()->GetAgentComponent<PlayerAnimatorHandler>();
}

void NegativeStatusEffect::OnDeactivate() {
    StatusEffect::OnDeactivate();
    m_AnimatorHandler = {};
}

}
