/*
 * Moves the player through water and keeps his oxygen. Water detectors report entry and exit,
 * which start or stop swimming; a check in each frame also catches dives out of other modes and
 * exits that no event reported. While he swims, Control turns input into animator values, and the
 * physics step reads the animator's stroke back to push him and hold him below the surface. In a
 * vehicle swimming may run too, but then it only spends oxygen and gets him out, without steering
 * him. The water in use is shared by depth, breathing, surface limit and splashes, so it must be
 * set before Run and is cleared last in Stop.
 */
#include "world/player/SwimController.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/CharacterRotator.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/GravitySuspension.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerSwimTriggerDetector.h"
#include "world/player/RopeController.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/heavy/Mech.h"
#include "world/water/Water.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::SwimController) {
    ENGINE_FIELD(moveForce);
    ENGINE_FIELD(drag);
    ENGINE_FIELD(movingTurnSpeed);
    ENGINE_FIELD(maxOxygen);
    ENGINE_FIELD(oxygenRecoveryPerSecond);
    ENGINE_FIELD(oxygenLoosingPerSecond);
    ENGINE_FIELD(oxygenDamagePerSecond);
    ENGINE_FIELD(MaxOffsetFromTop);
    ENGINE_FIELD(m_IsAllowedShipShop);
    ENGINE_FIELD(swimSplashBlueprint);
    ENGINE_FIELD(topSwimDetector);
    ENGINE_FIELD(bottomSwimDetector);
    ENGINE_FIELD(footSwimDetector);
    ENGINE_FIELD(swimAudioClips);
    ENGINE_FIELD(waterFootstepsClips);
    ENGINE_FIELD(bodyCenter);
    type.Operation("LeftHandSplash", &SwimController::LeftHandSplash);
    type.Operation("RightHandSplash", &SwimController::RightHandSplash);
    type.Operation("LeftFootSplash", &SwimController::LeftFootSplash);
    type.Operation("RightFootSplash", &SwimController::RightFootSplash);
}

namespace App {

using engine::HumanBone;
using engine::Ref;
using engine::Vector3;

/// Metres of the upper feeler, to count as under water; above it he has left it.
constexpr float EyesBelowSurface = 0.25f;
// Oxygen and drowning damage change by a whole amount once in this interval, not in proportion to
// frame time.
constexpr float BreathSeconds = 0.3f;
// Compared with the height of a unit vector, so 0.4 is a view about 23 degrees below the horizon.
// A steeper look dives.
constexpr float SlightlyDown = 0.4f; ///< part of the view that still leads along the surface
constexpr float SurfaceForce = 0.2f; ///< newtons upwards while he swims along it
constexpr float ExitSplash = 0.2f;

// A missing controller counts as not running, so callers need no null check of their own.
static bool IsOn(const auto& controller) { return controller && controller->Running(); }

void SwimController::OnInitialize(const Ref<Agent>& agent) {
    m_Player = agent.As<PlayerAgent>();
    m_Rigidbody = agent->Rigidbody();
    animatorHandler = m_Player->PlayerAnimatorHandler();
    characterRotator = m_Player->CharacterRotator();
    headTransform = agent->Animator()->Bone(HumanBone::Head);
    swimDetectorsParent = topSwimDetector->Sceneling()->Parent();
    currentOxygen = maxOxygen;
    refreshTimer.Run(0.01f);

    // Only the upper detector starts swimming, so wading with wet feet does not. Either body
    // detector may end it, and OnEndSwim then decides. Each Add here needs its Remove in
    // OnDeinitialize.
    topSwimDetector->OnStartSwim.Add(this, &SwimController::OnStartSwim);
    topSwimDetector->OnEndSwim.Add(this, &SwimController::OnEndSwim);
    bottomSwimDetector->OnEndSwim.Add(this, &SwimController::OnEndSwim);
    footSwimDetector->OnStartSwim.Add(this, &SwimController::OnAsignFootstepWater);
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &SwimController::TakeBreath);

    // The splash objects outlive OnDeinitialize, so a second initialization must not create them
    // again. The subscriptions stand above this return because they are needed each time.
    if (!swimSplashBlueprint || !splashableParts.IsEmpty()) return;
    for (const HumanBone bone :
         {HumanBone::LeftFoot, HumanBone::RightFoot, HumanBone::LeftHand, HumanBone::RightHand}) {
        SplashableBodyPart part;
        part.parent = swimSplashBlueprint->Instantiate(agent->Animator()->Bone(bone));
        part.parent->FindAllInChildren(part.splashParticles);
        part.splashSound = part.parent->FindInChildren<engine::AudioSource>();
        splashableParts.Add(bone, part);
    }
}

