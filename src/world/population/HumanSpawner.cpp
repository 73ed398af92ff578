#include "world/population/HumanSpawner.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/SkinnedRenderer.h"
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
#include "world/ai/DeathEnemiesMonitor.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/crime/WorldEventsManager.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/population/PlainView.h"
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
    if (const auto quality = m_GameplayDirector->QualityScheme()) {
        const HumanSpawnScheme& scheme = quality->GetScheme().humanSpawn;
        maxHumanCount = scheme.MaxSpawned;
        maxDistance = scheme.DespawnDistance;
    }
    walkersNavmeshMask = 1 << std::max(NavMeshAreas::Walkable(), 0);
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
    m_LastCheck = -1;
    if (canSpawn && m_GameplayDirector->Player() && HasJustArrived()) Populate(); // the streets are not visible yet
}

void HumanSpawner::Populate() {
    m_IsPopulating = true;
    Vector3 position;
    NavPoint hit;
    constexpr float Ahead = 9; // metres
    const auto player = m_GameplayDirector->Player()->Sceneling();
    const Vector3 view = player->Position() + player->Forward().Flat().Unit() * Ahead;
    for (int i = maxHumanCount; i-- > 0 && GetHumanCount() < maxHumanCount - 1;) {
        const bool performs = IsPerformerMissing() && TrySpawnActivity(view, EnemyType::Civil);
        if (!performs &&
            TryFindPosition(position, hit, {}, walkersNavmeshMask, -0.35f * float(maxDistance), false, false))
            SpawnCitizen(RollType(), position, hit.area);
    }
    m_IsPopulating = false;
}

static bool MayBeLeft(const EnemyAgent& agent) {
    EnemyBlackboard& notes = *agent.Blackboard();
    return !agent.IsQuestOnly && !agent.GetVehicle() && !notes.GetValue<bool>(Key::IgnoreDespawnDistance) &&
           !notes.GetValue<bool>(Key::IsWaitingForPickup);
}

void HumanSpawner::DespawnFarPeople() {
    const Vector3 player = Below();
    for (const auto& agent : FindMovable())
        if (MayBeLeft(*agent) && Distance(agent->Position(), player) > float(maxDistance)) Despawn(agent, false);
}

void HumanSpawner::LookAhead(Vector3 way, float seconds) {
    constexpr float Stroll = 1.5f, Foresight = 9, Change = 12; // metres a second, seconds, metres a second
    if (seconds <= 0) return;
    const auto player = m_GameplayDirector->Player();
    const bool mayLand = !player->IsGrounded() && !player->GetVehicle(); // right below
    const float pace = way.Length() / seconds, farthest = (mayLand ? 0.2f : 0.6f) * float(maxDistance);
    Vector3 wanted = pace > Stroll ? way.Unit() * std::min(pace * Foresight, farthest) : Vector3();
    const auto camera = m_GameplayDirector->Camera();
    if (m_Height > 0 && pace <= Stroll && camera) // he looks down ahead of him, not at what lies right below
        wanted = camera->Sceneling()->Forward().Flat().Unit() * std::min(m_Height, farthest);
    m_Lead = MoveTowards(m_Lead, wanted, seconds * std::max(Change, pace));
}

/// How high he is above the street, as on a roof or in the air; 0 among the people.
void HumanSpawner::MeasureHeight() {
    constexpr float Among = 8, Deepest = 300; // metres
    const Vector3 place = m_GameplayDirector->Player()->Position();
    const auto ground = engine::Physics::CastRay(place + Vector3::Up, Vector3::Down, Deepest,
                                                 {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false});
    // There is none below houses.
    const float height = place.y - (ground ? ground.point.y : engine::Environment::Current().groundHeight);
    m_Height = height > Among ? height : 0;
}

Vector3 HumanSpawner::Below() const { return m_GameplayDirector->Player()->Position() - Vector3::Up * m_Height; }

float HumanSpawner::DistanceFromMiddle(Vector3 place) const {
    const Vector3 offset = place - Below() - m_Lead;
    const Vector3 aside = (offset - m_Lead.Unit() * Dot(offset, m_Lead.Unit())).Flat();
    return (offset + aside * (m_Lead.Length() / float(maxDistance))).Length(); // an ellipse along his way
}

