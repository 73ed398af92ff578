/*
 * Chooses what the third-person rig looks at and which motor drives it: for a hero on foot,
 * climbing, gliding, in a wingsuit, in a vehicle or taking aim. The Set methods store a mode and
 * write its distances, offsets and pitch limits into shared motors. OnUpdate then runs
 * UpdateAnchor, which places the anchor for that mode and switches motors. ClearVehicle puts back
 * what OnInitialize read from the main motor, so that reading must come before any Set method.
 * Without a rig the mode is still kept, but no motor is touched.
 */
#include "world/player/camera/VistorCamera.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/WingsuitGlobalSettings.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/AimAssist.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/AnimationSimulator.h"
#include "world/player/ClimbController.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnchor.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/VistorInputSource.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/WreckHelper.h"

ENGINE_DESCRIBE(App::CameraAimingShootingSettings) { ENGINE_FIELD(m_Duration); }
ENGINE_DESCRIBE(App::VistorCamera) {
    ENGINE_FIELD(m_CameraAimingShootingSettings);
    ENGINE_FIELD(cameraController);
    ENGINE_FIELD(followMotorDelay);
    ENGINE_FIELD(vehicleMinPitch);
    ENGINE_FIELD(vehicleMaxPitch);
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

void VistorCamera::OnInitialize() {
    input = ServiceLocator::GetInput();
    animationSimulator = ServiceLocator::Get<AnimationSimulator>(false);
    // Created even without a rig, because the Set methods move the anchor before they check for
    // one.
    anchor = engine::Sceneling::Create("CameraAnchor")->AddComponent<CameraAnchor>();
    if (!cameraController) return;

    ThirdPersonCamera& rig = *cameraController;
    rig.Camera = ServiceLocator::GetCamera();
    // The main and the follow motor must exist under these names: their values are read right
    // below.
    aimingMotor = rig.GetMotor("1st Person View");
    mainMotor = rig.GetMotor("3rd Person Fixed");
    followMotor = rig.GetMotor("3rd Person Follow");
    kinematicMotor = rig.GetMotor("3rd Person Fixed Kinematic");
    targetingMotor = rig.GetMotor("Targeting");
    targetInMotor = rig.GetMotor("Targeting In");
    targetOutMotor = rig.GetMotor("Targeting Out");
    // Stays off until OnActivate has given it a pose and an anchor.
    rig.SetEnabled(false);
    minCameraDistance = rig.MinCollisionDistance;
    maxCameraDistance = mainMotor->MaxDistance;
    minPitch = mainMotor->MinPitch;
    maxPitch = mainMotor->MaxPitch;
    // SetWingsuit sets this speed to 0; ResetFollowYaw needs the copy to bring it back.
    followMotorYawSpeed = followMotor->YawSpeed;
    defaultOffset = mainMotor->Offset;
    followMotor->MinPitch = vehicleMinPitch;
    followMotor->MaxPitch = vehicleMaxPitch;
    rig.Anchor = anchor->Sceneling();
    if (const auto source = rig.FindComponent<VistorInputSource>()) source->Initialize(gameplayDirector->Saves());
    simpleAimAssist = rig.FindComponent<AimAssist>();
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this,
                                     [this](const engine::Payload&, const engine::Payload&) { firstFrame = true; });
    DisableAimAssist();
}

void VistorCamera::OnActivate() {
    if (!cameraController) return;
    // The picture goes on from where the last camera left it; after a shot, as it was before that.
    if (!CameraAnimationBase::IsAnyPlaying()) {
        // The order matters: the rig takes this object's world pose before the local pose is
        // zeroed, or the place to go on from would be lost.
        cameraController->Sceneling()->SetPose(Sceneling()->Position(), Sceneling()->Rotation());
        Sceneling()->SetLocalPosition({});
        Sceneling()->SetLocalRotation({});
    }
    // Comes before the rig is enabled, so that it starts with a current anchor. A time step of 0
    // keeps a running FrameShot blend where it is.
    UpdateAnchor(0);
    cameraController->SetEnabled(true);
    DisableAimAssist();
}