void SwimController::OnDeinitialize() {
    topSwimDetector->OnStartSwim.Remove(this, &SwimController::OnStartSwim);
    topSwimDetector->OnEndSwim.Remove(this, &SwimController::OnEndSwim);
    bottomSwimDetector->OnEndSwim.Remove(this, &SwimController::OnEndSwim);
    footSwimDetector->OnStartSwim.Remove(this, &SwimController::OnAsignFootstepWater);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Respawned, this, &SwimController::TakeBreath);
}

// --- Where he is

bool SwimController::IsOnGround() const { return m_Player->IsGrounded(); }
bool SwimController::IsDriving() const { return m_Player->CharacterModesHandler()->IsRunningAnyVehicleDrivers(); }
bool SwimController::HasLeftWater() const {
    // Both must be out: at the surface the upper one may leave the water while he still swims.
    return !topSwimDetector->IsInsideWater() && !bottomSwimDetector->IsInsideWater();
}
// The flag changes only when a splash event comes, so the foot detector is asked as well.
// Otherwise he would still count as wading after walking ashore.
bool SwimController::WalkingInWater() const { return walkInWater && footSwimDetector->IsInsideWater(); }

float SwimController::DepthUnderwater() const {
    // Negative when his eyes are above the surface. With the surface at 10 and the feeler at 9.5
    // it gives 0.25; with the feeler at 10 it gives -0.25.
    return usedWater ? usedWater->WaterSurfaceYpos() - EyesBelowSurface - topSwimDetector->Sceneling()->Position().y
                     : 0;
}

/// In that water, not only lower than its surface.
bool SwimController::IsUnderwater() const {
    return usedWater && DepthUnderwater() > 0 && usedWater->IsInsideWater(topSwimDetector->Sceneling()->Position());
}

void SwimController::FeelWater() {
    for (const auto& detector : {topSwimDetector, bottomSwimDetector, footSwimDetector}) detector->CheckWater();
}

// Both detectors in the water allow swimming. The lower one alone allows it only off the ground,
// as when he floats at the surface; on the ground he wades. The upper one alone, or neither,
// refuses it. Climbing refuses it in each case.
bool SwimController::Runnable() {
    if (!m_Player->IsAlive() || IsOn(m_Player->ClimbController())) return false;
    const bool isTopIn = topSwimDetector->IsInsideWater(), isBottomIn = bottomSwimDetector->IsInsideWater();
    if ((isTopIn && !isBottomIn) || (isBottomIn && !isTopIn && IsOnGround())) {
        OnEndSwim();
        return false;
    }
    return isTopIn || isBottomIn;
}

void SwimController::OnStartSwim(const Ref<Water>& water) {
    // On the ground the water must cover even the top of the upper detector, so that he wades as
    // long as he can stand.
    if (IsOn(m_Player->FlyController()) || (IsOnGround() && !topSwimDetector->IsTopInsideWater())) return;
    // Kept even if Run refuses, because IsUnderwater needs it and FollowModes can then start
    // swimming later.
    usedWater = water;
    Run();
}

void SwimController::OnEndSwim() {
    // Off the ground one wet detector is enough to go on, so bobbing at the surface does not end
    // swimming.
    if (running && (IsOnGround() || HasLeftWater())) Stop();
}

// --- Beginning and end

void SwimController::Run() {
    if (running || !isSpawned || !Runnable()) return;
    if (m_Player->FlyController()) m_Player->FlyController()->Stop();
    if (m_Player->GlideController()) m_Player->GlideController()->Stop();
    if (m_Player->ExoskeletonController()) m_Player->ExoskeletonController()->Stop();
    // A running rope has precedence and swimming does not begin. FollowModes tries again in later
    // frames if he is under water.
    if (const auto& rope = m_Player->RopeController()) {
        if (rope->Running()) return;
        rope->FixingRotation = false;
    }
    running = true;
    characterRotator->Interrupt();
    smoothInput = {};
    // Ended in Stop for the same object. The running flag guards both methods, so the two calls
    // come in pairs.
    GravitySuspension::Begin(*this, drag);
    refreshTimer.Run(0.01f);
    triedKickOffVehicle = false;
    // Cleared before PutWeaponAway, which writes it only if he holds a weapon. A gun from an
    // earlier swim would otherwise come back in Stop.
    m_StoredGun = GunType::Unknown;
    PutWeaponAway();
    // In a vehicle the message waits until LeaveSinkingVehicle has got him out.
    if (!IsDriving()) ServiceLocator::SendMessage(MessageID::Player::SwimingStarted, this);
}

