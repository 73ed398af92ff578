#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class EnemyAgent;
class EnemyBlackboard;
class HumanSpawner;
class VehicleComponents;

/// A place where a job's customer waits. It is enabled only while it is the mission's target.
class CustomerSpot : public BaseBehaviour {
    ENGINE_TYPE(CustomerSpot)
public:
    void Initialize(const engine::Ref<HumanSpawner>& spawner);
    /// Makes the waiting customer an ordinary citizen again.
    void Clean();
    const engine::Ref<EnemyAgent>& WaitingCustomer() const { return m_WaitingCustomer; }

    engine::Ref<VehicleComponents> vehicle; ///< of the job
    int missionKey = 0;

protected:
    virtual bool NeedsCustomer() const { return true; }
    /// Writes or clears what this job's customer must know besides the mission.
    virtual void Brief(EnemyBlackboard& blackboard, bool isWaiting) const = 0;
    /// The same for a customer on the module switcher, whose other modules are off.
    virtual void BriefModule(EnemyAgent& customer) = 0;

    engine::Ref<engine::Sceneling> spotObject; ///< the visible marker

private:
    void OnObjectEnabled() override { spotObject->SetActive(true); }
    void OnObjectDisabled() override;
    void OnFrame(float) override;

    engine::Ref<engine::Sceneling> waiterSpawnPosition;
    engine::Ref<EnemyAgent> m_WaitingCustomer;
    engine::Ref<HumanSpawner> humanSpawner;
};

/// Owns the spots below it, of which at most one is the target.
class CustomerSpots : public GameplayManager {
    ENGINE_TYPE(CustomerSpots)
public:
    static constexpr float MinSpotDistance = 100; ///< metres from the player

    /// Whether a spot is far enough away to be the next target.
    bool HasFarSpot() const;
    void ReleaseTarget();

protected:
    void OnInitialize() override;
    /// Empty when none is far enough away.
    engine::Ref<CustomerSpot> GetRandomSpot();
    /// Disables the previous target and enables this one.
    void SetTarget(const engine::Ref<CustomerSpot>& spot);

    engine::Ref<CustomerSpot> m_TargetSpot;

private:
    bool IsFar(const engine::Ref<CustomerSpot>& spot) const;

    engine::List<engine::Ref<CustomerSpot>> spots;
};

}
