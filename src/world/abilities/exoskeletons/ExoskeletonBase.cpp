/*
 * Carries an exoskeleton through its life: initialized once, assigned to an agent, armed and
 * disarmed, then handed back through a callback for reuse. The public methods keep the shared
 * state, meaning owner, armed flag and settings, and call the `On...` hooks at fixed points around
 * its changes. The animator handler at the end finds animation behaviours by their ID.
 */
#include "world/abilities/exoskeletons/ExoskeletonBase.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/AnimationBehaviour.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::ExoskeletonBase) {
    ENGINE_FIELD(m_ExoskeletonSettingsID);
    ENGINE_FIELD(m_ArmSound);
    ENGINE_FIELD(m_DisarmSound);
}
ENGINE_DESCRIBE(App::ExoskeletonHolder) { ENGINE_FIELD(m_ExoskeletonID); }
ENGINE_DESCRIBE(App::ExoskeletonAnimatorHandlerBase) {}

namespace App {

using engine::Ref;

void ExoskeletonBase::Initialize(const Ref<ExoskeletonSettingsItem>& settings,
                                 const Ref<App::GameplayDirector>& director, ReturnToCache returnToCache) {
    // A repeated call is ignored whole, its new settings and callback included.
    if (m_IsInitialized) return;
    m_ExoskeletonSettingsItem = settings;
    m_GameplayDirector = director;
    m_RetrurnToCache = std::move(returnToCache);
    m_AudioSource = FindComponent<engine::AudioSource>();
    OnInitialize();
    m_IsInitialized = true;
}

const Ref<ExoskeletonSettingsItem>& ExoskeletonBase::Settings() {
    // Looked up on first use when Initialize gave none. With an empty ID the result stays null.
    if (!m_ExoskeletonSettingsItem && !m_ExoskeletonSettingsID.empty())
        m_ExoskeletonSettingsItem = SettingsManager::ExoskeletonSettings()->Find(m_ExoskeletonSettingsID);
    return m_ExoskeletonSettingsItem;
}

void ExoskeletonBase::AssignExoskeleton(const Ref<Agent>& owner) {
    // Set before the hook, which can therefore use the owner already.
    m_AgentOwner = owner;
    OnExoskeletonAssigned(owner);
}

void ExoskeletonBase::RemoveExoskeleton() {
    // The hook runs while the owner is still known; the reverse order would leave it nobody to
    // detach from.
    OnExoskeletonRemoved();
    m_AgentOwner = {};
}

void ExoskeletonBase::Despawn() {
    RemoveExoskeleton();
    // Clears the flag directly, so despawning while armed neither calls OnDisarm nor plays the
    // sound.
    m_IsArmed = false;
    // Comes last, when owner and armed state are already cleared for the next user.
    if (m_RetrurnToCache) m_RetrurnToCache(this);
}

void ExoskeletonBase::Arm() {
    OnArm();
    PlaySound(m_ArmSound);
    // Set after the hook, so OnArm still sees the former state; Disarm keeps the same order.
    m_IsArmed = true;
}

void ExoskeletonBase::Disarm() {
    OnDisarm();
    // By now it is hidden and its own source is silent.
    if (Sceneling()->IsActive())
        PlayDisarmSound();
    else if (m_AgentOwner)
        PlayOneShotSafe(m_AgentOwner->Audio(), m_DisarmSound);
    m_IsArmed = false;
}

void ExoskeletonBase::PlaySound(const engine::Held<engine::AudioClip>& clip) { PlayOneShotSafe(m_AudioSource, clip); }

Ref<PlayerAgent> ExoskeletonBase::PlayerAgent() const {
    return m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
}

Ref<PlayerAnimatorHandler> ExoskeletonBase::PlayerAnimatorHandler() const {
    const auto player = PlayerAgent();
    return player ? player->PlayerAnimatorHandler() : nullptr;
}

void ExoskeletonBase::SetPlayerRotation() const {
    // Unlike the getters above, this needs both a director and a player.
    if (PlayerAgent()->IsSittingInAnyVehicle()) return; // the seat would not turn him back
    const auto hero = PlayerAgent()->Sceneling();
    // Flattened so that he turns without tilting: a target at (3, 5, 4) from him gives (3, 0, 4).
    const engine::Vector3 way =
        (m_GameplayDirector->VirtualTarget()->Sceneling()->Position() - hero->Position()).Flat();
    // A target straight above or below gives no direction, and he keeps his facing.
    if (way != engine::Vector3::Zero) hero->SetForward(way);
}

void ExoskeletonAnimatorHandlerBase::OnObjectCreated() {
    m_Animator = FindInChildren<engine::Animator>(true);
    // The animator is found first, so the hook can use it.
    OnAwake();
}

Ref<AnimationBehaviour> ExoskeletonAnimatorHandlerBase::FindAnimationBehaviourByID(std::string_view id) const {
    engine::List<Ref<AnimationBehaviour>> behaviours;
    if (m_Animator) m_Animator->FindBehaviours(behaviours);
    const auto* found =
        behaviours.Find([&](const Ref<AnimationBehaviour>& behaviour) { return behaviour->ID() == id; });
    // `found` points into the local list, so the reference is returned by value.
    return found ? *found : nullptr;
}

}
