/*
 * Ties a boss's settings, sounds, health and victims to its AI controller. Initialization copies
 * the settings into plain fields and then starts the controller; spawning and despawning are
 * passed on to it. Death is announced as a message, which the boss also receives itself and
 * answers with its death sound. Victims are released on death, despawn and deinitialization alike,
 * so none stays held whichever way the boss goes.
 */
#include "world/ai/machines/bosses/Boss.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/bosses/BossAIController.h"
#include "world/ai/machines/bosses/attacks/BossTailsManager.h"
#include "world/ai/machines/bosses/hazards/BossTriggers.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::Boss::Sounds) {
    ENGINE_FIELD(Roars);
    ENGINE_FIELD(Charges);
    ENGINE_FIELD(Attacks);
    ENGINE_FIELD(Magics);
    ENGINE_FIELD(Castings);
    ENGINE_FIELD(Deaths);
    ENGINE_FIELD(Steps);
    ENGINE_FIELD(EatingSounds);
    ENGINE_FIELD(SpittingSounds);
}
ENGINE_DESCRIBE(App::Boss) {
    ENGINE_FIELD(targetPosition);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(raycastStart);
    ENGINE_FIELD(spawnPoint);
    ENGINE_FIELD(m_Remains);
    type.Operation("PlayChargeSound", &App::Boss::PlayChargeSound);
    type.Operation("PlayStepSound", &App::Boss::PlayStepSound);
}

namespace App {

using engine::Ref;

Ref<PlayerAgent> Boss::Player() const { return GameplayDirector() ? GameplayDirector()->Player() : nullptr; }
Ref<engine::Sceneling> Boss::PlayerObject() const { return Player() ? Player()->Sceneling() : nullptr; }
// Only an enabled agent is asked whether it is on the mesh.
bool Boss::IsGrounded() const { return NavMeshAgent()->IsEnabled() && NavMeshAgent()->IsOnMesh(); }

void Boss::OnInitialize() {
    aiController = FindComponent<BossAIController>();
    fearZone = FindInChildren<FearZone>();
    RaycastMask = LayerMasks::Of({Layers::Default, Layers::Impact, Layers::Player, Layers::Enemy});
    bossSettings = Agent::Settings().As<BossSettingsItem>();
    Name = bossSettings->Name();
    Speed = bossSettings->WalkSpeed();
    Health()->SetMaxHealth(bossSettings->Health());
    DamageMin = bossSettings->MinDamage();
    DamageMax = bossSettings->MaxDamage();
    SpecialAttackFrequency_Min = bossSettings->SpecialAttack_FrequencyMin();
    SpecialAttackFrequency_Max = bossSettings->SpecialAttack_FrequencyMax();
    TankDamageReductionPercentage = bossSettings->TankDamageReductionPercentage();
    ExpPerKill = bossSettings->ExpPerKill();
    // Must follow the copying above, so that the controller starts with the speed, damage and
    // attack frequencies in place.
    aiController->Initialize();
    ServiceLocator::SubscribeMessage(MessageID::Boss::Died, this, &Boss::OnBossDied);
}

void Boss::OnDeinitialize() {
    ReleaseVictims();
    ServiceLocator::UnsubscribeMessage(MessageID::Boss::Died, this, &Boss::OnBossDied);
}

void Boss::OnSpawn() {
    aiController->Spawn(Position());
    // Zero means full health here, not no healing.
    Heal(0);
}

void Boss::OnDespawn() {
    ReleaseVictims();
    aiController->Despawn();
}

void Boss::OnDie(const Ref<engine::Sceneling>& killer, DamageTypes kind) {
    ReleaseVictims();
    Agent::OnDie(killer, kind);
    // Not every boss has a fear zone, hence the check.
    if (fearZone) fearZone->CalmEveryone();
    ServiceLocator::SendMessage(MessageID::Boss::Died, this, this);
}

// Can run more than once for one boss, for instance on death and again on despawn. Without a tails
// manager there is nothing to release.
void Boss::ReleaseVictims() {
    if (const auto tails = FindComponent<BossTailsManager>()) tails->ReleaseVictims();
}

void Boss::OnBossDied(const engine::Payload&, const engine::Payload& data) {
    // The message reaches every subscribed boss, so each one compares the sender's data with
    // itself and stays silent for another's death.
    if (data.As<Boss>() == Ref<Boss>(this)) PlayRandom(sounds.Deaths);
}

void Boss::Heal(float amount) {
    // A late heal must not bring a dead boss back.
    if (!IsAlive()) return;
    if (amount == 0)
        Health()->ResetHealth(1);
    else
        Health()->Heal(amount);
}

void Boss::PlayRandom(const Clips& clips) { PlayAbilitySound(CollectionExtensions::GetRandomElement(clips)); }
void Boss::PlayAbilitySound(const engine::Held<engine::AudioClip>& clip) { PlayOneShotSafe(Audio(), clip); }

}
