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
#include "world/abilities/AimHelp.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/AgentWeaponController.h"
#include "world/crime/WorldEventsManager.h"
#include "world/hits/Hits.h"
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
    m_HumanOwner = agentOwner.As<HumanAgent>();
    m_PlayerOwner = agentOwner.As<PlayerAgent>();
    m_Settings = settings;
    abilityHolder = holder;
    audioSource = FindComponent<engine::AudioSource>();
    Sceneling()->SetLocalPosition({});
    Sceneling()->SetActive(false);
    OnInitialized();
    OnConfigure();
    m_IsInitialized = true;
}

bool Ability::IsCooldown() const { return m_ReuseTime > Time::Now(); }

bool Ability::IsIdleAndCharged() const {
    return !m_IsRunning && !durationTimer.InProgress() && !IsCooldown() &&
           !(m_AgentOwner && AgentExtensions::IsRagdolled(m_AgentOwner));
}

bool Ability::CooldownEffectReady() { return IsIdleAndCharged(); }
bool Ability::CanActivate() { return IsIdleAndCharged() && OnHasValidConditions() && IsAbilityAvaiableInRunningMode(); }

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
    if (m_Settings->Duration() > 0)
        durationTimer.Run(m_Settings->Duration() +
                          AgentExtensions::GetAttributeValue(m_PlayerOwner, AttributeType::Duration));
    if (m_Settings->CastTime() > 0)
        castTimer.Run(m_Settings->CastTime());
    else if (m_AnimParam != 0)
        castTimer.Run(DefaultCastTime);
    m_IsRunning = true;
    if (m_PlayerOwner && m_AnimParam != 0 && !m_Settings->IsPassive()) FaceAim();
    OnActivated(position);
    PlaySound(ActivationSound, false);
    ServiceLocator::SendMessage(MessageID::Player::AbilityActivate, this, this);
}

void Ability::UpdateAbility(float deltaTime) {
    if (durationTimer.Done()) {
        durationTimer.Stop();
        Deactivate(false);
    }
    if (castTimer.Done()) {
        castTimer.Stop();
        m_AnimParam = 0;
        OnCastingFinished();
    }
    OnUpdate(deltaTime);
}

