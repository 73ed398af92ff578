#pragma once
#include "world/characters/PlayerAgent.h"
#include "world/population/AgentSpawner.h"
#include "world/population/SpawnPoint.h"

namespace App {

class PlaceData;
class TeleportInteractiveObject;

/// Owns the title's heroes for the length of a scene: one is in the world, the others wait inactive.
class PlayerSpawnerBase : public AgentSpawner {
    ENGINE_TYPE(PlayerSpawnerBase)
public:
    using SpawnPointType = PlayerAgentSpawnPoint::SpawnPointType;

    const engine::Ref<PlayerAgent>& Player() const { return m_Player; }
    int GetOrder() const override { return InitOrder::PlayerSpawner; }

    /// The selected hero.
    engine::Ref<PlayerAgent> SpawnPlayer(engine::Vector3 position, engine::Quaternion rotation);
    bool CanSwitchPlayers() const { return OnCanSwitchPlayers(); }
    void SpawnNextPlayer() { SetPlayerIndex(StoredIndex() + 1); }
    void SpawnPreviousPlayer() { SetPlayerIndex(StoredIndex() - 1); }
    void SpawnPlayerAtIndex(int index) { SetPlayerIndex(index); }
    /// Switches to another hero in place; the index wraps around.
    void SetPlayerIndex(int nextIndex);

    /// Moves him to the arrival point from another scene, if any.
    bool IsSpawnedByTeleport();
    engine::Ref<TeleportInteractiveObject> FindTeleportInteractiveObject(const PlaceData& placeData) const;
    engine::Ref<PlayerAgentSpawnPoint> FindQuestSpawnPoint(std::string_view questID) const;
    std::string GetSelectedPlayerID() const;

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;
    virtual void ReturnToCache(const engine::Ref<Agent>& agent);
    virtual bool OnCanSwitchPlayers() const;
    virtual void OnPlayerSpawned(const engine::Ref<PlayerAgent>&) {}

    /// The first of this type, else the first of all.
    engine::Ref<PlayerAgentSpawnPoint> FindSpawnPoint(SpawnPointType type) const;
    void SpawnAt(const engine::Ref<SpawnPoint>& point) {
        SpawnPlayer(point->Position(), point->Sceneling()->Rotation());
    }
    /// Takes him out of the cache.
    engine::Ref<PlayerAgent> GetCachedAgent(std::string_view settingsID);

    engine::Ref<PlayerAgent> m_Player;
    engine::List<engine::Ref<PlayerAgentSpawnPoint>> m_SpawnPoints; ///< in the order of the scene

private:
    void InitializePlayers();
    void InitializePlayer() { CreateCachedPlayer(GetSelectedPlayerID()); }
    void CreateCachedPlayer(const std::string& playerID);
    void SpawnByPlaceData(engine::Vector3 position, engine::Quaternion rotation,
                          const std::shared_ptr<PlaceData>& placeData);
    const engine::List<std::string>& HeroIDs() const;
    int StoredIndex() const;
    int CurrentIndex() const; ///< the stored one, within the title's heroes

    bool m_PreCacheAllPlayers = false; ///< needed where the player can switch
    engine::List<engine::Ref<PlayerAgent>> m_CachedPlayers;
    engine::List<engine::Ref<TeleportInteractiveObject>> m_TeleportInteractiveObject;
};

/// Of the city.
class CityPlayerSpawner final : public PlayerSpawnerBase {
    ENGINE_TYPE(CityPlayerSpawner)
public:
    /// For `House` the one he lives in, if he has any.
    engine::Ref<SpawnPoint> GetPlayerSpawnPoint(SpawnPointType type) const;
    void RespawnAtPoliceStation() { RespawnAt(SpawnPointType::Police); }
    void RespawnAtHospital() { RespawnAt(SpawnPointType::Hospital); }
    void RespawnAt(SpawnPointType type);
    void RepositionPlayer(engine::Quaternion rotation, engine::Vector3 position);
    void RepositionAtQuest(std::string_view questID);

protected:
    void OnRun() override;
};

/// Of the main menu: the hero only poses.
class MenuPlayerSpawner final : public PlayerSpawnerBase {
    ENGINE_TYPE(MenuPlayerSpawner)
protected:
    void OnRun() override;
    void OnPlayerSpawned(const engine::Ref<PlayerAgent>& player) override;
};

class MiniGamePlayerSpawner final : public PlayerSpawnerBase {
    ENGINE_TYPE(MiniGamePlayerSpawner)
protected:
    void OnInitialize() override;
    void OnRun() override;

private:
    bool spawnOnInit = false; ///< while the scene is still being set up
    engine::Ref<PlayerAgentSpawnPoint> spawnPoint;
};

}
