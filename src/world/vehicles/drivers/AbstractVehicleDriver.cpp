/*
 * Carries a character through entering, sitting in and leaving a vehicle, as driver or passenger,
 * hero or not. Run checks the handle, reserves the door and starts the approach;
 * RunDirectlySitting skips the approach; Stop asks for an exit, while a kick, death or reset ends
 * the ride at once. Entry and abrupt exit meet in SetVehicled, which calls Board or Leave and then
 * switches body, collider and control to match. These paths share `running` and
 * `vehicleComponents`, which Board sets and Leave clears. Throwing a driver out is coordinated
 * through flags on the animator handlers of both characters.
 */
#include "world/vehicles/drivers/AbstractVehicleDriver.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/hideDistance.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/interaction/ILockpicker.h"
#include "world/jobs/garbage/GarbageCapacity.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/CharacterRotator.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/drivers/RoomToLeave.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"
#include "world/vehicles/traffic/CarAI.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AbstractVehicleDriver) {
    ENGINE_FIELD(isPlayer);
    type.Operation("OnThrowOutAnimation", &AbstractVehicleDriver::OnThrowOutAnimation);
    type.Operation("OnThrowOutDriver", &AbstractVehicleDriver::OnThrowOutDriver);
}

namespace App {

using engine::Ref, engine::Vector3;

// Shared by every driver, so it holds one hero's record at a time; ManagePlayerStates compares the
// owner before using it.
AbstractVehicleDriver::StoredParams AbstractVehicleDriver::storedParams;

// May return null for a vehicle without that reservator; callers take this as a free door.
static const Ref<DoorReservator>& ReservatorOfSeat(const VehicleComponents& vehicle, bool isPassenger) {
    return isPassenger ? vehicle.passengerDoorReservator : vehicle.doorReservator;
}

void AbstractVehicleDriver::OnInitialize(const Ref<Agent>&) {
    _collider = GetComponentSafe<engine::Collider>(this);
    characterHider = FindComponent<hideDistance>();
    throwOutActorSounds = FindComponent<ThrowOutActorSounds>();
    throwOutVictimSounds = FindComponent<ThrowOutVictimSounds>();
    obstacle = FindComponent<engine::NavObstacle>();
    meleeWeaponController = FindComponent<MeleeWeaponController>();
    shotController = humanOwner->ShotController();
    animatorHandler = humanOwner->PlayerAnimatorHandler();
    animator = humanOwner->Animator();
    rigidbodyHelper = humanOwner->RigidbodyHelper();
    ragdollHelper = humanOwner->RagdollHelper();
    vehicleHandleSensor = humanOwner->VehicleHandleSensor();
    swimController = humanOwner->SwimController();
    characterControl = owner->GetAgentComponent<CharacterControl>();
    // For anyone else the camera manager and lockpicker stay null, which is why their uses test
    // them.
    if (!isPlayer) return;
    cameraManager = gameplayDirector->GetManager<CameraManager>();
    lockpicker = owner->FindComponent<ILockpicker>();
}

void AbstractVehicleDriver::OnDespawned() {
    // Otherwise the vehicle would keep a driver who has gone back to the pool.
    if (running) ResetStates();
}

void AbstractVehicleDriver::OnDied(const Ref<engine::Sceneling>&, DamageTypes) {
    if (!running) return;
    // The vehicle and handle are taken first, because SetVehicled clears vehicleComponents. No
    // handle means he was not seated, and he is then left where he is.
    const auto vehicle = vehicleComponents;
    const auto handle = !SittingIn() ? nullptr : isPassenger ? vehicle->passengerHandleTrigger : vehicle->handleTrigger;
    SetVehicled(false, vehicle, true, false);
    if (isPlayer && cameraManager && !cameraManager->RunningWreckCamera()) cameraManager->SetPlayerCamera();
    if (!handle) return;
    // He falls from his seat's height beside the vehicle: a limp body inside it would hang there, or throw it about.
    const Vector3 seat = Position(), ground = RoomToLeave(*vehicle, handle->Position());
    // Takes the higher of the two: seat 1.2 over ground 0.3 gives 1.2, while ground at 2 on a
    // slope gives 2, so he does not start below it.
    SetPosition({ground.x, std::max(seat.y, ground.y), ground.z});
    if (owner->Rigidbody() && vehicle->Rigidbody()) owner->Rigidbody()->SetVelocity(vehicle->Rigidbody()->Velocity());
}

void AbstractVehicleDriver::ResetStates() {
    // Leave works from the stored vehicle, so passing none still frees its doors and seat.
    SetVehicled(false, {}, true, false);
    onlyThrowOutDriver = false;
    OnResetStates();
}

void AbstractVehicleDriver::Hop() const {
    constexpr float Duration = 0.35f; // seconds
    animator->EaseMove(Duration);
    SetWalking(false);
}

void AbstractVehicleDriver::SetWalking(bool isWalking) const { animator->SetFloat("Forward", isWalking ? 1 : 0); }

// --- Queries

Ref<VehicleComponents> AbstractVehicleDriver::GetTriggeredVehicle() const {
    const auto trigger = vehicleHandleSensor->GetTrigger();
    return trigger ? trigger->FindInParents<VehicleComponents>() : nullptr;
}

// Passing does not promise a vehicle: with none above the trigger, the type test is skipped and
// only the speed test, if asked for, refuses. Run therefore checks again.
bool AbstractVehicleDriver::Runnable(bool useTargetTrigger, bool checkOpenableVelocity) const {
    if (!(useTargetTrigger ? vehicleHandleSensor->TargetTriggered() : vehicleHandleSensor->Triggered())) return false;
    const auto vehicle = GetTriggeredVehicle();
    if (vehicle && vehicle->type != GetVehicleType()) return false;
    if (isPlayer && vehicle && vehicle->Settings() && vehicle->Settings()->IsAIVehicle()) return false; // no controls
    if (checkOpenableVelocity && !(vehicle && vehicle->OpenableVelocity())) return false;
    return !animatorHandler->ThrowOutVictim() && !running && owner->IsGrounded();
}

bool AbstractVehicleDriver::SittingIn() const {
    const AnimatorState* state = GetSittingState();
    return state && state->Running();
}

// Compares with the health Board noted. A vehicle boarded at 100 counts as hurt below 99.9; a
// repair in between hides earlier damage.
bool AbstractVehicleDriver::ReceivedEnoughDamage() const {
    if (!running || isPlayer || !GetUseVehicleParameter() || !vehicleComponents || !vehicleComponents->health)
        return false;
    return initialVehicleHealth - vehicleComponents->health->GetCurrentHealth() > 0.1f;
}

engine::List<HintDefinition>& AbstractVehicleDriver::GetControlHints() const {
    return ControlHintsDefinition::L_Joystick_Hints();
}

// Needs a current vehicle, because its own colliders are left out of the search. A missing or
// switched-off handle counts as clear.
bool AbstractVehicleDriver::CheckHandleCollision(const Ref<engine::Sceneling>& targetHandle) const {
    const auto trigger = targetHandle ? targetHandle->FindComponent<engine::Collider>() : nullptr;
    if (!trigger || !trigger->IsActiveAndEnabled()) return false;
    std::array<Ref<engine::Collider>, 32> found;
    const engine::Filter filter{.layers = engine::LayerMask{HANDLE_COLLISION_MASK},
                                .hitsTriggers = false,
                                .without = vehicleComponents->Sceneling()};
    // Solid colliders on the masked layers within 0.7 metres block the handle unless they are
    // ragdoll parts; at most 32 fit in the array.
    const int count = engine::Physics::FindInSphere(found, trigger->WorldBounds().Center(), 0.7f, filter);
    return std::any_of(found.begin(), found.begin() + count,
                       [](const auto& one) { return one->Sceneling()->Tag() != Tags::RagdollPart; });
}

// --- Getting in

bool AbstractVehicleDriver::Run(bool inOnlyThrowOutDriver, bool useTargetTrigger, bool inIsPassenger) {
    // The refusals come before any reservation, so a failed Run leaves no door held.
    if (!Runnable(useTargetTrigger, false)) return false;
    const auto handle =
        (useTargetTrigger ? vehicleHandleSensor->GetTargetTrigger() : vehicleHandleSensor->GetTrigger())->Sceneling();
    const auto vehicle = handle->FindInParents<VehicleComponents>();
    if (!vehicle || (vehicle->health && vehicle->health->Dead())) return false;
    const bool viaPassengerHandle = handle == vehicle->passengerHandleTrigger;
    vehicleHandleSensor->SetTargetHandle(handle);
    // Chosen by the seat he wants, not the handle he touched: a driver coming through the
    // passenger side still needs the driver's door free.
    const auto reservator = ReservatorOfSeat(*vehicle, inIsPassenger);
    if (vehicle->type != GetVehicleType() || (reservator && reservator->Reserved())) return false;
    if (vehicle->type == VehicleType::Car && vehicle->IsUpsideDown()) return false;
    const bool changeSeats = viaPassengerHandle && !inIsPassenger;
    if (AgentExtensions::IsPlayer(owner) && lockpicker && vehicle->IsLocked()) {
        const Vector3 lockPosition = (changeSeats ? vehicle->passengerSitPoint : vehicle->sitPoint)->Position();
        // Picking the lock ends this attempt. Success merely unlocks the vehicle and marks it
        // stolen, so getting in takes another Run.
        lockpicker->StartLockpicking(
            vehicle->LockDifficulty(), lockPosition, [vehicle](bool success) { TryUnlockVehicle(vehicle, success); },
            0);
        return false;
    }
    // A seated passenger blocks that side, also for someone who would climb across to drive.
    if (viaPassengerHandle && vehicle->passenger) return false;

    m_BeforeRun.Raise();
    ClearBeforeRun();
    onlyThrowOutDriver = inOnlyThrowOutDriver;
    isPassenger = inIsPassenger;
    animatorHandler->SetEnteringCar(true);
    animatorHandler->SetChangeSeat(changeSeats);
    animatorHandler->SetMirrorGetInVehicle(handle != vehicle->handleTrigger);
    const auto victim = vehicle->GetCurrentDriver();
    // Changing seats holds both doors, the one he climbs through here and the driver's below.
    if (changeSeats) {
        changeSeatsKickDriver = bool(victim);
        if (vehicle->passengerDoorReservator) vehicle->passengerDoorReservator->Reserve(Sceneling());
    }
    if (reservator) reservator->Reserve(Sceneling());
    // Tells Stop that he is still on his way, when the entry may be called off without reserving a
    // door.
    moveTowardVehicleHandle = true;
    if (AgentExtensions::IsPlayer(owner) && vehicle->NavmeshObstacle) vehicle->NavmeshObstacle->SetCarving(true);
    // A passenger leaves the driver in peace unless this run is meant only to throw him out.
    if (victim && (!isPassenger || onlyThrowOutDriver)) PrepareThrowOut(vehicle, *victim);
    SetThrowOutFlag(*vehicle, victim, changeSeats);
    // From here `running` holds, though he has not sat down yet; SittingIn tells the two apart.
    SetVehicled(true, vehicle, true, false);
    m_AfterRun.Raise();
    return true;
}

void AbstractVehicleDriver::TryUnlockVehicle(const Ref<VehicleComponents>& vehicle, bool success) {
    if (!success || !vehicle) return;
    vehicle->Unlock();
    vehicle->IsStolen = true;
}

/// Picks the animation and holds the vehicle still for it.
void AbstractVehicleDriver::PrepareThrowOut(const Ref<VehicleComponents>& vehicle, AbstractVehicleDriver& victim) {
    LoadThrowOutAnimations();
    // The thrower picks the number; OnThrowOutAnimation later copies it to the victim so that both
    // play the same throw.
    animatorHandler->SetThrowOutAnimID(engine::Random::Range(0, animatorHandler->ThrowOutAnimCount()));
    if (vehicle->type != VehicleType::Car && vehicle->type != VehicleType::Bike) return;
    const auto skidBrake = vehicle->FindInChildren<SkidBrake>();
    // Without a skid brake the vehicle is not held and the victim is not stopped here.
    if (!skidBrake) return;

    if (vehicle->vehicleStuckManager)
        vehicle->vehicleStuckManager->MarkSleeping();
    else
        engine::Log::Error("StuckManager is missing! Vehicle: '{0}'", vehicle->Sceneling()->Name());
    if (const auto car = vehicle->FindInChildren<CarController>()) car->Paralyse(3);
    if (const auto motorbike = vehicle->FindInChildren<IMotorbikeControl>().As<IParalyzable>()) motorbike->Paralyze(3);
    skidBrake->ForceBrake(4);
    victim.Stop();
    if (const auto enemy = victim.Owner().As<EnemyAgent>(); enemy && AgentExtensions::IsPlayer(owner))
        enemy->OnKickedOutFromVehicleByPlayer(vehicle, owner);
}

void AbstractVehicleDriver::SetThrowOutFlag(const VehicleComponents& vehicle, const Ref<AbstractVehicleDriver>& victim,
                                            bool changeSeats) {
    if (vehicle.IsStreetVehicle()) {
        // A street vehicle without the helper counts as standing empty, so the throw-out flag
        // stays off.
        const StreetVehicleMode mode = vehicle.streetVehicleModesHelper ? vehicle.streetVehicleModesHelper->Mode()
                                                                        : StreetVehicleMode::EmptyStanding;
        animatorHandler->SetThrowOutDriver(mode == StreetVehicleMode::Player || mode == StreetVehicleMode::AI);
        if (!victim || !vehicle.driverKickable) return;
        victim->animatorHandler->SetThrowOutVictim(true);
        if (const AnimatorState* state = GetThrowOutDriverState()) state->RunPrompt();
    } else if (!isPassenger) {
        // With a seat change the throw is held back for now; changeSeatsKickDriver has already
        // noted whether someone sits there.
        const bool isDriven = vehicle.vehicleModesHandler && vehicle.vehicleModesHandler->Mode() != VehicleMode::Empty;
        animatorHandler->SetThrowOutDriver(isDriven && !changeSeats);
    }
}

void AbstractVehicleDriver::RunDirectlySitting(const Ref<VehicleComponents>& vehicle, bool isMorphTransforming) {
    if (ragdollHelper && ragdollHelper->State() != RagdollState::animated) {
        // Knocked down, he would get up in the vehicle, and push it away from inside.
        ragdollHelper->SetRagdolled(false);
        ragdollHelper->ResetStates();
    }
    using enum App::CharacterMode; // whatever carried him would go on in the seat
    // The modes are combined as flags, so one call stops whichever of them is running.
    if (const auto& modes = humanOwner->CharacterModesHandler()) modes->Stop(Climb | Fly | Glide | Rope | Swim);
    m_BeforeRun.Raise();
    ClearBeforeRun();
    isPassenger = false;
    SetUseVehicleParameter(true);
    // Put at the seat before Board makes it his parent, so his world pose already matches.
    Sceneling()->SetPose(vehicle->sitPoint->Position(), vehicle->sitPoint->Rotation());
    if (const AnimatorState* state = GetSittingState()) state->RunPrompt();
    SetVehicled(true, vehicle, true, isMorphTransforming);
    // Set here because no approach follows that could claim the seat; Leave empties the vehicle's
    // mode just for the driver registered in this field.
    vehicle->driver = Sceneling();
    RunDirectlySitting_Internal(vehicle);
}

// --- Getting out

void AbstractVehicleDriver::Stop() {
    if (!running) return;
    const AnimatorState* throwOut = GetThrowOutDriverState();
    const bool isSitting = SittingIn();
    // Three stages accept the request: walking to the handle, sitting, and throwing the driver
    // out. During the steps between, it is dropped.
    if (!moveTowardVehicleHandle && !isSitting && !(throwOut && throwOut->Running())) return;
    if (isSitting) {
        const auto reservator = ReservatorOfSeat(*vehicleComponents, isPassenger);
        // A cleared parameter means he is already on his way out; a door held by someone else
        // keeps him seated until a later try.
        if (!GetUseVehicleParameter() || (reservator && !reservator->Reserve(Sceneling()))) return;
    }
    if (characterHider) characterHider->ResetStats();
    if (vehicleComponents->playerGarbageTruckControl) GarbageCapacity::Instance()->Deactivate();
    moveTowardVehicleHandle = false;
    // This only asks for the exit: he stays parented to the seat, with `running` set, until Leave.
    SetUseVehicleParameter(false);
}

void AbstractVehicleDriver::HandleKickOutOffVehicle(bool relocateCharacter, bool relocateForward, bool isByPlayer) {
    m_WasKickedOutByPlayer = isByPlayer;
    // Kept because SetVehicled empties the field, while the event below still has to name the
    // vehicle.
    const auto vehicle = vehicleComponents;
    const auto self = Sceneling();
    if (relocateCharacter) {
        // Forward puts him 2 metres ahead and 1 up. Otherwise he moves half a metre sideways, the
        // passenger to his right and the driver to his left.
        const Vector3 offset =
            relocateForward ? self->Forward() * 2 + self->Up() : self->Right() * (isPassenger ? 0.5f : -0.5f);
        const auto handle = !vehicle ? nullptr : isPassenger ? vehicle->passengerHandleTrigger : vehicle->handleTrigger;
        self->SetPosition((handle ? handle : self)->Position() + offset);
    }
    // The hero keeps his tilt here; others are set upright.
    SetVehicled(false, {}, !isPlayer, false);
    if (ragdollHelper && !(swimController && swimController->Running())) ragdollHelper->SetRagdolled(true);
    if (isPlayer && !(cameraManager && cameraManager->RunningWreckCamera()))
        ServiceLocator::SendMessage(MessageID::Vehicle::Leave, this);
    m_OnKickedOutOffVehicle.Raise(vehicle);
    OnHandleKickOutOffVehicle(relocateCharacter, relocateForward);
}

// --- The vehicled state

void AbstractVehicleDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation, bool) {
    // Goes first so that the collider hook, the events and the final message below find the new
    // state already in place.
    if (vehicled)
        Board(vehicle);
    else
        Leave(fixRotation);

    rigidbodyHelper->SetKinematic(vehicled, this);
    // Someone leaving as a ragdoll keeps his main collider off. The hook below runs on a real
    // change and not on repeated calls.
    const bool isSolid = !vehicled && !(ragdollHelper && ragdollHelper->VeryRagdolled());
    if (_collider->IsEnabled() != isSolid) {
        _collider->SetEnabled(isSolid);
        OnDriverColliderChanged(isSolid);
    }
    if (characterControl) characterControl->SetEnabled(!vehicled);
    if (obstacle) obstacle->SetEnabled(!vehicled);
    if (!vehicled) m_AfterStop.Raise();
    if (const auto enemy = owner.As<EnemyAgent>(); enemy && enemy->ImpactTrigger)
        enemy->ImpactTrigger->SetEnabled(!vehicled);
    if (vehicle && vehicle->NavmeshObstacle && vehicle->IsQuestLocked) vehicle->NavmeshObstacle->SetCarving(false);
    // On entry the message carries the new vehicle; on leaving, Leave has already cleared it, so
    // listeners get an empty one.
    if (isPlayer)
        ServiceLocator::SendMessage(vehicled ? MessageID::Player::VehicleEnter : MessageID::Player::VehicleLeave, this,
                                    vehicleComponents);
}

