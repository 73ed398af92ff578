/*
 * Runs one garage: a vehicle left there when the door closes goes into the player's save and is
 * despawned, and can be spawned again later. To withdraw, vehicles are listed, each chosen one
 * reserves a spawn point, and SpawnVehicles empties the reservations and opens the door. To
 * deposit, the door opens, closes once the player is far enough away, and its OnClosed event does
 * the storing. The save entity holds the truth; storedVehicles is a list rebuilt from it and from
 * the shared vehicles.
 */
#include "activities/money/garage/GarageManager.h"

#include "activities/money/garage/GarageControlZone.h"
#include "activities/money/garage/GarageDoors.h"
#include "activities/money/garage/GarageVolumes.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/DurationSettings.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/transforming/TransformableObject.h"

ENGINE_DESCRIBE(App::GarageSpawnPoint) { ENGINE_FIELD(types); }
ENGINE_DESCRIBE(App::OversizeGarageSpawnPoint) {}
ENGINE_DESCRIBE(App::GarageManager) {
    ENGINE_FIELD(garageNum);
    ENGINE_FIELD(isDisabled);
    ENGINE_FIELD(closeDoorDistanceFromControlZoneCollider);
    ENGINE_FIELD(notAllowedVehicleTypes);
}

namespace App {

using engine::Ref;

namespace {

Ref<VehicleSettingsItem> VehicleByID(const std::string& id) {
    return SettingsManager::VehicleSettings()->GetSettings(id);
}

/// Nothing for one that keeps its form, though its template also serves as another one's.
Ref<TransformableObject> FormsOf(const VehicleComponents& vehicle) {
    const auto forms = vehicle.FindComponent<TransformableObject>();
    return forms && forms->IsTransformable() ? forms : nullptr;
}

/// A transformable vehicle is stored as its robot.
Ref<VehicleSettingsItem> StoredForm(const VehicleComponents& vehicle) {
    const auto forms = FormsOf(vehicle);
    // A robot is already its stored form. For another vehicle the first form with settings of type
    // Transformer is taken; without one it keeps its own settings.
    if (forms && vehicle.type != VehicleType::Transformer)
        for (const TransformableSettings& form : forms->m_TransformableObjectData.m_AvailableSettings)
            if (const auto settings = VehicleByID(form.m_VehicleID);
                settings && settings->type == VehicleType::Transformer)
                return settings;
    return vehicle.Settings();
}

}

GarageManager::GarageManager() : notAllowedVehicleTypes{VehicleType::Trailer} {}

void GarageManager::OnInitialize() {
    doors = Sceneling()->FindInChildren<GarageDoors>();
    controlZone = Sceneling()->FindInChildren<GarageControlZone>();
    engine::List<Ref<GarageInterior>> volumes;
    Sceneling()->FindAllInChildren(volumes);
    for (const auto& volume : volumes) (volume.As<GarageExterior>() ? exterior : interior) = volume;
    controlZone->Initialize(this, gameplayDirector);
    // A disabled garage stops here: its volumes get no director, its spawn points are not gathered
    // and it does not listen to the door. CanUpdate keeps Update away from it too.
    if (isDisabled) {
        doors->SetEnabled(false);
        controlZone->IsDisabled = true;
        return;
    }
    for (const auto& volume : volumes) volume->Initialize(gameplayDirector);
    Sceneling()->FindAllInChildren(spawnPoints);
    doors->OnClosed.Add(this, &GarageManager::OnClosed);
    // IsEmpty is called for its side effect of rebuilding the list; the answer is dropped.
    ServiceLocator::SubscribeMessage(MessageID::Garage::ReloadStoredVehicles, this,
                                     [this](const engine::Payload&, const engine::Payload&) { IsEmpty(); });
}

void GarageManager::OnRun() { controlZone->OnRun(); }

void GarageManager::OnDeinitialize() {
    if (controlZone) controlZone->Deinitialize();
    if (doors) doors->OnClosed.Remove(this, &GarageManager::OnClosed);
}

void GarageManager::Update(float) {
    // Open does nothing unless the door is closed, so it can be called each frame; a door caught
    // while closing finishes first and opens on a later frame.
    if (IsPlayerInside()) doors->Open();
    if (doors->State == GarageDoorsState::Opened &&
        controlZone->GetPlayerDistanceFromControlZone() > CloseDoorsDistance())
        doors->Close();
}

bool GarageManager::IsPlayerInside() const { return interior->IsPlayerInside; }

GarageSaveEntity& GarageManager::GarageSave() {
    return *gameplayDirector->Saves()->playerSave.GarageSaveEntitiesManager->GetOrCreateSaveEntity(garageNum);
}

VehicleItemsManager& GarageManager::Owned() const {
    return gameplayDirector->GetManager<OwnedItemsManager>()->VehicleItemsManager;
}

// Rebuilds storedVehicles. An id that is now shared is first dropped from this garage's own list,
// or it would be listed twice. Ids without settings are not listed but stay in the save.
void GarageManager::LoadStoredVehicles() {
    GarageSaveEntity& save = GarageSave();
    // Loops over a copy, as RemoveVehicleID edits the list itself.
    for (const std::string& id : engine::List(save.Vehicles))
        if (Owned().ContainsSharedVehicleID(id)) save.RemoveVehicleID(id);
    save.Save();
    storedVehicles.Clear();
    for (const auto* ids : {&std::as_const(save).Vehicles, &Owned().GetSharedVehicleIDs()})
        for (const std::string& id : *ids)
            if (const auto settings = VehicleByID(id)) storedVehicles.Add({settings});
}

void GarageManager::ValidateStolenVehicles() {
    GarageSaveEntity& save = GarageSave();
    // Drops what has become shared and what has run out: a deadline of 16:00 goes at the first
    // check after 16:00.
    for (const StolenData& stolen : engine::List(save.StolenVehicles))
        if (Owned().ContainsSharedVehicleID(stolen.ID) || stolen.Duration < engine::DateTime::UtcNow())
            save.RemoveTemporaryVehicles(stolen);
    save.Save();
}

void GarageManager::GetGaragedVehicles(engine::List<VehicleData>& result) {
    // Must come first: IsEmpty also reloads storedVehicles and drops expired entries, on which the
    // loops below rely.
    if (IsEmpty()) return;
    for (const VehicleData& stored : storedVehicles) result.Add(stored);
    for (const StolenData& stolen : GarageSave().StolenVehicles)
        if (const auto settings = VehicleByID(stolen.ID)) result.Add({settings, stolen});
    result.RemoveAll([this](const VehicleData& each) { return notAllowedVehicleTypes.Contains(each.Settings->type); });
}

bool GarageManager::IsEmpty() {
    LoadStoredVehicles();
    ValidateStolenVehicles();
    return storedVehicles.IsEmpty() && GarageSave().StolenVehicles.IsEmpty();
}

// Takes the first fit in list order. An oversize vehicle needs an oversize point, but a smaller
// one may occupy such a point too.
Ref<GarageSpawnPoint> GarageManager::FindFreePoint(const VehicleSettingsItem& settings) const {
    for (const auto& point : spawnPoints)
        if (!point->IsReserved() && point->Contains(settings.type) &&
            (!settings.IsOversize() || point.As<OversizeGarageSpawnPoint>()))
            return point;
    return {};
}

Ref<GarageSpawnPoint> GarageManager::TryFindSpawnPoint(const Ref<VehicleSettingsItem>& settings) {
    if (const auto free = FindFreePoint(*settings); free || settings->IsOversize()) return free;
    // No free point fits, so each point of this type is reserved and its ReservedVehicle can be
    // read without a null check. Say point 1 takes types X and Y, point 2 only Y, and a Y holds
    // point 1: for an X, that Y moves to 2 and 1 is returned. Just one reservation is moved, not a
    // chain.
    for (const auto& taken : spawnPoints)
        if (const auto other = taken->Contains(settings->type) ? FindFreePoint(*taken->ReservedVehicle) : nullptr) {
            other->ReservedVehicle = std::exchange(taken->ReservedVehicle, {});
            return taken;
        }
    return {};
}

void GarageManager::PrepareVehicleWithdraw(const VehicleData& vehicle) {
    // Without a fitting point nothing is reserved and the caller is not told, so
    // CanWithdrawVehicle has to be asked beforehand.
    if (const auto point = TryFindSpawnPoint(vehicle.Settings)) point->ReservedVehicle = vehicle.Settings;
}

void GarageManager::CancelVehicleWithdraw(const VehicleData& vehicle) {
    for (const auto& point : spawnPoints)
        if (point->ReservedVehicle == vehicle.Settings) return point->Clean();
}

void GarageManager::SpawnVehicles() {
    const auto vehicles = gameplayDirector->GetManager<VehiclesManager>();
    GarageSaveEntity& save = GarageSave();
    // First all old copies, or the second of two stored alike would take the first one away.
    for (const auto& point : spawnPoints)
        if (const auto old =
                point->IsReserved() ? vehicles->GetAlreadySpawnedGaragedVehicle(point->ReservedVehicle) : nullptr)
            old->Despawn();
    for (const auto& point : spawnPoints) {
        // Empties the point for the next withdrawal in any case. If no spawner is found, the save
        // entry stays and the vehicle can be chosen again.
        const auto settings = std::exchange(point->ReservedVehicle, {});
        const auto spawner = settings ? vehicles->GetVehicleSpawner(settings->Category()) : nullptr;
        if (!spawner) continue;
        spawner->SpawnVehicle(settings->ID(), point->Position(), point->Sceneling()->Rotation(),
                              [](const auto& vehicle) {
                                  if (vehicle) vehicle->SetSpawnInfo(true, SpawnReason::Garage);
                              });
        // What is handed out leaves the save, from the kept list first, else from the stolen one.
        // A shared vehicle is in neither after a reload, so it stays available.
        if (save.Vehicles.Contains(settings->ID()))
            save.RemoveVehicleID(settings->ID());
        else if (const auto* stolen =
                     save.StolenVehicles.Find([&](const auto& each) { return each.ID == settings->ID(); }))
            save.RemoveTemporaryVehicles(*stolen);
    }
    LoadStoredVehicles();
    doors->Open();
}

void GarageManager::StartDeposit() { doors->Open(); }

// One shared form is enough to own the whole vehicle, except an animal form, which says nothing
// about the others.
bool GarageManager::IsOwned(const VehicleComponents& vehicle) {
    const auto forms = FormsOf(vehicle);
    const auto isOwned = [&](const std::string& id) {
        const bool isWolf = forms && VehicleByID(id)->Category() == VehicleCategory::Animal; // it is also sold alone
        return !isWolf && Owned().ContainsSharedVehicleID(id);
    };
    return isOwned(vehicle.Settings()->ID()) ||
           (forms && forms->m_TransformableObjectData.m_AvailableSettings.Find(
                         [&](const TransformableSettings& form) { return isOwned(form.m_VehicleID); }));
}

// A vehicle already owned is counted and despawned but not saved again. Of the others, a premium
// one gets a deadline: taken in at 10:00 UTC, it is held until 16:00.
void GarageManager::TakeIn(const Ref<VehicleComponents>& vehicle) {
    const auto settings = StoredForm(*vehicle);
    if (!IsOwned(*vehicle)) {
        if (settings->Prices().IsPremium())
            GarageSave().AddTemporaryVehicles(
                {settings->ID(), engine::DateTime::UtcNow().AddHours(RENT_DURATION_HOURS)});
        else
            GarageSave().AddVehicleID(settings->ID());
    }
    // Raised before Despawn, so that listeners are handed a vehicle that is still there.
    VehicleGaraged.Raise(vehicle);
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "garage_cars", 1);
    vehicle->Despawn();
}

