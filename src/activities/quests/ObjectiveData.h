#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/scene/Component.h"

namespace App {

class Agent;
class DestroySceneling;
class EnemyAgent;
class GameplayEffect;
class GameplayObjective;
class Health;
class VehicleComponents;

class IGameplayObjectiveUpdatable {
public:
    virtual ~IGameplayObjectiveUpdatable() = default;
    virtual void Update(GameplayObjective& objective) = 0;
};

/// Values by authored keys; a missing key reads as empty or 0.
template <class T>
class DataStorage {
public:
    bool HasKey(const std::string& key) const { return m_Values.Find(key); }
    void SetValue(const std::string& key, T value) { m_Values.Set(key, std::move(value)); }
    T GetValue(const std::string& key) const { return m_Values.GetOr(key, T{}); }
    bool TryGetValue(const std::string& key, T& value) const {
        value = GetValue(key);
        return HasKey(key);
    }

private:
    engine::Map<std::string, T> m_Values;
};

/// One vehicle slot. Its vehicle is quest-locked and highlighted, and its destruction is reported. A vehicle that
/// despawns leaves the slot, since its pool may reuse it.
class ObjectiveVehicleData final : public engine::Object, public IGameplayObjectiveUpdatable {
public:
    void SetData(const engine::Ref<App::VehicleComponents>& vehicle, bool destroyerEnabled);
    /// The vehicle's automatic despawn stays as it is.
    void ClearData();
    void SetDestroyedEnabledState(bool isEnabled) const;
    void Update(GameplayObjective& objective) override;

    const engine::Ref<App::VehicleComponents>& VehicleComponents() const { return m_Vehicle; }
    bool IsValid() const { return bool(m_Vehicle); }
    bool HaveDrive() const;
    bool IsDriver(const engine::Ref<engine::Sceneling>& character) const;
    bool InRange(engine::Vector3 position, float range) const;
    engine::Vector3 GetNavigationPosition() const;

    /// Destroyed, or taken out of the world in one piece.
    bool IsGone() const { return IsKilled || m_IsLost; }

    bool IsKilled = false;

private:
    void OnVehicleDestroyed();
    void OnVehicleDespawned();

    engine::Ref<App::VehicleComponents> m_Vehicle;
    engine::Ref<Health> _health;
    engine::Ref<DestroySceneling> _destroyer; ///< may be missing
    engine::Ref<GameplayEffect> _highlightEffect;
    bool m_IsLost = false; ///< its vehicle despawned, e.g. by the vacuum gun
};

/// Named vehicle slots, in the order of their creation.
class VehicleDataStorage {
public:
    void SetValue(const std::string& key, const engine::Ref<VehicleComponents>& vehicle);
    void RemoveKey(const std::string& key);
    engine::Ref<ObjectiveVehicleData> GetValue(const std::string& key) const;
    bool HasKey(const std::string& key) const { return bool(GetValue(key)); }
    bool ContainsVehicleComponents(const engine::Ref<VehicleComponents>& vehicle) const;
    /// A copy, so that slots may come and go meanwhile.
    engine::List<engine::Ref<ObjectiveVehicleData>> Slots() const;
    void Update(GameplayObjective& objective) const;

    engine::Event<const std::string&> OnChanged; ///< a slot was set or removed

private:
    std::vector<std::pair<std::string, std::unique_ptr<ObjectiveVehicleData>>> _data;
};

struct EnemyData {
    engine::Ref<EnemyAgent> Enemy;
    engine::Ref<GameplayEffect> Mark; ///< may be missing
};

/// The blackboard that the objectives of one quest or job share.
class ObjectiveData final : public engine::Object {
public:
    static constexpr const char *UsedVehicleID = "USED_VEHICLE", *FollowedVehicleID = "FOLLOWED_VEHICLE";

    ObjectiveData();
    ObjectiveVehicleData& UsedVehicle() { return Slot(UsedVehicleID); }
    ObjectiveVehicleData& FollowedVehicle() { return Slot(FollowedVehicleID); }
    const engine::Ref<Agent>& NPC() const { return npc; }
    void SetNPC(const engine::Ref<Agent>& agent);
    const engine::List<EnemyData>& Enemies() const { return enemies; }
    void AddEnemy(const engine::Ref<EnemyAgent>& enemy, const engine::Ref<GameplayEffect>& mark);

    void CleanVehicles(bool despawn);
    /// Counts the calls of `CleanVehicles`: a vehicle that was asked for before the latest one is no longer wanted.
    int VehicleGeneration() const { return m_VehicleGeneration; }
    void CleanNPC();
    /// Despawns them.
    void CleanEnemies();
    /// Cleans everything and despawns the vehicles.
    void DestroyRelatedObjects() { CleanAll(true); }
    /// Cleans everything; the vehicles stay in the world as ordinary ones.
    void OnQuestFinished() { CleanAll(false); }
    /// Each frame, by the running objective.
    void Update(GameplayObjective& objective);

    bool IsNPCKilled = false;
    engine::Ref<GameplayEffect> NPCMark;
    VehicleDataStorage VehicleValues;
    DataStorage<engine::Ref<engine::Sceneling>> TransformValues;
    DataStorage<int> IntValues;

private:
    ObjectiveVehicleData& Slot(const std::string& key);
    void CleanAll(bool despawnVehicles);
    void OnNPCKilled();
    void ReleaseLostEnemies();
    engine::Ref<EnemyAgent> ReleaseEnemy(int index);

    engine::Ref<Agent> npc;
    engine::List<EnemyData> enemies;
    int m_VehicleGeneration = 0;
};

}