void AbstractVehicleDriver::Board(const Ref<VehicleComponents>& vehicle) {
    if (const auto hero = owner.As<PlayerAgent>(); hero && isPlayer) {
        hero->PlayerController()->DeactiveAimingShooting();
        hero->CharacterRotator()->Interrupt(); // or it would turn him in his seat to where he swam
    }
    running = true;
    Sceneling()->SetParent(isPassenger ? vehicle->passengerSitPoint : vehicle->sitPoint);
    // The starting point for ReceivedEnoughDamage, which never applies to the hero.
    if (!isPlayer && vehicle->health) initialVehicleHealth = vehicle->health->GetCurrentHealth();
    // Must be set before EnteringToVehicle, which goes through this field.
    vehicleComponents = vehicle;
    EnteringToVehicle();
    vehicle->IsPlayerOwner = AgentExtensions::IsPlayer(owner);
}

void AbstractVehicleDriver::Leave(bool fixRotation) {
    const auto self = Sceneling();
    // Someone who was not aboard keeps his parent, as ResetStates may also come outside a ride.
    if (std::exchange(running, false)) self->SetParent({});
    SetUseVehicleParameter(false);
    moveTowardVehicleHandle = false;
    // Left standing, these would refuse or misdirect the next entry.
    animatorHandler->SetThrowOutVictim(false);
    animatorHandler->SetThrowOutDriver(false);
    animatorHandler->SetChangeSeat(false);
    throwOutActor = {};

    // The field stays set until ExitedFromVehicle has run, because that and ReleaseDoors read it.
    if (const auto vehicle = vehicleComponents) {
        ReleaseDoors();
        // Someone registered in neither seat, as after Run alone, leaves the vehicle's mode as it
        // is.
        if (vehicle->driver == self) {
            vehicle->driver = {};
            if (vehicle->vehicleModesHandler) vehicle->vehicleModesHandler->SetMode(VehicleMode::Empty);
            if (vehicle->streetVehicleModesHelper) vehicle->streetVehicleModesHelper->SetEmptyStanding();
        } else if (vehicle->passenger == self) {
            vehicle->passenger = {};
        }
        ExitedFromVehicle();
    }
    vehicleComponents = {};
    // Keeps the heading and drops pitch and roll: (20, 90, 5) becomes (0, 90, 0).
    if (fixRotation) self->SetEulerAngles({0, self->EulerAngles().y, 0});
}

