/*
 * Puts traffic on the roads with AI drivers, and sets out single cars on request. Background
 * traffic is prepared over several calls of ProcessTrafficSpawn: spawnData keeps the chosen
 * category, driver type, vehicle and place between them, and each call does what is still undone.
 * Only when vehicle, place and reserved driver are all there does SpawnVehicleOnRoad join them.
 * Requests for a named vehicle skip that state and reach the same method through TakeVehicle,
 * while the burning car comes from the cache and gets no driver.
 */
#include "engine/core/Log.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/QualitySchemes.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/FiresMonitor.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/TrafficSpawnData.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/damage/VehicleExplosion.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/RoadSeeker.h"

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

// The box is 2.6 m wide, 1.4 m high and 10 m long. Raised by Up, it spans 0.3 to 1.7 m above the
// position when level, which keeps it off a flat road.
bool IsRoadPlaceFree(Vector3 position, Quaternion rotation) {
    constexpr Vector3 HalfSize{1.3f, 0.7f, 5}; // metres: a long vehicle with some room
    constexpr auto Occupants = LayerMasks::Of({Layers::Impact, Layers::Player, Layers::Enemy});
    return engine::Physics::IsBoxFree(position + Vector3::Up, HalfSize, rotation,
                                      {.layers = Occupants, .hitsTriggers = false});
}

// Resumes where the last call stopped. A false from ChooseCategoryAndDriver leaves the category
// empty, so the next call rolls again; a false from ChooseVehicle clears everything, so that a
// category without a usable vehicle does not block the traffic.
void VehicleSpawner::ProcessTrafficSpawn() {
    if (!spawnData || !humanSpawner || !trafficManager) return;
    TrafficSpawnData& data = *spawnData;
    if (IsEmpty(data.Category) && !ChooseCategoryAndDriver()) return;
    if (!data.Vehicle && !data.IsInstantiating() && !ChooseVehicle()) return data.Clear();
    // It was free when it was tested, which may be long ago.
    if (data.HasSpawnPosition() && !IsRoadPlaceFree(data.Position, data.Rotation)) data.RoadSegment = {};
    if (data.Vehicle && !data.HasSpawnPosition() && !data.IsLookingForPosition() &&
        !data.FindTrafficPosition(GetMinRouteCount()))
        checkTimer = MaxCheckInterval;
    // The driver is tested again here, because he was ready when the category was chosen, but
    // loading the vehicle and finding a place may have taken many frames since.
    if (!data.Vehicle || !data.HasSpawnPosition() || !humanSpawner->IsReservedEnemyReady(data.DriverType, this)) return;
    // Without settings the vehicle cannot be initialised, so it goes to the cache; AddUnique keeps
    // a cached one from being listed twice.
    if (data.Settings) {
        InitializeVehicle(data.Vehicle, data.Settings);
        SpawnVehicleOnRoad(data.Vehicle, data.Position, data.Rotation, data.RoadSegment, data.Route, data.DriverType,
                           this);
    } else {
        cachedVehicles.AddUnique(data.Vehicle);
    }
    data.Clear();
}

// An empty roll becomes a police driver in a vehicle of fallbackCategory. spawnData is written
// only once the driver is ready; until then each call rolls anew, and the check for existing
// reservations keeps a repeated driver type from being reserved again.
bool VehicleSpawner::ChooseCategoryAndDriver() {
    VehicleCategory category = RollRandomVehicleCategory();
    const bool isPolice = IsEmpty(category) || category == VehicleCategory::PoliceMotorbike;
    const EnemyType driver = isPolice ? EnemyType::Police : GetEnemyType(category);
    if (IsEmpty(category)) category = fallbackCategory;
    if (humanSpawner->GetNumberOfReservations(driver, this) == 0) humanSpawner->ReserveEnemy(driver, this);
    if (!humanSpawner->IsReservedEnemyReady(driver, this)) return false;
    spawnData->DriverType = driver;
    spawnData->IsDriverReserved = true;
    spawnData->Category = category;
    return true;
}

