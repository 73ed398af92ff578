/*
 * Takes a character into a car, across its seats and out again by checking each frame which
 * animator state is playing and moving the character and door to fit. Methods such as CanStop,
 * UpdateApproach and UpdateChangeSeatsLeave steer by setting flags on animatorHandler; the
 * animator then changes state, and Update picks the matching step. The handle targeted on
 * vehicleHandleSensor selects the door for a driver, so it has to be set before the door is
 * queried or turned. Leaving ends with SetVehicled(false), which must come last because the steps
 * before it still read vehicleComponents.
 */
#include "world/vehicles/drivers/CarDriver.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/records/ClothesKind.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/clothes/IClothesItem.h"
#include "world/jobs/garbage/GarbageCapacity.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/sound/RadioPlayer.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/VehicleUnderwater.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/vehicles/drivers/RoomToLeave.h"

ENGINE_DESCRIBE(App::CarDriver) {
    ENGINE_FIELD(m_GettingInCarRotationSpeed);
    ENGINE_FIELD(m_GettingInCarMoveSpeed);
    ENGINE_FIELD(m_ChangeSeatsSpeed);
    // Bound by name for the events of the door clips, so the strings have to stay in step with
    // those events.
    type.Operation("OnOpenDoor", &CarDriver::OnOpenDoor);
    type.Operation("OnCloseDoor", &CarDriver::OnCloseDoor);
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

namespace {

constexpr float DoorOpenYaw = 45; ///< degrees
constexpr engine::LayerMask VehicleLayer = LayerMasks::Of({Layers::Impact});
// Passed to m_DoorEvents, which the header builds with 3, one for each value here. A new value
// needs a larger count there.
enum DoorEvent { ClosedFromInside, ClosedFromOutside, Opened };

}

// --- The frame's hooks

const AnimatorState* CarDriver::GetSittingState() const { return &animatorHandler->SittingInCarState(); }
const AnimatorState* CarDriver::GetThrowOutDriverState() const { return &animatorHandler->ThrowOutDriverState(); }
bool CarDriver::GetUseVehicleParameter() const { return animatorHandler->UseCar(); }

void CarDriver::SetUseVehicleParameter(bool useVehicle) {
    animatorHandler->SetUseCar(useVehicle);
    // For the player the change of form ends together with the use flag. While
    // m_IsUseAsTransformableObject is set, Update does not detach him and SetVehicled does not
    // restore his scale.
    if (isPlayer && !useVehicle) m_IsUseAsTransformableObject = false;
    SetDefaultWeaponVisibility();
}

engine::List<HintDefinition>& CarDriver::GetControlHints() const {
    return TutorialChecks::IsTutorial(gameplayDirector) ? ControlHintsDefinition::TUTORIAL_Trigger_Control_Hints()
                                                        : ControlHintsDefinition::CAR_CONTROL_HINTS();
}

// Forced, so pairs are released even if the character still overlaps the car; a reused character
// must not go on passing through old colliders.
void CarDriver::OnRespawned() { TryReEnableIgnoredCollisions(true); }

void CarDriver::OnDespawned() {
    AbstractVehicleDriver::OnDespawned();
    TryReEnableIgnoredCollisions(true);
}

void CarDriver::ClearBeforeRun() {
    AbstractVehicleDriver::ClearBeforeRun();
    // Door events count once per run. Without this the next entry would find them already fired
    // and its doors would be silent.
    m_DoorEvents.Clear();
}

void CarDriver::OnResetStates() {
    StayInCar = false;
    TryActivateRadio(false);
}

void CarDriver::RunDirectlySitting_Internal(const Ref<VehicleComponents>& vehicle) {
    // Door() follows the sensor's handle for a driver, so the handle is set before CheckDoor below
    // reads it.
    if (vehicle->handleTrigger) vehicleHandleSensor->SetTargetHandle(vehicle->handleTrigger);
    // As after an entry through the driver's door, whatever the last ride left.
    animatorHandler->SetMirrorGetInVehicle(false);
    // Arms SendLeaveOnce again for the ride that starts here.
    exitMessageTriggered = false;
    for (const Object& door : {vehicle->door, vehicle->passengerDoor}) // an officer may have pulled him out
        if (door) door->SetLocalRotation(Quaternion::Identity);
    // Runs after the doors are reset and the handle is chosen, because it tells the animator
    // whether there is a door to use on the way out.
    CheckDoor();
}

void CarDriver::LoadThrowOutAnimations() {
    const auto animation = [&](const char* state) {
        return ThrowOutAnimation{{std::string("Base Layer.CarMachine.") + state, animator, 0}};
    };
    // The two lists pair by position: the first attack belongs with the first defence, the second
    // with the second. Keep their order the same.
    animatorHandler->throwOutAnimations = {animation("attackdrivewheel"), animation("attackface")};
    animatorHandler->throwOutVictimAnimations = {animation("attackdrivewheeldefense"), animation("attackfacekdefense")};
}

void CarDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation, bool isMorphTransforming) {
    ManagePlayerStates(vehicled, isMorphTransforming);
    AbstractVehicleDriver::SetVehicled(vehicled, vehicle, fixRotation, isMorphTransforming);
    CheckDoor();
    TryActivateRadio(vehicled);
    // Scale is restored only on a plain exit. During a change of form he stays at the size that
    // OnPlayTransformEffect gave him. The player returns to a fixed scale, the others to the one
    // saved in OnInitialize.
    if (vehicled)
        Initialize(Sceneling(), vehicle);
    else if (!isMorphTransforming && !m_IsUseAsTransformableObject)
        Sceneling()->SetLocalScale(isPlayer ? NormalPlayerScale : m_OwnScale);
}

