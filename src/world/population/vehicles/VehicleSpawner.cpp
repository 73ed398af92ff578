/*
 * Spawns vehicles from a cache of parked ones and loads what the cache lacks. A vehicle enters
 * `allVehicles` when it is initialized and stays there until its release, while it moves between
 * `cachedVehicles` and `spawnedVehicles`. `SetSpawnedVehicle` brings it out; `OnVehicleDespawn`
 * parks it again or releases it, by the limits that `cachePreset` worked out from the roll tables.
 * `OnUpdate` drives the timed work: trimming the cache and trying for new traffic.
 */
#include "world/population/VehicleSpawner.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/time/Runlets.h"
#include "world/ai/FiresMonitor.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SpawnUtils.h"
#include "world/population/vehicles/TrafficSpawnData.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/TrafficManager.h"
#include "world/vehicles/transforming/TransformableObject.h"

ENGINE_DESCRIBE(App::VehicleSpawner) {
    ENGINE_FIELD(SpawnConfig);
    ENGINE_FIELD(spawnPremium);
    ENGINE_FIELD(fallbackCategory);
    ENGINE_FIELD(m_IgnorePreCache);
    // Zero or less switches the cleaning off.
    ENGINE_FIELD(cleanCacheAfter);
}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

namespace {

// Takes its parameters by value, because the coroutine goes on after its caller has returned and
// references would dangle.
engine::Runlet DeliverFromShop(Ref<GameplayDirector> director, Ref<VehicleSettingsItem> settings) {
    constexpr float delaySpawnFromShop = 0.1f; // seconds
    co_await engine::RealSeconds(delaySpawnFromShop);
    // Either may have gone during the wait.
    if (!director || !director->Player()) co_return;
    SpawnUtils::SpawnVehicleToPlayer(director->Player(), settings, [](const auto& vehicle) {
        if (vehicle) vehicle->SetSpawnInfo(true, SpawnReason::MobileGarage);
    });
}

}

VehicleSpawner::VehicleSpawner() : fallbackCategory(VehicleCategory::Motorbike) {}
// Defined here, where `TrafficSpawnData` is a complete type, which deleting `spawnData` requires.
VehicleSpawner::~VehicleSpawner() = default;

// The order matters: the preset needs the scheme and the human spawner, and the loading ahead
// needs the finished preset and `inactiveParent`.
void VehicleSpawner::OnInitialize() {
    isPreCacheCompleted = false;
    roadsContainer = ServiceLocator::Get<RoadsContainer>();
    trafficManager = m_GameplayDirector->GetManager<TrafficManager>();
    humanSpawner = m_GameplayDirector->GetManager<HumanSpawner>();
    firesMonitor = m_GameplayDirector->GetManager<FiresMonitor>();
    scheme = &m_GameplayDirector->QualityScheme()->GetScheme().vehicleSpawn;
    spawnData = std::make_unique<TrafficSpawnData>(trafficManager);
    inactiveParent = engine::Sceneling::Create("~VehicleSpawnerHelper");
    // Parked vehicles hang below this switched-off object, which keeps them inactive until
    // `SetSpawnedVehicle` takes them out.
    inactiveParent->SetActive(false);
    cachePreset.CalculeteCache(SpawnConfig, scheme->maxVehicleCount1);
    // Both tables write into the same preset, so a category that is in both keeps the entry made
    // here.
    if (humanSpawner) cachePreset.CalculeteCache(humanSpawner->StreetTrafficRollTable(), humanSpawner->MaxHumanCount());
    if (!m_IgnorePreCache) StartRunlet(PreCacheAllAtOnce_Runlet());
    // Holds back only the work in `OnUpdate`; a direct call of `SpawnVehicle` does not look at it.
    canSpawn = TutorialChecks::CanSpawn(m_GameplayDirector);
}

engine::Runlet VehicleSpawner::PreCacheAllAtOnce_Runlet() {
    // Shared, since the loads outlive the routine when its object is switched off.
    const auto pending = std::make_shared<int>(0);
    SettingsItems available;
    for (const auto [category, config] : cachePreset.CacheMap()) {
        available.Clear();
        GetAvailableVehiclesInCategory(category, available);
        for (int i = 0; i < config.Size && !available.IsEmpty(); ++i) {
            const auto settings = GetRandomElement(available, false);
            ++*pending;
            LoadVehicle(settings, {}, {}, [this, settings, pending](const auto& vehicle) {
                --*pending; // failures count too, or the scene would never run
                if (!vehicle) return;
                // Has to precede the caching: it moves the vehicle below `inactiveParent` and
                // enters it in `allVehicles`, from which `OnDeinitialize` releases it.
                InitializeVehicle(vehicle, settings);
                cachedVehicles.Add(vehicle);
            });
        }
    }
    // With nothing to load the count is 0 from the start and the wait is over at once.
    co_await engine::Until([pending] { return *pending == 0; });
    isPreCacheCompleted = true;
}

