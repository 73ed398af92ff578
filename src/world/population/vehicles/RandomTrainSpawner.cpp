/*
 * Builds trains from separately loaded parts: an empty train object first, then a locomotive, then
 * wagons one after another. A spawn point leads to a rolled locomotive id, SpawnVehicle creates
 * the train for it, and AddCar loads a model asynchronously and mounts it on a car base. The
 * callback of AddCar continues the chain through FitLocomotive and AddWagons, so a car is
 * requested only after the one before it is complete. The list spawnedTrains is the shared state:
 * a train that is no longer in it when a model arrives has been released, and that model is
 * discarded.
 */
#include "world/population/vehicles/RandomTrainSpawner.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/splines/Spline.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/interaction/MovingPlatformGeneric.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/VehicleExplosion.h"
#include "world/vehicles/trains/SplinoTrainManager.h"
#include "world/vehicles/trains/TrainBumper.h"

ENGINE_DESCRIBE(App::TrainSpawnPropability) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Propability);
}
ENGINE_DESCRIBE(App::TrainSpawnPoint) {
    ENGINE_FIELD(TrackSpline);
    ENGINE_FIELD(SplinePosition);
    ENGINE_FIELD(Propabilities);
}
ENGINE_DESCRIBE(App::RandomTrainSpawner) {
    // Described by hand because the name in the data, IsEnabled, differs from that of the member.
    type.Field("IsEnabled", &RandomTrainSpawner::m_BuildsAtStart);
    ENGINE_FIELD(SpawnPoints);
    ENGINE_FIELD(BaseTrainBlueprint);
    ENGINE_FIELD(LocomotiveBaseBlueprint);
    ENGINE_FIELD(WagoonBaseBlueprint);
    ENGINE_FIELD(DebugTrainID);
}

