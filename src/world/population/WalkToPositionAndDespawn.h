/*
 * Declares a component that takes its walker, target and passenger from one `init` call and then
 * acts by itself each frame.
 */
#pragma once
#include "foundation/app/BaseBehaviour.h"

namespace App {

class AbstractVehicleDriver;
class FreeWalkAIModule;
class HumanSpawner;
class NavmeshWalker;

/// Walks somebody to a place and despawns him; a passenger may despawn too.
class WalkToPositionAndDespawn final : public BaseBehaviour {
    ENGINE_TYPE(WalkToPositionAndDespawn)
public:
    // Nothing happens before this call: without a walker, a free-walk module and a target,
    // `OnFrame` returns at once. The spawner and the passenger matter only with
    // `inDespawnPassenger`.
    void init(const engine::Ref<NavmeshWalker>& inWalker, const engine::Ref<FreeWalkAIModule>& inFreeWalk,
              const engine::Ref<engine::Sceneling>& target, bool run, const engine::Ref<HumanSpawner>& inSpawner,
              const engine::Ref<AbstractVehicleDriver>& inPassenger, bool inDespawnPassenger);

private:
    void OnFrame(float) override;

    engine::Ref<FreeWalkAIModule> freeWalk;
    engine::Ref<engine::Sceneling> passengerGoTo;
    bool runToPosition = false, despawnPassenger = false;
    engine::Ref<AbstractVehicleDriver> passenger;
    engine::Ref<NavmeshWalker> walker;
    engine::Ref<HumanSpawner> spawner;
};

}
