/*
 * Runs the life of a super power from setup to cooldown. Initialize stores the owner and settings
 * that the rest reads, so it must come first. Activate asks CanActivate and goes on to Start,
 * which shows the object and starts the timers; UpdateAbility watches those timers, and Deactivate
 * ends the run and starts the cooldown. m_IsRunning, durationTimer and m_ReuseTime together decide
 * whether the power may start again. Subclasses shape the steps through the hooks and use the
 * helpers for sound, aim, damage and attributes.
 */
#include "world/abilities/Ability.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/AgentWeaponController.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/sound/AudioManager.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::Ability) { ENGINE_FIELD(ActivationSound); }

namespace App {

using engine::Ref;
using engine::Time;
using engine::Vector3;

constexpr float DefaultCastTime = 1; ///< seconds, for a pose without a cast time

void Ability::Initialize(const Ref<App::GameplayDirector>& director, const Ref<engine::Sceneling>& owner,
                         const Ref<Agent>& agentOwner, const Ref<AbilitySettingsItem>& settings,
                         const Ref<AbilityHolder>& holder) {
    gameplayDirector = director;
    m_Owner = owner;
    m_AgentOwner = agentOwner;
    // The two casts leave their fields empty for an owner of another class, and later code tests
    // them for that.
    m_HumanOwner = agentOwner.As<HumanAgent>();
    m_PlayerOwner = agentOwner.As<PlayerAgent>();
    m_Settings = settings;
    abilityHolder = holder;
    audioSource = FindComponent<engine::AudioSource>();
    Sceneling()->SetLocalPosition({});
    Sceneling()->SetActive(false);
    OnInitialized();
    OnConfigure();
    // Set last, so IsInitialized() is still false while the two hooks run.
    m_IsInitialized = true;
}

bool Ability::IsCooldown() const { return m_ReuseTime > Time::Now(); }

// The duration timer is tested as well as m_IsRunning, so a timer still in progress blocks a new
// start. A power without an agent skips the ragdoll test.
bool Ability::IsIdleAndCharged() const {
    return !m_IsRunning && !durationTimer.InProgress() && !IsCooldown() &&
           !(m_AgentOwner && AgentExtensions::IsRagdolled(m_AgentOwner));
}

bool Ability::CooldownEffectReady() { return IsIdleAndCharged(); }
bool Ability::CanActivate() { return IsIdleAndCharged() && OnHasValidConditions() && IsAbilityAvaiableInRunningMode(); }

// The restriction applies to the player alone; without settings or a player owner the answer is
// true.
bool Ability::IsAbilityAvaiableInRunningMode() const {
    return !m_Settings || !m_PlayerOwner ||
           !m_PlayerOwner->CharacterModesHandler()->ContainsRunningProvidersFlags(m_Settings->RestrictedRunningModes());
}

bool Ability::Activate(Vector3 position) {
    if (!CanActivate()) return false;
    Start(position);
    return true;
}

void Ability::Start(Vector3 position) {
    Sceneling()->SetActive(true);
    m_AnimParam = m_Settings->AnimationParameter();
    // The attribute adds to the duration: 5 from the settings and a bonus of 2 run for 7. A
    // duration of 0 starts no timer, whatever the bonus, and the power then runs until something
    // else calls Deactivate.
    if (m_Settings->Duration() > 0)
        durationTimer.Run(m_Settings->Duration() +
                          AgentExtensions::GetAttributeValue(m_PlayerOwner, AttributeType::Duration));
    // A cast time of 0 with a pose still casts for DefaultCastTime; with neither, no cast timer
    // starts here.
    if (m_Settings->CastTime() > 0)
        castTimer.Run(m_Settings->CastTime());
    else if (m_AnimParam != 0)
        castTimer.Run(DefaultCastTime);
    // Set before the hook, so that OnActivated may already call Deactivate, which does nothing for
    // a power that is not running.
    m_IsRunning = true;
    if (m_PlayerOwner && m_AnimParam != 0 && !m_Settings->IsPassive()) FaceAim();
    OnActivated(position);
    PlaySound(ActivationSound, false);
    ServiceLocator::SendMessage(MessageID::Player::AbilityActivate, this, this);
}

void Ability::UpdateAbility(float deltaTime) {
    // This call is not forced, so CanDeactivate can refuse it and the power then runs on. OnUpdate
    // below is still called in the frame in which the power ends.
    if (durationTimer.Done()) {
        durationTimer.Stop();
        Deactivate(false);
    }
    if (castTimer.Done()) {
        castTimer.Stop();
        // Cleared before the hook, which therefore already sees the pose as 0.
        m_AnimParam = 0;
        OnCastingFinished();
    }
    OnUpdate(deltaTime);
}

void Ability::Deactivate(bool force) {
    // A second call changes nothing, so the cooldown is not started again by it.
    if (!m_IsRunning || (!force && !CanDeactivate())) return;
    m_AnimParam = 0;
    // Cleared before the hooks, so a Deactivate from inside OnDeactivated returns at once.
    m_IsRunning = false;
    SetCooldownTimer();
    durationTimer.Stop();
    TryDeactivateAnimation();
    OnDeactivated();
    SetWeponVisibility(true); // also for powers that skip the base hook to stay visible
}

void Ability::Disable() {
    TryDeactivateAnimation();
    OnDisabled();
}

void Ability::OnActivated(Vector3) { SetWeponVisibility(false); }

void Ability::OnDeactivated() {
    if (Sceneling())
        Sceneling()->SetActive(false);
    else
        engine::Log::Error("Ability [{0}] - Sceneling is already destroyed and is NULL! This should not happen!",
                           Path());
    SetWeponVisibility(true);
}

void Ability::OnDisabled() {
    if (Sceneling()) Sceneling()->SetActive(false);
}

// Counts from now and replaces what was left: called at 100 with a reuse time of 8, it blocks the
// power until 108.
void Ability::SetCooldownTimer() { m_ReuseTime = Time::Now() + m_Settings->ReuseTime(); }

void Ability::ResetDuration() {
    if (m_Settings->Duration() > 0) durationTimer.Run(m_Settings->Duration());
}

void Ability::TryDeactivateAnimation() {
    // 0 means a power without a pose; it must not clear the animator parameter, which another
    // power may be using.
    if (m_Settings->AnimationParameter() == 0) return;
    m_AnimParam = 0;
    PlayCastAnimation();
}

void Ability::PlayCastAnimation() {
    if (m_PlayerOwner && m_PlayerOwner->PlayerAnimatorHandler())
        m_PlayerOwner->PlayerAnimatorHandler()->SetMagicShield(m_AnimParam);
}

void Ability::SetCastPose(int pose) {
    if (m_PlayerOwner && m_PlayerOwner->PlayerAnimatorHandler())
        m_PlayerOwner->PlayerAnimatorHandler()->SetMagicShield(pose);
}

void Ability::FacePoint(Vector3 point) {
    // Height is dropped so the owner stays upright. A point straight above or below gives no
    // direction, and he keeps his facing.
    const Vector3 direction = (point - m_Owner->Position()).Flat().Unit();
    if (direction != Vector3::Zero) m_Owner->SetForward(direction);
}

/// Whoever runs goes on as he ran.
void Ability::FaceAim() {
    constexpr float Standing = 1; // m/s
    // Needs a player owner, which Start has tested. Turning is left out in the air and from 1 m/s
    // upwards.
    if (m_PlayerOwner->IsGrounded() && m_PlayerOwner->Rigidbody()->Velocity().Length() < Standing)
        FacePoint(gameplayDirector->VirtualTarget()->Sceneling()->Position());
}

void Ability::Hurt(const Ref<engine::Sceneling>& victim, float damage, DamageTypes type) {
    if (const auto health = victim ? victim->FindComponent<Health>() : nullptr)
        health->ApplyDamage(damage, type, m_Owner, this, 0);
}

void Ability::SetWeponVisibility(bool isVisible) {
    if (!m_Settings->DisableWeaponWhileUsing() || !m_HumanOwner) return;
    for (const auto& controller : m_HumanOwner->WeaponControllers())
        if (controller) controller->Pause(!isVisible);
}

void Ability::PlaySound(const engine::Held<engine::AudioClip>& clip, bool atHeroPosition) {
    if (!clip || !audioSource) return;
    if (!atHeroPosition) return audioSource->PlayOneShot(clip);
    // One time covers all clips: a 2 second clip started at 10 also silences other positional
    // sounds until 12 has passed.
    if (!m_Owner || m_NextPlay >= Time::PhysicsNow()) return;
    m_NextPlay = Time::PhysicsNow() + clip->Length();
    if (const auto& audio = gameplayDirector->AudioManager())
        audio->Play(clip, m_Owner->Position(), audioSource->MinDistance(), audioSource->MaxDistance());
}

float Ability::GetEnergyConsumation() {
    const float cost = m_Settings->EnergyCost();
    // With a cost of 40, a modifier of 0.25 or -0.25 gives 30. The modifier has to stay within -1
    // and 1, or the cost falls below zero.
    return cost - std::abs(GetEnergyConsumationModifier() * cost);
}

float Ability::GetFinalDamage() { return m_Settings->BaseDamage(); }
float Ability::GetFinalRange() { return m_Settings->MaxRange(); }
float Ability::GetFinalRadius() { return m_Settings->Radius(); }

float Ability::Attribute(AttributeType type) const { return AgentExtensions::GetAttributeValue(m_AgentOwner, type); }
float Ability::Percentual(AttributeType type) const {
    return AgentExtensions::GetAttributeValuePercentual(m_AgentOwner, type);
}

const engine::RayHit& Ability::AimHit() const { return gameplayDirector->VirtualTarget()->Hit(); }

bool Ability::IsAimingAtGround() const {
    // The collider is empty when nothing was hit, which counts as not aiming at the ground.
    const auto& collider = AimHit().collider;
    return collider && collider->Sceneling()->Layer() == Layers::Ground;
}

}