void CarDriver::ExitedFromVehicle() {
    AbstractVehicleDriver::ExitedFromVehicle();
    m_IsUseAsTransformableObject = false;
    DressOn();
    // He may have fallen, died or swum away before he could shut the door. Somebody else may stand at it by now.
    const auto reservator =
        isPassenger ? vehicleComponents->passengerDoorReservator : vehicleHandleSensor->GetTargetDoorReservator();
    // With no reservator, or with one that nobody holds, the door is shut in a single call: 180
    // degrees is the largest angle between two rotations, so the limit never cuts the turn short.
    if (!reservator || !reservator->Reserved()) TurnDoor(0, 180);
}

// The flag is set after Run, since OnResetStates and Stop clear it and a reset on the way in would
// otherwise drop it.
void CarDriver::RunPassenger(bool stayInCar) {
    Run(false, true, true);
    StayInCar = stayInCar;
}

// More than a query: if the driver's handle is blocked it starts the slide to the passenger seat
// and answers false. The exit is then not lost, because UpdateChangeSeatsLeave calls Stop itself
// once he is across.
bool CarDriver::CanStop() const {
    if (!vehicleComponents) return true;
    // A car that is changing form is hidden.
    if (!vehicleComponents->CanLeaveVehicle || !vehicleComponents->Sceneling()->IsActive()) return false;
    // A passenger has no second side to try, and a character already changing seats must not start
    // another slide.
    if (isPassenger || animatorHandler->ChangeSeat()) return true;
    // Only a seated driver can slide over, and only to a free seat with a door.
    const bool canSlideOver = SittingIn() && GetUseVehicleParameter() && vehicleComponents->passengerHandleTrigger &&
                              !vehicleComponents->passenger;
    // CheckHandleCollision answering true means that the handle is obstructed; a free one gives
    // the ordinary exit.
    if (!canSlideOver || !animatorHandler->EnteringCar() || !CheckHandleCollision(vehicleComponents->handleTrigger))
        return true;
    animatorHandler->SetMirrorGetInVehicle(false);
    animatorHandler->SetChangeSeat(true);
    animatorHandler->SetEnteringCar(false);
    // From here on Door() and ExitHandle() resolve to the passenger side, so the exit that follows
    // opens that door and ends at that handle.
    vehicleHandleSensor->SetTargetHandle(vehicleComponents->passengerHandleTrigger);
    animatorHandler->SetUseCar(false);
    return false;
}

void CarDriver::Stop() {
    AbstractVehicleDriver::Stop();
    // The door may have been torn off during the ride, so the animator is told again before it
    // chooses a way out.
    CheckDoor();
    StayInCar = false;
}

// --- Each frame

