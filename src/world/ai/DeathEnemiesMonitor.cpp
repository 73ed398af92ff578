/*
 * Rebuilds a list of dead characters and skeletons on a timer and answers searches from that list
 * between two scans. An entry can go stale in the meantime, for example when somebody picks the
 * body up, so Find tests each candidate again with IsValid. What a caller gets is a copy that it
 * has to recheck itself if it keeps it.
 */
#include "world/ai/DeathEnemiesMonitor.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/HumanSpawner.h"

ENGINE_DESCRIBE(App::DeathEnemiesMonitor) {}

namespace App {

using engine::Ref;

// Dereferences the health at once, so it must not be null.
DeathTarget::DeathTarget(const Ref<App::Health>& health)
    : HasHealth(true),
      Health(health),
      Sceneling(health->Sceneling()),
      TargetTransform(health->GetTargetBone()),
      Agent(health->Agent) {}

DeathTarget::DeathTarget(const Ref<engine::Sceneling>& skeleton)
    : Sceneling(skeleton), TargetTransform(skeleton), Agent(skeleton->FindComponent<App::Agent>()) {}

bool DeathTarget::IsValid() const {
    return Sceneling && Sceneling->IsActive() && (!HasHealth || (!Sceneling->Parent() && Health && Health->Dead()));
}

void DeathEnemiesMonitor::OnInitialize() {
    GameplayManager::OnInitialize();
    humanSpawner = m_GameplayDirector->GetManager<HumanSpawner>();
}

void DeathEnemiesMonitor::Update(float) {
    if (!checkTimer.Done()) return;
    checkTimer.Run(CheckInterval);
    deathTargets.Clear();
    if (humanSpawner)
        for (const auto& agent : humanSpawner->SpawnedEnemies())
            if (agent && !agent->Sceneling()->Parent() && agent->Health() && agent->Health()->Dead())
                deathTargets.Add(DeathTarget(agent->Health()));
    // Skeletons are added after the characters, so a search that accepts both prefers a character
    // in range.
    for (const auto& skeleton : ServiceLocator::GetScenelings("Skeleton")) deathTargets.Add(DeathTarget(skeleton));
}

DeathTarget DeathEnemiesMonitor::Find(engine::Vector3 origin, float maxDistance, bool needsHealth) const {
    const DeathTarget* found = deathTargets.Find([&](const DeathTarget& target) {
        return (target.HasHealth || !needsHealth) && target.IsValid() && target.TargetTransform &&
               Distance(target.TargetTransform->Position(), origin) <= maxDistance;
    });
    // Returned by value, because the next scan clears the list that the pointer leads into.
    return found ? *found : DeathTarget();
}

}