// True means that a vehicle is there or is being loaded. In the second case the vehicle arrives
// later, and IsInstantiating holds the caller back from choosing again.
bool VehicleSpawner::ChooseVehicle() {
    if (const auto parked = GetRandomCachedVehicle(spawnData->Category, true)) {
        spawnData->Vehicle = parked;
        spawnData->Settings = parked->Settings();
        return true;
    }
    GetAvailableVehiclesInCategory(spawnData->Category, settingsWorkingList);
    const auto settings = GetRandomElement(settingsWorkingList);
    settingsWorkingList.Clear();
    if (!settings) return false;
    spawnData->InstantiateVehicleAsync(*this, settings,
                                       [this, settings](const auto& vehicle) { InitializeVehicle(vehicle, settings); });
    return true;
}

VehicleCategory VehicleSpawner::RollRandomVehicleCategory() {
    constexpr float FireDistance = 100; // metres from the player
    // Sets each record's multiplier anew before the roll, so nothing is left from the last one.
    // Comparisons and flags become 1 or 0: with a maxBikeCount of 2, one motorbike gives 1 and two
    // give 0.
    for (TrafficRollData& record : SpawnConfig.Records) {
        switch (record.Category()) {
        case VehicleCategory::FiretruckCar:
            record.Multiplier = firesMonitor && firesMonitor->IsFireInPlayerProximity(FireDistance) ? 3 : 1;
            break;
        case VehicleCategory::Motorbike:
            record.Multiplier = GetVehiclesCount(VehicleCategory::Motorbike, spawnedVehicles) < scheme->maxBikeCount;
            break;
        case VehicleCategory::Funny:
        case VehicleCategory::Van:
        case VehicleCategory::Limusine:
        case VehicleCategory::FoodTruck: record.Multiplier = spawnPremium; break;
        default: record.Multiplier = 1;
        }
    }
    const TrafficRollData* rolled = RollCalculator::Roll(SpawnConfig.Records);
    return rolled ? rolled->Category() : VehicleCategory::Unknown;
}

// The demand on a place depends on how full the roads are. With maxVehicleCount3 at 5 and
// maxVehicleCount2 at 10, 4 vehicles give 0, 5 to 9 give minRouteCount2, and 10 or more give
// minRouteCount1.
int VehicleSpawner::GetMinRouteCount() const {
    const int count = GetNonStreetVehiclesCount();
    if (count < scheme->maxVehicleCount3) return 0;
    return count < scheme->maxVehicleCount2 ? scheme->minRouteCount2 : scheme->minRouteCount1;
}

void VehicleSpawner::GetAvailableVehiclesInCategory(VehicleCategory category, SettingsItems& results) const {
    for (const auto& item : GetCategoryItems(category))
        if ((spawnPremium || !item->Prices().IsPremium()) && engine::Assets::Exists(item->BlueprintReference().address))
            results.Add(item);
}

// Looks from the last candidate to the first for someone on foot or in a street vehicle. If all
// sit in other vehicles, nobody is returned.
Ref<EnemyAgent> VehicleSpawner::SelectHumanToForceSpawn(const engine::List<Ref<EnemyAgent>>& candidates) {
    for (int i = candidates.Count(); i-- > 0;)
        if (const auto vehicle = candidates[i]->GetVehicle(); !vehicle || vehicle->IsStreetVehicle())
            return candidates[i];
    return {};
}

