#include "world/population/PlayerSpawnerBase.h"
#include "engine/core/Describe.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/ai/NavMeshUtils.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/player/PlayerController.h"
#include "world/population/IHome.h"
#include "world/population/teleports/Teleports.h"

ENGINE_DESCRIBE(App::AgentSpawner) {}
ENGINE_DESCRIBE(App::PlayerSpawnerBase) { ENGINE_FIELD(m_PreCacheAllPlayers); }
ENGINE_DESCRIBE(App::CityPlayerSpawner) {}
ENGINE_DESCRIBE(App::MenuPlayerSpawner) {}
ENGINE_DESCRIBE(App::MiniGamePlayerSpawner) { ENGINE_FIELD(spawnOnInit); }

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

void PlayerSpawnerBase::OnInitialize() {
    AgentSpawner::OnInitialize();
    m_GameplayDirector->Sceneling()->FindAllInChildren(m_SpawnPoints);
    m_GameplayDirector->Sceneling()->FindAllInChildren(m_TeleportInteractiveObject);
    if (m_PreCacheAllPlayers)
        InitializePlayers();
    else
        InitializePlayer();
}

void PlayerSpawnerBase::OnDeinitialize() {
    AgentSpawner::OnDeinitialize();
    if (m_Player) m_Player->Despawn();
    m_Player = {};
    for (int i = m_CachedPlayers.Count(); i-- > 0;) {
        m_CachedPlayers[i]->Deinitialize();
        m_CachedPlayers[i]->Sceneling()->Destroy();
    }
    m_CachedPlayers.Clear();
    m_SpawnPoints.Clear();
    m_TeleportInteractiveObject.Clear();
}

// --- Which hero

const engine::List<std::string>& PlayerSpawnerBase::HeroIDs() const {
    return m_GameplayDirector->GameConfig()->HeroIDs();
}
int PlayerSpawnerBase::StoredIndex() const { return m_GameplayDirector->Saves()->playerSave.CharacterIndex.Value(); }
int PlayerSpawnerBase::CurrentIndex() const { return std::clamp(StoredIndex(), 0, HeroIDs().Count() - 1); }
std::string PlayerSpawnerBase::GetSelectedPlayerID() const { return HeroIDs()[CurrentIndex()]; }
bool PlayerSpawnerBase::OnCanSwitchPlayers() const { return HeroIDs().Count() > 1; }

void PlayerSpawnerBase::InitializePlayers() {
    for (const std::string& id : HeroIDs())
        if (!m_CachedPlayers.Find([&](const Ref<PlayerAgent>& player) { return player->Settings()->ID() == id; }))
            CreateCachedPlayer(id);
}

void PlayerSpawnerBase::CreateCachedPlayer(const std::string& playerID) {
    const auto settings = SettingsManager::HeroSettings()->Find(playerID);
    const auto player =
        engine::Blueprint::InstantiateAsync(settings->Blueprint().address, this).Now()->FindComponent<PlayerAgent>();
    player->Initialize(m_GameplayDirector, settings, [this](const Ref<Agent>& agent) { ReturnToCache(agent); });
    player->SetActive(false);
    m_CachedPlayers.Add(player);
}

void PlayerSpawnerBase::ReturnToCache(const Ref<Agent>& agent) {
    if (const auto player = agent.As<PlayerAgent>()) m_CachedPlayers.AddUnique(player);
}

Ref<PlayerAgent> PlayerSpawnerBase::GetCachedAgent(std::string_view settingsID) {
    for (int i = m_CachedPlayers.Count(); i-- > 0;) {
        if (m_CachedPlayers[i]->Settings()->ID() != settingsID) continue;
        const Ref<PlayerAgent> player = m_CachedPlayers[i];
        m_CachedPlayers.RemoveAt(i);
        return player;
    }
    return {};
}

void PlayerSpawnerBase::SetPlayerIndex(int nextIndex) {
    const int count = HeroIDs().Count(), current = CurrentIndex();
    if (count < 2 || nextIndex == current) return;
    if (nextIndex >= count)
        nextIndex = 0;
    else if (nextIndex < 0)
        nextIndex = count - 1;
    if (nextIndex == current) return;
    const Vector3 position = m_Player->Position();
    const Quaternion rotation = m_Player->Sceneling()->Rotation();
    m_Player->Despawn();
    PlayerSaveEntity& save = m_GameplayDirector->Saves()->playerSave;
    save.CharacterIndex.SetValue(nextIndex);
    save.Save();
    InitializePlayers(); // a scene may have cached only the hero it started with
    SpawnPlayer(position, rotation);
}

// --- Where

Ref<PlayerAgent> PlayerSpawnerBase::SpawnPlayer(Vector3 position, Quaternion rotation) {
    m_Player = GetCachedAgent(GetSelectedPlayerID());
    m_Player->Spawn(position, rotation, true);
    OnPlayerSpawned(m_Player);
    return m_Player;
}

