/*
 * Keeps a stock of ready-made people and moves them in and out of the streets around the player.
 * CreateEnemies fills `cached` at the start; SpawnHuman puts an agent into `spawned`, and his
 * despawn callback brings him back through ReturnEnemyToCache, which serves open reservations
 * before the cache. OnUpdate adds citizens one at a time as walkers, couples, at activities or on
 * vehicles. Callers with a special need can take a cached agent, move one who is already out, or
 * have a new one made. An agent should be in just one place: cached, spawned or held by a
 * reservation.
 */
#include "world/population/HumanSpawner.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AIBehaviourSettings.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/population/SpawnUtils.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/WeaponsManager.h"

ENGINE_DESCRIBE(App::HumanSpawner) {
    ENGINE_FIELD(humanInitPosition);
    ENGINE_FIELD(maxHumanCount);
    ENGINE_FIELD(m_CitizensRollTable);
    ENGINE_FIELD(m_StreetTrafficRollTable);
    ENGINE_FIELD(m_SpecificSpawnSettings);
    ENGINE_FIELD(enemyData);
}

namespace App {

using engine::NavPoint;
using engine::Quaternion;
using engine::Random;
using engine::Ref;
using engine::Vector3;
using Key = EnemyBlackboardKey;

void HumanSpawner::OnInitialize() {
    AgentSpawner::OnInitialize();
    vehicleSpawner = m_GameplayDirector->GetManager<VehicleSpawner>();
    activityManager = m_GameplayDirector->GetManager<AIActivityManager>();
    dayNightProvirder = ServiceLocator::Get<DayNightProvider>(false);
    // The quality scheme, if there is one, overrules the configured head count and sets the radius
    // that the searches use.
    if (const auto quality = m_GameplayDirector->QualityScheme()) {
        const HumanSpawnScheme& scheme = quality->GetScheme().humanSpawn;
        maxHumanCount = scheme.MaxSpawned;
        maxDistance = scheme.DespawnDistance;
    }
    // The lower bound of 0 avoids a shift by a negative number if the area is unknown.
    walkersNavmeshMask = 1 << std::max(NavMeshAreas::Walkable(), 0);
    // Adds the areas with rules of their own, so that OnUpdate can find points there too. With
    // walkable area 0 and a special area 4 the mask becomes 1 | 16 = 17.
    for (const SpecificAISpawnSettings& special : m_SpecificSpawnSettings)
        if (const int area = engine::Navigation::FindArea(special.NavmeshLayer); area >= 0)
            walkersNavmeshMask |= 1 << area;
    for (Agents* list : {&cached, &spawned}) list->Reserve(128);
    for (auto& item : SettingsManager::AIBehaviourSettings()->Items())
        m_Behaviours.Add({item.BlueprintReference().Load(), &item});
    enemiesCreated = false;
    canSpawn = TutorialChecks::CanSpawn(m_GameplayDirector);
    isInitialized = true;
    StartRunlet(CreateEnemies());
}

void HumanSpawner::OnRun() {
    AgentSpawner::OnRun();
    checkTimer.FakeDone(CheckInterval);
}

void HumanSpawner::OnDeinitialize() {
    AgentSpawner::OnDeinitialize();
    canSpawn = isInitialized = false;
    // Held agents go back to the cache so that the loop below destroys them too. The reservations
    // must be gone before anyone despawns, or ReturnEnemyToCache could hand an agent to one that
    // still waits, and he would miss his destruction.
    for (ReservationData& one : reservations)
        if (one.Agent) cached.Add(std::exchange(one.Agent, {}));
    reservations.Clear();
    // One despawn can take several agents off the list, for instance when a shared vehicle goes,
    // hence the second test of the bound. If six shrink to three at i = 5, then 4 and 3 are
    // skipped and 2 is next.
    for (int i = spawned.Count(); i-- > 0;)
        if (i < spawned.Count()) Despawn(spawned[i], true);
    // By now the cache also holds those who came back from the street and from reservations.
    for (const auto& agent : cached) {
        if (!agent) continue;
        agent->Deinitialize();
        agent->Sceneling()->Destroy();
    }
    m_Behaviours.Clear();
    cached.Clear();
    spawned.Clear();
    // Lets go of the colliders that the last IsTaken query left in the buffer.
    colliders.fill({});
}

// --- Filling the pool

Vector3 HumanSpawner::InitPosition() const {
    return humanInitPosition ? humanInitPosition->Position() : Vector3{1040, 20, 900};
}

engine::Runlet HumanSpawner::CreateEnemies() {
    const auto config = m_GameplayDirector->GameConfig();
    // A non-empty override replaces the configured list as a whole; the two are not merged.
    const bool isOverridden = config && !config->EnemiesOverride().IsEmpty();
    const engine::List<Population::EnemyData>& people = isOverridden ? config->EnemiesOverride() : enemyData;
    if (const auto weapons = m_GameplayDirector->GetManager<WeaponsManager>()) weapons->CreateEnemyWeapons(people);
    const Vector3 step = humanInitPosition ? humanInitPosition->Right() : Vector3::Right;
    Vector3 place = InitPosition();
    // Starts the row on the navigation mesh if there is any within 3 units, otherwise at the raw
    // position.
    if (const auto ground = engine::Navigation::Nearest(place, 3)) place = ground.position;

    engine::List<engine::InstanceLoad> loads;
    for (const Population::EnemyData& data : people) {
        const auto settings = SettingsManager::EnemySettings()->Find(data.ID, true);
        if (!settings) {
            engine::Log::Error("There are no settings for [{0}]", data.ID);
            continue;
        }
        for (int i = 0; i < data.MaxAmount; ++i) {
            // The row runs on across all kinds, so no two share a place: amounts of 2 and 3 give
            // five places, one to five steps from the start.
            place += step;
            loads.Add(engine::Blueprint::InstantiateAsync(settings->Blueprint().address, this, place, {}));
            loads.Last().Then(this, [this, settings](const Ref<engine::Sceneling>& object) {
                if (const auto agent = Prepare(object, settings)) cached.Add(agent);
            });
        }
    }
    // A failed load counts as finished, or a single bad blueprint would keep the pool from ever
    // being marked as created.
    co_await engine::Until([loads] {
        return std::ranges::all_of(loads,
                                   [](const engine::InstanceLoad& load) { return load.IsDone() || load.HasFailed(); });
    });
    // TakeCached searches from the back, so without this people would come out in the order in
    // which they were loaded.
    Shuffle(cached);
    enemiesCreated = true;
}

// Makes a loaded object fit for the pool. The result is null if the load gave no object or the
// object has no EnemyAgent, and callers must allow for that.
Ref<EnemyAgent> HumanSpawner::Prepare(const Ref<engine::Sceneling>& object, const Ref<EnemySettingsItem>& settings) {
    const auto agent = object ? object->FindComponent<EnemyAgent>() : nullptr;
    if (!agent) return {};
    agent->SetActive(true);
    // This callback is the agent's way back: it leads to DespawnAgent_Callback, which takes him
    // off `spawned` and returns him to the stock.
    agent->Initialize(m_GameplayDirector, settings, [self = Ref<HumanSpawner>(this)](const Ref<Agent>& back) {
        if (self) self->DespawnAgent_Callback(back);
    });
    // Agents wait in the stock switched off, the state in which ReturnEnemyToCache leaves them as
    // well.
    agent->SetActive(false);
    return agent;
}

// Makes one person on the spot instead of waiting for a load. He is not put into the cache here;
// SpawnForce sends him straight out, and he joins the stock when he comes back.
Ref<EnemyAgent> HumanSpawner::CreateEnemy(const Ref<EnemySettingsItem>& settings) {
    if (!settings) return {};
    return Prepare(engine::Blueprint::InstantiateAsync(settings->Blueprint().address, this, InitPosition(), {}).Now(),
                   settings);
}

// --- Periodic spawning

void HumanSpawner::OnUpdate(float) {
    if (!checkTimer.Done()) return;
    checkTimer.Run(CheckInterval);
    if (GetHumanCount() >= maxHumanCount) return;
    // The kind is rolled once per check. If nobody of that kind is cached, this round ends without
    // trying another.
    const EnemyType type = RollType();
    Vector3 position;
    NavPoint hit;
    // The distance is tested again because the search may shift a sample to a mesh point further
    // out. With maxDistance 100, a sample at 90 may end up at 120, and such a point is dropped.
    if (IsEnemyInCache(type) && TryFindPosition(position, hit, {}, walkersNavmeshMask, 0, true, false) &&
        Distance(position, m_GameplayDirector->Player()->Position()) <= float(maxDistance))
        SpawnCitizen(type, position, hit.area);
}

bool HumanSpawner::IsTaken(Vector3 place, float radius) {
    const int count = engine::Physics::FindInSphere(colliders, place, radius);
    // Only the first `count` entries belong to this query; those behind them may stem from an
    // earlier one.
    return std::any_of(colliders.begin(), colliders.begin() + count, [](const Ref<engine::Collider>& collider) {
        const engine::Name tag = collider->Owner()->Tag();
        return tag == Tags::Enemy || tag == Tags::Vehicle;
    });
}

void HumanSpawner::SpawnCitizen(EnemyType type, Vector3 position, int area) {
    const CitizenRollData* roll = RollCalculator::Roll(m_CitizensRollTable.Records);
    // An empty roll falls back to a walker.
    CitizenType kind = roll ? roll->CitizenType() : CitizenType::Walker;
    // In an area with rules of its own both calls overwrite their arguments: the first sets the
    // type that belongs to the area, the second a kind from its list. If the time of day forbids
    // it, nobody spawns. The new type has not been checked against the cache, so the spawns below
    // may still find nobody.
    if (IsSpecificEnemy(1 << area, type) && !CanSpawnSpecific(type, kind)) return;
    bool isDone = false;
    switch (kind) {
    case CitizenType::Walker: isDone = SpawnWalker(type, position); break;
    case CitizenType::Chat: isDone = TrySpawnChattingCouple(type, position); break;
    case CitizenType::Activity: isDone = type != EnemyType::Police && TrySpawnActivity(position, type); break;
    // Returns at once, without the fallback below: the vehicle arrives later, so success is not
    // known yet, and a walker now would stand in its way.
    case CitizenType::StreetVehicle: {
        const TrafficRollData* traffic = RollCalculator::Roll(m_StreetTrafficRollTable.Records);
        return SpawnHumanOnVehicle(type, traffic ? traffic->Category() : VehicleCategory(), position,
                                   SpawnedSex::Random);
    }
    }
    // Reached by police rolled for an activity, and by couples or activities that put nobody on
    // the street.
    if (!isDone) SpawnWalker(type, position);
}

// POLICE_CHANCE is a percentage: at 20, rolls from 0 to just under 20 give police. Kinds other
// than these two come in only through the special areas in SpawnCitizen.
EnemyType HumanSpawner::RollType() {
    return Random::Range(0.0f, 100.0f) < POLICE_CHANCE ? EnemyType::Police : EnemyType::Civil;
}

// Counts people on foot and on street vehicles against the limit. Of ten spawned with three in
// other vehicles, seven count.
int HumanSpawner::GetHumanCount() const {
    return int(std::ranges::count_if(spawned, [](const Ref<EnemyAgent>& agent) {
        const auto vehicle = agent ? agent->GetVehicle() : nullptr;
        return agent && (!vehicle || vehicle->IsStreetVehicle());
    }));
}

// Tries random points around the origin, or around the player if there is none, and gives up after
// MaxSamplingCount. Both outputs are cleared first, so a failure leaves no old values in them.
bool HumanSpawner::TryFindPosition(Vector3& position, NavPoint& hit, const Ref<engine::Sceneling>& origin, int areaMask,
                                   float extraDistance, bool useMinimalDistance, bool skipCollisionTest) {
    position = {};
    hit = {};
    if (!isInitialized) return false;
    const auto player = m_GameplayDirector->Player();
    if (!player) {
        engine::Log::Error("GameplayDirector.Player is NULL! This should not happen!");
        return false;
    }
    const Vector3 centre = origin ? origin->Position() : player->Position();
    const float radius = float(maxDistance) + extraDistance;
    const engine::NavFilter filter{NavMeshAgents::Humanoid(), uint32_t(areaMask), engine::NavFilter::AreasOwn};
    for (int tries = 0; tries < MaxSamplingCount; ++tries) {
        const NavPoint point =
            engine::Navigation::Nearest(centre + Random::InsideUnitSphere() * radius, radius, filter);
        // The minimal distance keeps new people from appearing close by: with a radius of 100,
        // points nearer than 70 are refused.
        if (!point || (useMinimalDistance && Distance(point.position, centre) < 0.7f * radius)) continue;
        if (!skipCollisionTest) {
            if (IsTaken(point.position, 10) || SpawnUtils::IsCutOff(point.position)) continue;
            // Filled only when the collision test runs. A caller who skips the test gets a
            // position but an empty hit, and must not read the area from it.
            hit = point;
        }
        position = point.position;
        return true;
    }
    return false;
}

Vector3 HumanSpawner::GetRandomTargetPoint(const Ref<engine::Sceneling>& origin) {
    Vector3 position;
    NavPoint hit;
    // The second attempt opens all areas and drops the collision test. If that fails as well, the
    // cleared position is returned. Both search 35 units beyond maxDistance.
    if (!TryFindPosition(position, hit, origin, 0, 35, false, false))
        TryFindPosition(position, hit, origin, NavMeshAreas::AllAreas, 35, false, true);
    return position;
}

// Replaces `type` only on a match and leaves it alone otherwise.
bool HumanSpawner::IsSpecificEnemy(int areaMask, EnemyType& type) const {
    for (const SpecificAISpawnSettings& special : m_SpecificSpawnSettings) {
        const int area = engine::Navigation::FindArea(special.NavmeshLayer);
        // The mask must hold exactly one area, as it is compared as a whole: for area 4 only 16
        // matches, and 17 does not.
        if (area < 0 || areaMask != 1 << area) continue;
        type = special.EnemyType;
        return true;
    }
    return false;
}

bool HumanSpawner::CanSpawnSpecific(EnemyType type, CitizenType& kind) const {
    // Without a day and night provider it counts as night.
    const bool isDay = dayNightProvirder && dayNightProvirder->IsDay();
    for (const SpecificAISpawnSettings& special : m_SpecificSpawnSettings) {
        if (special.EnemyType != type || special.PossibleTypes.IsEmpty()) continue;
        // Several entries may share a type. Each draws a kind of its own, and the first one
        // allowed at this time of day decides.
        kind = special.PossibleTypes[Random::Range(0, special.PossibleTypes.Count())];
        if (isDay ? special.DaySpawn : special.NightSpawn) return true;
    }
    kind = CitizenType::Walker;
    return false;
}

// --- What they do

bool HumanSpawner::SpawnWalker(EnemyType type, Vector3 position) {
    const auto agent = SpawnHuman(type, position, {}, false, SpawnedSex::Random);
    if (!agent) return false;
    const auto dialogs = m_GameplayDirector->GetManager<AIDialogManager>();
    // True even if no call starts: else a second walker would spawn on top of him.
    if (dialogs && Random::Value() < 0.5f) dialogs->StartMonolog(agent);
    return true;
}

bool HumanSpawner::TrySpawnChattingCouple(EnemyType type, Vector3 position) {
    const auto canChat = [](const Ref<EnemyAgent>& agent) {
        return !agent->IsQuestOnly &&
               (agent->Settings()->Type() == EnemyType::Civil || agent->Settings()->Type() == EnemyType::Police);
    };
    // Quest people are left out, since SpawnHuman would not take them from the cache either. With
    // fewer than two candidates a couple is not even begun.
    if (!activityManager || std::ranges::count_if(cached, canChat) < 2) return false;
    bool hasSpawned = false;
    // The local flag is captured by reference, so this function may only be called while
    // SpawnChattingCouple runs.
    activityManager->SpawnChattingCouple(type, position, [&](EnemyType who, Vector3 where) {
        const auto agent = SpawnHuman(who, where, {}, false, SpawnedSex::Random);
        hasSpawned |= bool(agent);
        return agent;
    });
    return hasSpawned; // even if no chat starts: else a walker would spawn on top of the first
}

bool HumanSpawner::TrySpawnActivity(Vector3 position, EnemyType type) {
    constexpr float Elbows = 0.3f; // metres: a passer-by may stand there
    const auto suits = [this](const AIActivityPoint& point) {
        return point.IsForNewcomers() && !IsTaken(point.Position(), Elbows);
    };
    const auto point =
        activityManager ? activityManager->GetBestActivityPoint(position, float(maxDistance), suits) : nullptr;
    // He appears at the place already found free and not at the activity point, which he is
    // assigned only afterwards.
    const auto agent = point ? SpawnHuman(type, position, {}, false, SpawnedSex::Random) : nullptr;
    if (!agent) return false;
    activityManager->AssignActivityPoint(point, agent); // whoever has no tree walks on, and a second one would hit him
    return true;
}

static bool HasRoomForBicycle(Vector3 position, Quaternion heading, const Ref<engine::Sceneling>& without = {}) {
    // The box is 0.8 wide, 1 high and 2 long. Raised by 0.52 with half a height of 0.5, it starts
    // 0.02 above the position, so it does not touch a flat floor.
    constexpr Vector3 HalfSize{0.4f, 0.5f, 1}; // metres
    return engine::Physics::IsBoxFree(
        position + Vector3::Up * 0.52f, HalfSize, heading,
        {.layers = engine::LayerMask{~(1u << Layers::Ground)}, .hitsTriggers = false, .without = without});
}

/// The place has room for a person; a bicycle must stand along the wall beside it.
static std::optional<Quaternion> HeadingWithRoom(Vector3 position) {
    // The box is the same after half a turn, so angles below 180 cover every direction in steps of
    // 45. The straight ones are tried before the diagonals.
    for (const float yaw : {0.0f, 90.0f, 45.0f, 135.0f})
        if (const Quaternion heading = Quaternion::Euler(0, yaw, 0); HasRoomForBicycle(position, heading))
            return heading;
    return std::nullopt;
}

void HumanSpawner::SpawnHumanOnVehicle(EnemyType type, VehicleCategory category, Vector3 position, SpawnedSex sex) {
    const auto heading = HeadingWithRoom(position);
    // Checked before the load, to spare a vehicle that would have no room or no rider.
    if (!vehicleSpawner || !heading || !IsEnemyAvailable(type)) return;
    // Runs after this method has returned, so it holds copies. The vehicle itself is left out of
    // the second room test, as it would otherwise block its own place.
    const auto mount = [=, rider = Rider(type, position, {}, sex)](const auto& vehicle) {
        // Somebody else may have come while it was being loaded.
        if (HasRoomForBicycle(position, *heading, vehicle->Sceneling()))
            rider(vehicle);
        else
            vehicle->Despawn();
    };
    vehicleSpawner->SpawnRandomVehicleAsync(category, position, *heading, mount);
}

// True means that the vehicle has been requested, not that somebody sits on it. If no rider is
// left when it arrives, the callback is never called.
bool HumanSpawner::SpawnHumanOnVehicle(EnemyType type, VehicleCategory, std::string_view vehicleID, Vector3 position,
                                       Quaternion rotation, OnVehicle callback, SpawnedSex sex) {
    if (!vehicleSpawner || !IsEnemyAvailable(type)) return false;
    vehicleSpawner->SpawnVehicle(vehicleID, position, rotation, Rider(type, position, std::move(callback), sex));
    return true;
}

// Builds what happens once a vehicle is there. The rider leaves the cache only at that moment, so
// nobody is tied up by a load that fails.
HumanSpawner::OnVehicle HumanSpawner::Rider(EnemyType type, Vector3 position, OnVehicle callback, SpawnedSex sex) {
    return [self = Ref<HumanSpawner>(this), type, position, callback = std::move(callback), sex](const auto& vehicle) {
        const auto agent = self ? self->SpawnHuman(type, position, {}, true, sex) : nullptr;
        // Nobody could be taken from the cache, or the spawner is gone: a vehicle without a rider
        // must not stay behind.
        if (!agent) return vehicle->Despawn();
        if (agent->AICharacterController()) agent->AICharacterController()->DriveVehicle(vehicle, false);
        if (callback) callback(vehicle);
    };
}

// --- Out of the pool

template <class Test>
Ref<EnemyAgent> HumanSpawner::TakeCached(Test test) {
    for (int i = cached.Count(); i-- > 0;) {
        // Copied, not referenced, because RemoveAt takes away the slot. Removing inside the loop
        // is fine as the method returns right after it.
        const Ref<EnemyAgent> agent = cached[i];
        if (!agent || !test(*agent)) continue;
        cached.RemoveAt(i);
        return agent;
    }
    return {};
}

// Quest people are found only by asking for them, and ordinary ones only by not asking. Random
// accepts either sex; otherwise a request for Male needs a male agent and any other request one
// who is not.
Ref<EnemyAgent> HumanSpawner::GetCachedAgent_Internal(EnemyType type, SpawnedSex sex, bool isQuestOnly) {
    return TakeCached([&](const EnemyAgent& agent) {
        const auto settings = agent.Settings();
        return settings->Type() == type && agent.IsQuestOnly == isQuestOnly &&
               (sex == SpawnedSex::Random || (sex == SpawnedSex::Male) == (settings->Sex() == Sex::Male));
    });
}

// Goes by the ID alone, so it can also return quest people.
Ref<EnemyAgent> HumanSpawner::GetCachedAgent_Internal(std::string_view settingsID) {
    return TakeCached([&](const EnemyAgent& agent) { return agent.Settings()->ID() == settingsID; });
}

// Looks at the type only, neither at the sex nor at IsQuestOnly. A yes is therefore no promise
// that SpawnHuman finds somebody, and callers still handle null.
bool HumanSpawner::IsEnemyAvailable(EnemyType type) const {
    return std::ranges::any_of(
        cached, [&](const Ref<EnemyAgent>& agent) { return agent && agent->Settings()->Type() == type; });
}

Ref<EnemyAgent> HumanSpawner::SpawnHuman(EnemyType type, Vector3 position, Quaternion rotation, bool isDriver,
                                         SpawnedSex sex) {
    return SpawnHuman(GetCachedAgent_Internal(type, sex, false), position, rotation, isDriver);
}

// The common last step of the spawns from stock. The agent must already be out of the cache or his
// reservation; null is passed through, so that lookups can be handed in directly.
Ref<EnemyAgent> HumanSpawner::SpawnHuman(const Ref<EnemyAgent>& agent, Vector3 position, Quaternion rotation,
                                         bool isDriver) {
    if (!agent) return {};
    agent->Spawn(position, rotation, !isDriver);
    spawned.AddUnique(agent);
    return agent;
}

// Moves somebody who is already out. He stays in `spawned` throughout, so the lists need no
// change. His vehicle is cleared and despawned first, so that he arrives on foot.
void HumanSpawner::Respawn(const Ref<EnemyAgent>& agent, Vector3 position, Quaternion rotation) {
    if (const auto vehicle = agent->GetVehicle()) {
        vehicle->KickOffCurrentDriver(true, false, false);
        if (vehicle->passenger == agent->Sceneling()) vehicle->KickOffPassenger(true); // or he would go with it
        vehicle->Despawn();
    }
    agent->Respawn(position, rotation);
}

// Those who may be moved: spawned people without a quest ID, nearest to the player first. Callers
// walk the list from the back and so move the farthest, whose disappearance is least likely to be
// noticed.
HumanSpawner::Agents HumanSpawner::FindMovable() const {
    Agents movable;
    for (const auto& agent : spawned)
        if (agent && agent->Blackboard()->GetValue<std::string>(Key::QuestID).empty()) movable.Add(agent);
    const Vector3 centre = m_GameplayDirector->Player() ? m_GameplayDirector->Player()->Position() : Vector3();
    // Squared lengths give the same order as distances and spare the roots.
    std::ranges::stable_sort(
        movable.Span(), {}, [&](const Ref<EnemyAgent>& agent) { return (agent->Position() - centre).LengthSquared(); });
    return movable;
}

// Takes from the cache if it can. Only with `force` does it move somebody who is already out, and
// even then it may return null if nobody is movable.
Ref<EnemyAgent> HumanSpawner::Spawn(EnemyType type, Vector3 position, bool force, bool isDriver,
                                    const Selector& selector, SpawnedSex sex) {
    if (const auto agent = SpawnHuman(type, position, {}, isDriver, sex)) return agent;
    const Agents movable = force ? FindMovable() : Agents();
    if (movable.IsEmpty()) return {};
    Ref<EnemyAgent> agent = selector ? selector(movable) : movable.Last();
    // Searches only if the selector chose nobody, and then takes the farthest person of the
    // requested type.
    for (int i = movable.Count(); i-- > 0 && !agent;)
        if (movable[i]->Settings()->Type() == type) agent = movable[i];
    if (agent) Respawn(agent, position, {});
    return agent;
}

// Looks for this ID in three steps: in the cache, then among the movable people from the farthest
// inwards, and at last by making a new one, which enlarges the stock. The callback runs before the
// method returns, and gets null if there are no settings for the ID or no agent could be made.
void HumanSpawner::SpawnForce(std::string_view settingsID, Vector3 position, Quaternion rotation, bool isDriver,
                              const OnSpawned& callback) {
    Ref<EnemyAgent> agent = SpawnHuman(GetCachedAgent_Internal(settingsID), position, rotation, isDriver);
    if (!agent) {
        const Agents movable = FindMovable();
        for (int i = movable.Count(); i-- > 0 && !agent;)
            if (movable[i]->Settings()->ID() == settingsID) agent = movable[i];
        if (agent)
            Respawn(agent, position, {});
        else
            agent = SpawnHuman(CreateEnemy(SettingsManager::EnemySettings()->Find(settingsID, true)), position,
                               rotation, isDriver);
    }
    if (callback) callback(agent);
}

// Only the first step of SpawnForce: null if nobody with this ID is cached.
Ref<EnemyAgent> HumanSpawner::SpawnFree(std::string_view settingsID, Vector3 position, Quaternion rotation) {
    return SpawnHuman(GetCachedAgent_Internal(settingsID), position, rotation, false);
}

// --- And back

void HumanSpawner::Despawn(const Ref<engine::Sceneling>& object, bool despawnRelatedVehicle) {
    if (object) Despawn(object->FindComponent<EnemyAgent>(), despawnRelatedVehicle);
}

void HumanSpawner::Despawn(const Ref<EnemyAgent>& agent, bool despawnRelatedVehicle) {
    if (!agent) return;
    // Somebody who is not out would not be on the spawned list, so he skips the despawn and its
    // callback.
    if (!agent->IsSpawned()) return ReturnEnemyToCache(agent);
    // Despawning the vehicle may already have taken him along; a second despawn would then report
    // him as missing from the list.
    if (despawnRelatedVehicle && CleanRunningVehicle(agent)) return;
    agent->Despawn();
}

// Stops each running driver component and removes its vehicle. The result tells whether the agent
// himself went with it, in which case the caller has nothing left to do.
bool HumanSpawner::CleanRunningVehicle(const Ref<EnemyAgent>& agent) {
    for (const auto& driver : agent->Drivers()) {
        if (!driver->Running()) continue;
        // Fetched before Stop, so that it is still at hand for the despawn even if stopping parts
        // the two.
        const auto vehicle = driver->Vehicle();
        driver->Stop();
        if (vehicle) vehicle->Despawn();
    }
    return !agent->IsSpawned();
}

void HumanSpawner::DespawnAll() {
    // Goes backwards with a second bound test for the same reason as OnDeinitialize, but spares
    // those marked to ignore the despawn distance.
    for (int i = spawned.Count(); i-- > 0;)
        if (i < spawned.Count() && !spawned[i]->Blackboard()->GetValue<bool>(Key::IgnoreDespawnDistance))
            Despawn(spawned[i], true);
}

void HumanSpawner::DespawnAgent_Callback(const Ref<Agent>& back) {
    const auto agent = back.As<EnemyAgent>();
    // Off the spawned list first, so that he is never in both lists. If he was not on it, that is
    // logged and he still goes back to the stock.
    if (!spawned.Remove(agent))
        engine::Log::Error("Enemy Despawned '{0}', spawned '{1}' cached '{2}'", back->Sceneling()->Name(),
                           spawned.Count(), cached.Count());
    ReturnEnemyToCache(agent);
}

void HumanSpawner::ReturnEnemyToCache(const Ref<EnemyAgent>& agent) {
    if (!agent) return;
    agent->SetActive(false);
    // The first open reservation of his type comes before the cache. One that already has an
    // agent, or whose reservator is gone, is passed over: with two for Police and the first
    // filled, he goes to the second.
    if (auto* waiting = reservations.Find([&](const ReservationData& one) {
            return one.Reservator && !one.Agent && one.Type == agent->Settings()->Type();
        }))
        waiting->Agent = agent;
    else if (!cached.AddUnique(agent))
        engine::Log::Error("Cache Already contains instance of {0}", agent->Sceneling()->Name());
}

// --- Drivers

void HumanSpawner::ReserveEnemy(EnemyType type, const Ref<engine::Object>& reservator) {
    // The reservation is entered even if nobody suitable is cached. Its agent then stays empty
    // until ReturnEnemyToCache fills it.
    reservations.Add({type, reservator, GetCachedAgent_Internal(type, SpawnedSex::Random, false)});
}

bool HumanSpawner::ReserveFreeRandomEnemy(const Ref<engine::Object>& reservator, EnemyType& type) {
    type = EnemyType::Civil;
    if (cached.IsEmpty()) return false;
    const int index = Random::Range(0, cached.Count());
    const Ref<EnemyAgent> agent = cached[index];
    // He must leave the cache, or a normal spawn could take him away from his reservation.
    cached.RemoveAt(index);
    type = agent->Settings()->Type();
    reservations.Add({type, reservator, agent});
    return true;
}

// Counts filled and waiting reservations alike, so the number can be higher than what
// SpawnReserved is able to deliver.
int HumanSpawner::GetNumberOfReservations(EnemyType type, const Ref<engine::Object>& reservator) const {
    return int(std::ranges::count_if(
        reservations, [&](const ReservationData& one) { return one.Reservator == reservator && one.Type == type; }));
}

// Finds only a reservation that has its agent; a waiting one gives -1 like none at all.
int HumanSpawner::FindFulfilled(EnemyType type, const Ref<engine::Object>& reservator) const {
    for (int i = 0; i < reservations.Count(); ++i)
        if (reservations[i].Type == type && reservations[i].Reservator == reservator && reservations[i].Agent) return i;
    return -1;
}

Ref<EnemyAgent> HumanSpawner::SpawnReserved(const Ref<engine::Object>& reservator, EnemyType type, Vector3 position,
                                            Quaternion rotation, bool isDriver) {
    const int index = FindFulfilled(type, reservator);
    if (index < 0) {
        engine::Log::Error("Fulfilled reservation not found for Reservator '{0}' Type '{1}'",
                           reservator ? reservator->DescribedType().Name() : "", engine::EnumText(type));
        return {};
    }
    const Ref<EnemyAgent> agent = reservations[index].Agent;
    // A reservation serves once. It goes before the spawn, and the copy above keeps the agent.
    reservations.RemoveAt(index);
    return SpawnHuman(agent, position, rotation, isDriver);
}

void HumanSpawner::GetReservationInfo(const Ref<engine::Object>&, engine::Map<EnemyType, int>& counts) const {
    for (const ReservationData& one : reservations) ++counts[one.Type];
}

void HumanSpawner::CleanReservations(const Ref<engine::Object>& reservator) {
    for (int i = reservations.Count(); i-- > 0;) {
        if (reservations[i].Reservator != reservator) continue;
        const Ref<EnemyAgent> agent = reservations[i].Agent;
        // Removed before its agent is returned, or he could land in it again. He may still go to
        // another waiting reservation, even one of the same reservator; that one has a lower index
        // or belongs to somebody else, so the loop still clears what it should.
        reservations.RemoveAt(i);
        ReturnEnemyToCache(agent);
    }
}

}
