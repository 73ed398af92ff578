/*
 * Listens for noise messages between spawn and despawn and turns each one into a reaction of the
 * owner. OnNoise first drops the noises that do not concern him, then chooses: a civilian without
 * a target gets fear, while officers, quest characters and those who already have a target get an
 * aggression entry against the noise's initiator.
 */
#include "world/ai/EarsSensor.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/jobs/MissionManager.h"

namespace App {

using Key = EnemyBlackboardKey;

void EarsSensor::OnInitialized(const engine::Ref<Agent>& owner) { m_AIEntity = owner.As<IAIEntityBT>(); }

void EarsSensor::OnSpawned() {
    // Undoes a range that other code set during the previous life.
    HearingRange = BaseHearingRange;
    ServiceLocator::SubscribeMessage(MessageID::Noise::Occurred, this, &EarsSensor::OnNoise);
}

void EarsSensor::OnDespawned() {
    ServiceLocator::UnsubscribeMessage(MessageID::Noise::Occurred, this, &EarsSensor::OnNoise);
}

/// Quests and the police job ask the hero to shoot.
static bool IsHeroOnDuty(const GameplayDirector& director) {
    const auto quest = director.GetManager<IRunningQuest>();
    const auto missions = director.GetManager<MissionManager>();
    return (quest && quest->HasQuest()) || (missions && missions->IsJobOn(MissionJobType::Police));
}

void EarsSensor::OnNoise(const engine::Payload&, const engine::Payload& data) {
    const auto noise = data.As<NoiseData>();
    if (!noise || !m_Owner->IsAlive() || noise->Initiator == m_Owner) return;
    if (Distance(noise->Position, m_Owner->Position()) > HearingRange) return;
    const bool isQuestCharacter = m_AIEntity->IsQuestCharacter();
    // The blackboard starts AggressionRange at 0, so a quest character ignores noise until
    // something gives him a positive range.
    if (isQuestCharacter && m_AIEntity->Blackboard()->GetValue<float>(Key::AggressionRange) <= 0) return;
    const bool isOfficer = m_Owner.Is<CopEnemyAgent>();
    // An officer who is also a quest character skips this exception and reacts to the hero even on
    // duty.
    if (isOfficer && !isQuestCharacter && noise->Initiator.Is<PlayerAgent>() &&
        IsHeroOnDuty(*m_Owner->GameplayDirector()))
        return;

    if (!m_AIEntity->GetTarget()) {
        if (!isQuestCharacter && !isOfficer) {
            FearData fear = NoiseDataExtension::ToFearData(*noise, float(engine::Time::Now()));
            // An impact is heard where the projectile lands, so the fear is pointed at whoever
            // fired it instead.
            if (noise->Type == NoiseType::ProjectileImpact && noise->Initiator)
                fear.SourcePosition = noise->Initiator->Position();
            return m_AIEntity->SetFear(fear);
        }
        m_AIEntity->Blackboard()->SetValue(Key::CanUseWeapons, true);
    }
    // Civilians who already have a target come here directly, with their CanUseWeapons left as it
    // was.
    m_AIEntity->TargetsManager()->SetAggression(noise->Initiator, AggressionType::Threatening, 0);
}

}