void CarDriver::Update(float deltaTime) {
    // Runs before the running check because these colliders matter after the character has left
    // the car. The timer counts down only while the list holds something, so the overlap query is
    // made about once a second.
    if (!m_IgnoredColliders.IsEmpty() && (m_CheckIgnoredCollidersTimer -= deltaTime) <= 0) {
        TryReEnableIgnoredCollisions(false);
        m_CheckIgnoredCollidersTimer = 1;
    }
    // The vehicle can disappear under a character who is still running; the states are then reset
    // before anything below dereferences it.
    if (!running) return;
    if (!vehicleComponents) return ResetStates();
    // Who pulls a driver out lets go when he falls.
    if (onlyThrowOutDriver && animatorHandler->ThrowOutDriver() && AgentExtensions::IsRagdolled(owner))
        return ResetStates();
    CheckBeingKickedOut();
    PlayerAnimatorHandler& states = *animatorHandler;
    states.SetCarUpsideDown(vehicleComponents->IsUpsideDown());
    // Water is looked up only when UseCar is off, so CarUnderwater stays false during the ride and
    // is raised for the way out.
    const auto water = states.UseCar() ? nullptr : vehicleComponents->FindComponent<VehicleUnderwater>();
    animator->SetBool("CarUnderwater", water && water->IsUnderWater());
    animator->SetBool("CarPassenger", isPassenger);
    // The approach is told by a flag and not by an animator state, so it has to be handled before
    // the states are compared.
    if (moveTowardVehicleHandle) return UpdateApproach(deltaTime);

    const engine::StateInfo state = animator->CurrentState();
    const auto isIn = [&](const auto&... candidates) { return ((state.path == candidates.Hash()) || ...); };
    const float time = state.time;
    // Largest door turn in this frame: at 250 degrees per second and 0.02 s it is 5 degrees, so a
    // door open at 45 degrees shuts in about 0.18 s.
    const float turn = m_GettingInCarRotationSpeed * deltaTime;
    if (isIn(states.OpenCarDoorState())) {
        UpdateOpenDoor(time, deltaTime);
    } else if (isIn(states.ThrowOutDriverState())) {
        UpdateThrowOut(time);
    } else if (isIn(states.GetInCarState(), states.CarJumpInState())) {
        UpdateGetIn(time, deltaTime);
    } else if (isIn(states.CloseCarDoorFromInsideState())) {
        if (time > 0.5f) TurnDoor(0, turn);
    } else if (isIn(states.ChangeSeatsStateEnter())) {
        UpdateChangeSeatsEnter(time, deltaTime);
    } else if (isIn(states.ChangeSeatsStateLeave())) {
        UpdateChangeSeatsLeave(time, deltaTime);
    } else if (isIn(states.SittingInCarState())) {
        UpdateSitting();
    } else if (isIn(states.GetOutOffCarState(), states.GetOutOffCarUnderwaterState(), states.GetOutOffCarNoDoorState(),
                    states.CrawlOutCarState(), states.CarJumpOutState())) {
        UpdateExit(time, deltaTime);
    } else if (isIn(states.CloseCarDoorState())) {
        if (time > 0.2f) TurnDoor(0, turn);
        SendLeaveOnce();
    } else if (!states.UseCar()) {
        // Reached when no state above matches and UseCar is off, which means the exit is over or
        // was cut short. The message is sent here too, in case the door-closing state was skipped.
        SendLeaveOnce();
        if (m_IsUseAsTransformableObject) return;
        // Under water he stays where he is: there is neither a seat to step out of nor a wall
        // check.
        if (!(water && water->IsUnderWater())) {
            if (!vehicleComponents->IsUpsideDown()) StepOutOfSeat();
            if (isPlayer && IsInWall()) SetPosition(RoomToLeave(*vehicleComponents, Position()));
        }
        // Comes after the position fixes, which still need the car's seat and handles.
        SetVehicled(false, {}, true, false);
    }
}

