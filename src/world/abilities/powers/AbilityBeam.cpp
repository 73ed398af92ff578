/*
 * Runs a beam power that turns its user towards the virtual target and keeps the beam on it until
 * the power ends or the user dies or is ragdolled. OnActivated merely sets flags; OnUpdate raises
 * the hand first where the power uses one, then starts the Beam and goes on aiming. The Beam fits
 * its box trigger to the nearest obstacle in each physics step, within the range that OnConfigure
 * hands it.
 */
#include "world/abilities/powers/AbilityBeam.h"
#include "engine/core/Describe.h"
#include "engine/effects/IBeamEffect.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/AbilityHolder.h"
#include "world/ai/AIScanner.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/ClimbController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/RopeController.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::Beam) {
    ENGINE_FIELD(Damage);
    ENGINE_FIELD(Range);
}
ENGINE_DESCRIBE(App::AbilityBeam) {
    ENGINE_FIELD(controlledObject);
    ENGINE_FIELD(damageModifier);
    ENGINE_FIELD(rangeModifier);
    ENGINE_FIELD(energyModifier);
    type.Order(engine::Hook::LateFrame, -5); // before the visuals cast their rays
}

namespace App {

using engine::Ref, engine::Vector3;

constexpr float HandRaiseSpeed = 7; ///< layer weight per second

void Beam::Initialize(const Ref<Agent>& owner, const Ref<engine::AudioSource>& audio) {
    m_Owner = owner;
    _audio = audio ? audio : FindInChildren<engine::AudioSource>(true);
    OnInitialize();
}

/// What is drawn hurts: its trigger ends in the first wall or ground.
void Beam::OnPhysicsStep(float) {
    constexpr float Depth = 0.3f; // metres: the wall itself is hit
    const auto trigger = FindComponent<engine::BoxCollider>();
    if (!trigger) return;
    // The owner is left out, or the ray could end on the user's own colliders.
    const engine::RayHit wall = engine::Physics::CastRay(
        Position(), Sceneling()->Forward(), Range,
        {.layers = LayerMasks::Obstacles, .hitsTriggers = false, .without = Owner()->Sceneling()});
    // With a Range of 10, a wall at 4 m gives 4.3, a wall at 9.9 m is held to 10, and no wall
    // gives the full 10.
    const float length = wall ? std::min(wall.distance + Depth, Range) : Range;
    trigger->SetSize({trigger->Size().x, trigger->Size().y, length});
    // Shifting the centre by half the length keeps the near end at the beam's origin, so the box
    // grows and shrinks at the far end.
    trigger->SetCenter({0, 0, length / 2});
}

void Beam::Activate() {
    m_IsActive = true;
    SetActive(true);
    PlaySafe(_audio);
    OnActivate();
}

void Beam::Deactivate() {
    m_IsActive = false;
    SetActive(false);
    StopSafe(_audio);
    OnDeactivate();
}

float AbilityBeam::GetFinalDamage() { return Raised(Settings()->BaseDamage(), damageModifier); }
float AbilityBeam::GetFinalRange() { return Raised(Settings()->MaxRange(), rangeModifier); }

void AbilityBeam::OnInitialized() {
    Ability::OnInitialized();
    Sceneling()->FindAllInChildren(beamEffects, true);
    beam = FindInChildren<Beam>(true);
    beam->Initialize(AgentOwner(), audioSource);
    // Starts switched off. It follows beam->Initialize because Beam::Deactivate uses the audio
    // source set there.
    DeactivateBeam();
    const auto holder = abilityHolder.As<BeamAbilityHolder>();
    // Another kind of holder makes the cast null, and the beam then fires without waiting for an
    // arm.
    controlHandAnimation = holder && holder->IsHand();
}

void AbilityBeam::OnConfigure() {
    const float range = Settings()->MaxRange(), length = range + GetFinalRange() * range;
    // The effects get the same length as the beam, so that what is drawn and what the trigger
    // covers agree.
    for (const auto& effect : beamEffects) effect->SetMaxRange(length);
    beam->Damage = GetFinalDamage();
    beam->Range = length;
}

bool AbilityBeam::IsValidState() const {
    return AgentOwner()->IsAlive() && !AgentExtensions::IsRagdolled(AgentOwner());
}

bool AbilityBeam::CanActivate() {
    const PlayerAgent& hero = *PlayerOwner();
    // A missing climb or rope controller counts as not running and does not block the power.
    const auto isOn = [](const auto& mode) { return mode && mode->Running(); };
    return Ability::CanActivate() && hero.PlayerController()->Controlled() && !isOn(hero.ClimbController()) &&
           !isOn(hero.RopeController()) && IsValidState();
}

void AbilityBeam::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    Configure(); // a skill may have been raised since
    isActivation = true;
    // Without a hand animation the next OnUpdate may start the beam at once; with one, readiness
    // waits for the arm.
    isBeamAnimationReady = !controlHandAnimation;
    TurnToTarget();
}

