/*
 * Passes events between a boss and the tail controllers below its object: the tails' events come
 * in, drive the owner's sounds and the blood particles, and go out again as the manager's own.
 * Initialize has to come first, because the eating and spitting handlers use m_Owner unchecked.
 */
#include "world/ai/machines/bosses/attacks/BossTailsManager.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossBlackboard.h"
#include "world/ai/machines/bosses/attacks/BossTailController.h"

ENGINE_DESCRIBE(App::BossTailsManager) { ENGINE_FIELD(eatingBloodParticles); }

namespace App {

void BossTailsManager::Initialize(const engine::Ref<Boss>& owner, BossBlackboard& blackboard) {
    m_Owner = owner;
    m_Blackboard = &blackboard;
    Sceneling()->FindAllInChildren(m_Tails);
    for (const Tail& tail : m_Tails) {
        tail->OnStart.Add(this, &BossTailsManager::OnTailStart);
        tail->OnEating.Add(this, &BossTailsManager::OnTailEating);
        tail->OnSpitting.Add(this, &BossTailsManager::OnTailSpitting);
        tail->OnEnd.Add(this, &BossTailsManager::OnTailEnd);
    }
}

bool BossTailsManager::CanUse() const {
    return m_Tails.Find([](const Tail& tail) { return tail->CanBeUsed(); });
}

BossTailsManager::Tail BossTailsManager::ActiveTail() const {
    const Tail* found = m_Tails.Find([](const Tail& tail) { return tail->IsUsed(); });
    return found ? *found : nullptr;
}

// A coin flip picks the direction, so three tails are tried as 0, 1, 2 or as 2, 1, 0. Tails that
// cannot be used at their turn are skipped.
void BossTailsManager::Use() {
    const bool isForward = engine::Random::Value() > 0.5f;
    for (size_t i = 0; i < m_Tails.size(); ++i)
        if (const Tail& tail = m_Tails[isForward ? i : m_Tails.size() - 1 - i]; tail->CanBeUsed()) tail->TryUse();
}

void BossTailsManager::ReleaseVictims() {
    for (const Tail& tail : m_Tails)
        if (tail && tail->IsUsed()) tail->ResetGrab();
}

void BossTailsManager::OnFrame(float) {
    if (m_Blackboard && m_Blackboard->IsTailAttack() && !IsUsed()) m_Blackboard->SetActiveSpecialAttack(nullptr);
}

void BossTailsManager::OnTailEating(const Tail& tail) {
    if (eatingBloodParticles) eatingBloodParticles->Play();
    m_Owner->PlayEatingSound();
    OnEating.Raise(tail);
}

void BossTailsManager::OnTailSpitting() { m_Owner->PlaySpittingSound(); }

void BossTailsManager::OnTailEnd(const Tail& tail) {
    // With two tails busy, the first one to finish raises nothing and the second ends the attack.
    // This relies on a tail no longer reporting IsUsed when it raises OnEnd.
    if (!IsUsed()) OnAttackEnd.Raise(tail);
}

}
