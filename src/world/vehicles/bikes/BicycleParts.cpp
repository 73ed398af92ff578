/*
 * Gives bicycles their wheel spin, springs, rest poses, sounds and rider animation. The simple
 * animator turns parts at rates computed from a speed handed to it, while the other classes work
 * from a BicycleController and read its parts, bodies, joints and input state. Suspension setup
 * writes rest poses and joint springs, after which each frame copies the physical parts onto the
 * meshes. Poses must be recorded before the bicycle first moves, since each later enable, disable,
 * spawn and despawn writes them back and stops the bodies.
 */
#include "world/vehicles/bikes/BicycleParts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Joint.h"
#include "foundation/util/scene/RotateObject.h"
#include "world/characters/HumanAgent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/bikes/BicycleController.h"
#include "world/vehicles/riding/RideControls.h"

ENGINE_DESCRIBE(App::BicycleAnimator) {
    ENGINE_FIELD(wheelDiameter);
    ENGINE_FIELD(pedalsRatio);
    ENGINE_FIELD(frontWheel);
    ENGINE_FIELD(backWheel);
    ENGINE_FIELD(pedals);
    ENGINE_FIELD(handles);
}
ENGINE_DESCRIBE(App::SuspensionManager) {
    ENGINE_FIELD(enable);
    ENGINE_FIELD(fSuspension);
    ENGINE_FIELD(rSuspension);
    ENGINE_FIELD(frontSpring);
    ENGINE_FIELD(frontDamper);
    ENGINE_FIELD(rearSpring);
    ENGINE_FIELD(rearDamper);
    ENGINE_FIELD(chain);
    ENGINE_FIELD(frontSuspensionMesh);
    ENGINE_FIELD(spring);
    ENGINE_FIELD(fWheelInitLocalPos);
    ENGINE_FIELD(chainInitLocalRot);
    ENGINE_FIELD(frontSuspensionInitLocalRot);
    ENGINE_FIELD(springInitLocalScale);
}
// No fields are listed, because SavePositions gathers the poses and bodies at run time.
ENGINE_DESCRIBE(App::BicycleResetor) {}
ENGINE_DESCRIBE(App::BicycleSounds) {
    ENGINE_FIELD(pedallingAudioSource);
    ENGINE_FIELD(bodyHitAudioSource);
    ENGINE_FIELD(tyreHitFAudioSource);
    ENGINE_FIELD(tyreHitRAudioSource);
}
ENGINE_DESCRIBE(App::CyclistAnimController) {}

