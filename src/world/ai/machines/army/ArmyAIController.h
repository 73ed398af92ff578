#pragma once
#include "world/ai/ITargetManager.h"
#include "world/ai/machines/AIStateMachine.h"
#include "world/ai/machines/VehicleAI.h"
#include "world/characters/damage/IParalyzable.h"

namespace engine {
class Body;
}

namespace App {

class Health;
class WeaponController;

/// A tank or mech without a driver that hunts the player: it waits, drives to a firing position, and fires.
class ArmyAIController : public AI::AIVehicleController, public IAIEntity, public ITargetManager, public IParalyzable {
    ENGINE_TYPE(ArmyAIController)
public:
    static constexpr float PLAYER_VERTICAL_OFFSET = 1; ///< metres from his feet to where it aims

    engine::Ref<engine::Sceneling> Owner() const override { return Sceneling(); }
    ITargetManager* TargetManager() override { return this; }
    engine::Ref<engine::NavAgent> NavMeshAgent() const override { return navAgent; }
    float Health() const override;
    IBlackboard* Blackboard() override { return nullptr; }
    float GetWeaponRange() const override { return weaponRange; }
    /// The player, unless he is dead or in a hideout.
    engine::Ref<engine::Sceneling> GetTarget() override;
    engine::Ref<engine::Sceneling> GetVisibleTargetInRange() override { return GetVisibleTargetInRange(weaponRange); }
    /// It is destroyed if it lies on its side afterwards.
    void Paralyze(float seconds) override;

protected:
    void OnInitialize() override;
    void OnUpdate() override;
    engine::Ref<engine::Sceneling> GetVisibleTargetInRange(float range);
    /// For a vehicle whose weapons name none.
    virtual float DefaultWeaponRange() const { return 0; }
    /// It falls from the sky first.
    virtual bool IsAirborne() const { return false; }
    /// Switches the body to dynamic, or back.
    virtual void SetTumbling(bool isTumbling) = 0;

    engine::List<engine::Ref<WeaponController>> weaponControllers;
    engine::Ref<engine::NavAgent> navAgent;
    engine::Ref<engine::Body> body;

private:
    void OnSpawn(engine::Vector3 position) override;

    engine::Ref<engine::Sceneling> raycastPosition; ///< where it looks from
    float weaponRange = 0;                          ///< metres; 0 for the mean of its weapons
    engine::Ref<App::Health> health;
    std::shared_ptr<AIStateMachine> aiStateMachine;
    DurationTimer paralyzeTimer;
};

}
