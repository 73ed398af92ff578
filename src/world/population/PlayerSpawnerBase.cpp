/*
 * Keeps a scene's heroes and decides which of them stands in the world and where. Initialisation
 * collects spawn points and teleports and creates heroes into a cache. Spawning takes the selected
 * one out of it, and his despawn hands him back through the callback given at creation, so a
 * despawn has to come before the cache is searched or filled for the next spawn. The selection is
 * an index in the player's save. The city, menu and mini-game spawners first let an arrival from
 * another scene claim the place, and otherwise fall back on a spawn point.
 */
#include "world/population/PlayerSpawnerBase.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/characters/ragdoll/RagdollHelper.h"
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
    // His despawn returns him to the cache, so the loop below destroys him along with those who
    // waited.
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
// A stored index may lie outside this title's list: with 3 heroes, 7 becomes 2 and -1 becomes 0.
// The list must hold at least one hero, or the bounds of the clamp cross.
int PlayerSpawnerBase::CurrentIndex() const { return std::clamp(StoredIndex(), 0, HeroIDs().Count() - 1); }
std::string PlayerSpawnerBase::GetSelectedPlayerID() const { return HeroIDs()[CurrentIndex()]; }
bool PlayerSpawnerBase::OnCanSwitchPlayers() const { return HeroIDs().Count() > 1; }

// Skips heroes who are already cached, so it can run again later. It looks only at the cache: a
// hero who is out in the world at that moment would be created a second time.
void PlayerSpawnerBase::InitializePlayers() {
    for (const std::string& id : HeroIDs())
        if (!m_CachedPlayers.Find([&](const Ref<PlayerAgent>& player) { return player->Settings()->ID() == id; }))
            CreateCachedPlayer(id);
}

void PlayerSpawnerBase::CreateCachedPlayer(const std::string& playerID) {
    const auto settings = SettingsManager::HeroSettings()->Find(playerID);
    const auto player =
        engine::Blueprint::InstantiateAsync(settings->Blueprint().address, this).Now()->FindComponent<PlayerAgent>();
    // The callback brings him back to the cache after each despawn; without it he could not be
    // found for another spawn.
    player->Initialize(m_GameplayDirector, settings, [this](const Ref<Agent>& agent) { ReturnToCache(agent); });
    player->SetActive(false);
    m_CachedPlayers.Add(player);
}

void PlayerSpawnerBase::ReturnToCache(const Ref<Agent>& agent) {
    // A hero who is already waiting is not listed twice, and agents that are no heroes are
    // ignored.
    if (const auto player = agent.As<PlayerAgent>()) m_CachedPlayers.AddUnique(player);
}

Ref<PlayerAgent> PlayerSpawnerBase::GetCachedAgent(std::string_view settingsID) {
    for (int i = m_CachedPlayers.Count(); i-- > 0;) {
        if (m_CachedPlayers[i]->Settings()->ID() != settingsID) continue;
        // The reference is copied before the removal, which would otherwise take away the element
        // it is read from.
        const Ref<PlayerAgent> player = m_CachedPlayers[i];
        m_CachedPlayers.RemoveAt(i);
        return player;
    }
    return {};
}

// Does nothing with fewer than two heroes or when the hero stays the same. An index past either
// end goes to the opposite end, not round by its remainder: with 3 heroes, 3 and 5 both become 0,
// and -1 becomes 2.
void PlayerSpawnerBase::SetPlayerIndex(int nextIndex) {
    const int count = HeroIDs().Count(), current = CurrentIndex();
    if (count < 2 || nextIndex == current) return;
    if (nextIndex >= count)
        nextIndex = 0;
    else if (nextIndex < 0)
        nextIndex = count - 1;
    if (nextIndex == current) return;
    // The pose is read before the despawn, so that the next hero appears exactly where this one
    // stood.
    const Vector3 position = m_Player->Position();
    const Quaternion rotation = m_Player->Sceneling()->Rotation();
    m_Player->Despawn();
    PlayerSaveEntity& save = m_GameplayDirector->Saves()->playerSave;
    // The new index must be stored before the spawn, because SpawnPlayer picks the hero by the
    // saved one.
    save.CharacterIndex.SetValue(nextIndex);
    save.Save();
    InitializePlayers(); // a scene may have cached only the hero it started with
    SpawnPlayer(position, rotation);
}

// --- Where

Ref<PlayerAgent> PlayerSpawnerBase::SpawnPlayer(Vector3 position, Quaternion rotation) {
    // The selected hero must be waiting in the cache at this point; an empty result is not handled
    // here.
    m_Player = GetCachedAgent(GetSelectedPlayerID());
    m_Player->Spawn(position, rotation, true);
    OnPlayerSpawned(m_Player);
    return m_Player;
}

