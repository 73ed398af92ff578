/*
 * Sends a walker to a target and removes this component's own object on arrival. `init` hands over
 * the parts; `OnFrame` then compares the walker's present target with the wanted one, so it needs
 * no record of its own progress.
 */
#include "world/population/WalkToPositionAndDespawn.h"
#include "engine/core/Describe.h"
#include "world/ai/NavmeshWalker.h"
#include "world/ai/modules/WalkModules.h"
#include "world/characters/EnemyAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"

ENGINE_DESCRIBE(App::WalkToPositionAndDespawn) {}

namespace App {

using engine::Ref;

void WalkToPositionAndDespawn::init(const Ref<NavmeshWalker>& inWalker, const Ref<FreeWalkAIModule>& inFreeWalk,
                                    const Ref<engine::Sceneling>& target, bool run, const Ref<HumanSpawner>& inSpawner,
                                    const Ref<AbstractVehicleDriver>& inPassenger, bool inDespawnPassenger) {
    walker = inWalker;
    freeWalk = inFreeWalk;
    passengerGoTo = target;
    runToPosition = run;
    spawner = inSpawner;
    passenger = inPassenger;
    despawnPassenger = inDespawnPassenger;
}

void WalkToPositionAndDespawn::OnFrame(float) {
    if (!freeWalk || !walker || !passengerGoTo) return;
    // Holds until the walker follows the target, and again if something else has redirected it, so
    // the order is given only when needed.
    if (walker->TargetTransform() != passengerGoTo) {
        freeWalk->SetEnabled(false);
        walker->FollowTransform(this, passengerGoTo,
                                runToPosition ? NavmeshWalkerSpeed::RunFast : NavmeshWalkerSpeed::Walk, -1);
    }
    if (Distance(walker->Position(), passengerGoTo->Position()) > 3) return;
    // Without a passenger or a spawner only this object goes.
    if (despawnPassenger && passenger && spawner) spawner->Despawn(passenger->Sceneling(), false);
    Sceneling()->Destroy();
}

}
