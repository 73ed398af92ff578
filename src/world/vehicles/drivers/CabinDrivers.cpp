/*
 * Drives the vehicles whose driver is hidden inside: tank, mech, transformer and animal.
 * CabinDriver holds the common course, and each kind supplies its manager and the way to switch it
 * on and off. OnFrame first calls ActivateDriver, which seats the character and starts the
 * manager, and then waits until that manager is inactive to put him outside. Stop therefore only
 * deactivates the manager. While the vehicle's object is inactive it counts as changing form, and
 * both OnFrame and Stop do nothing.
 */
#include "world/vehicles/drivers/CabinDrivers.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/RoomToLeave.h"
#include "world/vehicles/heavy/Mech.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/vehicles/heavy/Transformer.h"
#include "world/vehicles/mounts/AnimalController.h"

ENGINE_DESCRIBE(App::CabinDriver) {}
ENGINE_DESCRIBE(App::TankDriver) {}
ENGINE_DESCRIBE(App::MechDriver) {}
ENGINE_DESCRIBE(App::TransformerDriver) {}
ENGINE_DESCRIBE(App::AnimalDriver) {}

namespace App {

using engine::Ref;

const AnimatorState* CabinDriver::GetSittingState() const { return &animatorHandler->SittingInTankState(); }
bool CabinDriver::GetUseVehicleParameter() const { return animatorHandler->UseTank(); }
void CabinDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseTank(useVehicle); }

void CabinDriver::SendForPlayer(engine::Name messageID) {
    if (isPlayer) ServiceLocator::SendMessage(messageID, this);
}

// Adds only that a vehicle is being touched; its type is compared in Running.
bool CabinDriver::Runnable(bool useTargetTrigger, bool checkOpenableVelocity) const {
    return AbstractVehicleDriver::Runnable(useTargetTrigger, checkOpenableVelocity) && GetTriggeredVehicle();
}

// A vehicle of another type counts as not running, so OnFrame and Stop leave it alone even while
// the flag is set.
bool CabinDriver::Running() const {
    return running && vehicleComponents && vehicleComponents->type == GetVehicleType();
}

// False without a vehicle, so an idle driver can always be stopped.
bool CabinDriver::IsMorphing() const { return vehicleComponents && !vehicleComponents->Sceneling()->IsActive(); }
bool CabinDriver::CanStop() const { return !IsMorphing(); }

// The character stays seated here; the next OnFrame finds the manager inactive and takes him out.
void CabinDriver::Stop() {
    if (!Running() || IsMorphing()) return;
    DeactivateManager(false);
    SetUseVehicleParameter(false);
}

void CabinDriver::OnFrame(float) {
    if (!Running() || IsMorphing()) return;
    if (moveTowardVehicleHandle) return ActivateDriver();
    if (Manager()->IsActive()) return;
    // Has to precede SetVehicled, which clears the vehicle that the exit spot is measured from.
    SetPosition(RoomToLeave(*vehicleComponents, vehicleComponents->handleTrigger->Position()));
    SetVehicled(false, {}, true, false);
    SendForPlayer(MessageID::Vehicle::Leave);
}

// The flag goes down first so that the next frame watches the manager instead of seating him
// again. A manager that is already active is not started twice, which also avoids a second enter
// message from the tank or the mech.
void CabinDriver::ActivateDriver(bool isEnterInTransform) {
    moveTowardVehicleHandle = false;
    SetUseVehicleParameter(true);
    const auto& seat = vehicleComponents->sitPoint;
    Sceneling()->SetPose(seat->Position(), seat->Rotation());
    vehicleComponents->driver = Sceneling();
    if (!Manager()->IsActive()) ActivateManager(isEnterInTransform);
}

// Unlike the helicopter's version, this neither seats the character nor sends a message itself.
void CabinDriver::SetTransformableDriver(bool isVehicled, bool isMorphTransforming,
                                         const Ref<VehicleComponents>& vehicle) {
    SetVehicled(isVehicled, vehicle, false, isMorphTransforming);
}