Ref<PlayerAgentSpawnPoint> PlayerSpawnerBase::FindSpawnPoint(SpawnPointType type) const {
    const auto* found = m_SpawnPoints.Find([&](const auto& point) { return point->m_Type == type; });
    return found ? *found : m_SpawnPoints.First();
}

// Unlike FindSpawnPoint it has no substitute: without a point for this very quest the result is
// empty.
Ref<PlayerAgentSpawnPoint> PlayerSpawnerBase::FindQuestSpawnPoint(std::string_view questID) const {
    const auto* found = m_SpawnPoints.Find(
        [&](const auto& point) { return point->m_Type == SpawnPointType::Quest && point->m_QuestID == questID; });
    return found ? *found : nullptr;
}

Ref<TeleportInteractiveObject> PlayerSpawnerBase::FindTeleportInteractiveObject(const PlaceData& placeData) const {
    const auto* found = m_TeleportInteractiveObject.Find([&](const auto& teleport) {
        // Teleports without an ID are passed over, otherwise one of them would match a place that
        // has none either.
        return teleport && !teleport->PlaceID().empty() && teleport->PlaceID() == placeData.PlaceID();
    });
    return found ? *found : nullptr;
}

void PlayerSpawnerBase::SpawnByPlaceData(Vector3 position, Quaternion rotation,
                                         const std::shared_ptr<PlaceData>& placeData) {
    SpawnPlayer(position, rotation);
    // An arrival is used up once he has spawned there, so a later call does not find the same
    // entry again.
    m_GameplayDirector->Scene()->GameData()->PlaceDataHistory().Remove(placeData);
}

// An entry either carries the hero's own former pose or names a teleport of this scene. If it
// names one that is not found, nothing is spawned and the result is false, so that the caller
// chooses a spawn point.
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
    // This comes after the lookup, which needs the history. A scene without settings counts as a
    // game scene and is cleared too.
    if (type == SceneType::Game || type == SceneType::Menu) data->PlaceDataHistory().Clear();
    return isSpawned;
}

// --- By kind of scene

void CityPlayerSpawner::OnRun() {
    PlayerSpawnerBase::OnRun();
    if (!IsSpawnedByTeleport()) SpawnAt(GetPlayerSpawnPoint(SpawnPointType::House));
}

// An active home comes first, but only for `House`. Without one the search falls to a marked point
// of that type, and then to the first point of the scene.
Ref<SpawnPoint> CityPlayerSpawner::GetPlayerSpawnPoint(SpawnPointType type) const {
    const auto houses = type == SpawnPointType::House ? m_GameplayDirector->GetManager<IHome>() : nullptr;
    const auto home = houses ? houses->GetActiveSpawnPoint() : Ref<SpawnPoint>();
    return home ? home : FindSpawnPoint(type);
}

/// The screen that tells of his recovery stops time: whoever appears in the air hangs there.
static Vector3 OnGround(Vector3 position) {
    // Starting above the point also finds ground that lies slightly higher than it. For a height
    // of 10 the ray runs from 11 down to 7; if it hits nothing, the position stays as it was.
    constexpr float Above = 1, Below = 3; // metres
    const engine::RayHit ground = engine::Physics::CastRay(position + Vector3::Up * Above, Vector3::Down, Above + Below,
                                                           {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    return ground ? ground.point : position;
}

void CityPlayerSpawner::RespawnAt(SpawnPointType type) {
    const auto point = GetPlayerSpawnPoint(type);
    // The despawn puts him into the cache, and the next line takes him out again, so that he is
    // not listed as waiting while he is in the world. m_Player refers to him throughout.
    m_Player->Despawn();
    GetCachedAgent(m_Player->Settings()->ID()); // keep the same hero
    m_Player->Spawn(OnGround(point->Position()), point->Sceneling()->Rotation(), true);
}

/// Whoever lies on the ground gets up first: his limbs would stay behind.
void CityPlayerSpawner::RepositionPlayer(Quaternion rotation, Vector3 position) {
    if (const auto& ragdoll = m_Player->RagdollHelper()) {
        ragdoll->SetRagdolled(false);
        ragdoll->ResetStates();
    }
    m_Player->Sceneling()->SetPose(position, rotation);
}

void CityPlayerSpawner::RepositionAtQuest(std::string_view questID) {
    // A quest without a point of its own leaves him where he is.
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
    // The arrival is checked even when spawnOnInit is off. If neither applies, m_Player stays
    // empty and OnRun spawns him.
    if (!IsSpawnedByTeleport() && spawnOnInit) SpawnAt(spawnPoint);
}

void MiniGamePlayerSpawner::OnRun() {
    PlayerSpawnerBase::OnRun();
    if (!m_Player) SpawnAt(spawnPoint);
}

}