void VehicleSpawner::OnRun() {
    VehicleSpawnerBase::OnRun();
    checkTimer = 1;
    cleanCacheTimer = std::max(cleanCacheAfter, 0.0f);
}

// Despawning comes first, so that the occupants are dismissed in `OnVehicleDespawn`; the vehicles
// that this parks are then released with the rest.
void VehicleSpawner::OnDeinitialize() {
    DespawnAll(spawnedVehicles);
    // Backwards, because each release removes the vehicle from the list being walked.
    ForEachReverse(allVehicles, [this](const auto& vehicle) { ReleaseVehicleInstance(vehicle); });
    // Also drops the stored callback, so a traffic vehicle that is still loading is released on
    // arrival.
    if (spawnData) spawnData->Clear();
    for (Vehicles* list : {&allVehicles, &spawnedVehicles, &cachedVehicles, &workingList}) list->Clear();
    settingsWorkingList.Clear();
}

void VehicleSpawner::OnUpdate(float deltaTime) {
    if (!IsInitialized() || !canSpawn) return;
    TryCleanCache(deltaTime);
    if (checkTimer > 0) {
        checkTimer -= deltaTime;
        return;
    }
    checkTimer = MinCheckInterval;
    // Street vehicles do not count towards this limit.
    if (GetNonStreetVehiclesCount() < scheme->maxVehicleCount1) ProcessTrafficSpawn();
}

void VehicleSpawner::OnGetSpawnedVehicles(Vehicles& results) const { AddRangeNotNull(results, spawnedVehicles); }

// Spares the vehicle that the player is driving. The spawned ones go before the cached ones, since
// a despawn may park its vehicle in the cache, which is emptied next.
void VehicleSpawner::OnReleaseAllVehicles() {
    const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    ForEachReverse(spawnedVehicles, [&](const auto& vehicle) {
        if (vehicle && !(player && vehicle->driver == player->Sceneling())) vehicle->Despawn();
    });
    ForEachReverse(cachedVehicles, [this](const auto& vehicle) { ReleaseVehicleInstance(vehicle); });
    if (!spawnData || !spawnData->Vehicle) return;
    // `Clear` would only forget the vehicle, so it is released first.
    ReleaseVehicleInstance(spawnData->Vehicle);
    spawnData->Clear();
}

// --- Spawning by id and category

void VehicleSpawner::SpawnVehicle(std::string_view vehicleID, Vector3 position, Quaternion rotation,
                                  OnSpawned onSpawned) {
    // `onSpawned` runs only with a vehicle: an unknown id or a failed load ends in `TakeVehicle`.
    // The pose is given twice because a parked vehicle ignores the first one and is placed by
    // `SetSpawnedVehicle`.
    TakeVehicle(FindSettings(vehicleID), position, rotation, [=, this](const auto& vehicle) {
        SetSpawnedVehicle(vehicle, position, rotation);
        if (onSpawned) onSpawned(vehicle);
    });
}

void VehicleSpawner::SpawnRandomVehicleAsync(VehicleCategory category, Vector3 position, Quaternion rotation,
                                             OnSpawned onSpawned) {
    // A cached vehicle is out, and `onSpawned` called, before this method returns; otherwise a
    // random model of the category goes through `SpawnVehicle`. A category without models spawns
    // nothing.
    if (const auto vehicle = GetRandomCachedVehicle(category, true)) {
        SetSpawnedVehicle(vehicle, position, rotation);
        if (onSpawned) onSpawned(vehicle);
    } else if (const auto settings = GetRandomElement(GetCategoryItems(category))) {
        SpawnVehicle(settings->ID(), position, rotation, std::move(onSpawned));
    }
}

void VehicleSpawner::SpawnVehicleFromShopRunlett(const Ref<VehicleSettingsItem>& settings) {
    // The routine gets the director and the settings, not this spawner, so it does not depend on
    // it while it waits.
    Runlets::Start(DeliverFromShop(m_GameplayDirector, settings));
}