void AbstractVehicleDriver::ReleaseDoors() {
    // Both are released because a seat change reserved both.
    for (const auto& reservator : {vehicleComponents->doorReservator, vehicleComponents->passengerDoorReservator})
        if (reservator) reservator->ReleaseReservation(Sceneling());
}

// Board reports entering and Leave reports exited, so a death in the seat skips
// ExitingFromVehicle.
void AbstractVehicleDriver::EnteringToVehicle() { vehicleComponents->DriverEntering(this); }

void AbstractVehicleDriver::EnteredToVehicle() {
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
    vehicleComponents->DriverEntered(this);
}

void AbstractVehicleDriver::ExitingFromVehicle() {
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Leave, this);
    vehicleComponents->DriverExiting(this);
}

void AbstractVehicleDriver::ExitedFromVehicle() { vehicleComponents->DriverExited(this); }

// --- Throwing a driver out

void AbstractVehicleDriver::OnThrowOutAnimation() {
    if (!running || !animatorHandler->ThrowOutDriver()) return;
    if (const auto victim = vehicleComponents->GetCurrentDriver()) {
        // The link back to the thrower lets CheckBeingKickedOut notice when the throw breaks off.
        victim->throwOutActor = humanOwner;
        victim->animatorHandler->SetThrowOutAnimID(animatorHandler->ThrowOutAnimID());
        victim->animatorHandler->SetThrowOutVictim(true);
    } else {
        animatorHandler->SetThrowOutDriver(false);
    }
    if (throwOutActorSounds) throwOutActorSounds->Play();
}

