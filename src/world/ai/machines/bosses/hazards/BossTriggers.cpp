/*
 * Three independent triggers that react to what enters them: one breaks props and plants, one
 * sends the boss at a victim, and one frightens people, halts drivers and provokes the police. The
 * last two use WhoIs to get from a collider to the object it stands for. FearZone also has the way
 * back, CalmEveryone, which other code has to call.
 */
#include "world/ai/machines/bosses/hazards/BossTriggers.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/bosses/BossAIController.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/crime/CrimeManager.h"
#include "world/hits/Hits.h"
#include "world/population/HumanSpawner.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

ENGINE_DESCRIBE(App::DestroyBreakablesTrigger) {
    ENGINE_FIELD(hitForce);
    ENGINE_FIELD(burnVegetation);
}
ENGINE_DESCRIBE(App::NearbyVictimsDetector) {}
ENGINE_DESCRIBE(App::FearZone) {
    ENGINE_FIELD(ScareNPCs);
    ENGINE_FIELD(StopCars);
    ENGINE_FIELD(AggroPolice);
}

namespace App {

using engine::Collider, engine::Ref;

void DestroyBreakablesTrigger::OnTriggerEnter(const Ref<Collider>& collider) {
    // A collider that Break deals with is finished here. With a hitForce of 0 nothing is pushed,
    // but plants still go on to Explode.
    if (hitForce != 0 && Break(collider, Sceneling()->Forward() * hitForce)) return;
    if (const auto plant = PlantOf(collider)) {
        // Needs a Body on this object or above it. The floor of 1 keeps the full hitForce for a
        // slow boss: 20 at a standstill, 120 at a speed of 6.
        const float speed = std::max(1.0f, FindInParents<engine::Body>()->Velocity().Length());
        plant->Explode(hitForce * speed, Position(), 1, 0, burnVegetation);
    }
}

void NearbyVictimsDetector::OnTriggerEnter(const Ref<Collider>& collider) {
    const auto controller = FindInParents<BossAIController>();
    // Tested before Resolve is given m_Reported, so that a victim who enters while the boss cannot
    // react does not use up his one report.
    if (!controller->IsInitialized() || controller->CannotInterrupAnimation()) return;
    if (const auto victim = WhoIs::Resolve(collider, WhoIs::Masks().BossVictims(), &m_Reported).sceneling)
        controller->AttackOneTime(victim);
}

void FearZone::OnTriggerEnter(const Ref<Collider>& collider) {
    // isSpawned comes first, as owner is used right after it without a null check.
    if (!isSpawned || !owner->IsAlive() || !collider->Body()) return;
    if (ScareNPCs) Scare(WhoIs::Resolve(collider, WhoIs::Masks().AllRagdollableHumans()).sceneling);
    if (StopCars) StopVehicle(WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()).sceneling);
}

void FearZone::StopVehicle(const Ref<engine::Sceneling>& object) const {
    const auto vehicle = object ? object->FindComponent<VehicleComponents>() : nullptr;
    const auto driver = vehicle && vehicle->driver ? vehicle->GetCurrentDriver() : nullptr;
    if (!driver || driver->IsPlayer()) return;
    driver->Stop();
    // Keeps the direction but cuts the speed to 1: (6, 0, 8) becomes (0.6, 0, 0.8). Slower
    // vehicles are left as they are.
    if (const auto body = vehicle->Rigidbody(); body && body->Velocity().Length() > 1)
        body->SetVelocity(body->Velocity().Unit());
    if (ScareNPCs) Scare(driver->Sceneling());
}

void FearZone::Scare(const Ref<engine::Sceneling>& human) const {
    constexpr float PoliceAggression = 100;
    const auto npc = human ? human->FindComponent<EnemyAgent>() : nullptr;
    if (!npc) return;
    // Police get aggression in place of fear. With AggroPolice off they are frightened like
    // everybody else.
    if (AggroPolice && npc.Is<CopEnemyAgent>())
        npc->TargetsManager()->SetAggression(owner, AggressionType::Threatening, PoliceAggression);
    else
        npc->SetFear({FearType::ForceFear, Position(), owner, float(engine::Time::Now())});
}

void FearZone::CalmEveryone() {
    if (const auto crime = gameplayDirector->GetManager<CrimeManager>()) crime->SetCrime(0);
    const auto spawner = gameplayDirector->GetManager<HumanSpawner>();
    if (!spawner) return;
    // Goes through all the spawner's NPCs, including those who never entered this zone.
    for (const auto& npc : spawner->SpawnedEnemies()) {
        if (!npc) continue;
        npc->TargetsManager()->Clear();
        npc->Blackboard()->ResetToDefault(EnemyBlackboardKey::FearData);
    }
}

}