void Ability::Deactivate(bool force) {
    if (!m_IsRunning || (!force && !CanDeactivate())) return;
    m_AnimParam = 0;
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

void Ability::SetCooldownTimer() { m_ReuseTime = Time::Now() + m_Settings->ReuseTime(); }

void Ability::ResetDuration() {
    if (m_Settings->Duration() > 0) durationTimer.Run(m_Settings->Duration());
}

void Ability::TryDeactivateAnimation() {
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
    const Vector3 direction = (point - m_Owner->Position()).Flat().Unit();
    if (direction != Vector3::Zero) m_Owner->SetForward(direction);
}

/// Whoever runs goes on as he ran.
void Ability::FaceAim() {
    constexpr float Standing = 1; // m/s
    if (m_PlayerOwner->IsGrounded() && m_PlayerOwner->Rigidbody()->Velocity().Length() < Standing)
        FacePoint(gameplayDirector->VirtualTarget()->Sceneling()->Position());
}

void Ability::TurnToOpenSky(Vector3 point, Vector3 start) {
    constexpr float Girth = 1.2f, Landing = 4; // metres: half the width of the way, and its end, which may touch
    const engine::Filter solid{.layers = engine::LayerMask{LayerMasks::Obstacles.bits |
                                                           1u << Layers::IgnoreRaycast}, // with the crowns of trees
                               .hitsTriggers = false};
    const Vector3 way = start - point;
    for (const float turn : {0, 30, -30, 60, -60, 90, -90, 120, -120, 150, -150, 180}) {
        const Vector3 up = engine::Quaternion::Euler(0, turn, 0) * way.Unit();
        if (engine::Physics::CastRay(point + up * 0.5f, up, way.Length(), solid) ||
            engine::Physics::CastSphere(point + up * Landing, Girth, up, way.Length() - Landing, solid))
            continue;
        Sceneling()->RotateAround(point, Vector3::Up, turn);
        return;
    }
}

void Ability::Hurt(const Ref<engine::Sceneling>& victim, float damage, DamageTypes type) {
    if (const auto health = victim ? victim->FindComponent<Health>() : nullptr)
        health->ApplyDamage(damage, type, m_Owner, this, 0);
}

void Ability::SendNoise(Vector3 position) {
    if (m_NextNoise > Time::Now()) return;
    m_NextNoise = Time::Now() + 1;
    NoiseData noise(NoiseType::Explosion, position, m_AgentOwner);
    ServiceLocator::SendMessage(MessageID::Noise::Occurred, this, &noise);
}

void Ability::WarnBystanders(Vector3 place, float impactRadius) const {
    constexpr float InSight = 35; // metres
    if (const auto events = gameplayDirector->GetManager<WorldEventsManager>())
        events->FrightenBystanders(place, InSight, AgentOwner(), impactRadius);
}

void Ability::SetWeponVisibility(bool isVisible) {
    if (!m_Settings->DisableWeaponWhileUsing() || !m_HumanOwner) return;
    for (const auto& controller : m_HumanOwner->WeaponControllers())
        if (controller) controller->Pause(!isVisible);
}

void Ability::PlaySound(const engine::Held<engine::AudioClip>& clip, bool atHeroPosition) {
    if (!clip || !audioSource) return;
    if (!atHeroPosition) return audioSource->PlayOneShot(clip);
    if (!m_Owner || m_NextPlay >= Time::PhysicsNow()) return;
    m_NextPlay = Time::PhysicsNow() + clip->Length();
    if (const auto& audio = gameplayDirector->AudioManager())
        audio->Play(clip, m_Owner->Position(), audioSource->MinDistance(), audioSource->MaxDistance());
}

float Ability::GetEnergyConsumation() {
    const float cost = m_Settings->EnergyCost();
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

/// Whoever looks along a street means no place on it: that far away the hero would hide what happens there.
static bool IsHorizon(const engine::RayHit& aim, Vector3 view, Vector3 hero, float inSight) {
    constexpr float Steep = 0.15f; // share of the way that goes down
    return LayerMasks::Obstacles.Has(aim.collider->Sceneling()->Layer()) && Distance(aim.point, hero) > inSight &&
           view.y > -Steep;
}

std::optional<Vector3> Ability::FindGroundInReach() const {
    constexpr float Chest = 1.2f, BeforeWall = 1, Ahead = 30, InSight = 16, Showy = 12; // metres
    const Vector3 hero = Owner()->Position();
    const float range = m_Settings->MaxRange() > 0 ? m_Settings->MaxRange() : Ahead;
    const engine::RayHit& aim = AimHit();
    const bool isInRange = aim && Distance(aim.point, hero) <= range;
    const bool isInReach =
        isInRange && !IsHorizon(aim, gameplayDirector->VirtualTarget()->Aim().direction, hero, InSight);
    if (const auto meant = m_PlayerOwner ? FindMeant(m_PlayerOwner, isInReach, range) : nullptr)
        if (const auto ground = FindGroundUnder(PositionOf(meant))) return ground;
    if (isInReach && aim.collider->Sceneling()->Layer() == Layers::Ground) return aim.point;
    const Vector3 way = (gameplayDirector->VirtualTarget()->Sceneling()->Position() - hero).Flat();
    float reach = isInReach ? way.Length() : std::min(range, Showy);
    const Vector3 chest = hero + Vector3::Up * Chest;
    if (const auto wall = engine::Physics::CastRay(chest, way.Unit(), reach, {.layers = LayerMasks::Obstacles}))
        reach = std::max(Distance(wall.point, chest) - BeforeWall, 0.0f);
    for (const float share : {1.0f, 0.6f, 0.3f}) // a roof may end before that
        if (const auto ground = FindGroundUnder(hero + way.Unit() * (reach * share))) return ground;
    return isInRange && aim.collider->Sceneling()->Layer() == Layers::Ground ? std::optional(aim.point) : std::nullopt;
}

}
