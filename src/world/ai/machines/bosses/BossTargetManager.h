#pragma once
#include "engine/core/List.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/ITargetManager.h"

namespace engine {
class Body;
}

namespace App {

enum class DamageTypes : int32_t;
class AbstractVehicleDriver;
class Agent;
class Boss;
class Health;
class VehicleComponents;

/// Selects the boss's target: the player, or briefly somebody else. A driver is attacked through his vehicle.
class BossTargetManager final : public engine::Object, public ITargetManager {
public:
    using ObjectRef = engine::Ref<engine::Sceneling>;
    static constexpr float MAX_TIME_ATTACK_NONPLAYER = 4; ///< seconds

    explicit BossTargetManager(const engine::Ref<Boss>& boss);

    ObjectRef Target() const;
    bool HasTarget() const { return bool(TargetHealth); }
    ObjectRef GetTarget() override { return Target(); }
    ObjectRef GetVisibleTargetInRange() override { return {}; }

    /// Ignores what has no health or is dead.
    void SetTarget(ObjectRef target);
    /// Picks the next one on request, or when there was no target.
    void RemoveTarget(bool pickNext);
    /// The nearest living candidate, else the player or his vehicle.
    ObjectRef GetNextTarget();
    void AddTargetToList(const ObjectRef& target);
    /// Each frame.
    void ValidateTarget();
    void Update() { ValidateTarget(); }
    /// Tracks the boss's damage and death until `Clean`.
    void ListenToBoss();
    void Clean();
    void StopActiveDriver(bool isKickOut);

    engine::Ref<Health> TargetHealth;
    engine::Ref<Agent> TargetAgent;
    engine::Ref<VehicleComponents> TargetVehicle; ///< only when `SetTarget` got the vehicle itself
    engine::Ref<engine::Body> TargetRigidbody;

private:
    void DropTarget();
    void StopListening(const engine::Ref<Health>& health);
    ObjectRef DriversVehicle() const;
    bool IsPlayers(const engine::Ref<Health>& health) const;
    void BossOnDamage(float damage, DamageTypes type, const ObjectRef& aggressor);
    void BossOnDie() { RemoveTarget(true); }
    void OnTargetDamaged(float damage, DamageTypes type, const ObjectRef& aggressor);
    void OnTargetDie();
    void TargetAgent_Despawned(const engine::Ref<Agent>& agent);

    engine::Ref<Boss> boss;
    engine::Ref<AbstractVehicleDriver> driver;
    engine::List<engine::Ref<Health>> usedTargets; ///< since the last `Clean`
    engine::List<engine::Ref<Health>> assistences; ///< damaged by the boss
    engine::List<ObjectRef> targetList;            ///< its attackers and the player
    DurationTimer attackNPCTargetDuration;
};

}