void VistorCamera::OnDeactivate() {
    if (cameraController) cameraController->SetEnabled(false);
    DisableAimAssist();
}

// Lasts only until the next activation or deactivation of this camera, as both turn it off again.
void VistorCamera::EnableAimAssist() {
    if (simpleAimAssist) simpleAimAssist->SetEnabled(true);
}
void VistorCamera::DisableAimAssist() {
    if (simpleAimAssist) simpleAimAssist->SetEnabled(false);
}

void VistorCamera::OnUpdate(float deltaTime) {
    if (!cameraController) return;
    const bool isTouched = input && input->ScreenPadOrStick.Touched();
    // Only the first frame of a touch counts. It hands the view to the player at once and cancels
    // a pending return to the follow motor; letting go starts that delay anew.
    if (isTouched && !lastTouched && vehicle) {
        followMotorTimer.Stop();
        Switch(followMotor, mainMotor);
    }
    if (!isTouched && lastTouched) followMotorTimer.Run(followMotorDelay);
    // Must be up to date before UpdateAnchor, since AnchorToVehicle reads it to decide whether the
    // follow motor may return.
    lastTouched = isTouched;
    UpdateAnchor(deltaTime);
}

// For these types AnchorToVehicle takes the heading from the way they move, not from the way their
// body faces.
static bool WalksRelativeToView(const VehicleComponents& vehicle) {
    return vehicle.type == VehicleType::Mech || vehicle.type == VehicleType::Transformer ||
           vehicle.type == VehicleType::Animal;
}

// Does nothing unless the first motor is the active one. So it can be called every frame without
// interrupting a third motor, such as the one for targeting.
void VistorCamera::Switch(const Ref<CameraMotor>& from, const Ref<CameraMotor>& to) {
    if (cameraController->ActiveMotor() == from) cameraController->ActivateMotor(to);
}

void VistorCamera::UpdateAnchor(float deltaTime) {
    const Ref<PlayerAgent> player = gameplayDirector->Player();
    if (!player) return;
    if (clearYawPitchTimer.Done()) {
        clearYawPitchTimer.Stop();
        followMotor->ClearTargetYawPitch();
    }
    const bool isGliding = player->GlideController() && player->GlideController()->Running();
    // Undoes the climbing offset provisionally each frame: while the climb runs, AnchorToPlayer
    // clears the offset again further down. Once it ends, the default simply stays. During a glide
    // or on a first frame the flag is kept, so the offset is restored later.
    if (!firstFrame && !isGliding && std::exchange(isActivateClimbing, false)) mainMotor->Offset = defaultOffset;

    const bool isAiming = player->AimingController() && player->AimingController()->IsAiming();
    bool isKinematic = false;
    if (mode == VistorCameraMode::Vehicle || mode == VistorCameraMode::Wreck)
        AnchorToVehicle();
    else if (mode == VistorCameraMode::PlayerAimingShooting)
        FrameShot(deltaTime);
    else if (!isAiming)
        isKinematic = AnchorToPlayer(player);

    // Comes after the choice by mode and overrides its anchor and motor. The frame after aiming
    // ends teleports once more, now to the target that the mode has chosen.
    if (isAiming) {
        anchor->Set(player->Sceneling(), {0, -0.2f, 0});
        anchor->TeleportToTarget();
        cameraController->ActivateMotor(aimingMotor);
    } else if (wasAiming) {
        anchor->TeleportToTarget();
    }
    wasAiming = isAiming;

    // The other modes choose their motors themselves. A first frame is left out too, and keeps the
    // motor that it has.
    if (mode == VistorCameraMode::Player && !firstFrame) {
        if (isKinematic) {
            Switch(mainMotor, targetOutMotor);
        } else if (cameraController->ActiveMotor() == kinematicMotor) {
            cameraController->ActivateMotor(targetInMotor);
        } else {
            Switch(followMotor, mainMotor);
            if (!isAiming) Switch(aimingMotor, mainMotor);
        }
    }
    // The flag is cleared only here, past the return for a missing player, so a respawn waits
    // until there is one to stand behind.
    if (std::exchange(firstFrame, false))
        cameraController->SetRotation(Quaternion::Euler(8, player->Sceneling()->EulerAngles().y, 0)); // behind him
}

