/*
 * Raises, fires and lowers a character's gun. `OnControl` turns input into a shot request and
 * starts raising the gun; `Update` blends the torso layer, steps through the aim states and fires
 * in `UpGun`. A gun with an idle pose goes from `LowGun` through `UppingGun` to `UpGun`, and back
 * through `LoweringGun`. `layerBlendTimer` paces these steps as well as the fade after a stop.
 * `m_IsShooting` and `m_IsConfirmedShot` carry a request from the input to the shot.
 */
#include "world/combat/guns/ShotController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/GunIKMapping.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/weapons/FirearmWeapon.h"
#include "world/weapons/RecoilWithCamera.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::ShotController) {
    ENGINE_FIELD(aimOnVirtualTarget);
    ENGINE_FIELD(minShootDistance);
    ENGINE_FIELD(ikMappings);
    ENGINE_FIELD(rightHandIkTarget);
    ENGINE_FIELD(layerBlendDuration);
    ENGINE_FIELD(m_TransitionDuration);
    ENGINE_FIELD(m_AttackDuration);
    ENGINE_FIELD(Debugging);
    ENGINE_FIELD(DebugIKLeftHand);
    ENGINE_FIELD(DebugIKRightHand);
}

namespace App {

using engine::Ref;
using engine::Vector3;

ShotController::ShotController() = default;
ShotController::~ShotController() = default;

bool ShotController::IsSupported(const Ref<Agent>& agent) {
    return agent->GameplayDirector() && agent->GameplayDirector()->EnableShooting();
}

void ShotController::OnInitialize(const Ref<Agent>& agent) {
    AgentWeaponController::OnInitialize(agent);
    animatorHandler = humanOwner->PlayerAnimatorHandler();
    virtualTarget = gameplayDirector->VirtualTarget();
    meleeController = agent->GetAgentComponent<MeleeWeaponController>();
    // No blend is under way at first, and `TryPrepareShootPosition` needs a timer that is done.
    layerBlendTimer.FakeDone(layerBlendDuration);
    m_IsRequiredCheckTransition = false;
    aimState = App::AimState::LowGun;
    // Only the hero's: an NPC spawned during a kick would record it as the camera's rest pose.
    m_RecoilWithCamera = isPlayer ? ServiceLocator::Get<RecoilWithCamera>(false) : nullptr;
    if (m_RecoilWithCamera) m_RecoilWithCamera->Initialize();
}

GunType ShotController::GetGunType() const {
    const auto type = CurrentWeaponType();
    // A bat or other weapon that is no gun counts as `Unknown`, also for the animator in
    // `OnControl`.
    return IsGun(type) ? type : App::GunType::Unknown;
}

void ShotController::OnRun() {
    m_IsRequiredCheckTransition = false;
    layerBlendTimer.Run(layerBlendDuration);
    if (IsGun(CurrentWeaponType())) {
        SetStartAimState();
        m_WeaponsComponent->Arm();
    }
    ResetShooting();
}

void ShotController::OnStop() {
    if (!isInitialized) return;
    if (IsGun(CurrentWeaponType())) m_WeaponsComponent->Disarm();
    // Starts the fade that `Update` carries out now that the controller no longer runs.
    layerBlendTimer.Run(layerBlendDuration);
    m_AttackTimer.Stop();
    m_IsRequiredCheckTransition = false;
    SetAimState(App::AimState::Disarmed);
    ShowDefaultWeapon();
    lastGunType = App::GunType::Unknown;
    ResetShooting();
    if (const auto hero = owner.As<PlayerAgent>(); hero && hero->PlayerController())
        hero->PlayerController()->DeactiveAimingShooting();
    if (m_RecoilWithCamera) m_RecoilWithCamera->Deactivate();
}

void ShotController::OnDied(const Ref<engine::Sceneling>&, DamageTypes) {
    if (!isPlayer) ResetShooting();
}

void ShotController::OnDespawned() { lastGunType = App::GunType::Unknown; }

void ShotController::ResetShooting() {
    // The resting pair: no shot is wanted and none is owed. With the second flag false,
    // `OnControl` would hold on to a request after the button is up.
    m_IsShooting = false;
    m_IsConfirmedShot = true;
}

void ShotController::SetDefaultWeaponHolderValues() {
    if (m_WeaponsComponent) m_WeaponsComponent->SetDefaultWeaponHolderValues();
}

void ShotController::DisableWeapons() {
    // Puts the weapon away without leaving the aim state or starting a fade, unlike `OnStop`.
    if (m_WeaponsComponent) m_WeaponsComponent->Disarm();
    lastGunType = App::GunType::Unknown;
    if (m_RecoilWithCamera) m_RecoilWithCamera->Deactivate();
}

// --- Input

void ShotController::OnControl(bool attackPressed, bool attackDownPressed, bool isAimingShooting) {
    animatorHandler->SetGun(float(GetGunType()));
    animatorHandler->SetLoopGunFire(false);
    if (m_IsRunning) SetDefaultWeapon();
    SetIKMappings();
    if (isAimingShooting) LookAtTarget();
    if (!attackPressed) {
        if (m_IsConfirmedShot) m_IsShooting = false; // keep a tap until the gun has fired
        return;
    }
    const auto weapon = GetWeapon();
    // An automatic gun fires for as long as the button is held, any other only on the frame of the
    // press.
    if (!weapon || !weapon->IsArmed() || !(weapon->IsAutomat() || attackDownPressed)) return;
    SetLookAtTargetWhenShooting(weapon);
    m_IsShooting = true;
    // The shot is owed from here on. If a tap ends after one frame and the gun takes 0.2 seconds
    // to rise, the request stays until `UpdateUpGun` has called `Shoot`; the next `OnControl`
    // without a press then drops it.
    m_IsConfirmedShot = false;
    LastShootingTime = engine::Time::Now();
    TryPrepareShootPosition();
}

void ShotController::TryPrepareShootPosition() {
    // A press while the gun is being lowered does not cut that blend short. The request waits, and
    // the gun rises once the timer is done.
    if (aimState != App::AimState::UppingGun && aimState != App::AimState::UpGun && layerBlendTimer.Done())
        BlendTo(App::AimState::UppingGun);
}

Vector3 ShotController::LookAtTarget() {
    const Vector3 target = virtualTarget->Sceneling()->Position() + virtualTarget->GetDirection() * RAY_DIST_ADDITION;
    constexpr float TurnTime = 0.1f, Sudden = 20; // seconds in which one sees him turn, degrees
    const bool isUp = aimState == App::AimState::UpGun;
    // Heights are left out of the angle. With the gun down, a turn of 90 degrees is eased and one
    // of 10 is not; with the gun up he turns at once, so that the shot goes where he looks.
    if (!isUp && Angle(Sceneling()->Forward().Flat(), (target - Position()).Flat()) > Sudden)
        owner->Animator()->EaseMove(TurnTime);
    Sceneling()->LookAt(target);
    const Vector3 angles = Sceneling()->LocalEulerAngles();
    // Drops the pitch that `LookAt` gave him, or he would lean over toward a target above or
    // below.
    Sceneling()->SetLocalEulerAngles({0, angles.y, angles.z});
    return target;
}

void ShotController::SetLookAtTargetWhenShooting(const Ref<IWeapon>& weapon) {
    // `LookAtTarget` also turns the character, so with the option off a shot neither turns him nor
    // redirects the missile.
    if (aimOnVirtualTarget) weapon->FocusMissileOuterTo(LookAtTarget());
}

// --- Aim states

void ShotController::SetAimState(App::AimState state) {
    aimState = state;
    // `UppingGun` counts as idle at this point; `UpdateAimState` switches the idle pose off on its
    // next pass.
    SetIdleAnimation(state != App::AimState::UpGun);
    if (state == App::AimState::UpGun)
        m_AttackTimer.Run(m_AttackDuration);
    else
        SetDefaultWeaponHolderValues();
}

void ShotController::BlendTo(App::AimState state) {
    // `UppingGun` and `LoweringGun` last only while this timer is in progress. Entered without a
    // restart, they would end on the next update.
    layerBlendTimer.Run(layerBlendDuration);
    SetAimState(state);
}

void ShotController::SetIdleAnimation(bool value) {
    // An unchanged value returns early and so asks for no transition check.
    if (!animatorHandler || !animatorHandler->Animator() || animatorHandler->IsIdleGunState() == value) return;
    animatorHandler->SetIsIdleGunState(value);
    m_IsRequiredCheckTransition = true;
}

void ShotController::FadeOutLayer() {
    // Never upward: `Stop` restarts the timer, also when the layer has faded already.
    const float weight = layerBlendTimer.InProgress() ? 1 - layerBlendTimer.GetProgress() : 0;
    // If the layer stands at 0.3 when the timer restarts, it stays there until the timer is 70
    // percent through, and then falls with it.
    animatorHandler->SetTorsoGunLayerWeight(std::min(weight, animatorHandler->TorsoGunLayerWeight()));
}

/// 0..1: how far he rolls over the ground after a fall, where arms at the ready would break his back.
static float RollShare(const engine::Animator& animator) {
    static const engine::Name afterGlide = "Base Layer.GlideMachine.RollFromGlide",
                              afterRope = "Base Layer.RopeMachine.Roll";
    const auto isRoll = [](const engine::Name& state) { return state == afterGlide || state == afterRope; };
    const float fade = animator.TransitionTime();
    // A quarter of the way from a roll into a run gives 0.75. From one roll into the other, the
    // two parts add up to 1.
    return (isRoll(animator.CurrentState().path) ? 1 - fade : 0) + (isRoll(animator.NextState().path) ? fade : 0);
}

void ShotController::Update(float) {
    if (!m_IsRunning) {
        FadeOutLayer();
        // The controller stays enabled after a stop until the fade is over, and then switches
        // itself off.
        if (layerBlendTimer.InProgress()) return;
        SetIdleAnimation(true);
        SetEnabled(false);
        m_IsRequiredCheckTransition = false;
        return;
    }
    // An NPC runs this controller with any weapon that he draws, but must not hold a bat like a rifle.
    const auto weapon = IsGun(CurrentWeaponType()) ? GetWeapon() : nullptr;
    // Returns before the aim states, so they stand still while no gun is in hand.
    if (!weapon) return animatorHandler->SetTorsoGunLayerWeight(0);
    const bool canUseIdleState = weapon->Settings()->m_IsAllowedIdleState;
    // A gun with an idle pose takes the full weight at once, any other grows with the timer:
    // half-way through the blend and a quarter into a roll, that is 0.5 * 0.75 = 0.375.
    const float weight = (canUseIdleState ? 1 : layerBlendTimer.GetProgress()) * (1 - RollShare(*owner->Animator()));
    // Such a gun's layer jumps from nothing to its weight in one frame, and the ease hides the
    // jump.
    if (canUseIdleState && weight > 0 && animatorHandler->TorsoGunLayerWeight() <= 0) owner->Animator()->Ease(0.12f);
    animatorHandler->SetTorsoGunLayerWeight(weight);
    // A gun without an idle pose skips the rise and is never lowered. The layer may still be
    // blending in, which is why `UpdateUpGun` checks the timer before it fires.
    if (!canUseIdleState && aimState != App::AimState::UpGun) SetAimState(App::AimState::UpGun);
    const auto firearm = weapon.As<FirearmWeapon>();
    // Set before `UpdateAimState`, which decides by it whether to raise the gun or keep it up.
    m_IsReloading = firearm && firearm->IsReloading();
    UpdateAimState(weapon, canUseIdleState);
}

void ShotController::UpdateAimState(const Ref<IWeapon>& weapon, bool canUseIdleState) {
    using enum App::AimState;
    switch (aimState) {
    case UppingGun:
        if (!layerBlendTimer.InProgress()) return SetAimState(UpGun);
        if (m_IsShooting) SetLookAtTargetWhenShooting(weapon);
        return SetIdleAnimation(false);
    case UpGun: return UpdateUpGun(weapon, canUseIdleState);
    case LoweringGun:
        if (!layerBlendTimer.InProgress()) SetAimState(LowGun);
        return;
    // Reloading raises a lowered gun even without a shot, and `UpdateUpGun` keeps it up until the
    // reload ends.
    case LowGun: return m_IsReloading ? BlendTo(UppingGun) : CheckRunnigMode();
    case Disarmed: return FadeOutLayer();
    }
}

void ShotController::UpdateUpGun(const Ref<IWeapon>& weapon, bool canUseIdleState) {
    // Only a gun that is neither firing nor aiming can be lowered, so running does not interrupt a
    // burst.
    if (!m_IsShooting && !IsActiveAimingShooting()) {
        if (!m_IsReloading && canUseIdleState) CheckRunnigMode();
        return;
    }
    // Restarted on each frame of firing or aiming. The gun therefore comes down only after a full
    // `m_AttackDuration` without either, or earlier if he runs.
    m_AttackTimer.Run(m_AttackDuration);
    if (!m_IsShooting) return;
    SetLookAtTargetWhenShooting(weapon);
    if (!canUseIdleState && !layerBlendTimer.Done()) return;
    weapon->Shoot();
    // Settles the request, so the next `OnControl` without a press may clear it. A held automatic
    // gun asks again there.
    m_IsConfirmedShot = true;
    // The camera kicks only if the gun reports that it is shooting after the call.
    if (m_RecoilWithCamera && weapon && weapon->Shooting()) m_RecoilWithCamera->ApplyRecoil();
}

/// In `UpGun` and `LowGun`: running lowers the gun, and slowing down allows it to rise again.
void ShotController::CheckRunnigMode() {
    constexpr float RunningForward = 0.75f;
    // A forward value of 0.8 lowers the gun, while 0.7 lets it stay up or rise.
    const bool isRunning = animatorHandler->Forward() >= RunningForward;
    if (aimState == App::AimState::UpGun) {
        if (isRunning || m_AttackTimer.Done()) BlendTo(App::AimState::LoweringGun);
    } else if (!isRunning && (m_IsShooting || IsActiveAimingShooting())) {
        BlendTo(App::AimState::UppingGun);
    }
}

bool ShotController::IsActiveAimingShooting() const {
    const auto hero = gameplayDirector->Player();
    return hero && hero->PlayerController() && hero->PlayerController()->IsAimingShooting();
}

// --- The model of the default fight type

bool ShotController::IsMeleeRunning() const { return meleeController && meleeController->Running(); }

void ShotController::SetDefaultWeapon() {
    // While melee runs, this and the two methods below leave the model alone. Here it is hidden
    // because a gun has taken its place.
    if (!IsMeleeRunning() && GunType() != App::GunType::Unknown) SetDefaultWeaponShown(false);
}

void ShotController::HideDefaultWeapon() {
    if (isPlayer && !IsMeleeRunning() && GunType() == App::GunType::Unknown) SetDefaultWeaponShown(false);
}

void ShotController::ShowDefaultWeapon() {
    // Mirrors the conditions of `HideDefaultWeapon`. An NPC's model is left as it is.
    if (isPlayer && !IsMeleeRunning() && GunType() == App::GunType::Unknown) SetDefaultWeaponShown(true);
}

}