Ref<PlayerAgentSpawnPoint> PlayerSpawnerBase::FindSpawnPoint(SpawnPointType type) const {
    const auto* found = m_SpawnPoints.Find([&](const auto& point) { return point->m_Type == type; });
    return found ? *found : m_SpawnPoints.First();
}

Ref<PlayerAgentSpawnPoint> PlayerSpawnerBase::FindQuestSpawnPoint(std::string_view questID) const {
    const auto* found = m_SpawnPoints.Find(
        [&](const auto& point) { return point->m_Type == SpawnPointType::Quest && point->m_QuestID == questID; });
    return found ? *found : nullptr;
}

Ref<TeleportInteractiveObject> PlayerSpawnerBase::FindTeleportInteractiveObject(const PlaceData& placeData) const {
    const auto* found = m_TeleportInteractiveObject.Find([&](const auto& teleport) {
        return teleport && !teleport->PlaceID().empty() && teleport->PlaceID() == placeData.PlaceID();
    });
    return found ? *found : nullptr;
}

void PlayerSpawnerBase::SpawnByPlaceData(Vector3 position, Quaternion rotation,
                                         const std::shared_ptr<PlaceData>& placeData) {
    SpawnPlayer(position, rotation);
    m_GameplayDirector->Scene()->GameData()->PlaceDataHistory().Remove(placeData);
}

bool PlayerSpawnerBase::IsSpawnedByTeleport() {
    const auto scene = m_GameplayDirector->Scene();
    const auto data = scene->GameData();
    bool isSpawned = false;
    if (const auto place = m_GameplayDirector->FindTeleportPlaceDataByScene(data->CurrentScene(), false)) {
        const auto teleport =
            place->IsFromPlayerPosition() ? Ref<TeleportInteractiveObject>() : FindTeleportInteractiveObject(*place);
        isSpawned = place->IsFromPlayerPosition() || teleport;
        if (teleport)
            SpawnByPlaceData(teleport->Sceneling()->Position(), teleport->Sceneling()->Rotation(), place);
        else if (isSpawned)
            SpawnByPlaceData(place->PlayerPosition(), place->PlayerRotation(), place);
    }
    // Activities still need their way back.
    const SceneType type = scene->Settings() ? scene->Settings()->SceneType() : SceneType::Game;
    if (type == SceneType::Game || type == SceneType::Menu) data->PlaceDataHistory().Clear();
    return isSpawned;
}

// --- By kind of scene

void CityPlayerSpawner::OnRun() {
    PlayerSpawnerBase::OnRun();
    const bool isBackFromVisit = IsSpawnedByTeleport();
    if (!isBackFromVisit && !SpawnAtRememberedPlace()) SpawnAt(GetPlayerSpawnPoint(SpawnPointType::House));
    BringBackTroubles(isBackFromVisit);
}

void CityPlayerSpawner::OnDeinitialize() {
    RememberTroubles();
    PlayerSpawnerBase::OnDeinitialize();
}

static constexpr const char *WoundsKey = "healthBeforeVisit", *CrimeKey = "crimeBeforeVisit";

void CityPlayerSpawner::RememberTroubles() const {
    if (!m_Player || !m_Player->Health() || m_Player->Health()->Dead()) return;
    const auto crime = m_GameplayDirector->GetManager<CrimeManager>();
    engine::Preferences::Shared().SetFloat(WoundsKey, m_Player->Health()->GetCurrentHealth());
    engine::Preferences::Shared().SetFloat(CrimeKey, crime ? crime->CriminalityValue() : 0);
}

void CityPlayerSpawner::BringBackTroubles(bool isBackFromVisit) const {
    auto& store = engine::Preferences::Shared();
    if (isBackFromVisit && store.Has(WoundsKey)) {
        m_Player->Health()->ResetHealth(store.GetFloat(WoundsKey));
        if (const auto crime = m_GameplayDirector->GetManager<CrimeManager>())
            crime->SetCrime(store.GetFloat(CrimeKey));
    }
    store.Delete(WoundsKey);
    store.Delete(CrimeKey);
}

Ref<SpawnPoint> CityPlayerSpawner::GetPlayerSpawnPoint(SpawnPointType type) const {
    const auto houses = type == SpawnPointType::House ? m_GameplayDirector->GetManager<IHome>() : nullptr;
    const auto home = houses ? houses->GetActiveSpawnPoint() : Ref<SpawnPoint>();
    if (home) return home;
    auto nearest = FindSpawnPoint(type);
    for (const auto& point : m_SpawnPoints)
        if (m_Player && point->m_Type == type &&
            Distance(point->Position(), m_Player->Position()) < Distance(nearest->Position(), m_Player->Position()))
            nearest = point;
    return nearest;
}

