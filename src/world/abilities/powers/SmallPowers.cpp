/*
 * Contains the hero's blasts, his teleport, two shields and a healing spell. The blasts and the
 * teleport share a base that keeps an explosion hidden on a child, shows it to explode and hides
 * it when the power ends. A teleport has two halves: activation freezes the body and picks the
 * destination, and the end of the casting moves him, lets go and explodes. The absorbing shield
 * drains its capacity when it is asked to take damage, while healing is spread over the updates
 * and reported in whole points.
 */
#include "world/abilities/powers/SmallPowers.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/ai/machines/bosses/hazards/FallThroughHoleTrigger.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/projectiles/explosions/ProgressiveExplosion.h"

ENGINE_DESCRIBE(App::AbilityBlastBase) { ENGINE_FIELD(effectBlueprint); }
ENGINE_DESCRIBE(App::AbilityGroundSlam) {}
ENGINE_DESCRIBE(App::AbilityShockWave) {}
ENGINE_DESCRIBE(App::AbilityTeleport) {}
ENGINE_DESCRIBE(App::AbilityShieldBarrier) {}
ENGINE_DESCRIBE(App::AbilityAbsorbShield) {
    ENGINE_FIELD(m_Capacity);
    ENGINE_FIELD(Radius);
}
ENGINE_DESCRIBE(App::AbilitySpellContinous) {
    ENGINE_FIELD(baseHealingPower);
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(audioLoop);
}

namespace App {

using engine::Vector3;

// --- Blasts

void AbilityBlastBase::OnInitialized() {
    Ability::OnInitialized();
    // An active power is ready from the start and stays so. A passive one begins unready, and each
    // activation makes it unready again.
    isReady = !Settings()->IsPassive();
    explosion = FindInChildren<ProgressiveExplosion>(true);
    explosion->Sceneling()->SetActive(false);
}

void AbilityBlastBase::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    isReady = !Settings()->IsPassive();
}

void AbilityBlastBase::OnDeactivated() {
    Ability::OnDeactivated();
    explosion->Sceneling()->SetActive(false);
}

void AbilityBlastBase::PlayEffect() {
    // Plays at the power's own position, so a caller that wants it under the hero must move the
    // power first, as the slam does.
    if (const auto effect = gameplayDirector->EffectsManager()->GetEffect(effectBlueprint))
        effect->Activate(Sceneling()->Position());
}

void AbilityBlastBase::Explode(Vector3 position) {
    // Initialisation and deactivation both hide this object, so it has to be shown before each
    // blast.
    explosion->Sceneling()->SetActive(true);
    explosion->Explode(position, Owner());
}

void AbilityGroundSlam::OnInitialized() {
    AbilityBlastBase::OnInitialized();
    const auto effects = gameplayDirector->EffectsManager(); // the dance club has none
    if (const auto effect = effects ? effects->GetEffect(effectBlueprint) : nullptr)
        effect->Deactivate(); // fills the pool, without a crater under a hero who has not slammed
}

void AbilityGroundSlam::OnActivated(Vector3 position) {
    AbilityBlastBase::OnActivated(position);
    Sceneling()->SetPosition(Owner()->Position());
    PlayEffect();
    Explode(Owner()->Position());
}

void AbilityShockWave::OnEffectStart(const std::string& data) {
    engine::Log::Info("Effect Start {0}", data);
    AbilityBlastBase::OnEffectStart(data);
}

/// A passive one stays on until its duration ends, or the next passive check would cut its blast short.
bool AbilityShockWave::OnHasValidConditions() { return isReady || IsRunning(); }

void AbilityShockWave::OnActivated(Vector3 position) {
    AbilityBlastBase::OnActivated(position);
    PlayEffect();
    // The hero's manager passes the zero vector for powers that do not aim.
    const Vector3 center = position == Vector3::Zero ? Owner()->Position() : position;
    // The aim gives only the place on the map, the height is the hero's. Aimed at (8, 3, 2) by a
    // hero at height 1, it goes off at (8, 1, 2).
    Explode({center.x, Owner()->Position().y, center.z});
}

// --- Teleport

void AbilityTeleport::OnActivated(Vector3 position) {
    AbilityBlastBase::OnActivated(position);
    Sceneling()->SetPosition(Owner()->Position());
    m_Hold = BodyHold(Owner());
    // Keeps physics from moving him during the cast. OnCastingFinished or OnDeactivated gives the
    // body back, whichever comes first.
    m_Hold.SetKinematic(AgentOwner()->Rigidbody(), true);
    PlayEffect();
    // A power that uses the target position accepts even the zero vector as a place. For others
    // zero means no aim, and he comes out where he stands.
    positionToTeleport = Settings()->UseTargetPosition() || position != Vector3::Zero ? position : Owner()->Position();
}

// Runs twice for a full teleport, at the departure and at the arrival. The hole is optional: it is
// set up before the effect starts and given the hero afterwards.
void AbilityTeleport::PlayEffect() {
    const auto effect = gameplayDirector->EffectsManager()->GetEffect(effectBlueprint);
    if (!effect) return;
    const auto hole = effect->FindInChildren<FallThroughHoleTrigger>(true);
    if (hole) hole->Initialize();
    effect->Activate(Sceneling()->Position());
    if (hole) hole->Spawn(AgentOwner());
}