void GarageManager::OnClosed() {
    constexpr int StoredTextID = 4057;
    bool hasTakenAny = false;
    // A vehicle standing across both volumes can be in both lists. The IsSpawned check keeps one
    // that was already taken in and despawned from being stored again.
    for (const auto& volume : {interior, exterior})
        if (volume)
            for (const auto& vehicle : engine::List(volume->Vehicles))
                // One that changed its form in here has left without a sign of its old form.
                if (vehicle && vehicle->IsSpawned() && !vehicle->GetCurrentDriver() && vehicle->Settings() &&
                    volume->Overlaps(vehicle.Get()))
                    TakeIn(vehicle.Get()), hasTakenAny = true;
    for (const auto& point : spawnPoints) point->Clean();
    if (!hasTakenAny) return;
    LoadStoredVehicles();
    Feedback::ShowText(this, Feedback::Text(StoredTextID));
}

bool GarageManager::HasMoney(int amount) const { return gameplayDirector->Saves()->playerSave.Score.Value() >= amount; }

bool GarageManager::Buy(VehicleData& vehicle) {
    const std::string& id = vehicle.Settings->ID();
    const int price = vehicle.Settings->GetPrice(gameplayDirector, ShopType::Default);
    // Stolen is tested before Pay, so nothing is charged for a vehicle that is not a stolen one.
    if (!vehicle.Stolen || !gameplayDirector->Saves()->playerSave.Pay(price, true, id)) return false;
    Owned().AddSharedVehicleID(id);
    vehicle.Stolen.reset();
    IsEmpty(); // drops the stolen entry and lists it as his own
    return true;
}

bool GarageManager::Rent(VehicleData& vehicle, const DurationSettings& rentExtensionDuration) {
    GarageSaveEntity& save = GarageSave();
    // Matches id and deadline together, so an entry read before an earlier extension no longer
    // finds its vehicle.
    StolenData* held = save.StolenVehicles.Find([&](const StolenData& each) { return each == vehicle.Stolen; });
    if (!held) return false;
    // Counts from the old deadline, not from now: 16:00 plus 3 hours gives 19:00. The entry is
    // edited in place, so NotifyChanged has to be called by hand, as CanSave asks for a change.
    held->Duration.ticks += rentExtensionDuration.Ticks();
    vehicle.Stolen = *held;
    save.NotifyChanged();
    save.Save();
    return true;
}

}
