/*
 * Scores the aggression of each attacker and picks the highest as the character's target.
 * SetAggression only raises scores. GetTarget makes the choice: it lets old scores decay, drops
 * spent or invalid records and calls back when the result differs from the last one. A target on
 * the blackboard takes precedence over the scores. Records move between a manager's own list and
 * one free list that all managers share without a lock, so they must run on one thread.
 */
#include "world/ai/TargetsManager.h"
#include "engine/loop/Time.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/ICompanion.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/damage/Health.h"

namespace App {

using engine::Ref;

TargetsManager::Records TargetsManager::m_TargetCache;

TargetsManager::TargetsManager(IAIEntityBT& owner, TargetChanged targetChanged)
    : m_Owner(owner), m_TargetChanged(std::move(targetChanged)) {
    PrecacheItems(16);
}

// Fills the shared list only when it is empty, so a manager built while free records remain adds
// none.
void TargetsManager::PrecacheItems(size_t amount) {
    if (!m_TargetCache.empty()) return;
    m_TargetCache.reserve(32);
    while (m_TargetCache.size() < amount) m_TargetCache.push_back(std::make_unique<TargetData>());
}

AggressionType TargetsManager::GetAggressionType(DamageTypes damage) {
    switch (damage) {
        using enum DamageTypes;
    case Punch:
    case Bite:
    case Internal:
    case AnimalAttack: return AggressionType::MeleeAttack;
    case HitByVehicle:
    case GlideCrash:
    case TankSquash: return AggressionType::VehicleCollision;
    default: return AggressionType::RangeAttack;
    }
}

float TargetsManager::GetAggressionValue(AggressionType type) {
    switch (type) {
        using enum AggressionType;
    case CrimeReported:
    case VehicleCollision: return 15;
    case RangeAttack: return 25;
    case MeleeAttack: return 20;
    case PartnerInCrime:
    case Theft: return 10;
    case AbilityAttack: return 30;
    // Combined flags end here too: MeleeAttack | Theft is 136, which equals no case, so the result
    // is 5 and not a sum.
    default: return 5;
    }
}

void TargetsManager::SetAggression(const Ref<IAttackableObject>& attacker, AggressionType type, float amount) {
    if (amount <= 0) amount = GetAggressionValue(type);
    // Climbs from the attacker to his master, and further if that master is a companion himself,
    // until it meets a friend of the owner or nobody. A punch with amount 0 counts as 20; with no
    // last target it adds 20 * 1.25 = 25, and the master gets 20 * 0.1 * 1.25 = 2.5.
    for (Ref<IAttackableObject> against = attacker; against && !AgentExtensions::IsFriend(m_Owner.Owner(), against);) {
        TargetData* data = GetTargetData(against);
        if (!data) {
            if (m_TargetCache.empty()) m_TargetCache.push_back(std::make_unique<TargetData>());
            data = m_Targets.emplace_back(std::move(m_TargetCache.back())).get();
            // The move left a null pointer at the back, which must not stay in the list for the
            // next taker.
            m_TargetCache.pop_back();
            data->Target = against;
        }
        const float weight = !m_LastTarget || against == m_LastTarget ? 1.25f : 1;
        data->LastAggressionTime = data->UpdateTime = engine::Time::Now();
        data->AddAggression(type);
        data->Aggression = std::min(data->Aggression + amount * weight, MaxAggression);

        const auto companion = against.As<ICompanion>();
        const auto master = companion ? companion->Master() : nullptr;
        if (!master) break;
        against = master->Agent();
        type = AggressionType::PartnerInCrime;
        amount *= 0.1f;
    }
}

TargetData* TargetsManager::GetTargetData(const Ref<IAttackableObject>& attacker) const {
    const auto found = attacker ? std::ranges::find(m_Targets, attacker, [](const auto& data) { return data->Target; })
                                : m_Targets.end();
    return found == m_Targets.end() ? nullptr : found->get();
}

bool TargetsManager::IsTargetValid(const Ref<IAttackableObject>& target) {
    // A target without Health() is valid as long as it is spawned.
    return target && target->IsSpawned() && !(target->Health() && target->Health()->Dead());
}

Ref<IAttackableObject> TargetsManager::GetTarget() {
    if (m_IgnoreTargets) return {};
    const double now = engine::Time::Now();
    // Only a found target is kept for the interval. Without one the time is set to now, so the
    // next call evaluates again.
    if (now < m_LastCheckTime) return m_LastTarget;
    Ref<IAttackableObject> target = m_Owner.Blackboard()->GetValue<Ref<IAttackableObject>>(EnemyBlackboardKey::Target);
    if (!target) target = GetBestTarget(now);
    // Set first: listeners may call this again.
    m_LastCheckTime = target ? now + EvaluateTargetsInterval : now;
    if (target != m_LastTarget) {
        m_LastTarget = target;
        m_TargetChanged(target);
    }
    return target;
}

Ref<IAttackableObject> TargetsManager::GetBestTarget(double now) {
    const TargetData* best = nullptr;
    // Backwards, because ReturnToCache erases at i and shifts only records already visited. On
    // equal aggression the record added later wins.
    for (size_t i = m_Targets.size(); i-- > 0;) {
        TargetData& data = *m_Targets[i];
        if (now - data.LastAggressionTime > MinDecayTime) {
            const float rate = data.Target == m_LastTarget ? 0.1f * AggressionDecayRate : AggressionDecayRate;
            // The quiet seconds are charged too once they are over: 25 points last raised 6 s ago
            // fall to 19 at the first evaluation, or to 24.4 for the current target.
            data.Aggression -= float(now - data.UpdateTime) * rate;
            data.UpdateTime = now;
        }
        if (data.Aggression <= 0 || !IsTargetValid(data.Target))
            ReturnToCache(i);
        else if (!best || data.Aggression > best->Aggression)
            best = &data;
    }
    return best ? best->Target : nullptr;
}

// The record is wiped because SetAggression adds to the score and mask it finds in a reused one.
void TargetsManager::ReturnToCache(size_t index) {
    *m_Targets[index] = {};
    m_TargetCache.push_back(std::move(m_Targets[index]));
    m_Targets.erase(m_Targets.begin() + index);
}

void TargetsManager::IgnoreTargets(bool ignore) {
    if (std::exchange(m_IgnoreTargets, ignore) == ignore) return;
    // m_LastTarget outlives the pause, so GetTarget would not report an unchanged target again;
    // this call does.
    m_TargetChanged(ignore ? nullptr : GetTarget());
}

void TargetsManager::RemoveTarget(const Ref<IAttackableObject>& target, bool removeCompanions) {
    std::erase_if(m_Targets, [&](const auto& data) { return data->Target == target; });
    if (target && target == m_LastTarget) {
        m_LastTarget = {};
        // Lets the next GetTarget choose a successor at once instead of waiting out the interval.
        m_LastCheckTime = 0;
        m_TargetChanged({});
    }
    const auto master = removeCompanions && !m_Targets.empty() ? target.As<ICompanionMaster>() : nullptr;
    if (!master) return;
    engine::List<Ref<ICompanion>> companions;
    master->GetCompanions(companions);
    for (const auto& companion : companions) RemoveTarget(companion.As<IAttackableObject>(), false);
}

void TargetsManager::Clear() {
    m_LastTarget = {};
    m_LastCheckTime = 0;
    m_IgnoreTargets = false;
    for (size_t i = m_Targets.size(); i-- > 0;) ReturnToCache(i);
}

}
