/*
 * Lets AI riders roam the streets or chase the player on boards, unicycles and bicycles. The base
 * class holds the agent, the paralysis timer and the switch between roaming and following;
 * enabling, spawning and their opposites lead to EnableAI and DisableAI. The board and the
 * unicycle add nothing to it, while the bicycle overrides the hooks to drive its animator as well.
 */
#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/population/IResetable.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class NavAgent;
class NavObstacle;
}

namespace App {

class BicycleAnimator;
class HumanSpawner;

/// Rides a street vehicle over the navigation mesh, to random targets or after the player.
class AIStreetController : public UpdatableVehicleComponent, public IFollowingVehicle, public IParalyzable {
    ENGINE_TYPE(AIStreetController)
public:
    bool FollowingPlayer() const override { return m_FollowingPlayer; }
    void SetFollowingPlayer(bool isFollowing) override;
    // Just starts the timer; the rider halts when the next OnUpdate reads it.
    void Paralyze(float seconds) override { paralyzeTimer.Run(seconds); }
    void EnableAI();
    void DisableAI();

protected:
    void OnInitialize() override;
    void OnSpawn() override;
    void OnDespawn() override { DisableAI(); }
    void OnObjectEnabled() override { EnableAI(); }
    void OnObjectDisabled() override { DisableAI(); }
    void OnUpdate(float) override;
    // For use by an update that has made sure of the agent, as it is not checked for being empty.
    void UpdateDestination();

    engine::Ref<engine::NavAgent> agent; ///< empty before initialisation
    DurationTimer paralyzeTimer;

private:
    void Roam();

    engine::Ref<engine::NavObstacle> navMeshObstacle;
    engine::Ref<HumanSpawner> humanSpawner;
    // Cleared by DisableAI, so a rider who comes back starts out roaming.
    bool m_FollowingPlayer = false;
};

/// Also rides skateboards.
class AIGyroboardController final : public AIStreetController {
    ENGINE_TYPE(AIGyroboardController)
};

class AIUnicycleController final : public AIStreetController {
    ENGINE_TYPE(AIUnicycleController)
};

/// Also turns the wheels and the handlebar.
class AIBicycleController final : public AIStreetController, public IResetable {
    ENGINE_TYPE(AIBicycleController)
public:
    // Ends a paralysis early; the next update then switches the agent on again.
    void ResetStates() override { paralyzeTimer.Stop(); }

private:
    void OnInitialize() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnUpdate(float deltaTime) override;

    engine::Ref<BicycleAnimator> bicycleAnimator;
    // The yaw of the previous frame and the eased handlebar angle; both carry over from one update
    // to the next.
    float lastYAngle = 0, lastSteerAngle = 0; ///< degrees
};

}