// The manager is switched off before the base call, while vehicleComponents is still set. After a
// normal Stop this is the second deactivation of the same ride, so every manager's Deactivate must
// accept being called when already inactive.
void CabinDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation,
                              bool isMorphTransforming) {
    // However the ride ends: an empty vehicle must not keep the player's input.
    if (!vehicled && vehicleComponents) DeactivateManager(isMorphTransforming);
    ManagePlayerStates(vehicled, isMorphTransforming);
    // Back to full size before the base call, so that it handles a character of normal scale when
    // he really gets out.
    if (!vehicled && !isMorphTransforming) Sceneling()->SetLocalScale(NormalPlayerScale);
    AbstractVehicleDriver::SetVehicled(vehicled, vehicle, fixRotation, isMorphTransforming);
    // Set after the base call so that this value is the final one: entering gives 0.01, leaving
    // during a change of form also 0.01, and only a real exit gives 1.
    Sceneling()->SetLocalScale(vehicled || isMorphTransforming ? MinPlayerScale : NormalPlayerScale);
}

// --- Tank

bool TankDriver::HasMinigun() const { return vehicleComponents->tankManager->HasMinigun; }
bool TankDriver::HasRockets() const { return vehicleComponents->tankManager->HasRockets; }
Ref<VehicleManagerBase> TankDriver::Manager() const { return vehicleComponents->tankManager; }
void TankDriver::DeactivateManager(bool) { vehicleComponents->tankManager->Deactivate(); }
engine::List<HintDefinition>& TankDriver::GetControlHints() const {
    return ControlHintsDefinition::TANK_CONTROL_HINTS();
}

// The message comes last, when the manager already has its owner and is initialized.
void TankDriver::ActivateManager(bool) {
    const auto& manager = vehicleComponents->tankManager;
    manager->Activate();
    manager->Owner = Sceneling();
    manager->Initialize(Sceneling(), vehicleComponents);
    SendForPlayer(MessageID::Vehicle::Enter);
}

// --- Mech

Ref<VehicleManagerBase> MechDriver::Manager() const { return vehicleComponents->mechManager; }
void MechDriver::DeactivateManager(bool) { vehicleComponents->mechManager->Deactivate(); }
engine::List<HintDefinition>& MechDriver::GetControlHints() const {
    return ControlHintsDefinition::MECH_CONTROL_HINTS();
}

void MechDriver::ActivateManager(bool) {
    vehicleComponents->mechManager->Activate(Sceneling());
    SendForPlayer(MessageID::Vehicle::Enter);
    // std::exchange returns the old value and leaves true behind: the first entry gets false and
    // adds 1, the next gets true and adds nothing. isPlayer is tested first, so an AI driver does
    // not touch the flag.
    if (isPlayer && !std::exchange(activationAchievementAdded, true))
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "mechs", 1);
}

// --- Transformer

Ref<VehicleManagerBase> TransformerDriver::Manager() const { return vehicleComponents->transformerManager; }
engine::List<HintDefinition>& TransformerDriver::GetControlHints() const {
    return ControlHintsDefinition::TRANSFORMER_CONTROL_HINTS();
}

// Passes on whether he arrived through a change of form, which the tank and the mech ignore.
void TransformerDriver::ActivateManager(bool isEnterInTransform) {
    vehicleComponents->transformerManager->Activate(Sceneling(), isEnterInTransform);
}

void TransformerDriver::DeactivateManager(bool isExitInTransform) {
    vehicleComponents->transformerManager->Deactivate(isExitInTransform);
}

// --- Animal

bool AnimalDriver::GetUseVehicleParameter() const { return animatorHandler->UseAnimal(); }
// Replaces the tank parameter that CabinDriver would set, so the animator can tell a rider from a
// cabin driver.
void AnimalDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseAnimal(useVehicle); }
Ref<VehicleManagerBase> AnimalDriver::Manager() const { return vehicleComponents->animalManager; }
engine::List<HintDefinition>& AnimalDriver::GetControlHints() const {
    return ControlHintsDefinition::ANIMAL_CONTROL_HINTS();
}

void AnimalDriver::ActivateManager(bool isEnterInTransform) {
    vehicleComponents->animalManager->Activate(Sceneling(), isEnterInTransform);
}

void AnimalDriver::DeactivateManager(bool isExitInTransform) {
    vehicleComponents->animalManager->Deactivate(isExitInTransform);
}

}