void SwimController::Stop() {
    if (!running) return;
    running = false;
    animatorHandler->SetSwim(false);
    GravitySuspension::End(*this);
    // Only a rope or flight pulls him out with a splash. This must come before usedWater is
    // cleared, or WaterSplash would do nothing.
    if (IsOn(m_Player->RopeController()) || IsOn(m_Player->FlyController())) WaterSplash();
    horizontalInput = verticalInput = UpDownInput = 0;
    if (m_Player->WeaponInventory()) m_Player->WeaponInventory()->SwitchToUnarmed(m_StoredGun);
    // Keeps his heading and drops the tilt of a dive. A turn that is already under way is left to
    // finish.
    if (!characterRotator->FixingRotation)
        characterRotator->StandUp(engine::Quaternion::Euler(0, Sceneling()->EulerAngles().y, 0), bodyCenter);
    // Push holds the detectors upright in the world; from here they follow his body again.
    swimDetectorsParent->SetLocalRotation({});
    usedWater = {};
    wasUnderwater = false;
    ServiceLocator::SendMessage(MessageID::Player::SwimingStopped, this);
}

void SwimController::PutWeaponAway() {
    const auto& inventory = m_Player->WeaponInventory();
    if (!inventory) return;
    // What a sinking vehicle made him put away before is still his.
    if (const auto weapon = m_Player->Weapons()->CurrentWeapon()) m_StoredGun = weapon->GetGunType();
    inventory->SwitchToUnarmed(GunType::Unknown);
}

// --- Each frame

void SwimController::Control(bool isUpHeld, bool isDownHeld, bool isSprintHeld, float horizontalAxis,
                             float verticalAxis) {
    // While he drives, the vehicle has the controls and swimming runs for the sake of oxygen
    // alone.
    if (!running || IsDriving()) return;
    if (const auto& fire = m_Player->HumanFireManager(); fire && fire->IsBurning()) fire->StopFire();
    horizontalInput = horizontalAxis;
    // Sprint overrides the axis, even when it points backwards.
    verticalInput = isSprintHeld ? 1 : engine::Clamp(verticalAxis, -1, 1);
    // Without a key the pose rests at 0.5, between level and fully up.
    UpDownInput = isUpHeld ? 1 : isDownHeld ? -1 : 0.5f;

    // Two units a second: from 0 to a full stroke takes half a second, at any frame rate.
    const float most = 2 * engine::Time::Delta();
    smoothInput = {engine::MoveTowards(smoothInput.x, horizontalInput, most),
                   engine::MoveTowards(smoothInput.y, verticalInput, most)};
    animatorHandler->SetSwim(true);
    animatorHandler->SetSwimX(smoothInput.x);
    animatorHandler->SetSwimZ(smoothInput.y);
    animatorHandler->SetSwimY(engine::MoveTowards(animatorHandler->SwimY(), UpDownInput, most));
    animatorHandler->SetUnderwater(engine::MoveTowards(animatorHandler->Underwater(), IsUnderwater() ? 1 : 0, most));
}

void SwimController::OnFrame(float) {
    if (!isSpawned) return;
    // After he has left the water he goes on breathing until his oxygen is full again.
    if ((running || currentOxygen < maxOxygen) && refreshTimer.Done()) Breathe();
    FollowModes();
    if (HasLeftWater()) OnEndSwim();
    // Set last, because FollowModes compares it with the present state to notice the moment he
    // dives or surfaces.
    wasUnderwater = IsUnderwater();
}

