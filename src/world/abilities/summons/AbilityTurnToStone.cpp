/*
 * Petrification takes two steps. `InitializeTurnToStone` first instantiates an effect and gives it
 * the person or vehicle to work on; later `TurnToStone` looks for that effect among the target's
 * children and triggers it. The ability finds vehicles with a physics query, and people by going
 * through the spawner's enemies and the player. It passes what it finds around its owner to the
 * manager fetched in `OnInitialized`.
 */
#include "world/abilities/summons/AbilityTurnToStone.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/effects/TurnableToStone.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/population/HumanSpawner.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/WreckDestroyer.h"

ENGINE_DESCRIBE(App::TurnToStoneManager) { ENGINE_FIELD(turnToStoneBluepprintEffect); }

ENGINE_DESCRIBE(App::AbilityTurnToStone) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(vehicleMask);
}

namespace App {

using engine::Collider, engine::List, engine::Physics, engine::Ref, engine::Type, engine::Vector3;

void TurnToStoneManager::InitializeTurnToStone(const Type& type, const Ref<engine::Sceneling>& sender) {
    if (!sender || (&type != &Agent::StaticType() && &type != &VehicleComponents::StaticType())) return;
    turnToStoneBluepprintEffect->Instantiate()->FindComponent<TurnableToStone>()->Initialize(type, sender);
}

void TurnToStoneManager::TurnToStone(const Ref<engine::Sceneling>& target, float damage) {
    if (const auto stone = target ? target->FindInChildren<TurnableToStone>() : nullptr) stone->TurnToStone(damage);
}

void AbilityTurnToStone::OnInitialized() {
    Ability::OnInitialized();
    turnToStoneManager = ServiceLocator::Get<TurnToStoneManager>();
    ActivateEffect(true);
}

void AbilityTurnToStone::ActivateEffect(bool activate) {
    // Passing false does nothing, as the effect is started here but not stopped. Without a
    // blueprint the power still petrifies, just without this effect.
    if (activate && effectBlueprint)
        gameplayDirector->EffectsManager()->GetEffect(effectBlueprint)->Activate(Sceneling()->Position());
}

void AbilityTurnToStone::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    const Vector3 centre = Owner()->Position();
    Sceneling()->SetPosition(centre);
    ActivateEffect(true);

    // The array caps the query at 64 colliders, and `count` says how many of its entries are
    // filled.
    std::array<Ref<Collider>, 64> colliders;
    const int count =
        Physics::FindInSphere(colliders, centre, GetFinalRadius(), {.layers = vehicleMask, .hitsTriggers = false});
    for (const auto& collider : std::span(colliders).first(count))
        if (collider && collider->Sceneling() != Owner()) AddVehicleHealthTargets(collider);

    // People are gathered first and petrified afterwards, so the loop over the spawner's list has
    // ended before petrification can affect that list. `AddUnique` keeps one person from being
    // struck twice.
    List<Ref<engine::Sceneling>> humanTargets;
    const auto consider = [&](const Ref<Agent>& agent) {
        if (agent && Distance(agent->Sceneling()->Position(), centre) < GetFinalRadius())
            humanTargets.AddUnique(agent->Sceneling());
    };
    for (const auto& person : gameplayDirector->GetManager<HumanSpawner>()->SpawnedEnemies()) consider(person);
    consider(gameplayDirector->Player());
    for (const auto& human : humanTargets) turnToStoneManager->TurnToStone(human, GetFinalDamage());
}

// Returns true when the vehicle was handed on. Dead vehicles, those with a `WreckDestroyer`, and
// types other than car, bike and tank are refused.
bool AbilityTurnToStone::AddVehicleHealthTargets(const Ref<Collider>& collider) {
    const auto object = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()).sceneling;
    const auto health = HealthOf(object);
    if (!health || health->Dead() || object->FindComponent<WreckDestroyer>()) return false;
    const auto vehicle = object->FindComponent<VehicleComponents>();
    if (!vehicle ||
        (vehicle->type != VehicleType::Car && vehicle->type != VehicleType::Bike && vehicle->type != VehicleType::Tank))
        return false;
    turnToStoneManager->TurnToStone(object, GetFinalDamage());
    return true;
}

}
