/*
 * Takes a truck out of traffic for one collection and returns it afterwards. The physics step
 * drives the sequence: search for a full container, head for its AI point, then for the finish,
 * correct the pose, lift, back out and search again after a pause. The state is spread over the
 * current target, the collecting flag and the timers, so the order of the tests in that step
 * matters. IsFull on an AI point reserves it for one truck; GoBack and ReleasePoint give it up
 * again. The container's trigger can call in from outside to make the truck reverse or to end
 * backing out.
 */
#include "world/jobs/garbage/GarbageTruckAI.h"
#include "engine/physics/Body.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/jobs/garbage/DumpsterManager.h"
#include "world/jobs/garbage/GarbageSensors.h"
#include "world/jobs/garbage/GarbageSettings.h"
#include "world/jobs/garbage/GarbageTruckManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/traffic/AICarBoxSensor.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/SkidBrake.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

ENGINE_DESCRIBE(App::GarbageTruckAI) {}

namespace App {

using engine::Ref;
using engine::Vector3;

void GarbageTruckAI::OnInitialize() {
    vehicleModesHandler = GetComponentInChildrenSafe<VehicleModesHandler>(this);
    aiVehicleModesHandler = GetComponentInChildrenSafe<AIVehicleModesHandler>(this);
    manualVehicleController = GetComponentInChildrenSafe<ManualVehicleController>(this);
    targettingVehicleController = GetComponentInChildrenSafe<TargettingVehicleController>(this);
    skidBrake = GetComponentInChildrenSafe<SkidBrake>(this);
    m_Probes = GetComponentInChildrenSafe<CarNavigationRaycasts>(this);
    carCtrl = FindComponent<CarController>();
    garbageTruckManager = FindComponent<GarbageTruckManager>();
    containerDetector = FindInChildren<ContainerDetectorController>();
    // Kept because an approach sets its own speed; ResetParameters puts this one back.
    defaultTopSpeed = carCtrl->MaxSpeed();
    dumpsterManager = ServiceLocator::Get<DumpsterManager>();
}

void GarbageTruckAI::OnSpawn() {
    checkDumpsterTimer.Run(GarbageSettings::AiCheckDumpsterDelay);
    prevAIPoint = {};
    canMove = true;
    ResetParameters();
    ClearManualNavigate();
}

void GarbageTruckAI::OnPhysicsStep(float deltaTime) {
    if (!isInitialized || !vehicle->IsSpawned() || vehicleModesHandler->Mode() == VehicleMode::Empty) return;
    // A player at the wheel cancels the collection. This repeats on every step, which does no
    // harm: the point has been given up after the first.
    if (vehicleModesHandler->Mode() == VehicleMode::Player) {
        ReleasePoint();
        return ResetParameters();
    }
    // Has to come before the target tests, because GoBack clears the target and the step would
    // return before reaching it.
    if (m_BackOut) ContinueBackOut(deltaTime);
    // The search repeats every 2 s until it finds a target, then the timer is stopped.
    // CheckOtherDumpster starts it again after the collection.
    if (checkDumpsterTimer.Done()) {
        checkDumpsterTimer.Run(GarbageSettings::AiCheckDumpsterDelay);
        if (!Target()) FindTarget();
        if (!Target()) return;
        skidBrake->ForceBrake(1);
        garbageTruckManager->LiftDown();
        checkDumpsterTimer.Stop();
    }
    if (!Target()) return;
    if (reversingTimer.Done()) reversingTimer.Stop();
    // There are two ways into backing out: the lift has run its time, or 90 s have passed since
    // the point was chosen without a lift starting. The collecting test keeps the second from
    // cutting a lift short.
    if (liftingDumpsterTimer.Done() || (actionDumpsterTimer.Done() && !collecting)) return GoBack();
    // SetTarget is public, so a target can exist without a reserved point; the approach below
    // needs the point.
    if (!actualAIPoint) return;

    const float distance = FlatDistance();
    if (Target() == actualAIPoint->finish && canMove) ApproachFinish(distance, deltaTime);
    if (Target() == actualAIPoint->Sceneling() && distance <= GarbageSettings::DistanceBetweenAiAndAiPoint &&
        !collecting) {
        SetTarget(actualAIPoint->finish);
        carCtrl->SetNewSpeed(GarbageSettings::AiMaxSpeedToDumpster);
        skidBrake->ForceBrake(1);
    }
}

// Takes the first match in list order, not the nearest. The point visited last is skipped, so the
// truck does not turn straight back to it. IsFull means reserved on the point, but ready to be
// emptied on the container.
void GarbageTruckAI::FindTarget() {
    if (!dumpsterManager) return;
    for (const auto& spot : dumpsterManager->Dumpsters()) {
        const auto& point = spot->AIPoint();
        const auto& container = spot->ContainerParameters();
        if (!point || !container || !container->Sceneling()->IsActive() || point == prevAIPoint || point->IsFull ||
            !container->IsFull || container->PhysicActivated ||
            Distance(point->Position(), Position()) > GarbageSettings::AiCheckDistance)
            continue;
        actualAIPoint = point;
        point->IsFull = true;
        SetTarget(point->Sceneling());
        actionDumpsterTimer.Run(GarbageSettings::AiActionCollectDelay);
        return;
    }
}

void GarbageTruckAI::ApproachFinish(float distance, float deltaTime) {
    const auto isAsNearAsFinish = [&](const Ref<engine::Sceneling>& checkPoint) {
        return Distance(checkPoint->Position(), Position()) <= Distance(actualAIPoint->finish->Position(), Position());
    };
    // The side markers count only within 7 m of the finish. At 5 m from it with virtualLeft 4 m
    // away the truck is beside; at 8 m it is not, however near the marker is.
    const bool isBeside =
        distance <= GarbageSettings::AiDistanceForReversing &&
        (isAsNearAsFinish(actualAIPoint->virtualLeft) || isAsNearAsFinish(actualAIPoint->virtualRight));
    if (isBeside || isAsNearAsFinish(actualAIPoint->virtualBack)) SetTarget(actualAIPoint->Sceneling());
    if (AngleToTarget() <= GarbageSettings::AngleToleranceToVirtualMove) RotateToDumpster(deltaTime);
    // Distance alone is not enough: the fork's trigger must also have accepted a container, which
    // includes its angle test.
    if (distance <= GarbageSettings::DistanceBetweenAiAndDumpster && containerDetector->ActualContainer && !collecting)
        StartCollect();
}

void GarbageTruckAI::RotateToDumpster(float deltaTime) {
    GoTarget();
    const auto body = vehicle->Rigidbody();
    const auto target = Target();
    // In the target's own space x is the sideways offset from the line of approach. Only x is
    // moved towards 0, by at most 0.01 m in a step of 0.02 s, so progress along the line is left
    // to the driving.
    Vector3 local = target->PointToLocal(body->Position());
    local.x = engine::MoveTowards(local.x, GarbageSettings::DumpsterCorrectPosition,
                                  GarbageSettings::AiMaxMovementSpeedToDumpster * deltaTime);
    const Vector3 position = target->PointToWorld(local);
    // Yaw only: the suspension controls the truck's tilt.
    const float turn =
        SignedAngle((body->Rotation() * Vector3::Forward).Flat(), (target->Position() - position).Flat(), Vector3::Up);
    const float maxTurn = GarbageSettings::AiMaxRotateSpeedToDumpster * deltaTime;
    // The turn is limited in both directions: at 7 degrees per second a step of 0.02 s turns by
    // 0.14 degrees at most, even if 10 are missing.
    body->MoveTo(position, engine::Quaternion::Euler(0, engine::Clamp(turn, -maxTurn, maxTurn), 0) * body->Rotation());
}

void GarbageTruckAI::GoTarget() {
    if (Target() != actualAIPoint->finish || collecting) return;
    const float angle = AngleToTarget();
    // Steering grows with the error: if the car's maximum is 30 degrees, an error of 15 gives half
    // lock.
    const float lock = engine::InverseLerp(0, carCtrl->MaxSteer(), angle);
    const float side = Sceneling()->PointToLocal(Target()->Position()).x > 0 ? 1 : -1;
    const bool isAligned = angle <= GarbageSettings::AiDumpsterAngleTolerance;
    // Too close to correct the heading by driving on, the truck reverses for 5 s. The Running test
    // keeps the timer from being restarted on each step, which would prolong the reversing.
    if (!reversingTimer.Running() && !isAligned && FlatDistance() <= GarbageSettings::AiDistanceForReversing)
        reversingTimer.Run(GarbageSettings::AiReversingDelay);
    if (reversingTimer.Running())
        Drive(-1, -lock);
    else
        Drive(1, isAligned ? 0 : side * lock);
}

// The brake and the timer get the same duration, so the truck is held until the physics step sees
// the timer done and calls GoBack. Clearing canMove stops the pose corrections, which would
// otherwise shift the truck during the lift.
void GarbageTruckAI::StartCollect() {
    constexpr float LiftDuration = 15.7f; // seconds: a lift and some slack
    skidBrake->ForceBrake(LiftDuration);
    garbageTruckManager->SetActualContainer(Target()->FindInParents<ContainerParameters>());
    garbageTruckManager->Collect();
    liftingDumpsterTimer.Run(LiftDuration);
    StayAINavigate();
    collecting = true;
    canMove = false;
}

// ResetParameters must come first, since it clears collecting and m_BackOut and restores the
// normal speed, all of which are set anew below. actualAIPoint is kept although its reservation
// ends, because CheckOtherDumpster later turns it into the point to skip.
void GarbageTruckAI::GoBack() {
    ResetParameters();
    if (actualAIPoint) actualAIPoint->IsFull = false;
    collecting = canMove = true;
    carCtrl->SetNewSpeed(GarbageSettings::AiMaxSpeedToDumpster);
    m_BackOut = BackOut{};
    m_Probes->SetDelay(0); // the target controller sets them to return cached results
    Reversing();
}

// Each step adds its time to one of two counters, waited while braking and driven otherwise.
// Either one passing 10 s ends the manoeuvre, so 6 s of driving and 6 s of waiting may still go
// on. This covers a truck for which no trigger exit is reported.
void GarbageTruckAI::ContinueBackOut(float deltaTime) {
    constexpr float LongestDrive = 10, LongestWait = 10; // seconds
    // Waits for traffic behind it: from the middle of the crossing its turn would end on the pavement.
    if (m_Probes->backMiddle.Hit()) skidBrake->ForceBrake(1);
    (skidBrake->IsBreaking() ? m_BackOut->waited : m_BackOut->driven) += deltaTime;
    if (m_BackOut->driven > LongestDrive || m_BackOut->waited > LongestWait) StopCollect();
}

// Both the trigger exit and the time limits lead here. Whichever comes second finds collecting
// cleared and returns.
void GarbageTruckAI::StopCollect() {
    // The lift itself disables and enables the trigger, which is no reason to stop.
    if (!collecting || liftingDumpsterTimer.InProgress()) return;
    // Manual mode has to become Target mode first, because clearing the target in ResetParameters
    // switches to Common only from Target mode.
    ClearManualNavigate();
    ResetParameters();
    garbageTruckManager->LiftUp();
    CheckOtherDumpster();
}

void GarbageTruckAI::CheckOtherDumpster() {
    prevAIPoint = std::exchange(actualAIPoint, {});
    checkDumpsterTimer.Run(GarbageSettings::AiCheckDumpsterDelay);
}

void GarbageTruckAI::CheckDistanceAndRotation() {
    // The target is tested first because AngleToTarget dereferences it. Entering 8 degrees off
    // makes the truck reverse, 3 degrees off lets it go on.
    if (Target() && !collecting && AngleToTarget() > GarbageSettings::DumpsterAngleTolerance) Reversing();
}

void GarbageTruckAI::ResetParameters() {
    carCtrl->SetNewSpeed(defaultTopSpeed);
    collecting = false;
    liftingDumpsterTimer.Stop();
    actionDumpsterTimer.Stop();
    m_BackOut.reset();
    SetTarget({});
}

// The reservation is kept if the container belongs to a mission, or if no container is found above
// the point.
void GarbageTruckAI::ReleasePoint() {
    const auto point = std::exchange(actualAIPoint, {});
    const auto container = point ? point->FindInParents<ContainerParameters>(true) : nullptr;
    if (container && !container->InMission) point->IsFull = false;
}

Ref<engine::Sceneling> GarbageTruckAI::Target() const { return targettingVehicleController->TargetTransform(); }

void GarbageTruckAI::SetTarget(const Ref<engine::Sceneling>& target) {
    targettingVehicleController->SetTarget(target);
    const bool isTargetting = aiVehicleModesHandler->Mode() == AIVehicleMode::Target;
    // Clearing the target leaves Manual mode as it is, which lets GoBack drop the target and still
    // drive by hand. Setting one leaves Manual mode for Target.
    if (bool(target) != isTargetting)
        aiVehicleModesHandler->SetMode(target ? AIVehicleMode::Target : AIVehicleMode::Common);
}

// Height is ignored, so a slope or a raised marker does not lengthen the distance. A target must
// be set.
float GarbageTruckAI::FlatDistance() const { return (Target()->Position() - Position()).Flat().Length(); }

float GarbageTruckAI::AngleToTarget() const { return Angle(Sceneling()->Forward(), Target()->Position() - Position()); }

bool GarbageTruckAI::IsReversingNow() const {
    // The exact comparison works for the reversing calls here, since they pass -1 as a literal.
    return aiVehicleModesHandler->Mode() == AIVehicleMode::Manual && manualVehicleController->VerticalInput == -1;
}

void GarbageTruckAI::SetInputs(float vertical, float horizontal) {
    manualVehicleController->VerticalInput = vertical;
    manualVehicleController->HorizontalInput = horizontal;
}

void GarbageTruckAI::SetManualController() {
    if (aiVehicleModesHandler->Mode() != AIVehicleMode::Manual) aiVehicleModesHandler->SetMode(AIVehicleMode::Manual);
}

void GarbageTruckAI::Drive(float vertical, float horizontal) {
    SetManualController();
    SetInputs(vertical, horizontal);
}

void GarbageTruckAI::ClearManualNavigate() {
    SetInputs(0, 0);
    if (aiVehicleModesHandler->Mode() == AIVehicleMode::Manual) aiVehicleModesHandler->SetMode(AIVehicleMode::Target);
}

}