void SwimController::Breathe() {
    // Restarted before the checks below, so that a missing part logs an error once in a breath and
    // not in each frame.
    refreshTimer.Run(BreathSeconds);
    if (!headTransform) return engine::Log::Error("Head transform is not assigned!");
    if (!m_Player->CharacterModesHandler()) return engine::Log::Error("ModesHandler is null!");
    // The head bone is tested besides the feeler, since the animation can lift the head out while
    // the feeler is still under.
    const bool isHeadBelow = running && usedWater && headTransform->Position().y < usedWater->WaterSurfaceYpos();
    // With the defaults a full supply of 100 lasts 125 breaths of 0.8, about 37.5 seconds, and
    // refills from zero in 7 breaths, about 2 seconds. In a vehicle the head alone decides.
    if (isHeadBelow && (IsUnderwater() || IsDriving()))
        currentOxygen = std::max(0.0f, currentOxygen - oxygenLoosingPerSecond);
    else
        currentOxygen = std::min(maxOxygen, currentOxygen + oxygenRecoveryPerSecond);
    // The exact comparison works because the loss above is clamped to 0. At the default 10 he
    // takes damage in each breath until he recovers some oxygen.
    if (currentOxygen == 0)
        m_Player->Health()->ApplyDamage(oxygenDamagePerSecond, DamageTypes::Internal, Sceneling(), {}, 0);
    if (running && !triedKickOffVehicle) LeaveSinkingVehicle();
}

/// In a car the driver handles this.
void SwimController::LeaveSinkingVehicle() {
    const Ref<AbstractVehicleDriver> driver = m_Player->GetActiveVehicleDriver();
    if (!driver || driver.As<CarDriver>()) return;
    // Set only once such a vehicle is found, so that the check repeats in each breath until then
    // and the exit happens once in a swim. Run resets it.
    triedKickOffVehicle = true;
    const Ref<VehicleComponents> vehicle = driver->Vehicle();
    if (const auto mech = vehicle ? vehicle->FindComponent<MechManager>() : nullptr) mech->Deactivate();
    m_Player->CharacterModesHandler()->StopRunningVehicleDrivers();
    if (vehicle) {
        vehicle->KickOffCurrentDriver(true, false, false);
        vehicle->KickOffPassenger(true);
        vehicle->SetPlayerControlled(false);
    }
    PutWeaponAway();
    // Run held this message back because he was driving.
    ServiceLocator::SendMessage(MessageID::Player::SwimingStarted, this);
}

/// Diving ends his other modes, and flying out of the water ends swimming.
void SwimController::FollowModes() {
    const auto& fly = m_Player->FlyController();
    const auto& climb = m_Player->ClimbController();
    const bool isUnderwater = IsUnderwater();
    // Only at the moment of diving. Both modes must end before Run, which refuses while he climbs.
    if (isUnderwater && !wasUnderwater && (IsOn(fly) || IsOn(climb))) {
        if (IsOn(fly)) fly->Stop();
        if (IsOn(climb)) climb->Stop();
        Run();
    }
    if (!isUnderwater && wasUnderwater && IsOn(fly)) Stop();
    // Tried in each frame, for when he got under water without a start that succeeded, for example
    // because a rope was running.
    if (isUnderwater && !running &&
        (animatorHandler->AirborneState().Running() || animatorHandler->GroundedState().Running()))
        Run();
}

// --- Each physics step

void SwimController::OnPhysicsStep(float step) {
    if (!running || IsDriving()) return;
    // True once the feeler is more than 0.25 metres above the surface: at 10.3 over a surface at
    // 10 the depth is -0.55, below -0.5. Without water the depth is 0 and this does not stop him.
    // It stands before the kinematic check so that swimming ends for such a body too.
    if (DepthUnderwater() < -2 * EyesBelowSurface) return Stop();
    if (m_Rigidbody->IsKinematic()) return;
    Push(step);
    StayBelowSurface(step);
}

