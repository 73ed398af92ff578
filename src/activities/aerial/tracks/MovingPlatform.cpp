/*
 * Moves the pieces of a course under the player's car and starts or alters a few other objects
 * there. A TrackManager hands itself to a platform through Initialize(track), and from then on
 * each physics step compares the ground contacts of that track's car with the platform's own
 * collider. A ridden platform may soften the car's springs, and one that waits for the car begins
 * its tour. ResetTransformations() and the Respawn message bring platforms back to their start.
 * The small components after them need no platform and act on scene events, frames or physics
 * steps.
 */
#include "activities/aerial/tracks/MovingPlatform.h"

#include "activities/aerial/tracks/TrackManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponents.h"

namespace App::AirTracks {

using engine::Payload, engine::Ref;

// The track is stored before the virtual Initialize() is called, so a derived platform's version
// runs as well and can already use it.
void MovingPlatform::Initialize(const Ref<TrackManager>& track) {
    assignedTrack = track;
    Initialize();
}

// The start pose is a world pose, so it fits only while the course stands where it stood at this
// call.
void MovingPlatform::Initialize() {
    thisCollider = FindComponent<engine::Collider>();
    _rigidbody = FindComponent<engine::Body>();
    initPosition = Sceneling()->Position();
    initRotation = Sceneling()->Rotation();
}

void MovingPlatform::ResetTransformations() {
    if (!ResetToInitTransformations) return;
    Sceneling()->SetPose(initPosition, initRotation);
    if (!_rigidbody) return;
    // A body is also let loose and stopped, or it would leave the start pose with the speed it had
    // before.
    _rigidbody->SetKinematic(false);
    _rigidbody->SetVelocity({});
    _rigidbody->SetAngularVelocity({});
}

void MovingPlatform::SetSprings(const engine::Suspension& suspension) const {
    if (!WheelsSpringFix) return;
    for (const auto& wheel : testedCar->AllWheelColliders) wheel->SetSuspension(suspension);
}

// The car is not made a child: wheels take over the velocity of the body that they stand on.
void MovingPlatform::OnPhysicsStep(float) {
    constexpr float SoftSpring = 2000; // newtons per metre
    if (!assignedTrack || !assignedTrack->PlayersCar) return;
    // For a new car the suspension of its first wheel is kept and later given back to all its
    // wheels, so they are expected to share one. Clearing m_IsCarrying makes the first ride count
    // as a change.
    if (testedCar != assignedTrack->PlayersCar) {
        testedCar = assignedTrack->PlayersCar;
        initSuspensionSpring = testedCar->AllWheelColliders[0]->Suspension();
        m_IsCarrying = false;
    }
    // With four wheels, one in the air does not end the ride, and two on the edge do not begin it.
    const bool isRiding = std::ranges::count_if(testedCar->AllWheelColliders, [&](const auto& wheel) {
                              return wheel->GroundContact().collider == thisCollider;
                          }) >= 3;
    if (isRiding) OnColisionStarted();
    // The springs are written only when a ride begins or ends: the exchange stores the new state
    // and returns the old one, and equal states end the step here.
    if (std::exchange(m_IsCarrying, isRiding) == isRiding) return;
    SetSprings(isRiding ? engine::Suspension{SoftSpring, initSuspensionSpring.damper, initSuspensionSpring.target}
                        : initSuspensionSpring);
}

/// Runs through its points, pauses at the last, returns straight to the first and pauses there.
class LerpPositionPlatform final : public MovingPlatform {
    ENGINE_TYPE(LerpPositionPlatform)
    void Initialize() override {
        MovingPlatform::Initialize();
        ServiceLocator::SubscribeMessage(MessageID::AirTracks::Respawn, this,
                                         [this](const Payload&, const Payload&) { Restart(); });
        // They stay with the course, which is parked and brought back as a whole.
        for (const auto& point : movePoints) point->SetParent(Sceneling()->Parent());
        Restart();
    }
    void ResetTransformations() override { MovingPlatform::ResetTransformations(), Restart(); }

    void Restart() {
        // The old pause goes first, or its end would set a platform moving that has to wait for
        // the car.
        m_EndWait.Cancel();
        Sceneling()->SetPosition(movePoints[0]->Position());
        iteratedPointIt = lastPointIt = 0;
        t = 0;
        isWaiting = m_WaitsForCar = StartMovingOnCollision;
        if (!StartMovingOnCollision) SwitchToNextPoint();
    }

    void SwitchToNextPoint() {
        lastPointIt = iteratedPointIt;
        iteratedPointIt = (iteratedPointIt + 1) % movePoints.size();
        // With points 0, 1 and 2 the legs are 0-1, 1-2 and 2-0. The first pauses because it leaves
        // point 0, the last because it leads there, and 1-2 follows without a pause.
        if (lastPointIt == 0 || iteratedPointIt == 0) StartWait();
        const float length = Distance(movePoints[lastPointIt]->Position(), movePoints[iteratedPointIt]->Position());
        // The lower bound avoids a division by zero when two points share a place. At speed 2 a
        // leg of 4 gives 0.5 and takes 1 second; a leg of 10 counts as 5, gives 0.4 and takes 1.25
        // seconds.
        distanceMultiplier = MovingSpeed / engine::Clamp(length, 0.01f, 5.f);
        t = 0;
    }

    void StartWait() {
        isWaiting = true;
        m_EndWait = CallLater(StopDelay, [this] { isWaiting = false; });
    }

    void OnColisionStarted() override {
        // Only the first step of a ride after Restart() finds the flag set. The platform then
        // still pauses for StopDelay before it leaves.
        if (std::exchange(m_WaitsForCar, false)) SwitchToNextPoint();
    }

