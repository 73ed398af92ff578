/*
 * Answers small questions about the scene and applies side effects of a hit. The player is reached
 * through the service locator, while a target search uses the director of the agent that asks. A
 * missing object on the way ends the call early with an empty answer or no effect.
 */
#include "world/projectiles/HitHelpers.h"
#include "engine/effects/Line.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"

namespace App {

using engine::Ref, engine::Sceneling, engine::Vector3;

Ref<Agent> KickOffDriverAgent(const Ref<VehicleComponents>& vehicle) {
    const auto driver = vehicle ? vehicle->KickOffCurrentDriver(true, false) : nullptr;
    return driver ? driver->Owner() : nullptr;
}

void RaiseAggression(const Ref<Sceneling>& victim, const Ref<Agent>& attacker, DamageTypes kind, float amount) {
    const auto entity = victim && attacker ? victim->FindComponent<IAIEntityBT>() : nullptr;
    if (entity && entity->TargetsManager()) entity->TargetsManager()->SetAggression(attacker, kind, amount);
}

Ref<Sceneling> PlayerObject() {
    const auto director = ServiceLocator::Get<GameplayDirector>();
    const auto player = director ? director->Player() : nullptr;
    return player ? player->Sceneling() : nullptr;
}

Ref<Health> FindNearestSpawnedTarget(const Ref<Agent>& seeker, Vector3 position, float maxHealth) {
    const auto director = seeker ? seeker->GameplayDirector() : nullptr;
    if (!director) return {};
    Ref<Health> nearest;
    float nearestSquared = std::numeric_limits<float>::infinity();
    const auto consider = [&](const Ref<Health>& health) {
        // The limit is compared with full health, not with what is left: at a limit of 100, a
        // target of 500 wounded down to 50 is still refused.
        if (!health || health->GetCurrentHealth() <= 0 || health->MaxHealth() > maxHealth) return;
        const float squared = (health->Position() - position).LengthSquared();
        // Squares keep the order of distances without a root: 3 and 4 metres compare as 9 and 16.
        // Citizens come after vehicles, so one at an equal distance wins.
        if (squared > nearestSquared) return;
        nearestSquared = squared;
        nearest = health;
    };
    if (const auto vehiclesManager = director->GetManager<VehiclesManager>()) {
        // The list outlives the call and is shared by later searches, so it is emptied before it
        // is filled.
        static engine::List<Ref<VehicleComponents>> vehicles;
        vehicles.Clear();
        vehiclesManager->GetAllSpawnedVehiles(vehicles);
        for (const auto& vehicle : vehicles)
            if (vehicle) consider(vehicle->health ? vehicle->health : vehicle->FindComponent<Health>());
    }
    if (const auto humanSpawner = director->GetManager<HumanSpawner>())
        for (const auto& citizen : humanSpawner->SpawnedEnemies())
            if (citizen) consider(citizen->Health());
    return nearest;
}

void SetLine(const Ref<engine::Line>& line, Vector3 from, Vector3 to) {
    if (!line) return;
    line->SetPointCount(2);
    line->SetPoint(0, from);
    line->SetPoint(1, to);
}

}