namespace App {

using engine::List, engine::Random, engine::Ref, engine::Vector3;

// Picks a type in proportion to its weight by walking the roll down the list. With weights 1 and 3
// the sum is 4; a roll of 2.5 exceeds 1, drops to 1.5 and then lies within 3, so the second entry
// wins. An empty list, or one with only zero weights, gives Normal.
static TrainType RollTrainType(const List<TrainSpawnPropability>& weights) {
    float sum = 0;
    for (const auto& entry : weights) sum += entry.Propability;
    float roll = Random::Range(0.0f, sum);
    for (const auto& entry : weights) {
        // Without the test for a positive weight, a roll of exactly 0 would pick a leading entry
        // whose weight is 0.
        if (entry.Propability > 0 && roll <= entry.Propability) return entry.Type;
        roll -= entry.Propability;
    }
    return TrainType::Normal;
}

static void MountOnTrain(const Ref<engine::Sceneling>& part, const Ref<engine::Sceneling>& parent) {
    part->SetParent(parent);
    // Set after the parent, since the pose is relative to it: the part ends up at the parent's
    // origin with a scale of one.
    part->SetLocalPose({}, {}, Vector3::One);
}

void RandomTrainSpawner::OnInitialized() {
    if (m_BuildsAtStart && TutorialChecks::CanSpawn(m_GameplayDirector)) SpawnTrains();
}

void RandomTrainSpawner::SpawnTrains() {
    // The flag is set before anything is built and is not cleared by OnReleaseAllVehicles, so a
    // later call does not build the trains again.
    if (std::exchange(IsSpawned, true)) return;
    for (const TrainSpawnPoint& point : SpawnPoints) SpawnRandomTrain(point);
}

void RandomTrainSpawner::SpawnRandomTrain(const TrainSpawnPoint& point) {
    // Indexed by the numeric value of TrainType, so the order here must follow that of the
    // enumerators.
    static constexpr const char* TypeNames[] = {"Normal", "Cargo", "Historic", "Special", "Tram"};
    const TrainType kind = RollTrainType(point.Propabilities);
    List<std::string> candidates;
    for (const auto& item : GetCategoryItems(VehicleCategory::Locomotives))
        if (item.As<LocomotiveSettingsItem>()->TrainType() == kind && !item->IsDisabled()) candidates.Add(item->ID());
    if (candidates.IsEmpty()) return engine::Log::Error("No Locomotives found for {0}", TypeNames[int(kind)]);
    // An id of only spaces or tabs counts as not set.
    const bool isForced = DebugTrainID.find_first_not_of(" \t") != std::string::npos;
    SpawnTrain(isForced ? DebugTrainID : candidates[Random::Range(0, candidates.Count())], point);
}

void RandomTrainSpawner::SpawnTrain(std::string_view settingsId, const TrainSpawnPoint& point) {
    const Vector3 position = point.TrackSpline->PositionAt(point.SplinePosition);
    // The point is captured by value because the callback runs after the models have loaded. By
    // then the whole train is assembled, and it gets its track and position before Initialize is
    // called.
    SpawnVehicle(settingsId, position, {}, [point](const Ref<VehicleComponents>& locomotive) {
        const auto train = locomotive->FindInParents<SplinoTrainManager>();
        train->Spline = point.TrackSpline;
        train->SplinePosition = point.SplinePosition;
        train->Initialize();
    });
}

void RandomTrainSpawner::SpawnVehicle(std::string_view vehicleID, Vector3 position, engine::Quaternion rotation,
                                      OnSpawned onSpawned) {
    const auto record = FindSettings(vehicleID).As<LocomotiveSettingsItem>();
    // An unknown id, or one that is not a locomotive, ends here without onSpawned being called.
    if (!record) return;
    const auto object = BaseTrainBlueprint->Instantiate(position, rotation);
    object->SetName(record->ID() + "_mainTrain");
    const Train train = object->FindComponent<SplinoTrainManager>();
    m_GameplayDirector->Register(Ref<IGameplayManager>(train));
    // Must happen before AddCar, whose load callback takes a train missing from this list for a
    // released one.
    spawnedTrains.Add(train);
    AddCar(train, record, [=, this](const Car& car) {
        FitLocomotive(train, car);
        AddWagons(train, record, onSpawned);
    });
}

void RandomTrainSpawner::AddCar(const Train& train, const Ref<VehicleSettingsItem>& record,
                                std::function<void(const Car&)> onBuilt) {
    const auto load = engine::Blueprint::InstantiateAsync(record->BlueprintReference().address, this,
                                                          train->Sceneling()->Position(), {});
    // Runs when the model has arrived. If loading failed the chain stops: onBuilt is not called
    // and no further car follows.
    load.Then(this, [=, this](const Ref<engine::Sceneling>& model) {
        if (!model) return;
        // The train or the whole game may have gone during the load. The model has no parent yet,
        // so it has to be destroyed here.
        if (!m_GameplayDirector || !spawnedTrains.Contains(train)) return model->Destroy();
        // The record's type decides between the two bases; one that is not a locomotive is treated
        // as a wagon.
        const auto locomotive = record.As<LocomotiveSettingsItem>();
        const auto base = (locomotive ? LocomotiveBaseBlueprint : WagoonBaseBlueprint)->Instantiate(Vector3(), {});
        base->SetName(record->ID() + (locomotive ? "_mainLocomotive" : "_wagoon"));
        MountOnTrain(base, train->Sceneling());
        const Car car = base->FindComponent<SplinoTrainCarManager>();
        car->Size = locomotive ? locomotive->Size() : record.As<WagoonSettingsItem>()->Size();
        // Cars load one at a time, so this list keeps their order and index 0 is the locomotive,
        // which AddWagons relies on.
        train->Cars().Add(car);
        FitModel(train, car, model);

        car->Vehicle = base->FindComponent<VehicleComponents>();
        car->Vehicle->vehicleID = record->ID();
        car->Vehicle->Initialize(record, m_GameplayDirector, &OnVehicleDespawn, false);
        car->Vehicle->Spawn();
        car->Initialize(train, m_GameplayDirector);
        onBuilt(car);
    });
}

void RandomTrainSpawner::FitModel(const Train& train, const Car& car, const Ref<engine::Sceneling>& model) const {
    MountOnTrain(model, car->Sceneling()->FindChild("Body"));
    // FitLocomotive and AddWagons fetch the model back through WagonObject, so it has to be stored
    // before onBuilt runs.
    car->SetWagonObject(model);
    car->Setup(train);
    car->InitializeInteractives(m_GameplayDirector);
    car->InitializeColliders();
    model->FindComponent<engine::TrainWagon>()->Initialize(train);
    if (const auto doors = model->FindComponent<engine::TrainDoorsController>()) doors->Bind(car);
    AssignTrainReferences(model, car);
}

void RandomTrainSpawner::FitLocomotive(const Train& train, const Car& car) const {
    const auto model = car->WagonObject();
    train->MainTrainController = model->FindComponent<engine::Locomotive>();
    // AddWagons compares the size of this list with the wanted length, so entries that came with
    // the model would shorten the train.
    train->MainTrainController->Wagons().Clear();
    model->FindComponent<engine::TrainStationController>()->Initialize(train);
    car->Vehicle->sitPoint = model;

    const auto references = model->FindComponent<TrainReferences>();
    const auto platform = model->FindInChildren<MovingPlatformGeneric>();
    List<Ref<TrainBumper>> bumpers;
    car->Sceneling()->FindAllInChildren(bumpers);
    for (const auto& bumper : bumpers) {
        m_GameplayDirector->Register(Ref<IGameplayManager>(bumper));
        bumper->assignedPlatform = platform;
        // Each bumper moves from the car base to a point on the model, one for characters and
        // another for vehicles. The platform is optional, hence the check before it is linked
        // back.
        MountOnTrain(bumper->Sceneling(), bumper->characterBumper ? references->CharFollowBumperPoint
                                                                  : references->VehicleFollowBumperPoint);
        if (platform && bumper->characterBumper) platform->AssignedHumanBumper = bumper;
    }
}

// Adds one wagon and calls itself again from the callback of AddCar until the length is reached,
// then starts the engines and reports the train.
void RandomTrainSpawner::AddWagons(const Train& train, const Ref<LocomotiveSettingsItem>& record, OnSpawned onSpawned) {
    const auto locomotive = train->MainTrainController;
    SettingsItems choices;
    for (const auto& item : GetCategoryItems(VehicleCategory::Wagoons))
        for (const TrainType kind : record->UsedWagoonTypes())
            if (item.As<WagoonSettingsItem>()->WagoonType() == kind) choices.Add(item);
    // The target is rolled anew for each wagon. With limits of 2 and 5, a train with 0 or 1 wagons
    // always grows, while one with 3 grows only on a roll above 3. Without a matching wagon the
    // locomotive runs alone.
    if (!choices.IsEmpty() &&
        locomotive->Wagons().Count() < Random::Range(record->MinWagoonCount(), record->MaxWagoonCount())) {
        return AddCar(train, choices[Random::Range(0, choices.Count())], [=, this](const Car& car) {
            locomotive->Wagons().Add(car->WagonObject()->FindComponent<engine::TrainWagon>());
            AddWagons(train, record, onSpawned);
        });
    }
    locomotive->SetEnginesOn(true);
    // Refreshed only now that the last wagon is in the list.
    locomotive->FindComponent<engine::TrainDoorsController>()->RefreshWagons();
    if (onSpawned) onSpawned(train->Cars()[0]->Vehicle);
}

void RandomTrainSpawner::AssignTrainReferences(const Ref<engine::Sceneling>& model, const Car& car) {
    const auto references = model->FindComponent<TrainReferences>();
    // An empty child one unit above the model's references, which moves with the train and is
    // handed to the explosion as the place of the wreck.
    const auto wreckPosition = engine::Sceneling::Create("WreckPos", references->Sceneling());
    wreckPosition->SetLocalPosition(Vector3::Up);
    car->FindComponent<VehicleExplosion>()->SetParts(references->EngineFire1, references->EngineFire2,
                                                     references->BurnedVehicleBlueprint, wreckPosition);
    car->AnimatedWheels = references->AnimatedWheels;
}

void RandomTrainSpawner::OnVehicleDespawn(const Ref<VehicleComponents>& vehicle) {
    // The car is taken down first, while its instance has not yet been released.
    vehicle->FindComponent<SplinoTrainCarManager>()->Deinitialize();
    ReleaseInstance(vehicle);
}

// Trains and cars can be gone while their entries remain, so both are checked for null.
void RandomTrainSpawner::OnGetSpawnedVehicles(Vehicles& results) const {
    for (int i = spawnedTrains.Count(); i-- > 0;)
        for (const Car& car : spawnedTrains[i] ? spawnedTrains[i]->Cars() : List<Car>())
            if (car) results.Add(car->Vehicle);
}

void RandomTrainSpawner::OnReleaseAllVehicles() {
    // The list is emptied before the first Despawn, so the loop works on its own copy and models
    // still loading find their train missing and are destroyed.
    const auto trains = std::exchange(spawnedTrains, {});
    for (int i = trains.Count(); i-- > 0;)
        if (trains[i]) trains[i]->Despawn();
}

}
