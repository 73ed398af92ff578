#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class EnemyAgent;
class Health;
class HumanSpawner;
class TargettingVehicleController;
class VehicleExplosion;

/// Despawns people and vehicles that are far from the player, or that have been dead for long enough.
class DestroySceneling final : public BaseBehaviour,
                               public IAgentComponent,
                               public IUpdatableAgentComponent,
                               public IVehicleComponent,
                               public IUpdatableVehicleComponent {
    ENGINE_TYPE(DestroySceneling)
public:
    static constexpr float FALLBACK_DESPAWN_DISTANCE = 100; ///< metres

    /// Seconds until the next check of its owner.
    float DespawnTimer = 0;
    /// If false, its owner stays: the player's or a quest's.
    bool IsActive = true;

    /// Whether the player came in it and flies a drone now. He is back beside it when he lands.
    static bool AwaitsPlayer(const VehicleComponents& vehicle);
    float DeadDespawnTime() const;
    float GetDespawnDistance() const;
    /// Metres that its owner may still get away from the player; on the last ones endless for somebody who stays.
    float DistanceLeft() const;
    /// Until it is taken away because it is dead; endless for the living.
    float SecondsLeft() const;

    AgentComponentInitOrder InitOrder() const override { return AgentComponentInitOrder::NormalPriority; }
    bool IsSupported(const engine::Ref<Agent>&) override { return true; }
    void Initialize(const engine::Ref<Agent>& owner) override;
    void Initialize(const engine::Ref<VehicleComponents>& vehicle) override;
    void Deinitialize() override {}
    void Spawned() override {}
    void Respawned() override {}
    void Despawned() override { Rearm(); }
    void Died(const engine::Ref<engine::Sceneling>&, DamageTypes) override {}
    void Resurrected() override {}
    void Spawn() override {}
    void Despawn() override { Rearm(); }
    bool CanUpdate() const override { return IsActive && IsEnabled(); }
    void Update(float deltaTime) override;

private:
    void Rearm() { IsActive = true, wasInTraffic = false, DespawnTimer = heldUpTime = 0, deathTimer.Stop(); }
    bool IsWaiting(float deltaTime);
    void UpdateAgent(float deltaTime);
    void UpdateVehicle(float deltaTime);
    bool CannotGetOn(float deltaTime);

    engine::Ref<GameplayDirector> gameplayDirector;
    float despawnDistanceSqr = 0; ///< of people and ships; the other vehicles follow the current scheme
    // Of a person
    engine::Ref<EnemyAgent> enemyOwner;
    engine::Ref<Health> agentHealth;
    engine::Ref<HumanSpawner> humanSpawner;
    DurationTimer deathTimer;
    // Of a vehicle
    engine::Ref<VehicleComponents> vehicleComponents;
    engine::Ref<VehicleExplosion> vehicleExplosion;
    bool isShip = false;
    engine::Ref<TargettingVehicleController> targettingController; ///< only of what the AI can drive
    engine::Vector3 lastPosition;
    float heldUpTime = 0;      ///< seconds, in traffic
    bool wasInTraffic = false; ///< and the player has not taken it since
};

}
