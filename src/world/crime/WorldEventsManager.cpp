/*
 * Makes bystanders react when somebody is hit by a vehicle or killed by an ability. Both messages
 * are reduced to a victim, a culprit and a range, and then take the same path through React, which
 * goes over the spawned people. Officers in range turn on the culprit, while others take fright.
 */
#include "world/crime/WorldEventsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/AggressionTracker.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::WorldEventsManager) {}

namespace App {

using engine::Payload;
using engine::Ref;

// The spawner may be missing; React tests for that, so the subscriptions are made regardless.
void WorldEventsManager::OnInitialize() {
    m_HumanSpawner = m_GameplayDirector->GetManager<HumanSpawner>();
    ServiceLocator::SubscribeMessage(MessageID::WorldEvent::PersonHitByVehicle, this,
                                     &WorldEventsManager::OnPersonHitByVehicle);
    ServiceLocator::SubscribeMessage(MessageID::WorldEvent::PersonKilledByAbility, this,
                                     &WorldEventsManager::OnPersonKilledByAbility);
}

// Mirrors the subscriptions one by one, as the handlers are bound to this object and must not be
// called after it is gone.
void WorldEventsManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::WorldEvent::PersonHitByVehicle, this,
                                       &WorldEventsManager::OnPersonHitByVehicle);
    ServiceLocator::UnsubscribeMessage(MessageID::WorldEvent::PersonKilledByAbility, this,
                                       &WorldEventsManager::OnPersonKilledByAbility);
}

// Here the victim is the sender and the vehicle is the data; in the ability message below, the
// victim is the data.
void WorldEventsManager::OnPersonHitByVehicle(const Payload& sender, const Payload& data) {
    const auto vehicle = data.As<VehicleComponents>();
    const auto driver = vehicle ? vehicle->GetCurrentDriver() : nullptr;
    // The driver is blamed if there is one, otherwise the vehicle itself, as when an empty car
    // rolls into somebody.
    const Ref<IAttackableObject> initiator =
        driver ? Ref<IAttackableObject>(driver->Owner()) : Ref<IAttackableObject>(vehicle);
    React(sender.As<Agent>(), initiator, PERSON_HIT_BY_VEHICLE_REACTION_RANGE_SQR, AggressionType::VehicleCollision);
}

void WorldEventsManager::OnPersonKilledByAbility(const Payload&, const Payload& data) {
    React(data.As<Agent>(), m_GameplayDirector->Player(), PERSON_KILLED_BY_ABILITY_REACTION_RANGE_SQR,
          AggressionType::AbilityAttack);
}

void WorldEventsManager::React(const Ref<Agent>& victim, const Ref<IAttackableObject>& initiator, float rangeSqr,
                               AggressionType type) {
    if (!victim || !m_HumanSpawner) return;
    const FearData fear(FearType::HitByVehicle, victim->Position(), initiator, float(engine::Time::Now()));
    const auto& people = m_HumanSpawner->SpawnedEnemies();
    // Goes backwards and checks the count again, since a reaction may shorten the list. If it
    // drops from 10 to 5 while 7 is handled, 6 and 5 are skipped and the loop goes on at 4.
    for (int i = people.Count(); i-- > 0;)
        if (i < people.Count() && people[i]) SetFearOrAggression(people[i], victim, fear, rangeSqr, type);
}

void WorldEventsManager::SetFearOrAggression(const Ref<EnemyAgent>& agent, const Ref<Agent>& victim,
                                             const FearData& fear, float rangeSqr, AggressionType type) {
    // The range comes squared, which saves a root: 20 metres would be passed as 400. The victim
    // himself and people in vehicles do not react.
    if (agent == victim || (agent->Position() - fear.SourcePosition).LengthSquared() > rangeSqr ||
        agent->IsSittingInAnyVehicle())
        return;
    if (agent.Is<CopEnemyAgent>()) {
        const auto tracker = victim->GetAgentComponent<AggressionTracker>();
        // Such a victim is exempt just when the player is the culprit; against anybody else the
        // officer still acts.
        if (tracker && tracker->IgnoreCrimeReporting && fear.Initiator.Is<PlayerAgent>()) return;
        // Without this permission the officer would have a target but not yet the leave to use his
        // weapons on it.
        agent->Blackboard()->SetValue(EnemyBlackboardKey::CanUseWeapons, true);
        agent->TargetsManager()->SetAggression(fear.Initiator, type, 0);
    } else {
        agent->SetFear(fear);
    }
}

}
