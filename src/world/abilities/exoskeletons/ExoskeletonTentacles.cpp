/*
 * Ties the parts of the tentacle exoskeleton together and links them to the hero's abilities and
 * character mode. Updates and contacts are handed on to the attack manager, the legs manager and
 * the tentacles. Arming stores the hero's abilities and sets the escape ability, and disarming
 * restores them. Kills reported by the attack manager are counted, and from the required number on
 * the effect shows the charge as sparks. The controller manager at the end switches the whole on
 * and off, and toggles the legs when a message asks for it.
 */
#include "world/abilities/exoskeletons/ExoskeletonTentacles.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/abilities/exoskeletons/ExoskeletonTentacle.h"
#include "world/abilities/exoskeletons/TentaclesLegsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/MeshEffect.h"

ENGINE_DESCRIBE(App::TentaclesAnimatorHandler) {}
ENGINE_DESCRIBE(App::TentaclesEffect) {
    ENGINE_FIELD(m_Lighting);
    ENGINE_FIELD(m_Lighting2);
    ENGINE_FIELD(m_AudioSource);
    ENGINE_FIELD(m_ActivateAudionClip);
    ENGINE_FIELD(m_Mesh);
}
ENGINE_DESCRIBE(App::ExoskeletonTentacles) {
    ENGINE_FIELD(m_HoldEnemyTimeDuration);
    ENGINE_FIELD(m_IsEnemyInstantKill);
    ENGINE_FIELD(m_EnemyDamage);
    ENGINE_FIELD(m_VehicleDamage);
    ENGINE_FIELD(m_BossDamage);
    ENGINE_FIELD(m_RequiredEnemyKillCount);
    ENGINE_FIELD(m_TentaclesEffect);
    ENGINE_FIELD(m_AttackAudioClips);
    ENGINE_FIELD(m_HumanImpactAudioClips);
    ENGINE_FIELD(m_NonHumanImpactAudioClips);
}

