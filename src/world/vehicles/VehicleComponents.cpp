/*
 * Runs a vehicle as the hub of its parts: it collects them from the object tree, passes life cycle
 * calls, frame updates and driver events on to them, and answers questions about the vehicle's
 * state and occupants. Initialize must come before Spawn, which uses the director it stores. Spawn
 * and Despawn may then alternate many times as the vehicle is reused, and Deinitialize empties the
 * lists so that Initialize can run again. The flags isInitialized, isSpawned and m_IsDespawning
 * turn away calls that are repeated or nested.
 */
#include "world/vehicles/VehicleComponents.h"
#include "engine/core/Log.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Wheel.h"
#include "engine/render/Renderer.h"
#include "foundation/app/VehicleBlueprintsDataform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/jobs/AmbulanceAI.h"
#include "world/player/camera/GivesWay.h"
#include "world/projectiles/effects/AddMaterialOnHitEffect.h"
#include "world/props/DormantProp.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/damage/DeformationController.h"
#include "world/vehicles/drivers/CarDriver.h"
#include "world/vehicles/traffic/CarAI.h"
#include "world/vehicles/trailers/Trailer.h"

namespace App {

using engine::List, engine::Ref;

// --- Life cycle

void VehicleComponents::Initialize(const Ref<VehicleSettingsItem>& inSettings,
                                   const Ref<GameplayDirectorBase>& director, DespawnCallback onDespawn,
                                   bool isLowQuality) {
    if (isInitialized) return;
    const Object root = Sceneling();
    // A missing entry is logged but does not stop the set-up: Settings() can still look it up by
    // id if it has not tried before.
    if (!inSettings)
        engine::Log::Error("VehicleComponents.Initialize - Settings is Null for vehicle {0}", root->Name());
    isInitialized = true;
    settings = inSettings;
    despawn = std::move(onDespawn);
    nameBackup = root->Name();
    gameplayDirector = director.As<App::GameplayDirector>();
    if (!health) health = FindComponent<App::Health>();
    // Comes before the searches below, because those without the true argument pass over inactive
    // objects.
    root->SetActive(true);

    m_Rigidbody = FindComponent<engine::Body>();
    VehicleModesHandler = FindComponent<App::VehicleModesHandler>();
    NavmeshObstacle = FindComponent<engine::NavObstacle>();
    NavmeshAgent = FindComponent<engine::NavAgent>();
    AIVehicleModesHandler = FindInChildren<App::AIVehicleModesHandler>(true);
    // Fills vehicleComponents, which the loop below needs in order to initialize the parts.
    RefreshVehicleCollections();
    AllRenderers = LoadRenderers();
    AllColliders.Clear();
    root->FindAllInChildren(AllColliders, true); // some exist only while somebody rides
    for (const auto& collider : AllColliders) collider->SetSight(engine::Sight::Ignored);
    root->AddComponent<GivesWay>()->Set(GivesWayKind::Vehicle);
    AllWheelColliders.Clear();
    root->FindAllInChildren(AllWheelColliders, true);

    // The count is read again on each turn and the part is held by a copy, so the loop copes with
    // a part that changes the list while it initializes.
    for (int i = 0; i < vehicleComponents.Count(); ++i) {
        const auto part = vehicleComponents[i];
        part->Initialize(this);
        if (const auto updatable = part.As<IUpdatableVehicleComponent>()) updatableVehicleComponents.Add(updatable);
    }
    roadSeeker = GetVehicleComponent<RoadSeeker>();
    InitializeDeformation(isLowQuality);
    trailer = GetVehicleComponent<Trailer>();
    ambulanceAI = GetVehicleComponent<AmbulanceAI>();
    if (NavmeshObstacle) {
        NavmeshObstacle->SetCarvingOnlyStationary(true);
        NavmeshObstacle->SetMoveThreshold(1);
        NavmeshObstacle->SetTimeToStationary(1);
        NavmeshObstacle->SetCarving(false);
    }
}

void VehicleComponents::InitializeDeformation(bool isLowQuality) {
    if (!FindComponent<DeformationController>()) return;
    // At low quality the deformables list stays empty, so Deinitialize has none to undo.
    if (isLowQuality) return DeformationUtils::SetLowQuality(this);
    Sceneling()->FindAllInChildren(deformables);
    for (const auto& deformable : deformables) deformable->Initialize(this);
}

void VehicleComponents::RefreshVehicleCollections() {
    repairables.Clear();
    vehicleComponents.Clear();
    driverableVehicleComponents.Clear();
    Sceneling()->FindAllInChildren(repairables);
    // Parts on inactive objects are taken too, so they get their life cycle calls even if they are
    // switched on later. Repairables and driver listeners are collected from active objects only.
    Sceneling()->FindAllInChildren(vehicleComponents, true);
    Sceneling()->FindAllInChildren(driverableVehicleComponents);
}

List<Ref<engine::Renderer>> VehicleComponents::LoadRenderers() const {
    List<Ref<engine::Renderer>> renderers;
    Sceneling()->FindAllInChildren(renderers);
    // A renderer marked with IgnoreMaterialEffects is left out, so whatever works through
    // AllRenderers does not touch it.
    renderers.RemoveAll([](const auto& one) { return bool(one->template FindComponent<IgnoreMaterialEffects>()); });
    return renderers;
}

void VehicleComponents::Spawn() {
    // A second call before the next Despawn does nothing, which keeps the vehicle from registering
    // twice and its parts from spawning twice.
    if (isSpawned) return;
    gameplayDirector->Register(Ref<IUpdatableComponent>(this));
    for (int i = 0; i < vehicleComponents.Count(); ++i)
        if (vehicleComponents[i]) vehicleComponents[i]->Spawn();
    if (NavmeshObstacle) NavmeshObstacle->SetCarving(false);
    IsStolen = false;
    isSpawned = true;
}

// isSpawned is tested before each part: if the third of five parts despawns the vehicle, the last
// two are not updated.
void VehicleComponents::Update(float deltaTime) {
    // A part may despawn the vehicle, which can empty the list.
    for (int i = 0; i < updatableVehicleComponents.Count() && isSpawned; ++i)
        if (updatableVehicleComponents[i]) updatableVehicleComponents[i]->Update(deltaTime);
}

void VehicleComponents::Despawn() {
    // The message, the callback and the listeners below run foreign code that may call Despawn
    // again; such a nested call ends here.
    if (m_IsDespawning) return;
    // A vehicle that is not spawned has nothing to undo and is only hidden; no message, callback
    // or listener runs.
    if (!isSpawned) return Sceneling()->SetActive(false);
    // The destructor clears the flag whenever the function is left, so a new return further down
    // cannot leave the vehicle stuck in its despawning state.
    struct Guard {
        bool& isDespawning;
        ~Guard() { isDespawning = false; }
    } guard{m_IsDespawning = true};

    BodyHold::ReleaseAll(Sceneling());
    ServiceLocator::SendMessage(MessageID::Vehicle::Despawn, this);
    // Characters are children of the vehicle while they ride, so they must be out before the
    // callback below takes it away. The list is kept for the reset at the end.
    const auto occupants = DetachOccupants();
    if (gameplayDirector) gameplayDirector->Unregister(Ref<IUpdatableComponent>(this));
    // Calls the parts directly instead of Repair(), which would log an error for each one that is
    // gone.
    for (int i = 0; i < repairables.Count(); ++i)
        if (repairables[i]) repairables[i]->Repair();
    for (int i = 0; i < vehicleComponents.Count(); ++i)
        if (vehicleComponents[i]) vehicleComponents[i]->Despawn();
    // A throw-out or an interrupted entry leaves a door open, and at low quality no repair shuts it.
    if (type == VehicleType::Car)
        for (const Object& pivot : {door, passengerDoor})
            if (pivot) pivot->SetLocalRotation({});
    Sceneling()->SetName(nameBackup);
    isLocked = false;
    Sceneling()->EndLife(); // a `LifeRef` never mistakes the next use of this vehicle for this one
    // Called through a copy, so the running function survives if despawn is replaced during the
    // call.
    if (const DespawnCallback callback = despawn) callback(this);
    despawnedListeners.RaiseReverse(this);
    // The listeners had their chance to despawn the occupants along with it.
    for (const auto& occupant : occupants)
        if (occupant && occupant->Running()) occupant->ResetStates();

    // Cleared only now, so the callback and the listeners can still read who owned the vehicle and
    // why it was spawned. As isSpawned goes last, a Spawn from inside them has no effect.
    IsPlayerOwner = false;
    SpawnReason = App::SpawnReason::NotSpecified;
    IsQuestLocked = false;
    IsStolen = false;
    isSpawned = false;
}

List<Ref<AbstractVehicleDriver>> VehicleComponents::DetachOccupants() {
    List<Ref<AbstractVehicleDriver>> occupants;
    Sceneling()->FindAllInChildren(occupants, true);
    // A character carries drivers for several vehicle kinds; only one that is running counts as an
    // occupant.
    occupants.RemoveAll([](const auto& occupant) { return !occupant->Running(); });
    for (const auto& occupant : occupants) {
        // The player goes through the full kick-out and is relocated. Others are merely
        // unparented, and Despawn resets those still running once the listeners have been told.
        if (occupant->IsPlayer())
            occupant->HandleKickOutOffVehicle(true, false);
        else
            occupant->Sceneling()->SetParent({});
    }
    // Filters again, because a kick-out can stop a driver or remove it altogether.
    occupants.RemoveAll([](const auto& occupant) { return !occupant || !occupant->Running(); });
    return occupants;
}

void VehicleComponents::Deinitialize() {
    if (gameplayDirector) gameplayDirector->Unregister(Ref<IUpdatableComponent>(this));
    // Lets Initialize run again, with other settings if need be.
    isInitialized = false;
    for (const auto& part : vehicleComponents)
        if (part) part->Deinitialize();
    for (const auto& deformable : deformables)
        if (deformable) deformable->Deinitialize();
    despawnedListeners.Clear();
    if (health) health->Deinitialize();
    vehicleComponents.Clear();
    // Initialize only adds to this list, so parts left in it would be updated twice a frame after
    // the next Initialize.
    updatableVehicleComponents.Clear();
    repairables.Clear();
    driverableVehicleComponents.Clear();
    deformables.Clear();
    gameplayDirector = {};
    roadSeeker = {};
    currentDriver = {};
    settings = {};
}

void VehicleComponents::OnContactEnter(const engine::Contact& contact) {
    const auto prop = contact.object->FindComponent<DormantProp>();
    if (prop && m_Rigidbody) prop->Ram(m_Rigidbody, -contact.relativeVelocity);
}

// --- State

Ref<VehicleSettingsItem> VehicleComponents::Settings() const {
    // An entry given to Initialize wins. Otherwise one lookup is made, and since the flag is set
    // before it, a lookup that finds nothing is not repeated.
    if (settings || isSettingsLoaded) return settings;
    isSettingsLoaded = true;
    // The blueprint's id is used only when the vehicle has none of its own.
    if (const auto blueprintId = FindComponent<VehicleBlueprintId>(); vehicleID.empty() && blueprintId)
        vehicleID = blueprintId->Tid();
    if (!vehicleID.empty()) settings = SettingsManager::VehicleSettings()->GetSettings(vehicleID);
    return settings;
}

Ref<VehicleSettingsItem> VehicleComponents::GetSettings() const { return Settings(); }

void VehicleComponents::SetSpawnInfo(bool isPlayerOwner, App::SpawnReason reason) {
    IsPlayerOwner = isPlayerOwner;
    SpawnReason = reason;
}

void VehicleComponents::Lock(App::LockDifficulty difficulty) {
    // Holds until Despawn clears it. The difficulty is not reset there, so read it only while
    // isLocked is set.
    isLocked = true;
    lockDifficulty = difficulty;
}

void VehicleComponents::Repair() {
    for (int i = 0; i < repairables.Count(); ++i) {
        if (repairables[i])
            repairables[i]->Repair();
        else
            engine::Log::Error("Repairable Part is Null, index {0}", i);
    }
}

void VehicleComponents::Kill() {
    if (health) health->Kill({}, DamageTypes::None, 0);
}

void VehicleComponents::ResetVelocity() {
    const auto body = Rigidbody();
    if (!body) return;
    body->SetVelocity({});
    body->SetAngularVelocity({});
}

void VehicleComponents::DropOffAll() {
    if (const auto controller = FindComponent<DeformationController>()) controller->DropOffAll();
}

static bool IsStreetVehicleType(VehicleType type) {
    return type == VehicleType::Bicycle || type == VehicleType::Gyroboard || type == VehicleType::Skateboard ||
           type == VehicleType::Unicycle;
}

bool VehicleComponents::IsStreetVehicle() const { return IsStreetVehicleType(type); }

bool VehicleComponents::IsOpenable() const {
    const auto entry = Settings();
    // The kind in the settings takes precedence; the vehicle's own field serves only when there is
    // no entry.
    const VehicleType kind = entry ? entry->Type() : type;
    return kind == VehicleType::Car || kind == VehicleType::Bike || IsStreetVehicleType(kind);
}

// Metres per second times 3.6 gives km/h, so the limit is about 1.1 m/s: 1 m/s is 3.6 and passes,
// 1.2 m/s is 4.32 and does not. The vehicle must have a body.
bool VehicleComponents::OpenableVelocity() const { return Rigidbody()->Velocity().Length() * 3.6f < 4; }

bool VehicleComponents::HasStoppedAt(engine::Vector3 place) const {
    constexpr float Near = 10; // metres
    return OpenableVelocity() && Distance(Position(), place) <= Near;
}

// False until Initialize has found a RoadSeeker, and for good on a vehicle without one.
bool VehicleComponents::IsReadyForAI() const { return roadSeeker && roadSeeker->IsReadyForAI(); }

// Searches on demand and keeps what it finds; after a miss the next call searches again.
Ref<IFollowingVehicle> VehicleComponents::GetFollowingVehicle() {
    // A street vehicle has one AI controller, that of its kind.
    if (!followingVehicle && IsStreetVehicle()) followingVehicle = FindInChildren<IFollowingVehicle>(true);
    return followingVehicle;
}

Ref<ImpactEffectsManager> VehicleComponents::ImpactEffectsManager() const {
    // Empty before Initialize and after Deinitialize, when there is no director to ask.
    return gameplayDirector ? gameplayDirector->ImpatEffectsManager() : Ref<App::ImpactEffectsManager>();
}

// --- Occupants

Ref<AbstractVehicleDriver> VehicleComponents::GetCurrentDriver() const {
    if (!driver) return {};
    driver->FindAllInChildren(driversTemp);
    const auto ofType = [&](VehicleType kind) {
        return driversTemp.Find([&](const auto& one) { return one->DriverType() == kind; });
    };
    // Prefers the driver made for this kind of vehicle and falls back to the tank driver, so a
    // kind without a driver of its own still finds somebody.
    const auto* found = ofType(type);
    if (!found) found = ofType(VehicleType::Tank);
    // found points into driversTemp, so the reference has to be copied out before the list is
    // cleared.
    const Ref<AbstractVehicleDriver> result = found ? *found : nullptr;
    driversTemp.Clear();
    return result;
}

Ref<AbstractVehicleDriver> VehicleComponents::KickOffCurrentDriver(bool relocateCharacter, bool relocateForward,
                                                                   bool isByPlayer) {
    // The result is empty when nobody drives or the driver may not be kicked, so a caller can tell
    // whether anybody was thrown out.
    const auto kicked = driverKickable ? GetCurrentDriver() : nullptr;
    if (kicked) kicked->HandleKickOutOffVehicle(relocateCharacter, relocateForward, isByPlayer);
    return kicked;
}

Ref<AbstractVehicleDriver> VehicleComponents::KickOffPassenger(bool relocateCharacter) {
    // Only a CarDriver on the passenger object itself is considered, and driverKickable does not
    // protect a passenger.
    const auto kicked = passenger ? passenger->FindComponent<CarDriver>() : nullptr;
    if (kicked) kicked->HandleKickOutOffVehicle(relocateCharacter, false, false);
    return kicked;
}

VehicleComponents::Object VehicleComponents::GetPersonByCollider(const Ref<engine::Collider>& collider) const {
    // The first test matters: without it an empty collider would equal an unset driverCollider and
    // return the driver.
    return collider && collider == driverCollider ? driver : Object();
}

void VehicleComponents::SetPlayerControlled(bool isControlled) {
    if (const auto control = FindComponent<IPlayerVehicleController>()) control->SetControlEnabled(isControlled);
}

void VehicleComponents::DriverEntering(const Ref<AbstractVehicleDriver>& newDriver) {
    // currentDriver stays unset when no part listens for drivers, so an empty value does not prove
    // that the seat is free; GetCurrentDriver searches the seat itself.
    if (!newDriver || !AnyDriverableComponents()) return;
    currentDriver = newDriver;
    for (const auto& part : driverableVehicleComponents) part->DriverEntering(newDriver);
}

void VehicleComponents::DriverEntered(const Ref<AbstractVehicleDriver>& newDriver) {
    for (const auto& part : driverableVehicleComponents) part->DriverEntered(newDriver);
}

void VehicleComponents::DriverExiting(const Ref<AbstractVehicleDriver>& oldDriver) {
    for (const auto& part : driverableVehicleComponents) part->DriverExiting(oldDriver);
}

void VehicleComponents::DriverExited(const Ref<AbstractVehicleDriver>& oldDriver) {
    // The parts are told first, so they can still read currentDriver while they react.
    for (const auto& part : driverableVehicleComponents) part->DriverExited(oldDriver);
    currentDriver = {};
}

}