// --- The cache

void VehicleSpawner::TakeVehicle(const Ref<VehicleSettingsItem>& settings, Vector3 position, Quaternion rotation,
                                 OnSpawned use) {
    if (!settings) return;
    // A parked vehicle of the same model saves the load. It is handed over as a copy of the
    // reference, because `use` removes the entry from the cache while it still works with the
    // vehicle.
    if (const auto* parked =
            cachedVehicles.Find([&](const auto& each) { return each && each->Settings() == settings; }))
        return use(Ref(*parked));
    LoadVehicle(settings, position, rotation, [this, settings, use = std::move(use)](const auto& vehicle) {
        if (!vehicle) return;
        InitializeVehicle(vehicle, settings);
        use(vehicle);
    });
}

void VehicleSpawner::InitializeVehicle(const Ref<VehicleComponents>& vehicle,
                                       const Ref<VehicleSettingsItem>& settings) {
    // Parked vehicles come by here more than once in their life, but the despawn callback is set
    // only the first time.
    if (vehicle->IsInitialized()) return;
    const auto onDespawn = [self = Ref(this)](const auto& despawned) {
        if (self) self->OnVehicleDespawn(despawned);
    };
    vehicle->Initialize(settings, m_GameplayDirector, onDespawn, IsLowQuality());
    vehicle->Sceneling()->SetParent(inactiveParent);
    allVehicles.AddUnique(vehicle);
}

// Prefers a model that is not on the street: with A and B parked and another A driving, it picks
// B. If each candidate's model is out already, it takes the last of the shuffled list; without
// candidates it returns null. Premium models are left out.
Ref<VehicleComponents> VehicleSpawner::GetRandomCachedVehicle(VehicleCategory category, bool removeFromCache) {
    for (const auto& vehicle : cachedVehicles)
        if (vehicle && vehicle->Settings()->Category() == category && !vehicle->Settings()->Prices().IsPremium())
            workingList.Add(vehicle);
    Shuffle(workingList);
    const auto* fresh = workingList.Find([&](const auto& candidate) {
        return !spawnedVehicles.Find([&](const auto& out) { return out && out->Settings() == candidate->Settings(); });
    });
    // Copied before the list is cleared, as `fresh` points into it. `workingList` is shared
    // scratch space and must be left empty for the next call.
    const Ref<VehicleComponents> pick = fresh ? *fresh : GetLastOrDefault(workingList);
    workingList.Clear();
    if (pick && removeFromCache) cachedVehicles.Remove(pick);
    return pick;
}

// Takes the reference by value, since the caller's may be the very cache entry that the first line
// removes.
void VehicleSpawner::SetSpawnedVehicle(Ref<VehicleComponents> vehicle, Vector3 position, Quaternion rotation) {
    cachedVehicles.Remove(vehicle);
    spawnedVehicles.AddUnique(vehicle);
    // Placed while it is still inactive, so that its body never enters the world where it was last.
    const auto object = vehicle->Sceneling();
    object->SetPose(position, rotation);
    object->SetParent({});
    object->SetActive(true);
    vehicle->Spawn();
}

// Example with `MaxSpawns` 5: a vehicle is parked while `SpawnTimes` is 0 to 4, so five times, and
// released at the sixth despawn. Below 1 there is no limit. A category outside the preset is
// released at once.
void VehicleSpawner::OnVehicleDespawn(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle) return;
    if (humanSpawner)
        for (const auto& occupant : {vehicle->driver, vehicle->passenger}) humanSpawner->Despawn(occupant, false);
    VehicleCacheConfig::Config config;
    const bool isCached = cachePreset.GetConfig(vehicle->Settings()->Category(), config);
    if (isCached && (config.MaxSpawns < 1 || vehicle->SpawnTimes < config.MaxSpawns))
        ReturnToCache(vehicle);
    else
        ReleaseVehicleInstance(vehicle);
}

// Undoes the traces of the last use, so that the next spawn starts from an empty, repaired
// vehicle. The healing matters to `CheckSpawnedVehicles` too, which keeps a vehicle whose health
// is not 1.
void VehicleSpawner::ReturnToCache(const Ref<VehicleComponents>& vehicle) {
    ++vehicle->SpawnTimes;
    spawnedVehicles.Remove(vehicle);
    if (vehicle->VehicleModesHandler) vehicle->VehicleModesHandler->SetMode(VehicleMode::Empty);
    if (vehicle->AIVehicleModesHandler) vehicle->AIVehicleModesHandler->SetMode(AIVehicleMode::Manual);
    vehicle->Repair();
    vehicle->SetActive(false);
    if (vehicle->health) vehicle->health->HealToMaximum();
    cachedVehicles.Add(vehicle);
    vehicle->Sceneling()->SetParent(inactiveParent);
}