namespace App {

using engine::Ref;

constexpr const char* EscapeAbilityID = "Ability.Tentacles.Escape";

// Each blend takes m_Animator when it is built. The attack manager uses AttackBlendTree without a
// check, so this must have run before the first update.
void TentaclesAnimatorHandler::OnAwake() {
    constexpr float Speed = 8; // per second
    LegsWalkTree.emplace("LegsWalkTree", Speed, m_Animator);
    StrafeX.emplace("StrafeX", Speed, m_Animator);
    StrafeY.emplace("StrafeY", Speed, m_Animator);
    AttackBlendTree.emplace("AttackBlendTree", Speed, m_Animator);
}

// --- The charge effect

void TentaclesEffect::Initialize() { m_MeshEffect = FindInChildren<MeshEffect>(true); }

void TentaclesEffect::Activate() {
    Sceneling()->SetActive(true);
    if (m_MeshEffect && m_Mesh) m_MeshEffect->Spread(m_Mesh);
    PlayOneShotSafe(m_AudioSource, m_ActivateAudionClip);
}

// Runs again for each kill beyond the required number, so the sound and the spreading over the
// mesh start anew each time.
void TentaclesEffect::Charge(int killEnemyCount) {
    Activate();
    m_ChargeCount = killEnemyCount;
    DrawRates();
}

// Drawn anew in every frame, which makes the sparks flicker. With 3 kills each emitter gets its
// own rate between 30 and 90; with none the rate is 0.
void TentaclesEffect::DrawRates() {
    for (const auto& sparks : {m_Lighting, m_Lighting2})
        if (sparks) sparks->m_Rate = float(m_ChargeCount) * engine::Random::Range(10.0f, 30.0f);
}

void TentaclesEffect::Deactive() {
    // The zero is drawn before the object is switched off, so that a later Activate() does not
    // begin with the old rates.
    m_ChargeCount = 0;
    DrawRates();
    Sceneling()->SetActive(false);
    if (m_MeshEffect) m_MeshEffect->Clear();
    StopSafe(m_AudioSource);
}

// --- The exoskeleton

ExoskeletonTentacles::ExoskeletonTentacles() = default;
// Defined here and not in the header, because std::unique_ptr needs the complete manager types to
// delete them.
ExoskeletonTentacles::~ExoskeletonTentacles() = default;

void ExoskeletonTentacles::OnInitialize() {
    m_AnimatorHandler = FindComponent<App::TentaclesAnimatorHandler>();
    Sceneling()->FindAllInChildren(m_Tentacles, true);
    for (const auto& tentacle : m_Tentacles) tentacle->Initialize(this);
    m_TentaclesAttackManager = std::make_unique<TentaclesAttackManager>(this);
    m_TentaclesLegsManager = std::make_unique<TentaclesLegsManager>(this);
    // Must precede Deactive(), which clears the mesh effect found here. The effect itself has to
    // be assigned.
    m_TentaclesEffect->Initialize();
    m_TentaclesEffect->Deactive();
}

void ExoskeletonTentacles::OnArm() {
    m_StoreAbilities.Clear();
    if (const auto& abilities = PlayerAgent()->AbilityManager()) {
        // Stored before the escape ability is set; the other way round, OnDisarm() would bring
        // that back instead of the hero's own.
        abilities->StoreAbility(m_StoreAbilities);
        abilities->SetAbility(EscapeAbilityID, 0, false);
    }
    ServiceLocator::SendMessage(MessageID::Player::AbilitiesChanged, this);
}

void ExoskeletonTentacles::OnDisarm() {
    // Victims and legs are let go while the escape ability is still in place.
    Stop();
    if (const auto& abilities = PlayerAgent()->AbilityManager()) abilities->RestoreAbility(m_StoreAbilities);
    ServiceLocator::SendMessage(MessageID::Player::AbilitiesChanged, this);
}

void ExoskeletonTentacles::OnUpdate(float deltaTime) {
    // Goes before the tentacles, so a strike begun in this frame already counts this frame's time.
    m_TentaclesAttackManager->OnUpdate(deltaTime);
    m_TentaclesLegsManager->OnUpdate(deltaTime);
    for (const auto& tentacle : m_Tentacles) tentacle->OnUpdate(deltaTime);
}

void ExoskeletonTentacles::OnFixedUpdate(float fixedDeltaTime) {
    m_TentaclesAttackManager->OnFixedUpdate();
    m_TentaclesLegsManager->OnFixedUpdate(fixedDeltaTime);
}

void ExoskeletonTentacles::OnTriggerEnter(const Ref<engine::Collider>& collider) {
    // The attack manager exists only after OnInitialize(), and the spikes must not react to the
    // hero's own colliders.
    if (m_IsInitialized && !collider->FindInParents<App::PlayerAgent>())
        m_TentaclesAttackManager->OnTriggerEnter(collider);
}

void ExoskeletonTentacles::Attack() { m_TentaclesAttackManager->Attack(); }
void ExoskeletonTentacles::ActivateLegs() { m_TentaclesLegsManager->Activate(); }
// May be asked before OnInitialize() has made the manager, and then says no.
bool ExoskeletonTentacles::IsActiveLegs() const {
    return m_TentaclesLegsManager && m_TentaclesLegsManager->IsActivate();
}

void ExoskeletonTentacles::DeactiveLegs() {
    // False lets the hero down, while Stop() passes true to drop the legs at once. Here the kills
    // are forgotten as well, so the charge has to be earned again.
    m_TentaclesLegsManager->Stop(false);
    m_TentaclesEffect->Deactive();
    ResetKillEnemy();
}

// Keeps the kill count and the sparks, unlike DeactiveLegs(). Both managers must exist.
void ExoskeletonTentacles::Stop() {
    m_TentaclesAttackManager->Stop();
    m_TentaclesLegsManager->Stop(true);
}

// With 3 required, the first two kills only count; the third starts the sparks and later ones
// strengthen them.
void ExoskeletonTentacles::OnKillEnemy() {
    ++m_KillEnemyCount;
    if (CanActivateAbilityEscape()) ActivateAbilityEscapeEffect();
}

void ExoskeletonTentacles::ActivateAbilityEscapeEffect() { m_TentaclesEffect->Charge(m_KillEnemyCount); }

void ExoskeletonTentacles::TryAutoActiveAbilityEscape(bool isForce) {
    // Force skips the kill count, but the ability must still be among the active ones. If it is
    // not, the running strike and the held victims are left alone.
    const auto escape = isForce || CanActivateAbilityEscape() ? FindAbility(EscapeAbilityID) : nullptr;
    if (!escape) return;
    m_TentaclesAttackManager->Stop();
    escape->Activate({});
}

Ref<Ability> ExoskeletonTentacles::FindAbility(std::string_view id) const {
    const auto& abilities = PlayerAgent()->AbilityManager();
    if (!abilities) return {};
    // Entries may be null, hence the test before the id is read.
    const auto* found = abilities->ActiveAbilities().Find(
        [&](const Ref<Ability>& ability) { return ability && ability->Settings()->ID() == id; });
    return found ? *found : nullptr;
}

// --- Its character mode

void ExoskeletonTentaclesControllerManager::OnInitialize() {
    m_TentaclesAnimatorHandler = m_ExoskeletonBase->FindInChildren<TentaclesAnimatorHandler>(true);
    // Null for another kind of exoskeleton; OnCanUpdate() then refuses every update.
    m_ExoskeletonTentacles = m_ExoskeletonBase.As<ExoskeletonTentacles>();
    ServiceLocator::SubscribeMessage(MessageID::Exoskeletons::ActivateLegs, this,
                                     &ExoskeletonTentaclesControllerManager::OnActivateLegs);
}

void ExoskeletonTentaclesControllerManager::OnUpdate(float) {
    // The other branch is reached after another mode has stopped this one: OnStop() leaves
    // m_IsAutoActivatedByModes set, so updates go on and wait for the hero to be free.
    if (m_IsActive)
        m_TentaclesAnimatorHandler->SetIsActive(true);
    else if (IsHeroFree())
        OnRun();
}

void ExoskeletonTentaclesControllerManager::OnStop() {
    // The exchange lets a second stop fall through, so the disarm sound is not played twice.
    if (!std::exchange(m_IsActive, false) || !m_ExoskeletonTentacles) return;
    m_TentaclesAnimatorHandler->SetIsActive(false);
    m_TentaclesAnimatorHandler->SetIsActiveLegs(false);
    m_PlayerAnimatorHandler->SetUseTentaclesLegs(false);
    m_ExoskeletonTentacles->Stop();
    m_ExoskeletonTentacles->PlayDisarmSound();
}

void ExoskeletonTentaclesControllerManager::OnForceStop() {
    // Cleared even if a mode has already stopped the exoskeleton and OnStop() returns early;
    // otherwise it would start again by itself.
    m_IsAutoActivatedByModes = false;
    OnStop();
}

void ExoskeletonTentaclesControllerManager::OnActivateLegs(const engine::Payload&, const engine::Payload&) {
    // The subscription does not depend on the mode, so a message can arrive while the exoskeleton
    // is stopped.
    if (!m_IsActive) return;
    if (m_ExoskeletonTentacles->IsActiveLegs())
        m_ExoskeletonTentacles->DeactiveLegs();
    else
        m_ExoskeletonTentacles->TryAutoActiveAbilityEscape(true);
}

}