void VistorCamera::AnchorToVehicle() {
    if (!vehicle) return;
    float heading = vehicle->Sceneling()->EulerAngles().y;
    const engine::Vector3 velocity =
        WalksRelativeToView(*vehicle) ? vehicle->Rigidbody()->Velocity().Flat() : engine::Vector3();
    // Remembers that a walker has set off; until then the body's own heading counts. For other
    // types the velocity is zero here, so they never set it.
    m_HasMoved |= velocity.Length() > 0.5f;
    if (m_HasMoved) {
        // A view that turned after its body would turn its way too, and lead it in circles.
        constexpr float Ahead = 60; // degrees
        const float view = cameraController->Sceneling()->EulerAngles().y;
        const float aside = engine::DeltaAngle(view, Quaternion::Look(velocity).EulerAngles().y);
        // At a standstill or when moving well aside of the view, the anchor keeps its heading and
        // the player's motor takes over.
        if (velocity.Length() < 0.5f || std::abs(aside) > Ahead) return Switch(followMotor, mainMotor);
        // Turns halfway towards the movement: a view at 350 degrees and a walk towards 30 are 40
        // apart, which gives 370, the same as 10. At 70 apart the line above would have returned.
        heading = view + aside / 2;
    }
    anchor->Sceneling()->SetEulerAngles({0, heading, 0});
    const bool isDone = followMotorTimer.Done();
    if (isDone) followMotorTimer.Stop();
    // Returns to the follow motor when the delay has run out, or at once if nobody touches the
    // stick and no delay is pending, as after getting in.
    if (isDone || (!lastTouched && !followMotorTimer.Running())) Switch(mainMotor, followMotor);
}

// The first case that fits wins, so a ragdoll or a climb goes before the wingsuit. True only for a
// fight with its own movement, which makes UpdateAnchor leave the main motor.
bool VistorCamera::AnchorToPlayer(const Ref<PlayerAgent>& player) {
    const auto climb = player->ClimbController();
    if (AgentExtensions::IsRagdolled(player) || player->GetVehicle()) { // his own place is the saddle meanwhile
        anchor->Set(player->PelvisTransform(), {});
    } else if (!climb || !climb->bodyCenter) {
        anchor->Set(player->Sceneling(), {0, 1, 0});
    } else if (firstFrame) {
        anchor->Set(climb->bodyCenter, {});
    } else if (climb->Running()) {
        anchor->Set(climb->bodyCenter, {0, -0.2f, 0});
        if (!std::exchange(isActivateClimbing, true)) mainMotor->Offset = {};
    } else if (mode == VistorCameraMode::WingSuit) {
        // SetWingsuit has already given the anchor its target; only the motor and the heading are
        // set here. A right axis of (1, 0, 0) crossed with up gives (0, 0, 1), however far he
        // leans about that axis.
        cameraController->ActivateMotor(followMotor);
        // From the right axis: the yaw of a body that leans past the horizontal is turned round.
        if (wingsuitHips)
            anchor->Sceneling()->SetRotation(
                engine::Quaternion::Look(Cross(wingsuitHips->Right(), engine::Vector3::Up)));
    } else if (player->GlideController() && player->GlideController()->Running()) {
        anchor->Set(player->Sceneling(), {0, 0.3f, 0});
    } else if (player->AdvancedFightController() && player->AdvancedFightController()->RunningCustomMovement() &&
               animationSimulator) {
        anchor->Set(animationSimulator->cameraAnchor, {0, 1, 0});
        return true;
    } else {
        anchor->Set(climb->bodyCenter, {});
    }
    return false;
}

