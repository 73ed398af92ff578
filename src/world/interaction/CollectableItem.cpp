/*
 * Runs a pickup from its placing to its end. A timer limits its stay, a veil fades it towards the
 * end, and `DestroySelf` then hands it to its pool or destroys it.
 */
#include "world/interaction/CollectableItem.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(App::CollectableItem) {
    ENGINE_FIELD(autoDestroyTime);
    ENGINE_FIELD(nameID);
}

namespace App {

constexpr float SpawnedTime = 180; ///< seconds

void CollectableItem::Spawn(engine::Vector3 position, float time) {
    m_Timer.Stop();
    Sceneling()->SetPosition(position);
    autoDestroyTime = SpawnedTime;
    // The timer must run before the object is activated: `OnObjectEnabled` starts one of
    // `autoDestroyTime` seconds if it finds none running. So a `time` of 20 gives 20 seconds, and
    // a `time` of 0 gives 180.
    if (time > 0) m_Timer.Run(time);
    Sceneling()->SetActive(true);
}

void CollectableItem::Collect() {
    SetActiveCollider(false);
    Sceneling()->SetActive(false);
    collected.Raise(this);
}

void CollectableItem::DestroySelf() {
    if (returnToCache)
        Despawn();
    else
        Sceneling()->Destroy();
}

// Needs the callback from `InitializeCache`. The colliders that `Collect` switched off are on
// again before the pool gets the item.
void CollectableItem::Despawn() {
    Sceneling()->SetActive(false);
    SetDefault();
    returnToCache(this);
}

void CollectableItem::SetDefault() {
    SetActiveCollider(true);
    m_Timer.Stop();
}

void CollectableItem::SetActiveCollider(bool isActive) {
    engine::List<engine::Ref<engine::Collider>> colliders;
    Sceneling()->FindAllInChildren(colliders, true);
    for (const auto& collider : colliders) collider->SetEnabled(isActive);
}

void CollectableItem::OnObjectEnabled() {
    if (!m_Timer.Running() && autoDestroyTime > 0) m_Timer.Run(autoDestroyTime);
}

void CollectableItem::Update_Internal() {
    if (autoDestroyTime <= 0 || !m_Timer.Running()) return;
    // The ratio stays above 1 until the last `DepartureTime` seconds, then falls to 0; with half
    // of them left it is 0.5.
    m_Veil.Show(Sceneling(), m_Timer.GetRemainingTime() / Veil::DepartureTime);
    if (!m_Timer.Done()) return;
    Sceneling()->SetActive(false);
    DestroySelf();
}

}