// Walks to the handle if there is a door to open; otherwise he is put straight onto the seat and
// the sitting state is started, since no door clip would lead there.
void CarDriver::UpdateApproach(float deltaTime) {
    const Object handle =
        isPassenger ? vehicleComponents->passengerHandleTrigger : vehicleHandleSensor->GetTargetHandle();
    const bool hasDoor = Door() && handle;
    if (hasDoor) {
        const bool hasArrived = StepTowards(handle->Position(), handle->Rotation(), m_GettingInCarMoveSpeed * deltaTime,
                                            m_GettingInCarRotationSpeed * deltaTime);
        SetWalking(!hasArrived);
        if (!hasArrived) return;
    } else {
        SetWalking(false);
        Sceneling()->SetPose(Seat()->Position(), Seat()->Rotation());
    }
    // Cleared once he has arrived, which hands control from this method to the animator's states.
    moveTowardVehicleHandle = false;
    SetUseVehicleParameter(true);
    if (!hasDoor) GetSittingState()->RunPrompt();
}

void CarDriver::UpdateOpenDoor(float time, float deltaTime) {
    if (AgentExtensions::IsPlayer(owner)) {
        TurnOffCameraCollision();
        // A fallback that restores the collision after 7 seconds if the entry is broken off.
        // UpdateSitting normally cancels it and restores the collision at once. The pending check
        // keeps one call alive instead of adding one per frame.
        if (!m_CameraCollisionCall.IsPending())
            m_CameraCollisionCall = CallLater(7, [this] { TurnOnCameraCollision(); });
    }
    // The door waits until 60 percent of the clip has passed. At 300 degrees per second it then
    // needs 0.15 s for its 45 degrees.
    if (time > 0.6f) TurnDoor(OpenDoorYaw(false), 300 * deltaTime);
}

// Acts only when the aim is to pull the driver out without taking his place. Near the end of the
// clip UseCar is set to true for the player and false for the others, after Stop has run.
void CarDriver::UpdateThrowOut(float time) {
    if (!onlyThrowOutDriver) return;
    Stop();
    if (time > 0.9f) animatorHandler->SetUseCar(isPlayer);
}

void CarDriver::UpdateGetIn(float time, float deltaTime) {
    const Object self = Sceneling();
    // For the first 30 percent he only turns to face along his parent; after that he moves to the
    // seat.
    if (time <= 0.3f)
        return self->SetLocalRotation(RotateTowards(self->LocalRotation(), Quaternion::Identity, 500 * deltaTime));
    // The sit point of the targeted handle wins for a driver, so an entry from the passenger side
    // ends on that side's seat first. Seat() is used if the handle has none.
    const Object handleSeat = isPassenger ? nullptr : vehicleHandleSensor->GetTargetSitPoint();
    const Object seat = handleSeat ? handleSeat : Seat();
    StepTowards(seat->Position(), seat->Rotation(), m_GettingInCarMoveSpeed * deltaTime,
                m_GettingInCarRotationSpeed * deltaTime);
    // Called every frame from here on; the unique list in DressOff makes the repeats harmless.
    DressOff();
    const Object& driver = vehicleComponents->driver;
    if (!isPassenger && driver && driver != self && animatorHandler->CarJumpInState().Running()) OnThrowOutDriver();
}

void CarDriver::UpdateChangeSeatsEnter(float time, float deltaTime) {
    const Object self = Sceneling(), seat = Seat();
    // Whoever sits at the wheel is removed before the newcomer reaches the seat.
    if (time > 0.2f && changeSeatsKickDriver) vehicleComponents->KickOffCurrentDriver(true, false, isPlayer);
    // The blend below covers a share of the remaining way per frame, 5 * 0.02 = 10 percent at 0.02
    // s, and so never quite arrives. This snap finishes it.
    if (time > 0.7f) {
        self->SetPose(seat->Position(), seat->Rotation());
        // He came in by the passenger door; from now on his door is the driver's.
        vehicleHandleSensor->SetTargetHandle(vehicleComponents->handleTrigger);
        animatorHandler->SetChangeSeat(false);
        animatorHandler->SetMirrorGetInVehicle(false); // he will leave on the driver's side
        return ReleaseDoors();
    }
    self->SetPose(Lerp(self->Position(), seat->Position(), m_ChangeSeatsSpeed * deltaTime),
                  RotateTowards(self->Rotation(), seat->Rotation(), m_GettingInCarRotationSpeed * deltaTime));
}