void SwimController::Push(float step) {
    const Ref<engine::Sceneling> camera = gameplayDirector->Camera()->Sceneling();
    const Vector3 ahead = camera->Forward(), aheadFlat = ahead.Flat().Unit(), right = camera->Right().Flat().Unit();
    // Taken from the animator and not from the input, so that the thrust follows the stroke he is
    // seen to make. A sprint at 2 doubles the force.
    const float forward = m_Player->Animator()->Float("Forward");
    const bool isUnderwater = IsUnderwater();
    constexpr float FullStroke = 1.01f; // a sprint goes on to 2; some headings end just above 1
    if (forward > FullStroke) m_Player->EnergyManager()->ConsumeFastSwimEnergy(step);

    if (!characterRotator->FixingRotation) {
        const engine::Quaternion wanted = engine::Quaternion::Look(isUnderwater ? ahead : aheadFlat);
        RigidbodyExt::TurnAbout(m_Rigidbody, RotateTowards(m_Rigidbody->Rotation(), wanted, movingTurnSpeed),
                                bodyCenter);
        // Undoes the turn for the detectors. If they tilted with him, a dive head first would put
        // the upper one below the lower one.
        swimDetectorsParent->SetRotation({});
    }

    // Backwards he moves level, whatever the view, and at half force, the sideways part included.
    // Forwards he goes where the camera looks, also up and down.
    const Vector3 push = verticalInput < 0 ? (aheadFlat * forward + right * horizontalInput) * 0.5f
                                           : ahead * forward + right * horizontalInput;
    Vector3 force = push * moveForce;
    // Looking slightly down is usual for a camera behind him and must not make him sink. At a
    // stroke of 1 and a view height of -0.3 he would be pressed down with 165 newtons; this
    // replaces that and takes away any rise.
    if (!isUnderwater && !IsOn(m_Player->FlyController()) && ahead.y > -SlightlyDown && ahead.y < 0) {
        force.y = SurfaceForce;
        const Vector3 velocity = m_Rigidbody->Velocity();
        m_Rigidbody->SetVelocity({velocity.x, std::min(velocity.y, 0.0f), velocity.z});
    }
    m_Rigidbody->AddForce(force);
}

/// Whatever his speed, he stops at the surface.
void SwimController::StayBelowSurface(float step) {
    // In flight there is no limit, or he could not leave the water.
    if (!usedWater || IsOn(m_Player->FlyController())) return;
    const float upright = bodyCenter->Position().y - bodyCenter->LocalPosition().y; // he may still lean from a dive
    // The height his feet may still rise, negative when they are too high already. With the
    // surface at 10, an offset of -1.5 and feet at 8.4 it is 0.1.
    float room = usedWater->WaterSurfaceYpos() + MaxOffsetFromTop - upright;
    if (IsOnGround()) room = std::max(room, 0.0f); // a beach leads him out
    const Vector3 velocity = m_Rigidbody->Velocity();
    // The speed that uses up the room in exactly one step: 0.1 metres in 0.02 seconds allow 5
    // metres a second. A negative room turns into a downward speed that brings him back.
    m_Rigidbody->SetVelocity({velocity.x, std::min(velocity.y, room / step), velocity.z});
}

// --- Splashes

void SwimController::WaterSplash() {
    if (usedWater) usedWater->ManualSplash(Sceneling()->Position(), ExitSplash);
}
void SwimController::LeftHandSplash() { PlaySwimSplash(HumanBone::LeftHand); }
void SwimController::RightHandSplash() { PlaySwimSplash(HumanBone::RightHand); }
void SwimController::LeftFootSplash() { PlaySwimSplash(HumanBone::LeftFoot); }
void SwimController::RightFootSplash() { PlaySwimSplash(HumanBone::RightFoot); }

void SwimController::PlaySwimSplash(HumanBone bone) {
    // Cleared first, so that an event out of the water also ends wading.
    walkInWater = false;
    if (!isSpawned || (!running && !footSwimDetector->IsInsideWater())) return;
    walkInWater = !running;
    const SplashableBodyPart* part = splashableParts.Find(bone);
    // Almost standing still, he makes no splash, but the wading flag above is already set.
    if (!part || std::abs(m_Player->Animator()->Float("Forward")) < 0.2f) return;

    // Measured from the bone, because the splash object itself was moved to the surface by the
    // last splash.
    Vector3 place = part->parent->Parent()->Position();
    if (usedWater) place.y = usedWater->WaterSurfaceYpos();
    part->parent->SetPose(place, {});
    part->parent->SetLocalScale(Vector3::One * (walkInWater ? 2 : 1));
    for (const auto& particles : part->splashParticles) {
        particles->Clear(false);
        particles->Play(false);
    }
    const auto& clips = walkInWater ? waterFootstepsClips : swimAudioClips;
    // Particles have already started, so a missing sound costs only the sound.
    if (!part->splashSound || clips.IsEmpty()) return;
    part->splashSound->SetClip(clips[engine::Random::Range(0, clips.Count())]);
    part->splashSound->SetPitch(1 + engine::Random::Range(-0.1f, 0.1f));
    part->splashSound->Play();
}

}
