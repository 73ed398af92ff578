#pragma once
#include "world/ai/DeathEnemiesMonitor.h"
#include "world/ai/modules/WalkModules.h"
#include "world/population/IResetable.h"

namespace App {

class EnemyAgent;
class VehicleComponents;

/// The crew of a service vehicle: attends to the dead nearby, then walks back to its vehicle. It runs from the frame
/// hook, whether or not its agent ticks it.
class CrewAIModule : public AIModule, public IResetable {
    ENGINE_TYPE(CrewAIModule)
public:
    /// Sends the driver of a service vehicle to a body: the task of his module, or of his behaviour tree.
    static void SendOut(const engine::Ref<EnemyAgent>& driver, const engine::Ref<VehicleComponents>& vehicle,
                        const App::DeathTarget& victim);

    /// The switcher keeps the module enabled while this holds.
    bool HasWork() const { return HasVehicle() || DeathTarget.IsValid(); }
    void ResetStates() override;

    engine::Ref<VehicleComponents> myVehicle; ///< he returns to it afterwards; may be missing
    App::DeathTarget DeathTarget;

protected:
    void OnDisable() override;
    /// It is neither wrecked nor despawned.
    bool HasVehicle() const;
    /// Leaves the pose and stops its own timer.
    virtual void StopAttending() = 0;
    virtual App::DeathTarget FindTarget(const DeathEnemiesMonitor& monitor) const = 0;

    void SetOff(bool isRunning);
    void TakeNextTarget();
    /// Without a target: looks for one every three seconds, and meanwhile boards its vehicle.
    void SearchOrBoard();

private:
    void Board();

    DurationTimer openDoorsTimer, checkDeathsTimer;
};

/// Investigates a body or skeleton. It switches itself off while its record is empty.
class PoliceAIModule final : public CrewAIModule {
    ENGINE_TYPE(PoliceAIModule)
    void OnEnable() override { SetOff(false); }
    void OnFrame(float deltaTime) override;
    void StopAttending() override;
    App::DeathTarget FindTarget(const DeathEnemiesMonitor& monitor) const override;

    DurationTimer blendInvestigateTimer;
};

/// Kneels at a body for five seconds and revives it half way through.
class RescuerAIModule final : public CrewAIModule {
    ENGINE_TYPE(RescuerAIModule)
    void OnEnable() override { SetOff(true); }
    void OnFrame(float) override;
    void StopAttending() override;
    App::DeathTarget FindTarget(const DeathEnemiesMonitor& monitor) const override;

    DurationTimer healTimer;
};

/// Shows one of its optional items on about every other spawn.
class RandomChangeClothNPC final : public AgentComponent {
    ENGINE_TYPE(RandomChangeClothNPC)
    void OnSpawned() override;
    void OnDespawned() override;

    engine::List<engine::Ref<engine::Sceneling>> Cloths;
};

}