namespace App {

using engine::Clamp, engine::Clamp01, engine::ConfigurableJoint, engine::JointAxis, engine::Motion;

void BicycleAnimator::OnObjectCreated() {
    // A speed set before creation must survive, so the parts are put at rest only if SetSpeed has
    // not run yet.
    if (!initialized) SetSpeed(0, 0);
}

void BicycleAnimator::SetSpeed(float speed, float steerAngle) {
    initialized = true;
    // A diameter of zero or less stops the spin instead of dividing by zero.
    const float rate = wheelDiameter > 0 ? speed * engine::ToDegrees / wheelDiameter : 0;
    frontWheel->rate = backWheel->rate = rate;
    pedals->rate = rate * pedalsRatio;
    handles->SetLocalEulerAngles({0, steerAngle, 0});
}

void BicycleAnimator::UpdateRotateObjects(bool isOn) {
    for (const auto& spinner : {frontWheel, backWheel, pedals})
        if (spinner) spinner->SetEnabled(isOn);
}

// --- Suspension

void SuspensionManager::OnObjectCreated() {
    bicycleController = FindComponent<BicycleController>();
    Setup();
}

// Returns the meshes to their stored rest poses, then configures the joints: the fork may slide
// 0.01 either way along y against the front spring, and the swing arm turns freely about x, held
// by the rear spring alone.
void SuspensionManager::Setup() {
    bicycleController->cycleGeometry.fWheelVisual->SetLocalPosition(fWheelInitLocalPos);
    if (chain) chain->SetLocalRotation(chainInitLocalRot);
    if (frontSuspensionMesh) frontSuspensionMesh->SetLocalRotation(frontSuspensionInitLocalRot);
    if (spring) spring->SetLocalScale(springInitLocalScale);
    const JointAxis locked{.motion = Motion::Locked};
    const JointAxis fork{Motion::Limited, -0.01f, 0.01f, 10000, 500, {frontSpring, frontDamper}};
    const JointAxis swingArm{.motion = Motion::Free, .drive = {rearSpring, rearDamper}};
    // With `enable` off both joints are locked, and OnFrame leaves the meshes where Setup put
    // them.
    if (fSuspension) fSuspension->FindComponent<ConfigurableJoint>()->SetAlong(1, enable ? fork : locked);
    if (rSuspension) rSuspension->FindComponent<ConfigurableJoint>()->SetAbout(0, enable ? swingArm : locked);
}

void SuspensionManager::OnFrame(float) {
    constexpr float FullSwing = 20; // degrees
    if (!enable || !bicycleController->IsEnabled()) return;
    const CycleGeometry& parts = bicycleController->cycleGeometry;
    parts.fWheelVisual->SetPosition(bicycleController->fPhysicsWheel->Position());
    if (frontSuspensionMesh && parts.lowerFork) frontSuspensionMesh->SetRotation(parts.lowerFork->Rotation());
    if (!rSuspension) return;
    if (chain) chain->SetRotation(rSuspension->Rotation());
    // A pitch of 10 degrees is half of FullSwing and takes 0.5 off the spring's y scale.
    // Subtracting from the rest scale keeps the change from adding up over frames; outside the
    // range the last scale stays.
    if (const float pitch = rSuspension->EulerAngles().x; spring && pitch > 0 && pitch < FullSwing)
        spring->SetLocalScale(springInitLocalScale - engine::Vector3::Up * (pitch / FullSwing));
}

// --- Rest poses

void BicycleResetor::SavePositions() {
    // Records once only, as a second pass would store poses already changed by riding.
    // ResetPositions calls this too, so a reset that comes before creation still has poses to
    // restore.
    if (!saved.IsEmpty()) return;
    const auto controller = FindComponent<BicycleController>();
    suspensionManager = FindComponent<SuspensionManager>();
    Sceneling()->FindAllInChildren(allRigidbodies, true);
    const auto save = [&](std::initializer_list<engine::Ref<engine::Sceneling>> objects) {
        for (const auto& object : objects)
            if (object) saved.Add({object, object->LocalPosition(), object->LocalRotation(), object->LocalScale()});
    };
    const CycleGeometry& parts = controller->cycleGeometry;
    save({controller->fPhysicsWheel, controller->rPhysicsWheel, parts.fGear, parts.crank, parts.fWheelVisual,
          parts.handles, parts.lowerFork, parts.lPedal, parts.rPedal, parts.RWheel});
    if (parts.fWheelVisual->ChildCount() > 0) save({parts.fWheelVisual->Child(0)});
    if (const auto& springs = suspensionManager)
        save({springs->fSuspension, springs->frontSuspensionMesh, springs->rSuspension, springs->spring,
              springs->chain});
}

void BicycleResetor::ResetPositions() {
    SavePositions();
    for (const auto& [object, position, rotation, scale] : saved)
        if (object) object->SetLocalPose(position, rotation, scale);
    // Moving the parts back would not stop them: without this the bodies would carry their old
    // motion into the restored pose.
    for (const auto& body : allRigidbodies) {
        if (!body) continue;
        body->SetVelocity({});
        body->SetAngularVelocity({});
        if (!suspensionManager) body->SetKinematic(false);
    }
}

// --- Sounds

static void PlayBicycleHit(engine::AudioSource& source, float& coolDown, float pitch, float volume) {
    // The cool-down restarts at 1 and OnUpdate takes deltaTime off it, so a source sounds at most
    // about once a second.
    if (coolDown > 0) return;
    coolDown = 1;
    source.SetPitch(pitch);
    source.SetVolume(volume);
    source.Play();
}

void BicycleSounds::OnUpdate(float deltaTime) {
    const auto& bicycle = vehicle->bicycleController;
    if (!bicycle || !bicycle->IsEnabled() || !bicycle->Rb) return;
    const float speed = bicycle->Rb->Velocity().Length();
    // Up to 2 m/s the volume follows the speed and reaches 0.5. Above that, throttle on the ground
    // raises the pitch with speed, to 1.5 at 10 m/s and never past 3; coasting or flying fades the
    // volume by 1 per second down to 0.2.
    if (speed <= 2) {
        pedallingAudioSource->SetVolume(speed * 0.25f);
    } else if (bicycle->rawCustomAccelerationAxis > 0 && !bicycle->IsAirborne) {
        pedallingAudioSource->SetPitch(Clamp(speed * 0.05f + 1, 1, 3));
        pedallingAudioSource->SetVolume(bicycle->customAccelerationAxis + 0.5f);
    } else {
        pedallingAudioSource->SetVolume(Clamp(pedallingAudioSource->Volume() - deltaTime, 0.2f, 1));
    }

    // Stays at 1 while the hop is held, then runs out in 0.2 s. Clamp01 makes it land on exactly
    // 0, which the tyre test below relies on.
    hopCoolDown = bicycle->bunnyHopInputState == 1 ? 1 : Clamp01(hopCoolDown - 5 * deltaTime);
    // A force of 800 gives pitch 0.8 and volume 0.16; the volume stops growing at 1000 and the
    // pitch at 1500.
    const auto tyre = [&](engine::AudioSource& source, float& coolDown, float force) {
        if (force > 500 && hopCoolDown == 0)
            PlayBicycleHit(source, coolDown, Clamp(force / 1000, 0.75f, 1.5f), std::min(force / 5000, 0.2f));
    };
    const float front = bicycle->fWheelRbJoint->Force().Length();
    tyre(*tyreHitFAudioSource, fHitCoolDown, front);
    tyre(*tyreHitRAudioSource, rHitCoolDown, bicycle->rWheelRbJoint->Force().Length());
    // This hit ignores the hop cool-down and has a wait of its own, so a hard landing can sound
    // together with the tyre.
    if (front > 1000) PlayBicycleHit(*bodyHitAudioSource, bHitCoolDown, std::min(front / 1000, 3.0f), front / 1000);
    for (float* coolDown : {&fHitCoolDown, &rHitCoolDown, &bHitCoolDown}) *coolDown = Clamp01(*coolDown - deltaTime);
}

void CyclistAnimController::OnFrame(float) {
    // Without a bicycle nothing is sent, so the values of the last ride are not cleared here.
    if (!CurrentBicycleController) return;
    const BicycleController& bicycle = *CurrentBicycleController;
    PlayerAnimatorHandler& animatorHandler = *humanOwner->PlayerAnimatorHandler();
    animatorHandler.SetBicycleSpeed(ForwardSpeed(*bicycle.Rb));
    animatorHandler.SetOnGround(!bicycle.IsAirborne);
    animatorHandler.SetBicycleSprint(bicycle.Sprint());
    animatorHandler.SetJump(float(bicycle.bunnyHopInputState));
}

}