void CityPlayerSpawner::RespawnAt(SpawnPointType type) {
    const auto point = GetPlayerSpawnPoint(type);
    RespawnAt(point->Position(), point->Sceneling()->Rotation());
}

static bool IsUnderOpenSky(Vector3 position) {
    constexpr float Height = 60; // metres
    return !engine::Physics::CastLine(position + Vector3::Up * 0.5f, position + Vector3::Up * Height,
                                      {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
}

static engine::NavFilter Pavements() {
    engine::NavFilter filter;
    filter.agentType = NavMeshAgents::Humanoid();
    filter.areas = ~(1u << NavMeshAreas::Road());
    return filter;
}

bool CityPlayerSpawner::RespawnNear(Vector3 place, float distance) {
    constexpr float Spread = 15, Step = 6; // metres
    const Vector3 way = (m_Player->Position() - place).Flat();
    const Vector3 found = NavMeshUtils::FindValidNavMeshPosition(
        {.Pivot = place,
         .StartDirection = way.Length() > 1 ? way.Unit() : Vector3::Forward,
         .MinScanDistance = distance,
         .MaxScanDistance = distance + Spread,
         .Validate =
             [&](Vector3 at) {
                 return std::abs(at.y - place.y) < Step && Distance(at, place) > 0.8f * distance && IsUnderOpenSky(at);
             },
         .NavmeshFilter = Pavements()});
    if (!IsSet(found)) return false;
    RespawnAt(found, Quaternion::Look((place - found).Flat()));
    return true;
}

/// The screen that tells of his recovery stops time: whoever appears in the air hangs there.
static Vector3 OnGround(Vector3 position) {
    constexpr float Above = 1, Below = 3; // metres
    const engine::RayHit ground = engine::Physics::CastRay(position + Vector3::Up * Above, Vector3::Down, Above + Below,
                                                           {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    return ground ? ground.point : position;
}

void CityPlayerSpawner::RespawnAt(Vector3 position, Quaternion rotation) {
    m_Player->Despawn();
    GetCachedAgent(m_Player->Settings()->ID()); // keep the same hero
    m_Player->Spawn(OnGround(position), rotation, true);
}

static constexpr const char *PlaceKey = "placeBeforeQuit",
                            *PlaceKeys[]{"placeBeforeQuitX", "placeBeforeQuitY", "placeBeforeQuitZ"};

void CityPlayerSpawner::RememberPlace() {
    constexpr float Near = 5, Beside = 20; // metres
    Vector3 place = m_Player->Position();
    if (m_Player->GetVehicle()) {
        const engine::NavPoint pavement = engine::Navigation::Nearest(place, Beside, Pavements());
        if (!pavement) return;
        place = pavement.position;
    } else if (!m_Player->IsGrounded()) {
        return;
    }
    auto& store = engine::Preferences::Shared();
    if (store.Has(PlaceKeys[0]) && Distance(place, m_Remembered) < Near) return;
    m_Remembered = place;
    for (int axis = 0; axis < 3; ++axis) store.SetFloat(PlaceKeys[axis], place[axis]);
}

void CityPlayerSpawner::ForgetPlace() { engine::Preferences::Shared().DeletePrefix(PlaceKey); }

bool CityPlayerSpawner::SpawnAtRememberedPlace() {
    const auto& store = engine::Preferences::Shared();
    if (!store.Has(PlaceKeys[0])) return false;
    for (int axis = 0; axis < 3; ++axis) m_Remembered[axis] = store.GetFloat(PlaceKeys[axis]);
    SpawnPlayer(OnGround(m_Remembered), {});
    return true;
}

void CityPlayerSpawner::RepositionPlayer(Quaternion rotation, Vector3 position) {
    m_Player->Sceneling()->SetPose(position, rotation);
}

void CityPlayerSpawner::RepositionAtQuest(std::string_view questID) {
    if (const auto point = FindQuestSpawnPoint(questID))
        RepositionPlayer(point->Sceneling()->Rotation(), point->Position());
}

void MenuPlayerSpawner::OnRun() {
    PlayerSpawnerBase::OnRun();
    if (!IsSpawnedByTeleport()) SpawnAt(FindSpawnPoint(SpawnPointType::Main));
}

void MenuPlayerSpawner::OnPlayerSpawned(const Ref<PlayerAgent>& player) {
    player->PlayerController()->controlled = false;
}

void MiniGamePlayerSpawner::OnInitialize() {
    PlayerSpawnerBase::OnInitialize();
    spawnPoint = FindSpawnPoint(SpawnPointType::Main);
    if (!IsSpawnedByTeleport() && spawnOnInit) SpawnAt(spawnPoint);
}

void MiniGamePlayerSpawner::OnRun() {
    PlayerSpawnerBase::OnRun();
    if (!m_Player) SpawnAt(spawnPoint);
}

}