// By value, because callers pass elements of the lists that are changed here; a reference would
// dangle after the first removal.
void VehicleSpawner::ReleaseVehicleInstance(Ref<VehicleComponents> vehicle) {
    for (Vehicles* list : {&cachedVehicles, &spawnedVehicles, &allVehicles}) list->Remove(vehicle);
    ReleaseInstance(vehicle);
}

void VehicleSpawner::TryCleanCache(float deltaTime) {
    if (cleanCacheAfter <= 0) return;
    if (cleanCacheTimer > 0) {
        cleanCacheTimer -= deltaTime;
        return;
    }
    CleanCache();
    cleanCacheTimer = cleanCacheAfter;
}

void VehicleSpawner::CleanCache() {
    for (const auto [category, config] : cachePreset.CacheMap()) {
        // The cache has room for as many vehicles as the category has models, so there is nothing
        // to make room for.
        if (config.Size >= GetCategoryItems(category).Count()) continue;
        // Counts parked and spawned vehicles, but only parked ones are released. With 7 in all,
        // size 4 and 2 parked, the surplus is 3 and both parked ones go.
        int surplus = GetVehiclesCount(category, allVehicles) - config.Size;
        // Walks a copy, as each release shortens the real list. The category is tested before
        // `surplus--`, so other vehicles do not use up the surplus.
        for (const auto& vehicle : Vehicles(cachedVehicles))
            if (vehicle && vehicle->Settings()->Category() == category && surplus-- > 0)
                ReleaseVehicleInstance(vehicle);
    }
    // Comes after the releases, so that assets used only by those vehicles can go as well.
    engine::Assets::FreeUnused();
}

// --- Queries

int VehicleSpawner::GetVehiclesCount(VehicleCategory category, const Vehicles& vehicles) {
    return Count(vehicles, [&](const auto& vehicle) { return vehicle && vehicle->Settings()->Category() == category; });
}

int VehicleSpawner::GetNonStreetVehiclesCount() const {
    return Count(spawnedVehicles, [](const auto& vehicle) { return vehicle && !vehicle->IsStreetVehicle(); });
}

// Only an `EnemyAgent` counts as driver. With anyone else at the wheel the info says that there is
// none, and gives `Civil` as type.
VehicleSpawnInfo VehicleSpawner::CreateVehicleSpawnInfo(const Ref<VehicleComponents>& vehicle) {
    const auto driver = vehicle->driver ? vehicle->driver->FindComponent<EnemyAgent>() : nullptr;
    return {vehicle->Settings()->ID(),
            vehicle->Settings()->Category(),
            vehicle->Position(),
            vehicle->Sceneling()->Rotation(),
            bool(driver),
            driver ? driver->Settings()->Type() : EnemyType::Civil};
}

// Sorts the spawned vehicles into those that may go and those that must stay; it despawns nothing
// itself and adds to both lists without clearing them.
void VehicleSpawner::CheckSpawnedVehicles(Vehicles& despawned, Vehicles& notDespawned) const {
    // Vehicles that an enemy is assigned to while nobody drives them, and the player's own. One
    // with an enemy at the wheel is not protected by this list.
    Vehicles inUse;
    if (humanSpawner)
        for (const auto& agent : humanSpawner->SpawnedEnemies())
            if (const auto vehicle = agent->GetVehicle(); vehicle && !vehicle->driver) inUse.Add(vehicle);
    if (const auto player = m_GameplayDirector->Player()) AddNotNull(inUse, player->GetVehicle());
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();

    for (int i = spawnedVehicles.Count(); i-- > 0;) {
        const auto& vehicle = spawnedVehicles[i];
        if (!vehicle) continue;
        // Damage alone is enough to stay: at health 0.8 a vehicle is kept, at exactly 1 it needs
        // one of the other reasons.
        const bool stays = inUse.Contains(vehicle) || (quest && quest->UsesVehicle(vehicle)) ||
                           vehicle->FindComponent<TransformableObject>() ||
                           (vehicle->health && vehicle->health->GetCurrentHealth() != 1);
        (stays ? notDespawned : despawned).Add(vehicle);
    }
}

}