void VistorCamera::FrameShot(float deltaTime) {
    CameraAimingShootingSettings& framing = m_CameraAimingShootingSettings;
    if (framing.IsSetOffest) return;
    if (framing.ElapsedTime < framing.Duration()) {
        framing.ElapsedTime += deltaTime;
        const float t = engine::Clamp01(framing.ElapsedTime / framing.Duration());
        // Starts from the value of the last frame, not from the first one, so it closes in faster
        // than t. With a duration of 0.5 s and steps of 0.1 s, 80, 48, 19, 4 and then 0 percent of
        // the way remain.
        targetingMotor->Offset = engine::Lerp(targetingMotor->Offset, framing.Offset, t);
        targetingMotor->Distance = engine::Lerp(targetingMotor->Distance, framing.DistanceByWeapon, t);
        return;
    }
    // Reached when the time is up, or at once for a duration of 0. Sets the exact values, after
    // which the flag keeps this method from writing to the motor until the next shot.
    targetingMotor->Offset = framing.Offset;
    targetingMotor->Distance = framing.DistanceByWeapon;
    framing.IsSetOffest = true;
    framing.ElapsedTime = 0;
}

// Leaves the active motor alone; SetPlayer chooses one afterwards.
void VistorCamera::ClearVehicle() {
    if (mode == VistorCameraMode::Player) return;
    mode = VistorCameraMode::Player;
    vehicle = {};
    wreck = {};
    if (!cameraController) return;
    cameraController->IsFixedUpdate = false;
    cameraController->MinCollisionDistance = minCameraDistance;
    cameraController->IgnoredTransforms.Clear();
    mainMotor->MaxDistance = maxCameraDistance;
    mainMotor->Offset = defaultOffset;
    // Needs the restored maximum from above: with a range of 0.15 to 4 metres, a vehicle's
    // distance of 9 becomes 4.
    mainMotor->Distance = engine::Clamp(mainMotor->Distance, minCameraDistance, maxCameraDistance);
    mainMotor->MinPitch = minPitch;
    mainMotor->MaxPitch = maxPitch;
}

void VistorCamera::SetPlayer() {
    ClearVehicle();
    if (cameraController) cameraController->ActivateMotor(mainMotor);
}

void VistorCamera::LevelView() {
    constexpr float Level = 10, Enough = 20, Speed = 240; // degrees, and a second
    if (!cameraController) return;
    const engine::Vector3 view = cameraController->Sceneling()->EulerAngles();
    // Leaves pitches between -10 and 30 degrees alone; 35 is 25 away from level and gets
    // corrected.
    if (std::abs(engine::DeltaAngle(Level, view.x)) < Enough) return;
    // The yaw is handed over as its difference from the anchor's, so a view at 120 degrees over an
    // anchor at 90 passes 30.
    mainMotor->SetTargetYawPitch(engine::DeltaAngle(anchor->Sceneling()->EulerAngles().y, view.y), Level, Speed, true);
}