void AbstractVehicleDriver::OnThrowOutDriver() {
    if (!eventBugFix.SetFiredAndTest(0) || !running) return;
    if (!vehicleComponents) return engine::Log::Error("Field vehicleComponents is NULL! This should NOT happen!");
    if (!vehicleComponents->driver)
        return animatorHandler->SetThrowOutDriver(false); // he was shot or got away meanwhile
    const auto kicked = vehicleComponents->KickOffCurrentDriver(false, false, isPlayer);
    if (!kicked) return engine::Log::Error("KickOffCurrentDriver returned NULL! This should NOT happen!");
    if (!kicked->animatorHandler)
        return engine::Log::Error("kickedDriver.animatorHandler is NULL! This should NOT happen!");
    // Cleared after the kick, because the victim watches this flag on his thrower.
    animatorHandler->SetThrowOutDriver(false);
    if (kicked->throwOutVictimSounds) kicked->throwOutVictimSounds->Play();
    m_OnKickOutDriver.Raise(kicked->Owner());
}

void AbstractVehicleDriver::CheckBeingKickedOut() {
    if (!animatorHandler->ThrowOutVictim()) return;
    // The victim waits while the thrower exists, is still throwing and has not gone limp.
    // Otherwise the flag is dropped, since left standing it would make Runnable refuse him from
    // then on.
    if (throwOutActor && throwOutActor->PlayerAnimatorHandler()->ThrowOutDriver() &&
        !AgentExtensions::IsRagdolled(throwOutActor))
        return;
    animatorHandler->SetThrowOutVictim(false);
}