    void OnPhysicsStep(float step) override {
        MovingPlatform::OnPhysicsStep(step);
        if (isWaiting) return;
        t = engine::Clamp01(t + step * distanceMultiplier * MovingSpeed);
        // Added steps can end just below 1 through rounding. This closes the leg there and lets
        // the test below compare with exactly 1.
        if (t > 0.995f) t = 1;
        const engine::Vector3 place =
            engine::Lerp(movePoints[lastPointIt]->Position(), movePoints[iteratedPointIt]->Position(), t);
        _rigidbody ? _rigidbody->MoveTo(place, _rigidbody->Rotation()) : Sceneling()->SetPosition(place);
        if (t == 1) SwitchToNextPoint();
    }

    float MovingSpeed = 2; ///< a leg takes its length, at most 5, over the square of this in seconds
    float StopDelay = 2;   ///< seconds
    engine::List<Ref<engine::Sceneling>> movePoints; ///< at least two
    bool StartMovingOnCollision = false;
    // isWaiting covers both the pause at an end and the wait for the car; m_WaitsForCar marks only
    // the second.
    bool isWaiting = true, m_WaitsForCar = false;
    size_t iteratedPointIt = 0, lastPointIt = 0;
    float distanceMultiplier = 1, t = 0;
    engine::CallHandle m_EndWait;
};

// Turns its object steadily about an axis of the object itself, as the turn is multiplied on the
// right.
class RotateAroundAxis final : public engine::Component {
    ENGINE_TYPE(RotateAroundAxis)
    void OnPhysicsStep(float step) override {
        // AngleAxis() takes degrees: speed 1 and a step of 0.02 give about 1.15 degrees.
        const auto turn = engine::Quaternion::AngleAxis(speed * step * 180 / std::numbers::pi_v<float>, localAxis);
        if (const auto body = FindComponent<engine::Body>())
            body->MoveTo(body->Position(), body->Rotation() * turn);
        else
            Sceneling()->SetLocalRotation(Sceneling()->LocalRotation() * turn);
    }

    float speed = 0; ///< radians per second
    engine::Vector3 localAxis = engine::Vector3::Up;
};

// Plays a clip some time after its object is enabled; enabling it again runs the delay anew.
class DelayedAnimationStart final : public engine::Component {
    ENGINE_TYPE(DelayedAnimationStart)
    void OnObjectEnabled() override { m_timer.Run(delay); }
    void OnFrame(float) override {
        if (!m_timer.Done()) return;
        m_timer.Stop();
        FindComponent<engine::ClipPlayer>()->Play();
    }

    float delay = 1; ///< seconds
    DurationTimer m_timer;
};

/// Plays the clip above it when the player's car arrives.
class StartAnimationTrigger final : public engine::Component {
    ENGINE_TYPE(StartAnimationTrigger)
    void OnObjectCreated() override {
        _animation = Sceneling()->FindInParents<engine::ClipPlayer>();
        trackManager = Sceneling()->FindInParents<TrackManager>();
        if (!ResetAnimationOnRespawn) return;
        ServiceLocator::SubscribeMessage(MessageID::AirTracks::Respawn, this, [this](const Payload&, const Payload&) {
            // With CheckpointID 2, a respawn after two taken checkpoints rewinds the clip, and one
            // after three leaves it as it is.
            if (trackManager->TakenCheckpointsCount != CheckpointID) return;
            _animation->Play();
            _animation->Evaluate(0);
            // The clip must end up stopped, because OnTriggerEnter() starts only a clip that is
            // not playing.
            _animation->Stop();
        });
    }
    void OnTriggerEnter(const Ref<engine::Collider>& other) override {
        if (IsDrivenByPlayer(CarOf(other)) && !_animation->IsPlaying()) _animation->Play();
    }

    bool ResetAnimationOnRespawn = false;
    int CheckpointID = 0; ///< checkpoints that are taken in its section
    Ref<engine::ClipPlayer> _animation;
    Ref<TrackManager> trackManager;
};

/// Moves one level up the hierarchy.
class UnparentObject final : public engine::Component {
    ENGINE_TYPE(UnparentObject)
    void OnObjectCreated() override {
        if (const auto parent = Sceneling()->Parent()) Sceneling()->SetParent(parent->Parent());
    }
};

// Lets its own collider pass through the listed ones, which is set once at creation. The listed
// ones are not changed towards each other.
class DisableCollisionWith final : public engine::Component {
    ENGINE_TYPE(DisableCollisionWith)
    void OnObjectCreated() override {
        for (const auto& other : Colliders) FindComponent<engine::Collider>()->SetIgnored(other, true);
    }

    engine::List<Ref<engine::Collider>> Colliders;
};

}

ENGINE_DESCRIBE(App::AirTracks::MovingPlatform) {
    ENGINE_FIELD(ResetToInitTransformations);
    ENGINE_FIELD(WheelsSpringFix);
}
ENGINE_DESCRIBE(App::AirTracks::LerpPositionPlatform) {
    ENGINE_FIELD(MovingSpeed);
    ENGINE_FIELD(StopDelay);
    ENGINE_FIELD(movePoints);
    ENGINE_FIELD(StartMovingOnCollision);
}
ENGINE_DESCRIBE(App::AirTracks::RotateAroundAxis) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(localAxis);
}
ENGINE_DESCRIBE(App::AirTracks::DelayedAnimationStart) { ENGINE_FIELD(delay); }
ENGINE_DESCRIBE(App::AirTracks::StartAnimationTrigger) {
    ENGINE_FIELD(ResetAnimationOnRespawn);
    ENGINE_FIELD(CheckpointID);
}
ENGINE_DESCRIBE(App::AirTracks::UnparentObject) {}
ENGINE_DESCRIBE(App::AirTracks::DisableCollisionWith) { ENGINE_FIELD(Colliders); }
