/*
 * When its animal is hurt, looks for animals in a sphere around it and passes the attacker to
 * their controllers. The list is complete before the first alert goes out.
 */
#include "world/ai/machines/animals/AnimalAlertTrigger.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "world/ai/machines/animals/AnimalAIController.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::AnimalAlertTrigger) {}

namespace App {

using engine::Ref;

void AnimalAlertTrigger::OnObjectCreated() {
    sphereCollider = FindComponent<engine::SphereCollider>();
    // Only the collider's centre and radius are used, as the shape of the query.
    sphereCollider->SetEnabled(false);
    FindInParents<AnimalAIController>()->FindComponent<Health>()->OnDamage().Add(this, &AnimalAlertTrigger::OnDamaged);
}

void AnimalAlertTrigger::OnDamaged(float, DamageTypes, const Ref<engine::Sceneling>& attacker) {
    // At most 64 colliders are looked at. One animal may have several of them, so `AddUnique`
    // keeps it from being alerted twice.
    std::array<Ref<engine::Collider>, 64> rayCastResults;
    const int count =
        engine::Physics::FindInSphere(rayCastResults, Position() + sphereCollider->Center(), sphereCollider->Radius());
    engine::List<Ref<AnimalAIController>> animalTargets;
    for (const auto& collider : std::span(rayCastResults).first(count))
        if (const auto animal = WhoIs::Resolve(collider, WhoIs::Entities().Animal).sceneling)
            animalTargets.AddUnique(animal->FindComponent<AnimalAIController>());
    while (!animalTargets.IsEmpty())
        if (const auto controller = animalTargets.TakeLast()) controller->OnGetAlerted(attacker);
}

}