void CarDriver::UpdateChangeSeatsLeave(float time, float deltaTime) {
    if (time <= 0.7f) {
        const Object& seat = vehicleComponents->passengerSitPoint;
        StepTowards(seat->Position(), seat->Rotation(), m_ChangeSeatsSpeed * deltaTime,
                    m_GettingInCarRotationSpeed * deltaTime);
    } else if (animatorHandler->ChangeSeat()) {
        // Clearing the flag first makes this branch run once, so Stop is not repeated in the
        // remaining frames of the state.
        animatorHandler->SetChangeSeat(false);
        // The exit clip is mirrored because he leaves on the passenger side.
        animatorHandler->SetMirrorGetInVehicle(true);
        Stop();
    }
}

void CarDriver::UpdateSitting() {
    // The entry has succeeded, so the camera need not wait for the delayed call.
    if (m_CameraCollisionCall.IsPending()) {
        m_CameraCollisionCall.Cancel();
        TurnOnCameraCollision();
    }
    const Ref<VehicleComponents> vehicle = vehicleComponents;
    const Object self = Sceneling();
    // Back in his seat after a throw-out that failed, or short of it after an entry with long frames.
    if (animatorHandler->UseCar() && !animator->IsInTransition() && self->Parent() == Seat() &&
        self->LocalPosition() != Vector3::Zero)
        self->SetLocalPosition({});
    if (isPassenger) {
        // The exchange returns the former passenger, so the doors are released only in the frame
        // in which he takes the seat.
        if (std::exchange(vehicle->passenger, self) != self) ReleaseDoors();
        return;
    }
    const auto& modes = vehicle->vehicleModesHandler;
    // Goes on only if the driver's place is free, or is his own with the mode still Empty. The
    // second case arises when UpdateExit has emptied the mode and he sits down again. Somebody
    // else at the wheel is left alone.
    if (vehicle->driver == self ? modes->Mode() != VehicleMode::Empty : bool(vehicle->driver)) return;

    vehicle->driver = self;
    modes->SetMode(isPlayer ? VehicleMode::Player : VehicleMode::AI);
    // The flag is raised whoever drives, so a car is renamed once per setting of it; progress is
    // added for the player alone, and not for a car that has changed form around him.
    if (!std::exchange(activationAchievementAdded, true)) {
        vehicle->Sceneling()->SetName("stolen");
        if (isPlayer && !m_IsUseAsTransformableObject)
            ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "steal_cars", 1);
    }
    ReleaseDoors();
    if (!isPlayer) return;
    if (vehicle->playerGarbageTruckControl) GarbageCapacity::Instance()->Activate();
    exitMessageTriggered = false;
    m_IsUseAsTransformableObject = false; // it has changed
    CheckDriverScale();
    // Sent last, when driver, mode and scale are already set, so listeners find the ride complete.
    ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
}

void CarDriver::UpdateExit(float time, float deltaTime) {
    const VehicleComponents& vehicle = *vehicleComponents;
    const bool isCrawling = animatorHandler->CrawlOutCarState().Running();
    const bool isUnderwater = animatorHandler->GetOutOffCarUnderwaterState().Running();
    // The mode test makes this happen once, although the method runs every frame. The driver field
    // is left as it is.
    if (isPlayer && vehicle.driver == Sceneling() && vehicle.vehicleModesHandler->Mode() != VehicleMode::Empty)
        vehicle.vehicleModesHandler->SetMode(VehicleMode::Empty);

    // The door goes on opening while he moves, or long frames would leave it ajar.
    if (time > 0.1f && (isUnderwater || animatorHandler->GetOutOffCarState().Running()))
        TurnDoor(OpenDoorYaw(true), m_GettingInCarRotationSpeed * deltaTime);
    if (time > 0.1f && isCrawling) BreakDoorGlass();
    // Until 30 percent of the clip he keeps his place while the door opens or the glass breaks.
    if (time <= 0.3f) return;

    DressOn();
    const Object handle = ExitHandle();
    Vector3 position = handle->Position();
    Quaternion rotation = handle->Rotation();
    // Under water he floats out at the height of the door and keeps only the handle's yaw, so a
    // tilted car does not tilt him.
    if (isUnderwater) {
        if (vehicle.door) position.y = vehicle.door->Position().y;
        rotation = Quaternion::Euler(0, handle->EulerAngles().y, 0);
    } else if (isCrawling) {
        // He comes out at the window's lower edge, half a metre towards the front of the car,
        // turned by 180 degrees about x and 25 degrees to the side that matches the handle.
        position.y = DoorGlassBottom();
        position += vehicle.Sceneling()->Forward() * 0.5f;
        rotation = rotation * Quaternion::Euler(180, handle == vehicle.passengerHandleTrigger ? -25 : 25, 0);
    }
    // With no door there is nothing to squeeze past: he is placed at the handle at once and the
    // door-closing state is started by hand, from which Update sends the leave message.
    if (!vehicleHandleSensor->GetTargetDoor()) {
        animatorHandler->SetUseCar(false);
        Sceneling()->SetPose(position, rotation);
        return animatorHandler->CloseCarDoorState().RunPrompt();
    }
    // Crawling and swimming out go at 0.7 metres per second instead of 3. The underwater turn of 1
    // degree per second leaves his rotation almost unchanged.
    const float speed = isCrawling || isUnderwater ? 0.7f : m_GettingInCarMoveSpeed;
    StepTowards(position, rotation, speed * deltaTime, (isUnderwater ? 1 : m_GettingInCarRotationSpeed) * deltaTime);
}