void AbilityBeam::OnUpdate(float deltaTime) {
    if (controlHandAnimation) {
        if (!isActivation && m_HandWeight <= 0) return; // the arm may be another beam's
        // At 7 per second the arm takes about 0.14 s to go from 0 to 1. The clamp lets the weight
        // reach exactly 1, which the readiness test below relies on.
        SetHandWeight(engine::Clamp01(m_HandWeight + (isActivation ? HandRaiseSpeed : -HandRaiseSpeed) * deltaTime));
        if (m_HandWeight <= 0) return;
        // Worked out anew in each update, so it turns false again once the beam is on.
        isBeamAnimationReady = isActivation && !beam->IsActive() && m_HandWeight >= 1;
    }
    const bool isValid = IsValidState();
    // Without a hand animation the ready flag stays set while the beam runs, so the IsActive test
    // is what prevents a second start. An invalid state here just holds the beam back.
    if (isBeamAnimationReady && !beam->IsActive() && isValid) ActivateBeam();
    if (!beam->IsActive()) return;
    // Once the beam is on, dying or being ragdolled ends the whole power, not just the beam.
    if (!isValid) return Deactivate();
    TurnToTarget();
    *AIScanner::LastNoiseTime = float(engine::Time::Now());
}

/// The animator has moved the hand since the power's update.
void AbilityBeam::OnLateFrame(float) {
    // Re-aims the power's object alone; the owner's body is left as TurnToTarget set it.
    if (IsRunning()) Sceneling()->LookAt(gameplayDirector->VirtualTarget()->Sceneling()->Position());
}

void AbilityBeam::TurnToTarget() {
    const Vector3 target = gameplayDirector->VirtualTarget()->Sceneling()->Position();
    const Vector3 way = (target - Owner()->Position()).Flat();
    // The body turns about the vertical axis alone: an offset of (3, 4, 0) becomes (3, 0, 0). A
    // target straight above or below leaves no direction, and the present heading stays. The
    // power's own object still aims at the true height.
    if (way != Vector3::Zero) Owner()->SetForward(way);
    Sceneling()->LookAt(target);
}

void AbilityBeam::OnDeactivated() {
    Ability::OnDeactivated();
    DeactivateBeam();
    // Cleared along with the hand weight, so that the next OnUpdate returns early and leaves the
    // arm alone.
    isActivation = isBeamAnimationReady = false;
    if (controlHandAnimation) SetHandWeight(0);
}

void AbilityBeam::SetHandWeight(float weight) {
    // Keeps the stored weight and the animator's two values in step. It needs a player as owner
    // and is called just when controlHandAnimation is set.
    m_HandWeight = weight;
    PlayerOwner()->PlayerAnimatorHandler()->SetLaserHandLayerWeight(weight);
    PlayerOwner()->PlayerAnimatorHandler()->SetIdleBlend(weight);
}

void AbilityBeam::ActivateBeam() {
    if (controlledObject) controlledObject->SetActive(true);
    beam->Activate();
}

void AbilityBeam::DeactivateBeam() {
    if (controlledObject) controlledObject->SetActive(false);
    beam->Deactivate();
}

}
