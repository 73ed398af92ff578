/*
 * Clears away whatever enters the zone, by a chain of tests in which the first match ends the
 * work. The player's vehicle loses its driver first, then come animals, humans, other agents and
 * pooled objects. Only with destroy set do vehicles and loose parts follow. The order matters,
 * since one collider can match several tests.
 */
#include "world/population/DeadTrigger.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/GameHelper.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SmartPooler.h"
#include "world/vehicles/aircraft/AirplaneController.h"

ENGINE_DESCRIBE(App::DeadTrigger) {
    ENGINE_FIELD(destroy);
    ENGINE_FIELD(ignoreLayerMask);
}

namespace App {

using engine::Ref;

void DeadTrigger::OnInitialize() {
    if (gameplayDirector) humanSpawner = gameplayDirector->GetManager<HumanSpawner>();
}

void DeadTrigger::DespawnAgent(const Ref<Agent>& agent) {
    if (!agent) return;
    // Enemies go back through the spawner. Anyone else, and an enemy when there is no spawner, is
    // killed through his health if he has any.
    if (const auto enemy = agent.As<EnemyAgent>(); enemy && humanSpawner)
        humanSpawner->Despawn(enemy, false);
    else if (agent->Health())
        agent->Health()->Kill({}, DamageTypes::None, 0);
}

void DeadTrigger::OnTriggerEnter(const Ref<engine::Collider>& other) {
    if (ignoreLayerMask.Has(other->Sceneling()->Layer())) return;
    const WhoIsMasks& kinds = WhoIs::Masks();
    const WhoIsResult vehicleFound = WhoIs::Resolve(other, kinds.AllVehicles());
    auto vehicle = vehicleFound.IsEmpty() ? nullptr : vehicleFound.sceneling->FindComponent<VehicleComponents>();
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    // This does not end the chain: the emptied vehicle goes on to the tests below and is despawned
    // there only if destroy is set. Ships keep their driver.
    if (vehicle && player && player->GetVehicle() == vehicle && vehicle->type != VehicleType::Ship) {
        GameHelper::TryKickOffDriver(vehicle->Sceneling());
        if (const auto airplane = vehicle->FindComponent<AirplaneController>()) airplane->Kill();
    }
    // Animals are left alone whatever the flags say, so this must come before the tests that
    // despawn.
    if (WhoIs::Compare(other, kinds.AllAnimals())) return;
    for (const WhoIsMask* humans : {&kinds.AllHumans(), &kinds.AllRagdollableHumans()})
        if (const WhoIsResult human = WhoIs::Resolve(other, *humans); !human.IsEmpty())
            return DespawnAgent(human.sceneling);
    const auto agent = other->FindInParents<Agent>();
    if (agent && other->IsTrigger()) return; // a beam or a sensor reaches here, not its owner
    // A boss or an animal is not despawned as an agent, but still runs through the tests for
    // pooled objects and loose parts.
    if (agent && !agent.Is<Boss>() && !agent.Is<Animal>()) return DespawnAgent(agent);
    if (const auto pooled = other->FindInParents<Poolable>()) return pooled->Push();
    if (!destroy || other->Sceneling()->Tag() == Tags::MainCamera) return;
    // The masks may have missed a vehicle that the parents of this collider still lead to.
    if (!vehicle) vehicle = other->FindInParents<VehicleComponents>();
    if (vehicle) return vehicle->Despawn();
    if (WhoIs::Compare(other, WhoIs::Entities().FallenVehiclePart) ||
        other->Sceneling()->Tag() == Tags::FragmentableObject)
        other->Sceneling()->SetActive(false);
}

}