bool HumanSpawner::IsSeen(Vector3 place, float halfWidth) const {
    // Metres from the camera: from there on somebody is a few pixels high, or the ground rushes past below him.
    constexpr float Reach = 76, InFlight = 42, Rushing = 6;
    constexpr float Leap = 4; // metres above the ground: who runs leaves it at each kerb
    const auto player = m_GameplayDirector->Player();
    const bool isFlying = !player->IsGrounded() && !player->GetVehicle() && m_Lead.Length() > Rushing &&
                          !engine::Physics::CastRay(player->Position() + Vector3::Up, -Vector3::Up, Leap + 1,
                                                    {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    return IsInPlainView(m_GameplayDirector, place, halfWidth, isFlying ? InFlight : Reach);
}

/// By taxi, teleport or hospital; or the first people may come only now.
bool HumanSpawner::HasJustArrived() {
    constexpr float LongestPause = 2; // seconds; after a longer one he may stand there and look
    MeasureHeight();
    const double now = engine::Time::Now(), last = std::exchange(m_LastCheck, now);
    const Vector3 place = m_GameplayDirector->Player()->Position(), lastPlace = std::exchange(m_PlayerPlace, place);
    const bool isRecent = last >= 0 && now - last < LongestPause;
    const bool hasJumped = isRecent && Distance(place, lastPlace) > float(maxDistance);
    if (isRecent && !hasJumped)
        LookAhead((place - lastPlace).Flat(), float(now - last));
    else
        m_Lead = {};
    return last < 0 || hasJumped;
}

/// More than half of the people do something that is worth a look.
bool HumanSpawner::IsPerformerMissing() const {
    constexpr float Share = 0.6f;
    const auto count = std::ranges::count_if(spawned, [](const Ref<EnemyAgent>& agent) {
        return agent && agent->Blackboard()->GetValue<Ref<AIActivityPoint>>(Key::ActivityPoint);
    });
    return float(count) < Share * float(maxHumanCount);
}

void HumanSpawner::OnDeinitialize() {
    AgentSpawner::OnDeinitialize();
    canSpawn = isInitialized = false;
    for (ReservationData& one : reservations)
        if (one.Agent) cached.Add(std::exchange(one.Agent, {}));
    reservations.Clear();
    for (int i = spawned.Count(); i-- > 0;)
        if (i < spawned.Count()) Despawn(spawned[i], true);
    for (const auto& agent : cached) {
        if (!agent) continue;
        agent->Deinitialize();
        agent->Sceneling()->Destroy();
    }
    m_Behaviours.Clear();
    cached.Clear();
    spawned.Clear();
    colliders.fill({});
}

bool HumanSpawner::IsQuietAt(Vector3 place) const {
    constexpr float Respect = 12; // metres from the dead
    const auto dead = m_GameplayDirector->GetManager<DeathEnemiesMonitor>();
    const auto events = m_GameplayDirector->GetManager<WorldEventsManager>();
    return !(dead && dead->FindAnyTarget(place, Respect).IsValid()) && !(events && events->IsFrightening(place));
}

// --- Filling the pool

Vector3 HumanSpawner::InitPosition() const {
    return humanInitPosition ? humanInitPosition->Position() : Vector3{1040, 20, 900};
}

engine::Runlet HumanSpawner::CreateEnemies() {
    const auto config = m_GameplayDirector->GameConfig();
    const bool isOverridden = config && !config->EnemiesOverride().IsEmpty();
    const engine::List<Population::EnemyData>& people = isOverridden ? config->EnemiesOverride() : enemyData;
    if (const auto weapons = m_GameplayDirector->GetManager<WeaponsManager>()) weapons->CreateEnemyWeapons(people);
    const Vector3 step = humanInitPosition ? humanInitPosition->Right() : Vector3::Right;
    Vector3 place = InitPosition();
    if (const auto ground = engine::Navigation::Nearest(place, 3)) place = ground.position;

    engine::List<engine::InstanceLoad> loads;
    for (const Population::EnemyData& data : people) {
        const auto settings = SettingsManager::EnemySettings()->Find(data.ID, true);
        if (!settings) {
            engine::Log::Error("There are no settings for [{0}]", data.ID);
            continue;
        }
        for (int i = 0; i < data.MaxAmount; ++i) {
            place += step;
            loads.Add(engine::Blueprint::InstantiateAsync(settings->Blueprint().address, this, place, {}));
            loads.Last().Then(this, [this, settings](const Ref<engine::Sceneling>& object) {
                if (const auto agent = Prepare(object, settings)) cached.Add(agent);
            });
        }
    }
    co_await engine::Until([loads] {
        return std::ranges::all_of(loads,
                                   [](const engine::InstanceLoad& load) { return load.IsDone() || load.HasFailed(); });
    });
    Shuffle(cached);
    enemiesCreated = true;
}

Ref<EnemyAgent> HumanSpawner::Prepare(const Ref<engine::Sceneling>& object, const Ref<EnemySettingsItem>& settings) {
    const auto agent = object ? object->FindComponent<EnemyAgent>() : nullptr;
    if (!agent) return {};
    agent->SetActive(true);
    agent->Initialize(m_GameplayDirector, settings, [self = Ref<HumanSpawner>(this)](const Ref<Agent>& back) {
        if (self) self->DespawnAgent_Callback(back);
    });
    agent->SetActive(false);
    return agent;
}

Ref<EnemyAgent> HumanSpawner::CreateEnemy(const Ref<EnemySettingsItem>& settings) {
    if (!settings) return {};
    return Prepare(engine::Blueprint::InstantiateAsync(settings->Blueprint().address, this, InitPosition(), {}).Now(),
                   settings);
}

// --- Periodic spawning

/// Of some places where he is going, or around him, the one that is farthest from anybody.
Vector3 HumanSpawner::FindEmptyStage(float& gap) const {
    constexpr int Samples = 10;
    constexpr float Aside = 35, Reach = 10, Least = 8; // metres
    constexpr float OwnSide = 0.4f, Nearness = 0.3f;   // metres of gap that a metre farther from him must bring
    const Vector3 player = Below(), ahead = m_Lead.Unit();
    const float farEnd = m_Lead.Length() + float(maxDistance);
    const bool isOnHisWay = m_Lead != Vector3();
    const engine::NavFilter pavements{NavMeshAgents::Humanoid(), uint32_t(walkersNavmeshMask),
                                      engine::NavFilter::AreasOwn};
    Vector3 best = player + ahead * farEnd;
    float bestValue = gap = 0;
    for (int i = 0; i < Samples; ++i) {
        const Vector3 sample = player + ahead * Random::Range(0.0f, farEnd) + Random::InsideUnitSphere().Flat() * Aside;
        const auto ground = engine::Navigation::Nearest(sample, Reach, pavements);
        const bool isPassed = isOnHisWay && Dot(ground.position - player, ahead) < Least;
        if (!ground || isPassed || IsSeen(ground.position, 1)) continue;
        float nearest = float(maxDistance);
        for (const auto& one : spawned)
            if (one) nearest = std::min(nearest, Distance(one->Position(), ground.position));
        const Vector3 way = ground.position - player;
        const float aside = isOnHisWay ? (way - ahead * Dot(way, ahead)).Length() : 0; // he sees his own pavement best
        const float value = nearest - Nearness * way.Length() - OwnSide * aside;
        if (gap > 0 && value <= bestValue) continue;
        best = ground.position;
        bestValue = value;
        gap = nearest;
    }
    return best;
}

/// Somebody whom he does not see makes room for others who will be nearer to his way than he is.
bool HumanSpawner::TryRetire(Vector3 stage) {
    constexpr float Least = 25, Gain = 10; // metres
    const Vector3 player = m_GameplayDirector->Player()->Position();
    Ref<EnemyAgent> farthest;
    float distance = DistanceFromMiddle(stage) + Gain;
    for (const auto& agent : FindMovable()) {
        const float own = DistanceFromMiddle(agent->Position());
        if (own <= distance || !MayBeLeft(*agent) || !agent->IsAlive() || agent->IsScared() || agent->HasTarget() ||
            Distance(agent->Position(), player) < Least || IsSeen(agent->Position(), 1))
            continue;
        farthest = agent;
        distance = own;
    }
    if (farthest) Despawn(farthest, false);
    return bool(farthest);
}

void HumanSpawner::OnUpdate(float) {
    constexpr int Tries = 4;                   // most of an open street is in view
    constexpr float Company = 2;               // metres to whoever he talks with
    constexpr float Emptiness = 14, Near = 35; // metres to the next person, and to the player
    if (!checkTimer.Done() || !m_GameplayDirector->Player()) return;
    checkTimer.Run(m_Lead == Vector3() ? CheckInterval : CheckInterval / 2); // on his way more of them change
    if (HasJustArrived()) {
        DespawnFarPeople();
        Populate();
    }
    float gap = 0;
    const Vector3 stage = FindEmptyStage(gap);
    const bool isEmpty = gap > Emptiness && Distance(stage, Below()) < Near;
    if (GetHumanCount() >= maxHumanCount && !(gap > Emptiness && TryRetire(stage))) return;
    if (GetHumanCount() >= maxHumanCount) return; // the last ones came as a couple
    const EnemyType type = RollType();
    if (!IsEnemyInCache(type)) return;
    const bool isOnHisWay = m_Lead != Vector3();
    if (type == EnemyType::Civil && IsPerformerMissing() && TrySpawnActivity(stage, type)) return;
    Vector3 position;
    NavPoint hit;
    for (int i = 0; i < Tries; ++i) {
        if (isOnHisWay || isEmpty ? !TryFindPositionNear(stage, position, hit)
                                  : !TryFindPosition(position, hit, {}, walkersNavmeshMask, 0, true, false))
            break;
        if (DistanceFromMiddle(position) <= float(maxDistance) && !IsSeen(position, Company))
            return SpawnCitizen(type, position, hit.area);
    }
    if (isOnHisWay) TrySpawnActivity(stage, EnemyType::Civil);
}

bool HumanSpawner::TryFindPositionNear(Vector3 place, Vector3& position, NavPoint& hit) {
    constexpr float Reach = 25, Apart = 4; // metres
    hit = engine::Navigation::Nearest(
        place + Random::InsideUnitSphere() * Reach, Reach,
        {NavMeshAgents::Humanoid(), uint32_t(walkersNavmeshMask), engine::NavFilter::AreasOwn});
    position = hit.position;
    return hit && !IsTaken(position, Apart) && !SpawnUtils::IsCutOff(position);
}

bool HumanSpawner::HasHiddenRoom(Vector3 place) {
    constexpr float Elbows = 1; // metres
    return !IsInPlainView(m_GameplayDirector, place, 0.5f) && !SpawnUtils::IsCutOff(place) && !IsTaken(place, Elbows);
}

bool HumanSpawner::IsTaken(Vector3 place, float radius) {
    const int count = engine::Physics::FindInSphere(colliders, place, radius);
    return std::any_of(colliders.begin(), colliders.begin() + count, [](const Ref<engine::Collider>& collider) {
        const auto owner = collider->Owner();
        if (owner->Tag() == Tags::Enemy || owner->Tag() == Tags::Vehicle) return true;
        // Bicycles and boards have tags of their own.
        const auto vehicle = owner->Layer() == Layers::Impact ? owner->FindComponent<VehicleComponents>() : nullptr;
        return vehicle && vehicle->driver;
    });
}

void HumanSpawner::SpawnCitizen(EnemyType type, Vector3 position, int area) {
    const CitizenRollData* roll = RollCalculator::Roll(m_CitizensRollTable.Records);
    CitizenType kind = roll ? roll->CitizenType() : CitizenType::Walker;
    if (IsSpecificEnemy(1 << area, type) && !CanSpawnSpecific(type, kind)) return;
    bool isDone = false;
    switch (kind) {
    case CitizenType::Walker: isDone = SpawnWalker(type, position); break;
    case CitizenType::Chat: isDone = TrySpawnChattingCouple(type, position); break;
    case CitizenType::Activity: isDone = type != EnemyType::Police && TrySpawnActivity(position, type); break;
    case CitizenType::StreetVehicle: {
        const TrafficRollData* traffic = RollCalculator::Roll(m_StreetTrafficRollTable.Records);
        return SpawnHumanOnVehicle(type, traffic ? traffic->Category() : VehicleCategory(), position,
                                   SpawnedSex::Random);
    }
    }
    if (!isDone) SpawnWalker(type, position);
}

EnemyType HumanSpawner::RollType() {
    return Random::Range(0.0f, 100.0f) < POLICE_CHANCE ? EnemyType::Police : EnemyType::Civil;
}

int HumanSpawner::GetHumanCount() const {
    return int(std::ranges::count_if(spawned, [](const Ref<EnemyAgent>& agent) {
        const auto vehicle = agent ? agent->GetVehicle() : nullptr;
        return agent && (!vehicle || vehicle->IsStreetVehicle());
    }));
}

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
    const Vector3 centre = origin ? origin->Position() : Below() + m_Lead;
    const Vector3 avoided = origin ? centre : Below();
    const float radius = float(maxDistance) + extraDistance;
    const engine::NavFilter filter{NavMeshAgents::Humanoid(), uint32_t(areaMask), engine::NavFilter::AreasOwn};
    for (int tries = 0; tries < MaxSamplingCount; ++tries) {
        const NavPoint point =
            engine::Navigation::Nearest(centre + Random::InsideUnitSphere() * radius, radius, filter);
        if (!point || (useMinimalDistance && Distance(point.position, avoided) < 0.7f * radius)) continue;
        if (!skipCollisionTest) {
            if (IsTaken(point.position, 10) || SpawnUtils::IsCutOff(point.position)) continue;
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
    if (!TryFindPosition(position, hit, origin, 0, 35, false, false))
        TryFindPosition(position, hit, origin, NavMeshAreas::AllAreas, 35, false, true);
    return position;
}

int HumanSpawner::HomeOf(EnemyType type) const {
    const auto* special =
        m_SpecificSpawnSettings.Find([&](const SpecificAISpawnSettings& one) { return one.EnemyType == type; });
    return special ? engine::Navigation::FindArea(special->NavmeshLayer) : -1;
}

bool HumanSpawner::IsSpecificEnemy(int areaMask, EnemyType& type) const {
    for (const SpecificAISpawnSettings& special : m_SpecificSpawnSettings) {
        const int area = engine::Navigation::FindArea(special.NavmeshLayer);
        if (area < 0 || areaMask != 1 << area) continue;
        type = special.EnemyType;
        return true;
    }
    return false;
}

bool HumanSpawner::CanSpawnSpecific(EnemyType type, CitizenType& kind) const {
    const bool isDay = dayNightProvirder && dayNightProvirder->IsDay();
    for (const SpecificAISpawnSettings& special : m_SpecificSpawnSettings) {
        if (special.EnemyType != type || special.PossibleTypes.IsEmpty()) continue;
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
    if (dialogs && !agent.Is<GangsterEnemyAgent>() && Random::Value() < 0.5f) dialogs->StartMonolog(agent);
    return true;
}

bool HumanSpawner::TrySpawnChattingCouple(EnemyType type, Vector3 position) {
    const auto canChat = [](const Ref<EnemyAgent>& agent) {
        return !agent->IsQuestOnly &&
               (agent->Settings()->Type() == EnemyType::Civil || agent->Settings()->Type() == EnemyType::Police);
    };
    if (!activityManager || std::ranges::count_if(cached, canChat) < 2) return false;
    return activityManager->SpawnChattingCouple(
        type, position, [this](EnemyType who, Vector3 where) { return SpawnPerformer(who, where); });
}

bool HumanSpawner::TrySpawnActivity(Vector3 position, EnemyType type) {
    constexpr float Elbows = 0.3f; // metres: a passer-by may stand there, and somebody else beside it
    constexpr float Scene = 3.2f;  // metres between those who belong together
    if (!activityManager) return false;
    Ref<AIActivityPoint> first;
    const auto suits = [&](const AIActivityPoint& point) {
        return point.IsForNewcomers() && DistanceFromMiddle(point.Position()) <= float(maxDistance) &&
               (!first || Distance(point.Position(), first->Position()) < Scene) &&
               (m_IsPopulating || !IsSeen(point.Position(), 1)) && !IsTaken(point.Position(), Elbows) &&
               IsQuietAt(point.Position());
    };
    const float reach = float(maxDistance) + m_Lead.Length() + m_Height;
    const auto spawn = [&] {
        const auto point = activityManager->GetBestActivityPoint(position, reach, suits);
        const auto agent = point ? SpawnPerformer(type, point->Position()) : nullptr;
        if (!agent) return false;
        if (!activityManager->AssignActivityPoint(point, agent)) { // a loiterer, whom the next one would run into
            Despawn(agent, false);
            return false;
        }
        first = point;
        return true;
    };
    if (!spawn()) return false;
    position = first->Position();
    while (GetHumanCount() < maxHumanCount && spawn()) {
    } // nobody quarrels alone, or plays for nobody
    return true;
}

static bool HasRoomForBicycle(Vector3 position, Quaternion heading, const Ref<engine::Sceneling>& without = {}) {
    constexpr Vector3 HalfSize{0.4f, 0.5f, 1}; // metres
    return engine::Physics::IsBoxFree(
        position + Vector3::Up * 0.52f, HalfSize, heading,
        {.layers = engine::LayerMask{~(1u << Layers::Ground)}, .hitsTriggers = false, .without = without});
}

/// The place has room for a person; a bicycle must stand along the wall beside it.
static std::optional<Quaternion> HeadingWithRoom(Vector3 position) {
    for (const float yaw : {0.0f, 90.0f, 45.0f, 135.0f})
        if (const Quaternion heading = Quaternion::Euler(0, yaw, 0); HasRoomForBicycle(position, heading))
            return heading;
    return std::nullopt;
}

void HumanSpawner::SpawnHumanOnVehicle(EnemyType type, VehicleCategory category, Vector3 position, SpawnedSex sex) {
    const auto heading = HeadingWithRoom(position);
    if (!vehicleSpawner || !heading || !IsEnemyAvailable(type)) return;
    const auto mount = [=, self = Ref<HumanSpawner>(this), isHidden = !m_IsPopulating,
                        rider = Rider(type, position, {}, sex)](const auto& vehicle) {
        // Somebody else may have come while it was being loaded, or the hero, who would see him appear.
        if (HasRoomForBicycle(position, *heading, vehicle->Sceneling()) && self &&
            !(isHidden && self->IsSeen(position, 1)))
            rider(vehicle);
        else
            vehicle->Despawn();
    };
    vehicleSpawner->SpawnRandomVehicleAsync(category, position, *heading, mount);
}

bool HumanSpawner::SpawnHumanOnVehicle(EnemyType type, VehicleCategory, std::string_view vehicleID, Vector3 position,
                                       Quaternion rotation, OnVehicle callback, SpawnedSex sex) {
    if (!vehicleSpawner || !IsEnemyAvailable(type)) return false;
    vehicleSpawner->SpawnVehicle(vehicleID, position, rotation, Rider(type, position, std::move(callback), sex));
    return true;
}

HumanSpawner::OnVehicle HumanSpawner::Rider(EnemyType type, Vector3 position, OnVehicle callback, SpawnedSex sex) {
    return [self = Ref<HumanSpawner>(this), type, position, callback = std::move(callback), sex](const auto& vehicle) {
        const auto agent = self ? self->SpawnHuman(type, position, {}, true, sex) : nullptr;
        if (!agent) return vehicle->Despawn();
        if (agent->AICharacterController()) agent->AICharacterController()->DriveVehicle(vehicle, false);
        if (callback) callback(vehicle);
    };
}

// --- Out of the pool

template <class Test>
Ref<EnemyAgent> HumanSpawner::TakeCached(Test test) {
    for (int i = cached.Count(); i-- > 0;) {
        const Ref<EnemyAgent> agent = cached[i];
        if (!agent || !test(*agent)) continue;
        cached.RemoveAt(i);
        return agent;
    }
    return {};
}

static bool Suits(const EnemyAgent& agent, EnemyType type, HumanSpawner::SpawnedSex sex, bool isQuestOnly) {
    const auto settings = agent.Settings();
    return settings->Type() == type && agent.IsQuestOnly == isQuestOnly &&
           (sex == HumanSpawner::SpawnedSex::Random ||
            (sex == HumanSpawner::SpawnedSex::Male) == (settings->Sex() == Sex::Male));
}

Ref<EnemyAgent> HumanSpawner::GetCachedAgent_Internal(EnemyType type, SpawnedSex sex, bool isQuestOnly) {
    return TakeCached([&](const EnemyAgent& agent) { return Suits(agent, type, sex, isQuestOnly); });
}

/// Its shape: people of several names share one.
static const engine::Mesh* LookOf(const EnemyAgent& agent) {
    const auto body = agent.FindInChildren<engine::SkinnedRenderer>(true);
    return body ? body->SharedMesh().Get() : nullptr;
}

/// Nobody stands beside his double: whoever has been away for longest and looks like nobody near by.
template <class Test>
Ref<EnemyAgent> HumanSpawner::TakeUnlike(Vector3 place, Test test) {
    constexpr float Company = 24; // metres
    std::vector<std::pair<const engine::Mesh*, float>> neighbours;
    for (const auto& one : spawned)
        if (const float distance = one ? Distance(one->Position(), place) : Company; distance < Company)
            neighbours.emplace_back(LookOf(*one), distance);
    int best = -1;
    float bestGap = -1;
    for (int i = 0; i < cached.Count() && bestGap < Company; ++i) {
        if (!cached[i] || !test(*cached[i])) continue;
        float gap = Company;
        for (const auto& [look, distance] : neighbours)
            if (distance < gap && look == LookOf(*cached[i])) gap = distance;
        if (gap <= bestGap) continue;
        best = i;
        bestGap = gap;
    }
    if (best < 0) return {};
    const Ref<EnemyAgent> agent = cached[best];
    cached.RemoveAt(best);
    return agent;
}

Ref<EnemyAgent> HumanSpawner::GetCachedAgent_Internal(std::string_view settingsID) {
    return TakeCached([&](const EnemyAgent& agent) { return agent.Settings()->ID() == settingsID; });
}

bool HumanSpawner::IsEnemyAvailable(EnemyType type) const {
    return std::ranges::any_of(
        cached, [&](const Ref<EnemyAgent>& agent) { return agent && agent->Settings()->Type() == type; });
}

Ref<EnemyAgent> HumanSpawner::SpawnHuman(EnemyType type, Vector3 position, Quaternion rotation, bool isDriver,
                                         SpawnedSex sex) {
    const auto suits = [&](const EnemyAgent& agent) { return Suits(agent, type, sex, false); };
    return SpawnHuman(isDriver ? TakeCached(suits) : TakeUnlike(position, suits), position, rotation, isDriver);
}

Ref<EnemyAgent> HumanSpawner::SpawnPerformer(EnemyType type, Vector3 position) {
    const auto suits = [&](const EnemyAgent& agent) {
        return Suits(agent, type, SpawnedSex::Random, false) && !dynamic_cast<const GangsterEnemyAgent*>(&agent);
    };
    return SpawnHuman(TakeUnlike(position, suits), position, {}, false);
}

Ref<EnemyAgent> HumanSpawner::SpawnHuman(const Ref<EnemyAgent>& agent, Vector3 position, Quaternion rotation,
                                         bool isDriver) {
    if (!agent) return {};
    agent->Spawn(position, rotation, !isDriver);
    spawned.AddUnique(agent);
    return agent;
}

Ref<EnemyAgent> HumanSpawner::SpawnInPlaceOf(std::string_view figure, Vector3 position, Quaternion rotation) {
    const auto hasFigure = [&](const EnemyAgent& agent) {
        const auto look = LookOf(agent);
        return look && look->Address() == figure && Suits(agent, EnemyType::Civil, SpawnedSex::Random, false);
    };
    if (!canSpawn || DistanceFromMiddle(position) > float(maxDistance) ||
        std::ranges::none_of(cached, [&](const auto& agent) { return agent && hasFigure(*agent); }) ||
        (GetHumanCount() >= maxHumanCount && !TryRetire(position)))
        return {};
    return SpawnHuman(TakeCached(hasFigure), position, rotation, false);
}

void HumanSpawner::Respawn(const Ref<EnemyAgent>& agent, Vector3 position, Quaternion rotation) {
    if (const auto vehicle = agent->GetVehicle()) {
        vehicle->KickOffCurrentDriver(true, false, false);
        vehicle->Despawn();
    }
    agent->Respawn(position, rotation);
}

HumanSpawner::Agents HumanSpawner::FindMovable() const {
    Agents movable;
    for (const auto& agent : spawned)
        if (agent && agent->Blackboard()->GetValue<std::string>(Key::QuestID).empty()) movable.Add(agent);
    const Vector3 centre = m_GameplayDirector->Player() ? m_GameplayDirector->Player()->Position() : Vector3();
    std::ranges::stable_sort(
        movable.Span(), {}, [&](const Ref<EnemyAgent>& agent) { return (agent->Position() - centre).LengthSquared(); });
    return movable;
}

/// Nobody vanishes before his eyes, unless he sees them all.
Ref<EnemyAgent> HumanSpawner::FindFarthestHidden(const Agents& movable) const {
    for (int i = movable.Count(); i-- > 0;)
        if (!IsSeen(movable[i]->Position(), 0)) return movable[i];
    return movable.Last();
}

Ref<EnemyAgent> HumanSpawner::Spawn(EnemyType type, Vector3 position, bool force, bool isDriver,
                                    const Selector& selector, SpawnedSex sex) {
    if (const auto agent = SpawnHuman(type, position, {}, isDriver, sex)) return agent;
    const Agents movable = force ? FindMovable() : Agents();
    if (movable.IsEmpty()) return {};
    Ref<EnemyAgent> agent = selector ? selector(movable) : FindFarthestHidden(movable);
    for (int i = movable.Count(); i-- > 0 && !agent;)
        if (movable[i]->Settings()->Type() == type) agent = movable[i];
    if (agent) Respawn(agent, position, {});
    return agent;
}

void HumanSpawner::SpawnForce(std::string_view settingsID, Vector3 position, Quaternion rotation, bool isDriver,
                              const OnSpawned& callback) {
    Ref<EnemyAgent> agent = SpawnHuman(GetCachedAgent_Internal(settingsID), position, rotation, isDriver);
    if (!agent) {
        constexpr float Near = 30; // metres from the hero: nobody vanishes there, and nobody at all from a fight
        const auto hero = m_GameplayDirector->Player();
        Agents movable = FindMovable();
        movable.RemoveAll([&](const auto& one) {
            return one->Settings()->ID() != settingsID || one->HasTarget() ||
                   (hero && Distance(one->Position(), hero->Position()) < Near);
        });
        if (!movable.IsEmpty()) agent = FindFarthestHidden(movable);
        if (agent)
            Respawn(agent, position, {});
        else
            agent = SpawnHuman(CreateEnemy(SettingsManager::EnemySettings()->Find(settingsID, true)), position,
                               rotation, isDriver);
    }
    if (callback) callback(agent);
}

Ref<EnemyAgent> HumanSpawner::SpawnFree(std::string_view settingsID, Vector3 position, Quaternion rotation) {
    return SpawnHuman(GetCachedAgent_Internal(settingsID), position, rotation, false);
}

// --- And back

void HumanSpawner::Despawn(const Ref<engine::Sceneling>& object, bool despawnRelatedVehicle) {
    if (object) Despawn(object->FindComponent<EnemyAgent>(), despawnRelatedVehicle);
}

void HumanSpawner::Despawn(const Ref<EnemyAgent>& agent, bool despawnRelatedVehicle) {
    if (!agent) return;
    if (!agent->IsSpawned()) return ReturnEnemyToCache(agent);
    if (despawnRelatedVehicle && CleanRunningVehicle(agent)) return;
    agent->Despawn();
}

bool HumanSpawner::CleanRunningVehicle(const Ref<EnemyAgent>& agent) {
    for (const auto& driver : agent->Drivers()) {
        if (!driver->Running()) continue;
        const auto vehicle = driver->Vehicle();
        driver->Stop();
        if (vehicle) vehicle->Despawn();
    }
    return !agent->IsSpawned();
}

void HumanSpawner::DespawnAll() {
    for (int i = spawned.Count(); i-- > 0;)
        if (i < spawned.Count() && !spawned[i]->Blackboard()->GetValue<bool>(Key::IgnoreDespawnDistance))
            Despawn(spawned[i], true);
}

void HumanSpawner::DespawnAgent_Callback(const Ref<Agent>& back) {
    const auto agent = back.As<EnemyAgent>();
    if (!spawned.Remove(agent))
        engine::Log::Error("Enemy Despawned '{0}', spawned '{1}' cached '{2}'", back->Sceneling()->Name(),
                           spawned.Count(), cached.Count());
    ReturnEnemyToCache(agent);
}

void HumanSpawner::ReturnEnemyToCache(const Ref<EnemyAgent>& agent) {
    if (!agent) return;
    agent->SetActive(false);
    if (auto* waiting = reservations.Find([&](const ReservationData& one) {
            return one.Reservator && !one.Agent && one.Type == agent->Settings()->Type();
        }))
        waiting->Agent = agent;
    else if (!cached.AddUnique(agent))
        engine::Log::Error("Cache Already contains instance of {0}", agent->Sceneling()->Name());
}

// --- Drivers

void HumanSpawner::ReserveEnemy(EnemyType type, const Ref<engine::Object>& reservator) {
    reservations.Add({type, reservator, GetCachedAgent_Internal(type, SpawnedSex::Random, false)});
}

bool HumanSpawner::ReserveFreeRandomEnemy(const Ref<engine::Object>& reservator, EnemyType& type) {
    type = EnemyType::Civil;
    if (cached.IsEmpty()) return false;
    const int index = Random::Range(0, cached.Count());
    const Ref<EnemyAgent> agent = cached[index];
    cached.RemoveAt(index);
    type = agent->Settings()->Type();
    reservations.Add({type, reservator, agent});
    return true;
}

int HumanSpawner::GetNumberOfReservations(EnemyType type, const Ref<engine::Object>& reservator) const {
    return int(std::ranges::count_if(
        reservations, [&](const ReservationData& one) { return one.Reservator == reservator && one.Type == type; }));
}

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
        reservations.RemoveAt(i);
        ReturnEnemyToCache(agent);
    }
}

}