// A character without a handle of his own leaves by the driver's.
CarDriver::Object CarDriver::ExitHandle() const {
    const Object handle =
        isPassenger ? vehicleComponents->passengerHandleTrigger : vehicleHandleSensor->GetTargetHandle();
    return handle ? handle : vehicleComponents->handleTrigger;
}

/// A reaction that cuts his way out short, such as a dance, would leave him standing in the closed car.
void CarDriver::StepOutOfSeat() {
    // Moves him only if he is nearer to the seat than to the handle. At 0.4 m from the seat and
    // 0.9 m from the handle he is moved; at 0.8 m and 0.5 m he has got out and stays.
    const Object handle = ExitHandle(), seat = Seat();
    if (handle && seat && Distance(Position(), seat->Position()) < Distance(Position(), handle->Position()))
        Sceneling()->SetPose(handle->Position(), handle->Rotation());
}

/// The car may have rolled on beside a wall while he got out. What he only touches pushes him aside.
bool CarDriver::IsInWall() const {
    // Both ends of the line lie at chest height, 1.2 m above his position, so it runs level from
    // above the seat to him and a hit means that an obstacle stands between them.
    const Vector3 chest = Position() + Vector3::Up * 1.2f, seat = Seat()->Position();
    const engine::Filter walls{.layers = LayerMasks::Obstacles, .hitsTriggers = false};
    return bool(engine::Physics::CastLine({seat.x, chest.y, seat.z}, chest, walls));
}

/// The lower edge of the window that he crawls through, in the world.
float CarDriver::DoorGlassBottom() const {
    const auto& glass = vehicleHandleSensor->GetTargetDoorGlassRenderer();
    // Glass that went with its door tells nothing about the car.
    if (!glass || !glass->Sceneling()->IsChildOf(vehicleComponents->Sceneling())) return Sceneling()->Position().y;
    // The box is taken into world space before its lowest point is read, so the result also holds
    // for a car on its roof.
    return glass->LocalBounds().Transformed(glass->Sceneling()->ToWorld()).min.y;
}

void CarDriver::BreakDoorGlass() {
    const auto glass = vehicleHandleSensor->GetTargetDoorGlass();
    // UpdateExit calls this every frame of the crawl; the finished glass ends the repeats.
    if (!glass || glass->IsFinished() || !Door()) return;
    const Vector3 position = Position();
    // Measured while the glass is still whole, as the pose below depends on it.
    const float bottom = DoorGlassBottom();
    glass->Explode((glass->Sceneling()->Position() - position).Unit(), 1);
    // Lifts him to the window and turns him to look level from the seat through the door.
    Sceneling()->SetPose({position.x, bottom, position.z},
                         Quaternion::Look((Door()->Position() - Seat()->Position()).Flat()));
}

// Two places in Update may report the same exit, and the flag lets one message through. Sitting
// down arms it again.
void CarDriver::SendLeaveOnce() {
    if (isPlayer && !std::exchange(exitMessageTriggered, true))
        ServiceLocator::SendMessage(MessageID::Vehicle::Leave, this);
}