// The vehicle must not be empty. No motor is activated here: AnchorToVehicle moves on from the
// main one when the stick is free.
void VistorCamera::SetVehicle(const Ref<VehicleComponents>& inVehicle) {
    mode = VistorCameraMode::Vehicle;
    // Setting the same vehicle again keeps what is known about its movement.
    if (vehicle != inVehicle) m_HasMoved = false;
    vehicle = inVehicle;
    const CameraViewSetting& view = vehicle->cameraViewSetting;
    anchor->Set(vehicle->Sceneling(), {0, view.height, 0});
    if (!cameraController) return;
    cameraController->IsFixedUpdate = false;
    cameraController->MinCollisionDistance = minCameraDistance;
    mainMotor->Distance = mainMotor->MaxDistance = followMotor->Distance = followMotor->MaxDistance = view.distance;
    mainMotor->Offset = {};
    mainMotor->MinPitch = view.vehicleMinPitch;
    mainMotor->MaxPitch = view.vehicleMaxPitch;
    followMotor->SetTargetYawPitch(0, 5, 300, true);
    // UpdateAnchor drops the target angles after this time; SetWingsuit shares the timer, so the
    // later call decides.
    clearYawPitchTimer.Run(1.5f);
    // Emptied first, or the parts of an earlier vehicle would go on being ignored.
    cameraController->IgnoredTransforms.Clear();
    for (const auto& collider : vehicle->AllColliders)
        if (collider && !collider->IsTrigger()) cameraController->IgnoredTransforms.Add(collider->Sceneling());
}

void VistorCamera::SetWreck(const Ref<WreckHelper>& inWreck) {
    mode = VistorCameraMode::Wreck;
    wreck = inWreck;
    // Keeps the offset, so that the view stays at the height it had over the vehicle.
    anchor->Set(wreck->Sceneling(), anchor->Offset());
    if (cameraController) cameraController->IsFixedUpdate = false;
}

void VistorCamera::SetWingsuit(const Ref<engine::Sceneling>& target) {
    mode = VistorCameraMode::WingSuit;
    if (const auto player = gameplayDirector->Player(); player && player->PlayerController())
        player->PlayerController()->controlled = true;
    wingsuitHips = target;
    const auto settings = SettingsManager::WingsuitGlobalSettings();
    anchor->Set(target, {0, settings->wingsuitCameraViewHeight, 0});
    if (!cameraController) return;
    cameraController->IsFixedUpdate = false;
    cameraController->MinCollisionDistance = minCameraDistance;
    followMotor->Distance = followMotor->MaxDistance = settings->cameraDistance;
    followMotor->MinPitch = settings->wingsuitMinPitch;
    followMotor->MaxPitch = settings->wingsuitMaxPitch;
    followMotor->SetTargetYawPitch(0, 27, settings->yawPitchSpeed, false);
    clearYawPitchTimer.Run(settings->clearYawPitchTime);
    // Stays 0 until ResetFollowYaw is called; ClearVehicle does not restore it.
    followMotor->YawSpeed = 0;
}

void VistorCamera::ResetFollowYaw() {
    if (followMotor) followMotor->YawSpeed = followMotorYawSpeed;
}

void VistorCamera::SetPlayerAimingShooting(const Ref<WeaponSettingsItem>& weapon) {
    constexpr float SeatedMiddle = 0.1f; // metres above a rider's own position
    mode = VistorCameraMode::PlayerAimingShooting;
    CameraAimingShootingSettings& framing = m_CameraAimingShootingSettings;
    framing.Offset = weapon ? weapon->AimingShootingSettings().CameraOffset() : Vector3(0.4f, -0.35f, 0.25f);
    framing.DistanceByWeapon = weapon ? weapon->AimingShootingSettings().CameraDistance() : 0.7f;
    // Makes FrameShot blend anew, also when the weapon changes during a shot.
    framing.IsSetOffest = false;
    framing.ElapsedTime = 0;
    if (const auto player = gameplayDirector->Player(); player && player->GetVehicle())
        anchor->Set(player->Sceneling(), {0, SeatedMiddle, 0}); // or it would look over a rider's head
    if (!cameraController) return;
    // Must be read before the targeting motor becomes active: the blend then starts at the
    // distance of the motor before it, without a jump.
    targetingMotor->Distance = cameraController->ActiveMotor()->Distance;
    // Keeps the rig right in physics steps while he shoots; the setters of the other modes switch
    // it off again.
    cameraController->IsFixedUpdate = true;
    cameraController->ActivateMotor(targetingMotor);
}

}
