#pragma once
#include "foundation/records/EnemyType.h"
#include "world/population/Pooler.h"

namespace engine {
class Payload;
}

namespace App {

class EnemyAgent;

class HumanPooler final : public Pooler<EnemyAgent> {
    ENGINE_TYPE(HumanPooler)
public:
    /// As new.
    engine::Ref<EnemyAgent> Pop() override;
    /// Adds those that are out and active.
    void GetSpawned(Items& result) const;
};

/// The people that a scene brings along, by kind.
class EnemyPooler final : public BaseBehaviour {
    ENGINE_TYPE(EnemyPooler)
public:
    using Items = HumanPooler::Items;

    void Initialize();
    /// Keeps the last one of this kind for callers who include reserved.
    void ReserveItem(EnemyType type) { reserved = true, reservedType = type; }
    void ClearReservation() { reserved = false; }
    bool HasEnemy(EnemyType type, bool includeReserved) const;
    bool HasCiviles(bool includeReserved) const { return HasEnemy(EnemyType::Civil, includeReserved); }
    bool HasPolices(bool includeReserved) const { return HasEnemy(EnemyType::Police, includeReserved); }
    bool HasRescuers(bool includeReserved) const { return HasEnemy(EnemyType::Rescuer, includeReserved); }
    bool HasBeach(bool includeReserved) const { return HasEnemy(EnemyType::Beach, includeReserved); }

    engine::Ref<EnemyAgent> Pop(EnemyType type);
    engine::Ref<HumanPooler> GetPooler(EnemyType type) const;
    void Push(const engine::Ref<EnemyAgent>& agent);
    void Push(const engine::Ref<engine::Sceneling>& object) {
        if (object) Push(object->FindComponent<EnemyAgent>());
    }
    /// False when no pool owns it.
    bool TryGetHumanType(const engine::Ref<EnemyAgent>& agent, EnemyType& type) const;
    // Both add to the list
    void GetAllHumans(Items& result) const;
    void GetAllSpawned(Items& result) const;

private:
    void OnObjectCreated() override;

    engine::Ref<HumanPooler> civilPooler, policePooler, rescuerPooler, beachPooler;
    bool reserved = false;
    EnemyType reservedType{};
    engine::List<engine::Ref<HumanPooler>> poolers;
};

/// Brings its own people into one of the pools, in place of as many others.
class HumanPoolerSubstituter final : public BaseBehaviour {
    ENGINE_TYPE(HumanPoolerSubstituter)
private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;
    void OnEnemyPoolerAwake(const engine::Payload& sender, const engine::Payload& data);

    EnemyType m_EnemyType{};
};

}
