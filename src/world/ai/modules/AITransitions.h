#pragma once
#include "engine/assets/Asset.h"
#include "foundation/records/AITemperament.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AbstractAIScript.h"
#include "world/ai/ITargetManager.h"
#include "world/population/IResetable.h"

namespace App {

class AIModule;
class AIScanner;
class AbstractVehicleDriver;
class AggressionTracker;
class AudioClipsDataform;
class CrewAIModule;
class CrimeManager;
class GuardAIModule;
class Health;
class LimbController;
class PatrolAIModule;
class StreetVehicleAIModule;
class TaxiStopperAIModule;
class VehicleComponents;

/// The module switcher, the alternative to a behaviour tree: each tick it enables one of the AI modules beside it.
/// Free walk, flee, fight, shot, taxi stopper, street vehicle and a scanner are required, authored disabled.
class AITransitions final : public AgentAIScript, public ITargetManager, public IResetable {
    ENGINE_TYPE(AITransitions)
public:
    AITransitions();
    ~AITransitions() override;

    const engine::Ref<App::AggressionTracker>& AggressionTracker() const;
    AITemperament Temperament() const { return temperament; }
    bool IsShooter() const { return temperament != AITemperament::Fearful; }
    /// A policeman, while the player has wanted stars.
    bool IsAfterWantedPlayer() const;

    /// While set, it only walks about; the next `SetAttacker` clears it.
    void SetIsStopAggressive(bool isStopped);
    /// He drops nothing when he dies.
    bool HasNoLoot() const { return noLoot; }
    void SetForceReasonToEscape(bool hasReason) { forceReasonToEscape = hasReason; }
    /// Empty forgets the recorded one.
    void SetAttacker(const engine::Ref<Health>& attacker);
    void DisableAllModules(bool streetVehicle, bool taxiStopper);
    /// He rides his own street vehicle: knocked off, he walks back to it and gets on again.
    void SetStreetVehicle(const engine::Ref<VehicleComponents>& vehicle);
    void RegisterPatrolModule(const engine::Ref<PatrolAIModule>& module);
    void RegisterGuardModule(const engine::Ref<GuardAIModule>& module);

    /// The recorded attacker while he lives, else the player.
    engine::Ref<Health> GetTargetHealth() const;
    engine::Ref<engine::Sceneling> GetTarget() override;
    engine::Ref<engine::Sceneling> GetVisibleTargetInRange() override { return {}; }
    void ResetStates() override;
    void Respawned() override { OnSpawned(); }

private:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnDeinitialize() override;
    void OnSpawned() override;
    void OnUpdate(float deltaTime) override;

    void SwitchTo(const engine::Ref<AIModule>& module);
    bool HoldModulesWhileBodyIsTaken();
    void WatchTaxiJob();
    void FailTaxiMission();
    bool UpdateRide();
    bool UpdateBurning();
    void Decide();
    void Chase(float distance, bool isPlayer);
    bool HasWeapon() const;
    std::array<engine::Ref<AbstractVehicleDriver>, 2> MotorDrivers() const;

    void OnRagdolled(bool isRagdolled);
    void OnStandUpDone();
    void OnBeforeDriverRun();
    void OnDriverStopped();
    void OnKickOutDriver(const engine::Ref<Agent>& victim);
    void OnLooseVehicle();
    void OnDamage(float, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor);
    void OnDie();
    void OnLastAttackerDie() { SetAttacker({}); }
    void ShootBack();

    AITemperament temperament{};
    engine::Held<AudioClipsDataform> yellClips; ///< under a fire hose; may be missing
    bool noLoot = false;
    bool civil = false;                         ///< brave or fearful, chosen at each spawn
    engine::Ref<LimbController> limbController; ///< may be missing

    engine::Ref<AIModule> freeWalkAIModule, fleeAIModule, fightAIModule, shotAIModule;
    engine::Ref<TaxiStopperAIModule> taxiStopperAIModule;
    engine::Ref<StreetVehicleAIModule> streetVehicleAIModule;
    // Each may be missing
    engine::Ref<AIModule> burningAIModule, patrolAIModule, guardAIModule;
    engine::Ref<CrewAIModule> rescuerAIModule, policeAIModule;
    engine::Ref<CrimeManager> crimeManager;

    engine::Ref<AIScanner> scanner;
    engine::Ref<Health> lastAttacker;
    AITemperament initTemperament{};
    bool m_IsStopAggressive = false, forceReasonToEscape = false;
    DurationTimer preventFleeTimer, preventShotTimer;
};

}