// --- The hero's camera and weapons

void AbstractVehicleDriver::SwitchVehicleCameraCollision(bool willColide) {
    const auto camera = ServiceLocator::Get<ThirdPersonCamera>();
    if (!camera) return;
    constexpr uint32_t Vehicles = 1u << Layers::Impact;
    // A reference, so the camera's mask changes in place and its other layers are kept: for a
    // layer numbered 3 the bit is 8, and a mask of 9 becomes 1 when cleared.
    uint32_t& bits = camera->collisionLayers.bits;
    bits = willColide ? bits | Vehicles : bits & ~Vehicles;
}

void AbstractVehicleDriver::ManagePlayerStates(bool isVehicled, bool isMorphTransforming) {
    const auto hero = owner.As<PlayerAgent>();
    if (!hero) return;
    const bool isSaved = storedParams.IsSaved && storedParams.hero == owner;
    // A transformation between vehicles neither saves again nor restores, so the weapon noted
    // before the first disarming survives it.
    if (isVehicled && !(isMorphTransforming && isSaved))
        SaveAndResetPlayerStates(*hero);
    else if (!isVehicled && !isMorphTransforming && isSaved)
        RestorePlayerStates(*hero);
}

void AbstractVehicleDriver::SaveAndResetPlayerStates(PlayerAgent& playerAgent) {
    // The gun is read before Disarm, which could otherwise change what is noted.
    storedParams = {shotController ? shotController->GunType() : GunType::Unknown, true, owner};
    if (playerAgent.WeaponsComponent) playerAgent.WeaponsComponent->Disarm();
    if (const auto& aiming = playerAgent.AimingController(); aiming && aiming->IsAiming()) aiming->ForceExit();
}

void AbstractVehicleDriver::RestorePlayerStates(PlayerAgent& playerAgent) {
    if (playerAgent.WeaponsComponent) playerAgent.WeaponsComponent->Arm();
    // Otherwise a second exit would arm him again.
    storedParams.IsSaved = false;
}

void AbstractVehicleDriver::SetDefaultWeaponVisibility() {
    // Car mode alone hides the default gun and melee weapon; any other mode shows them again.
    const bool isHidden = CharacterMode_Internal() == CharacterMode::Car;
    if (shotController) isHidden ? shotController->HideDefaultWeapon() : shotController->ShowDefaultWeapon();
    if (const auto& melee = meleeWeaponController) isHidden ? melee->HideDefaultWeapon() : melee->ShowDefaultWeapon();
}

}