// Moves at most one step and stops exactly on the target, which is why plain equality works as the
// arrival test. With 0.05 m left and a step of 3 * 0.02 = 0.06 m he lands on it and, once the
// rotation fits too, true is returned.
bool CarDriver::StepTowards(Vector3 position, Quaternion rotation, float maxMetres, float maxDegrees) {
    const Vector3 nextPosition = MoveTowards(Position(), position, maxMetres);
    const Quaternion nextRotation = RotateTowards(Sceneling()->Rotation(), rotation, maxDegrees);
    Sceneling()->SetPose(nextPosition, nextRotation);
    // Not read back: far from the origin the round trip through the seat's space loses more than the tolerance.
    return nextPosition == position && nextRotation == rotation;
}

// --- Doors

CarDriver::Object CarDriver::Door() const {
    // A driver's door depends on the targeted handle and can be the passenger door, for instance
    // after he has slid over. A passenger's is fixed.
    return isPassenger ? vehicleComponents->passengerDoor : vehicleHandleSensor->GetTargetDoor();
}

CarDriver::Object CarDriver::Seat() const {
    return isPassenger ? vehicleComponents->passengerSitPoint : vehicleComponents->sitPoint;
}

// The driver's door opens to 45 degrees and the other to -45, and flipDoorRotation swaps the
// signs. A passenger's door ignores the flip on entry: with it set, he gets -45 going in and 45
// coming out.
float CarDriver::OpenDoorYaw(bool isExit) const {
    const float flip = vehicleComponents->flipDoorRotation ? -1 : 1;
    if (isPassenger) return -DoorOpenYaw * (isExit ? flip : 1);
    return (Door() == vehicleComponents->door ? DoorOpenYaw : -DoorOpenYaw) * flip;
}

void CarDriver::TurnDoor(float yaw, float maxDegrees) const {
    const Object door = Door();
    // A door without a parent has come off the car and is no longer turned.
    if (door && door->Parent())
        door->SetLocalRotation(RotateTowards(door->LocalRotation(), Quaternion::Euler(0, yaw, 0), maxDegrees));
}

void CarDriver::CheckDoor() {
    if (!vehicleComponents) return;
    const Object door = Door();
    // A door counts only while it is attached and still has children; otherwise the animator takes
    // the ways without a door.
    animatorHandler->SetCarDoor(door && door->Parent() && door->ChildCount() > 0);
    if (door) animatorHandler->SetCarJumpIn(vehicleComponents->jumpInSeat);
}

void CarDriver::OnOpenDoor() {
    // The event is marked first, so it counts as fired even if no sound follows.
    if (!m_DoorEvents.SetFiredAndTest(Opened) || !vehicleComponents || !animatorHandler->CarDoor()) return;
    if (const auto& sounds = vehicleComponents->carSounds; sounds && sounds->openDoor) sounds->openDoor->Play();
}

void CarDriver::OnCloseDoor() {
    const bool isOutside = animatorHandler->CloseCarDoorState().Running();
    // One run can shut the door twice, from inside after entering and from outside after leaving,
    // so the two are counted apart.
    if (!m_DoorEvents.SetFiredAndTest(isOutside ? ClosedFromOutside : ClosedFromInside) || !vehicleComponents) return;
    if (const auto& sounds = vehicleComponents->carSounds; sounds && sounds->closeDoor && animatorHandler->CarDoor())
        sounds->closeDoor->Play();
    // Ends the gradual closing from Update, which long frames could leave unfinished.
    if (isOutside) TurnDoor(0, 180);
}

// --- The hero's extras

void CarDriver::CheckDriverScale() {
    const Object self = Sceneling(), seat = self->Parent();
    // Without a parent the local scale equals the world scale, so the seat's own scale cannot
    // distort the hero. The parent is put back afterwards.
    self->SetParent({});
    self->SetLocalScale(NormalPlayerScale);
    self->SetParent(seat);
}

void CarDriver::TryActivateRadio(bool isOn) {
    if (!isPlayer) return;
    // The player is looked up on first use. If there is none yet, the next call tries again.
    if (!radioPlayer) radioPlayer = ServiceLocator::Get<RadioPlayer>(false);
    if (!radioPlayer) return;
    if (isOn)
        radioPlayer->StarRadio(5, true);
    else
        radioPlayer->Stop();
}