Ref<VehicleComponents> VehicleSpawner::SpawnVehicleOnRoad(Ref<VehicleComponents> vehicle, Vector3 position,
                                                          Quaternion rotation, const Ref<RoadSegment>& segment,
                                                          const Ref<TrafficRoute>& route, EnemyType enemyType,
                                                          const Ref<engine::Object>& reservator) {
    SetSpawnedVehicle(vehicle, position, rotation);
    vehicle->roadSeeker->Connect(segment, route);
    vehicle->VehicleModesHandler->SetMode(VehicleMode::AI);
    vehicle->AIVehicleModesHandler->SetMode(AIVehicleMode::Common);

    auto driver = reservator ? humanSpawner->SpawnReserved(reservator, enemyType, {}, {}, true) : nullptr;
    if (!driver)
        driver =
            humanSpawner->Spawn(enemyType, {}, true, true, SelectHumanToForceSpawn, HumanSpawner::SpawnedSex::Random);
    // The vehicle already stands in the world by now, so a missing driver means taking it out
    // again; the empty result tells the caller.
    if (!driver) {
        vehicle->Despawn();
        return {};
    }
    driver->AICharacterController()->DriveVehicle(vehicle, false);
    return vehicle;
}

void VehicleSpawner::SpawnAIVehicle(std::string_view vehicleID, Vector3 position, Quaternion rotation,
                                    OnSpawned onSpawned, EnemyType enemyType, const Ref<engine::Object>& reservator) {
    engine::List<Ref<RoadSegment>> nearby;
    FindRoadSegments(position, scheme->maxDistance, nearby);
    Ref<RoadSegment> bestSegment, segment;
    Ref<TrafficRoute> bestRoute;
    float bestDistance = std::numeric_limits<float>::infinity();
    for (const auto& found : nearby) {
        for (const auto& route : found->road->routes) {
            const float distance = Distance(route->GetClosestPosition(position, segment), position);
            // The first route passes because nothing exceeds infinity, and of equal distances the
            // later wins. GetClosestPosition writes segment anew for each route, so it is saved
            // together with its route.
            if (distance > bestDistance) continue;
            bestDistance = distance;
            bestSegment = segment;
            bestRoute = route;
        }
    }
    if (!bestRoute) return engine::Log::Warning("There is no road near the place where '{0}' was to appear", vehicleID);
    SpawnAIVehicleOnSegment(vehicleID, position, rotation, bestSegment, bestRoute, std::move(onSpawned), enemyType,
                            reservator);
}

void VehicleSpawner::SpawnAIVehicleOnSegment(std::string_view vehicleID, Vector3 position, Quaternion rotation,
                                             const Ref<RoadSegment>& segment, const Ref<TrafficRoute>& route,
                                             OnSpawned onSpawned, EnemyType enemyType,
                                             const Ref<engine::Object>& reservator) {
    // The callback may run later, so it copies the pose, segment, route and reservator. vehicleID
    // is not used inside, so no view of the caller's text is kept. A vehicle left without a driver
    // is not reported to onSpawned.
    TakeVehicle(FindSettings(vehicleID), position, rotation, [=, this](const auto& vehicle) {
        if (SpawnVehicleOnRoad(vehicle, position, rotation, segment, route, enemyType, reservator) && onSpawned)
            onSpawned(vehicle);
    });
}

Ref<VehicleComponents> VehicleSpawner::SpawnCarInFire(Vector3 origin, float minimalDistance) {
    constexpr float DamageShare = 0.75f; // enough to light the first fire
    const auto vehicle = GetRandomCachedVehicle(VehicleCategory::CommonCar, false);
    Ref<RoadSegment> segment;
    Ref<TrafficRoute> route;
    Vector3 position;
    Quaternion rotation;
    // The place is asked for only when a car is cached, and nothing in the world is changed before
    // both are found.
    if (!vehicle || !roadsContainer ||
        !roadsContainer->GetCarInFirePosition(origin, minimalDistance, segment, route, position, rotation))
        return {};
    SetSpawnedVehicle(vehicle, position, rotation);
    vehicle->roadSeeker->Connect(segment, route);
    if (const auto despawner = vehicle->FindComponent<DestroySceneling>()) despawner->IsActive = false;
    vehicle->health->ApplyDamage(vehicle->health->MaxHealth() * DamageShare, DamageTypes::None, {}, {}, 0);
    if (const auto explosion = vehicle->FindComponent<VehicleExplosion>()) explosion->Process();
    return vehicle;
}

}
