/*
 * Keeps the people of a scene in one pool per kind, hands them out and takes them back. When
 * EnemyPooler is created, it gathers its assigned pools and then sends OnAwake with itself as the
 * sender. A HumanPoolerSubstituter that receives this looks up the pool of its own kind there and
 * offers it the agents found below itself. Agents are reset on the way out as well as on the way
 * back.
 */
#include "world/population/EnemyPooler.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Payload.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/EnemyAgent.h"

ENGINE_DESCRIBE(App::HumanPooler) {}
ENGINE_DESCRIBE(App::EnemyPooler) {
    ENGINE_FIELD(civilPooler);
    ENGINE_FIELD(policePooler);
    ENGINE_FIELD(rescuerPooler);
    ENGINE_FIELD(beachPooler);
    type.Order(engine::Hook::ObjectCreated, 1); // the pools fill first
}
ENGINE_DESCRIBE(App::HumanPoolerSubstituter) { ENGINE_FIELD(m_EnemyType); }

namespace App {

using engine::Payload;
using engine::Ref;

Ref<EnemyAgent> HumanPooler::Pop() {
    const auto agent = Pooler::Pop();
    if (agent) agent->ResetComponents();
    return agent;
}

void HumanPooler::GetSpawned(Items& result) const {
    for (const auto& agent : used)
        if (agent && agent->Sceneling()->IsActive()) result.Add(agent);
}

void EnemyPooler::OnObjectCreated() {
    // The list must be complete before the message goes out: a receiver gets this object and may
    // ask for all spawned people at once.
    Initialize();
    ServiceLocator::SendMessage(MessageID::EnemyPooler::OnAwake, this);
}

void EnemyPooler::Initialize() {
    // AddUnique allows a second call, and keeps a pool that serves two kinds from reporting its
    // people twice in GetAllSpawned.
    for (const auto& pooler : {civilPooler, policePooler, rescuerPooler, beachPooler})
        if (pooler) poolers.AddUnique(pooler);
}

// A kind whose pool is not assigned gives null without a log entry, so callers have to check the
// result.
Ref<HumanPooler> EnemyPooler::GetPooler(EnemyType type) const {
    switch (type) {
    case EnemyType::Civil: return civilPooler;
    case EnemyType::Police: return policePooler;
    case EnemyType::Rescuer: return rescuerPooler;
    case EnemyType::Beach: return beachPooler;
    }
    engine::Log::Error("Not Supported EnemyType {0}", int(type));
    return {};
}

bool EnemyPooler::HasEnemy(EnemyType type, bool includeReserved) const {
    // Values outside the range count as an empty pool here, without the error that GetPooler would
    // log.
    const auto pooler = type >= EnemyType::Civil && type <= EnemyType::Beach ? GetPooler(type) : nullptr;
    const int count = pooler ? pooler->Count() : 0;
    // With one Police left and Police reserved, the answer is false, or true if includeReserved is
    // set. With two left the reservation no longer matters.
    return count >= 2 || (count == 1 && (includeReserved || !reserved || reservedType != type));
}

// Does not look at the reservation; only HasEnemy does, so ask that first.
Ref<EnemyAgent> EnemyPooler::Pop(EnemyType type) {
    const auto pooler = GetPooler(type);
    return pooler ? pooler->Pop() : nullptr;
}

void EnemyPooler::Push(const Ref<EnemyAgent>& agent) {
    if (!agent) return;
    agent->ResetComponents();
    EnemyType type;
    TryGetHumanType(agent, type);
    GetPooler(type)->Push(agent);
}

bool EnemyPooler::TryGetHumanType(const Ref<EnemyAgent>& agent, EnemyType& type) const {
    for (const auto kind : {EnemyType::Civil, EnemyType::Police, EnemyType::Rescuer, EnemyType::Beach}) {
        const auto pooler = GetPooler(kind);
        if (!pooler || !pooler->OwningItem(agent)) continue;
        type = kind;
        return true;
    }
    type = EnemyType::Civil;
    return false;
}

// Reads the four fields and not the list, so it does not depend on Initialize.
void EnemyPooler::GetAllHumans(Items& result) const {
    for (const auto& pooler : {civilPooler, policePooler, rescuerPooler, beachPooler})
        if (pooler) result.AddRange(pooler->AllItems());
}

void EnemyPooler::GetAllSpawned(Items& result) const {
    for (const auto& pooler : poolers) pooler->GetSpawned(result);
}

void HumanPoolerSubstituter::OnObjectCreated() {
    ServiceLocator::SubscribeMessage(MessageID::EnemyPooler::OnAwake, this,
                                     &HumanPoolerSubstituter::OnEnemyPoolerAwake);
}
void HumanPoolerSubstituter::OnObjectDestroyed() {
    ServiceLocator::UnsubscribeMessage(MessageID::EnemyPooler::OnAwake, this,
                                       &HumanPoolerSubstituter::OnEnemyPoolerAwake);
}

void HumanPoolerSubstituter::OnEnemyPoolerAwake(const Payload& sender, const Payload&) {
    const auto poolers = sender.As<EnemyPooler>();
    const auto pooler = poolers ? poolers->GetPooler(m_EnemyType) : nullptr;
    if (!pooler) return;
    HumanPooler::Items own;
    Sceneling()->FindAllInChildren(own);
    for (const auto& agent : own) pooler->SubstituteItem(agent);
}

}
