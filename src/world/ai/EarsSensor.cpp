#include "world/ai/EarsSensor.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/BossManager.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/Restraint.h"
#include "world/weapons/VirtualTarget.h"

namespace App {

using engine::Vector3;
using Key = EnemyBlackboardKey;

void EarsSensor::OnInitialized(const engine::Ref<Agent>& owner) { m_AIEntity = owner.As<IAIEntityBT>(); }

void EarsSensor::OnSpawned() {
    HearingRange = BaseHearingRange;
    ServiceLocator::SubscribeMessage(MessageID::Noise::Occurred, this, &EarsSensor::OnNoise);
}

void EarsSensor::OnDespawned() {
    ServiceLocator::UnsubscribeMessage(MessageID::Noise::Occurred, this, &EarsSensor::OnNoise);
}

/// Whoever fights a boss may shoot.
static bool IsNearBoss(GameplayDirector& director, engine::Vector3 position) {
    constexpr float FightRange = 100; // metres
    const auto bosses = director.GetManager<BossManager>();
    return bosses && bosses->Boss() && Distance(bosses->Boss()->Position(), position) < FightRange;
}

/// The first burst that officers hear of a hero without stars earns him a warning, what he fires after it a fight.
static bool IsOnlyWarned() {
    constexpr double Patience = 4, Memory = 30; // seconds
    static engine::OfRun<double> warnedAt{-Memory}, heardAt{-Memory};
    const double now = engine::Time::Now();
    if (now > *heardAt + Memory) *warnedAt = now;
    *heardAt = now;
    return now < *warnedAt + Patience;
}

/// A gang takes it as an attack when somebody shoots beside them, or misses one of them by little.
static bool IsShotAt(const Agent& listener, const NoiseData& noise) {
    constexpr float Near = 16, Beside = 2.5f,
                    Impact = 4; // metres to the shooter, the bullet's path and where it struck
    const Vector3 chest = listener.Position() + Vector3::Up;
    if (Distance(noise.Initiator->Position(), chest) < Near) return true;
    if (noise.Type == NoiseType::ProjectileImpact) return Distance(chest, noise.Position) < Impact;
    const auto& aim = listener.GameplayDirector()->VirtualTarget();
    if (noise.Type != NoiseType::WeaponShot || !aim) return false;
    const Vector3 way = chest - noise.Position, path = (aim->Sceneling()->Position() - noise.Position).Unit();
    return Dot(way, path) > 0 && ProjectOnPlane(way, path).Length() < Beside;
}

void EarsSensor::OnNoise(const engine::Payload&, const engine::Payload& data) {
    const auto noise = data.As<NoiseData>();
    if (!noise || !m_Owner->IsAlive() || noise->Initiator == m_Owner) return;
    if (Distance(noise->Position, m_Owner->Position()) > HearingRange) return;
    const bool isQuestCharacter = m_AIEntity->IsQuestCharacter();
    if (isQuestCharacter && m_AIEntity->Blackboard()->GetValue<float>(Key::AggressionRange) <= 0) return;

    const bool isOfficer = m_Owner.Is<CopEnemyAgent>(), isHero = noise->Initiator.Is<PlayerAgent>();
    const auto& director = m_Owner->GameplayDirector();
    const auto quest = director->GetManager<IRunningQuest>();
    const bool mayShoot = (quest && quest->AsksForShots()) || IsNearBoss(*director, noise->Position);
    if (isOfficer && isHero && (mayShoot || IsInGangFight(*director))) return;

    if (!m_AIEntity->GetTarget()) {
        if (!isQuestCharacter && !mayShoot && m_Owner.Is<GangsterEnemyAgent>() && isHero &&
            IsShotAt(*m_Owner, *noise)) {
            m_AIEntity->Blackboard()->SetValue(Key::CanUseWeapons, true);
            return m_AIEntity->TargetsManager()->SetAggression(noise->Initiator, AggressionType::RangeAttack, 0);
        }
        if (!isQuestCharacter && !isOfficer) {
            FearData fear = NoiseDataExtension::ToFearData(*noise, float(engine::Time::Now()));
            if (noise->Type == NoiseType::ProjectileImpact && noise->Initiator)
                fear.SourcePosition = noise->Initiator->Position();
            return m_AIEntity->SetFear(fear);
        }
        const auto crimes = m_Owner->GameplayDirector()->GetManager<CrimeManager>();
        if (crimes && isOfficer && isHero) {
            crimes->TellThatPoliceHeard();
            if (!isQuestCharacter && crimes->starCount == 0) {
                if (IsOnlyWarned()) return;
                crimes->SetCrime(std::max(crimes->CriminalityValue(), 1.2f * crimes->Threshold(0))); // he sees why
            }
        }
        m_AIEntity->Blackboard()->SetValue(Key::CanUseWeapons, true);
    }
    m_AIEntity->TargetsManager()->SetAggression(noise->Initiator, AggressionType::Threatening, 0);
}

}
