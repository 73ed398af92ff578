#pragma once
#include "engine/core/List.h"
#include "world/ai/ITargetManager.h"

namespace App {

enum class DamageTypes : int32_t;
class AbstractVehicleDriver;
class Agent;
class Health;

/// The target of an animal or a dog, and the attackers that wait for their turn.
class CreatureTargetManager : public engine::Object, public ITargetManager {
public:
    using ObjectRef = engine::Ref<engine::Sceneling>;

    static constexpr float MAX_TARET_SELECTION_DISTANCE = 50; ///< metres
    static constexpr float MAX_TARGET_REACH_DISTANCE = 75;    ///< metres from the owner
    static constexpr float RAYCAST_RADIUS = 2;                ///< metres

    explicit CreatureTargetManager(const ObjectRef& body) : m_Body(body) {}

    ObjectRef Target() const;
    bool HasTarget() const { return bool(TargetHealth); }
    ObjectRef GetTarget() override { return Target(); }
    ObjectRef GetVisibleTargetInRange() override { return {}; }

    /// Keeps an existing target. A vehicle stands for its driver.
    void SetTarget(ObjectRef target);
    void ForceSetTarget(const ObjectRef& target);
    virtual void RemoveTarget();
    void AddTargetToList(const ObjectRef& target);
    ObjectRef GetNextTarget();
    /// Each frame: drops a target that despawned, or that has led the creature too far from its owner.
    void ValidateTarget();
    void Clean();
    void StopActiveDriver(bool kickOut);
    static bool CanReactOnDamage(DamageTypes type);

    engine::Ref<Health> TargetHealth;

protected:
    /// May be nobody.
    virtual engine::Ref<Agent> Master() const = 0;
    /// A target died that this creature had bitten, whoever killed it.
    virtual void OnBittenTargetDied() {}
    /// Attacks now, or after the current target.
    void Engage(const ObjectRef& attacker);

private:
    void OnTargetDamaged(float damage, DamageTypes type, const ObjectRef& attacker);
    void OnTargetDie();

    ObjectRef m_Body;
    engine::Ref<AbstractVehicleDriver> driver;     ///< of a targeted rider
    engine::List<engine::Ref<Health>> assistences; ///< targets that it has bitten
    engine::List<ObjectRef> targetList;
};

}