void CarDriver::DressOff() {
    const auto& clothes = humanOwner->ClothesManager();
    const ClothesPiece worn = isPlayer && clothes ? clothes->GetWearedItem(ClothesKind::Hat) : nullptr;
    const Object hat = worn ? worn->Sceneling() : nullptr;
    // Hidden and remembered together, so DressOn shows just what was hidden here.
    if (hat && m_DressOffClothes.AddUnique(hat)) hat->SetActive(false);
}

void CarDriver::DressOn() {
    // An object that has since been destroyed, or is no longer owned as bought, is not shown
    // again. The list is emptied either way.
    for (const Object& object : m_DressOffClothes)
        if (const auto item = object ? object->FindComponent<IClothesItem>() : nullptr; item && item->IsBuyed())
            object->SetActive(true);
    m_DressOffClothes.Clear();
}

// --- AI characters walk free of the car that they got out of

void CarDriver::OnDriverColliderChanged(bool isEnabled) {
    // His collider comes back while he still stands within the car's. The overlapping ones are
    // ignored for him, or physics would push him and the car apart.
    if (isPlayer || !isEnabled) return;
    engine::List<Ref<engine::Collider>> overlapping;
    PhysicsUtils::GetHumanOverlappingColliders(humanOwner, VehicleLayer, overlapping);
    for (const auto& collider : overlapping)
        if (m_IgnoredColliders.AddUnique(collider)) collider->SetIgnored(humanOwner->CapsuleCollider(), true);
    m_CheckIgnoredCollidersTimer = 1;
}

void CarDriver::TryReEnableIgnoredCollisions(bool isForced) {
    if (m_IgnoredColliders.IsEmpty()) return;
    engine::List<Ref<engine::Collider>> overlapping;
    // When forced, the overlap list stays empty, so the loop below releases everything.
    if (!isForced) PhysicsUtils::GetHumanOverlappingColliders(humanOwner, VehicleLayer, overlapping);
    m_IgnoredColliders.RemoveAll([&](const Ref<engine::Collider>& collider) {
        // What he still touches is kept for the next check. A collider that was destroyed is
        // dropped without being called.
        if (overlapping.Contains(collider)) return false;
        if (collider) collider->SetIgnored(humanOwner->CapsuleCollider(), false);
        return true;
    });
}

// --- Transformable cars

void CarDriver::OnInitialize(const Ref<Agent>& agent) {
    AbstractVehicleDriver::OnInitialize(agent);
    // Saved before any ride can shrink him.
    m_OwnScale = Sceneling()->LocalScale();
}

void CarDriver::Initialize(const Object& ownerObject, const Ref<VehicleComponents>& vehicle) {
    m_TransformableObject = vehicle->FindComponent<App::TransformableObject>();
    // Most of the transforming code depends on this component; an ordinary car leaves it null.
    if (!m_TransformableObject) return;
    const Ref<CarDriver> self = this;
    m_TransformableObject->Initialize([self](const std::string& id) { self->OnPlayTransformEffect(id); },
                                      [self] { self->OnPlayEffectEnd(); }, vehicle, ownerObject);
}

void CarDriver::OnPlayTransformEffect(const std::string&) {
    // Set before the car is hidden, so that the exit code leaves him attached and small during the
    // effect.
    m_IsUseAsTransformableObject = true;
    vehicleComponents->SetActive(false);
    Sceneling()->SetLocalScale(MinPlayerScale);
}

// Passing true for the morph keeps him small as he is detached, ready for the next form to take
// him over.
void CarDriver::OnPlayEffectEnd() { SetTransformableDriver(false, true, {}); }

void CarDriver::Activate(const Object&, const Ref<VehicleComponents>& vehicle, const TransformableSettings&) {
    // Set before he is seated, so that UpdateSitting does not count the new form as a stolen car.
    m_IsUseAsTransformableObject = true;
    RunDirectlySitting(vehicle, true);
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
}

void CarDriver::SetTransformableDriver(bool isVehicled, bool isMorphTransforming,
                                       const Ref<VehicleComponents>& vehicle) {
    if (isVehicled) return RunDirectlySitting(vehicle, isMorphTransforming);
    SetVehicled(false, {}, true, isMorphTransforming);
    // Cleared only after SetVehicled, which reads it to decide about the scale.
    m_IsUseAsTransformableObject = false;
}

}
