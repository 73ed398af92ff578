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
#include "world/characters/damage/Health.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::WorldEventsManager) {}

namespace App {

using engine::Payload;
using engine::Ref;
using engine::Vector3;

void WorldEventsManager::OnInitialize() {
    m_HumanSpawner = m_GameplayDirector->GetManager<HumanSpawner>();
    ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &WorldEventsManager::OnHeroSpawned);
    ServiceLocator::SubscribeMessage(MessageID::WorldEvent::PersonHitByVehicle, this,
                                     &WorldEventsManager::OnPersonHitByVehicle);
    ServiceLocator::SubscribeMessage(MessageID::WorldEvent::PersonKilledByAbility, this,
                                     &WorldEventsManager::OnPersonKilledByAbility);
}

void WorldEventsManager::OnHeroSpawned(const Payload&, const Payload&) {
    m_NextScare = 0;
    const auto hero = m_GameplayDirector->Player();
    if (hero && hero->Health()) hero->Health()->OnDamage().AddUnique(this, &WorldEventsManager::OnHeroHurt);
}

/// Nobody chats on beside people who beat somebody up.
void WorldEventsManager::OnHeroHurt(float, DamageTypes, const Ref<engine::Sceneling>& attacker, float) {
    constexpr float Ringside = 7; // metres
    constexpr double Pause = 0.5; // seconds
    const auto opponent = attacker ? attacker->FindComponent<EnemyAgent>() : nullptr;
    if (!opponent || engine::Time::Now() < m_NextScare) return;
    m_NextScare = engine::Time::Now() + Pause;
    FrightenBystanders(m_GameplayDirector->Player()->Position(), Ringside, opponent);
}

void WorldEventsManager::OnDeinitialize() {
    if (const auto hero = m_GameplayDirector->Player(); hero && hero->Health())
        hero->Health()->OnDamage().Remove(this, &WorldEventsManager::OnHeroHurt);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Spawned, this, &WorldEventsManager::OnHeroSpawned);
    ServiceLocator::UnsubscribeMessage(MessageID::WorldEvent::PersonHitByVehicle, this,
                                       &WorldEventsManager::OnPersonHitByVehicle);
    ServiceLocator::UnsubscribeMessage(MessageID::WorldEvent::PersonKilledByAbility, this,
                                       &WorldEventsManager::OnPersonKilledByAbility);
}

void WorldEventsManager::OnPersonHitByVehicle(const Payload& sender, const Payload& data) {
    const auto vehicle = data.As<VehicleComponents>();
    const auto driver = vehicle ? vehicle->GetCurrentDriver() : nullptr;
    const Ref<IAttackableObject> initiator =
        driver ? Ref<IAttackableObject>(driver->Owner()) : Ref<IAttackableObject>(vehicle);
    React(sender.As<Agent>(), initiator, PERSON_HIT_BY_VEHICLE_REACTION_RANGE_SQR, AggressionType::VehicleCollision);
}

void WorldEventsManager::OnPersonKilledByAbility(const Payload&, const Payload& data) {
    React(data.As<Agent>(), m_GameplayDirector->Player(), PERSON_KILLED_BY_ABILITY_REACTION_RANGE_SQR,
          AggressionType::AbilityAttack);
}

void WorldEventsManager::FrightenBystanders(Vector3 place, float radius, const Ref<IAttackableObject>& cause,
                                            float struck) {
    constexpr float Seconds = 12;
    if (!m_HumanSpawner) return;
    Remember(place, radius);
    FearData fear(FearType::CrimeScene, place, cause, float(engine::Time::Now()));
    fear.EndTime = fear.TimeStamp + Seconds;
    const FearData scene = fear;
    const auto& people = m_HumanSpawner->SpawnedEnemies();
    for (int i = people.Count(); i-- > 0;) {
        const Ref<EnemyAgent> one = i < people.Count() ? people[i] : nullptr;
        const float distance = one ? Distance(one->Position(), place) : radius;
        const bool isTough = struck <= 0 && !one.Is<CivilianEnemyAgent>(); // a gang does not mind a fight
        if (distance >= radius || isTough || one.Is<CopEnemyAgent>() || !one->IsAlive() || one->HasTarget() ||
            one->IsScared() || one->IsSittingInAnyVehicle())
            continue;
        if (distance < struck) { // who fears the spot where he stands cowers there
            fear.FearType = FearType::ForceFear;
            fear.SourcePosition = one->Position();
            one->SetFear(std::exchange(fear, scene));
        } else {
            one->SetFear(fear);
        }
    }
}

void WorldEventsManager::Remember(Vector3 place, float radius) {
    constexpr float Seconds = 6, Same = 3; // metres
    const double now = engine::Time::Now();
    m_Dangers.RemoveAll([&](const Danger& one) { return one.end < now || Distance(one.place, place) < Same; });
    m_Dangers.Add({place, radius, now + Seconds});
}

bool WorldEventsManager::IsFrightening(Vector3 place) const {
    return std::ranges::any_of(m_Dangers, [&](const Danger& one) {
        return one.end > engine::Time::Now() && Distance(one.place, place) < one.radius;
    });
}

void WorldEventsManager::React(const Ref<Agent>& victim, const Ref<IAttackableObject>& initiator, float rangeSqr,
                               AggressionType type) {
    if (!victim || !m_HumanSpawner) return;
    const FearData fear(FearType::HitByVehicle, victim->Position(), initiator, float(engine::Time::Now()));
    const auto& people = m_HumanSpawner->SpawnedEnemies();
    for (int i = people.Count(); i-- > 0;)
        if (i < people.Count() && people[i]) SetFearOrAggression(people[i], victim, fear, rangeSqr, type);
}

void WorldEventsManager::SetFearOrAggression(const Ref<EnemyAgent>& agent, const Ref<Agent>& victim,
                                             const FearData& fear, float rangeSqr, AggressionType type) {
    if (agent == victim || (agent->Position() - fear.SourcePosition).LengthSquared() > rangeSqr ||
        agent->IsSittingInAnyVehicle())
        return;
    if (agent.Is<CopEnemyAgent>()) {
        if (victim.Is<GangsterEnemyAgent>()) return;
        agent->Blackboard()->SetValue(EnemyBlackboardKey::CanUseWeapons, true);
        agent->TargetsManager()->SetAggression(fear.Initiator, type, 0);
    } else if (!agent.Is<GangsterEnemyAgent>() || !agent->HasTarget()) { // a gang does not leave its fight for that
        agent->SetFear(fear);
    }
}

}