/// Walkable ground near the point; where there is none, a step short of it, so he does not end up in a wall.
Vector3 AbilityTeleport::FindArrival() const {
    constexpr float SearchRadius = 2, Clearance = 0.5f; // metres
    const auto walker = AgentOwner()->NavMeshAgent();
    // The first choice is ground that his own navigation filter allows within 2 m of the aim.
    // Without a navigation agent, or without such ground, he stops half a metre short: aiming 10 m
    // away takes him 9.5 m.
    if (walker)
        if (const auto ground = engine::Navigation::Nearest(positionToTeleport, SearchRadius, walker->Filter()))
            return ground.position;
    return MoveTowards(positionToTeleport, Owner()->Position(), Clearance);
}

void AbilityTeleport::OnCastingFinished() {
    Ability::OnCastingFinished();
    // The hold doubles as the sign that a jump is still due.
    if (!m_Hold) return; // the power ended, or the hero respawned, before the jump
    // Someone with a parent stays where he is, but the hold is still released and the effect and
    // blast follow.
    if (!Owner()->Parent()) Owner()->SetPosition(FindArrival()); // not out of a seat
    // The power follows him before PlayEffect, which would otherwise show the arrival at the place
    // he left. He is still kinematic while he is moved.
    Sceneling()->SetPosition(Owner()->Position());
    m_Hold.Release();
    PlayEffect();
    Explode(positionToTeleport);
}

void AbilityTeleport::OnDeactivated() {
    // Frees the body when the cast is cut short before the jump. After a finished one the hold has
    // been released already.
    m_Hold.Release();
    AbilityBlastBase::OnDeactivated();
}

// --- Shields

float AbilityShieldBarrier::GetEnergyConsumationModifier() {
    return Percentual(AttributeType::ShieldBarrierEnergyCost);
}

void AbilityShieldBarrier::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    PlayCastAnimation();
    // Counts the seconds the casting pose is kept, independent of how long the shield lasts.
    animTimer = 1;
}

void AbilityShieldBarrier::OnUpdate(float deltaTime) {
    if (animTimer <= 0) return; // another power may own the pose by now
    animTimer -= deltaTime;
    // The guard above lets this be reached once for each cast, when the count crosses zero.
    if (animTimer <= 0) TryDeactivateAnimation();
}

void AbilityAbsorbShield::OnInitialized() {
    Ability::OnInitialized();
    capacity = m_Capacity;
    if (const auto effect = Sceneling()->FindChild("Effect")) {
        effect->SetLocalScale(Vector3::One * Radius);
        effect->SetActive(true);
    }
}

bool AbilityAbsorbShield::AbsorbDamage(float damage) {
    // An empty shield returns here, so it is not deactivated again by later hits.
    if (!IsRunning() || capacity <= 0) return false;
    capacity = std::max(0.0f, capacity - damage);
    if (capacity <= 0) Deactivate();
    // True only while something is left. With a capacity of 50, a hit of 30 leaves 20 and returns
    // true; a second one takes it to 0, ends the power and returns false.
    return capacity > 0;
}

// --- Healing

float AbilitySpellContinous::GetEnergyConsumationModifier() { return Percentual(AttributeType::HealingEnergyCost); }

void AbilitySpellContinous::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    PlayCastAnimation();
    if (audioLoop && audioSource) {
        audioSource->SetClip(audioLoop);
        audioSource->SetLooping(true);
        audioSource->Play();
    }
    // Hung on the hero so that it moves with him. OnDeactivated takes it back under the power.
    effectBlueprint->SetParent(Owner());
    effectBlueprint->SetPosition(Owner()->Position());
    effectBlueprint->SetActive(true);
    // Read once for each cast, so an upgrade gained while healing counts from the next one.
    healingBonus = Percentual(AttributeType::HealingPower);
}

void AbilitySpellContinous::OnUpdate(float deltaTime) {
    if (!IsRunning()) return;
    const auto health = AgentOwner()->Health();
    const float before = health->GetCurrentHealthNumeric();
    // The bonus is a share of the base: a base of 16 with a bonus of 0.25 heals 20 points a
    // second.
    health->Heal((baseHealingPower + baseHealingPower * healingBonus) * deltaTime);
    // Counts what he really gained, so healing beyond full health does not feed the challenge.
    m_Unreported += health->GetCurrentHealthNumeric() - before;
    // The challenge takes whole points and the rest is carried over. At 0.32 points a frame the
    // fourth frame reaches 1.28: it reports 1 and keeps 0.28.
    const int points = int(m_Unreported);
    if (points < 1) return;
    m_Unreported -= float(points);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::HealHpWithHealingAbility,
                                points);
}

void AbilitySpellContinous::OnDeactivated() {
    // It hangs on the hero while the power runs, so it may have gone with him.
    if (effectBlueprint) {
        effectBlueprint->SetActive(false);
        effectBlueprint->SetParent(Sceneling());
    }
    if (audioSource) audioSource->Stop();
    Ability::OnDeactivated();
}

}
