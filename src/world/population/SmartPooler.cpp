/*
 * Reuses objects made from blueprints, with one pool for each blueprint. Pop takes a waiting
 * object or instantiates one, and registers a callback on its Poolable; Push, called by a user or
 * by the timer, leads through that callback to ReturnToCache. Waiting objects hang under an
 * inactive parent, which also serves as the sign that they are back. States are reset both on the
 * way out and on the way in.
 */
#include "world/population/SmartPooler.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::Resetor) {}
ENGINE_DESCRIBE(App::Poolable) { ENGINE_FIELD(autoPushTime); }
ENGINE_DESCRIBE(App::SmartPooler) {}

namespace App {

using engine::Ref;

void Resetor::ResetStates() {
    if (!std::exchange(m_HasSearched, true)) Sceneling()->FindAllInChildren(resetables, true);
    // Parts destroyed since the search leave empty references, which are skipped.
    for (int i = 0; i < resetables.Count(); ++i)
        if (resetables[i]) resetables[i]->ResetStates();
}

void Poolable::Register(int32_t poolID, ReturnToCache callback) {
    PoolID = poolID;
    returnToCache = std::move(callback);
}

void Poolable::UpdatePushTime(float seconds) {
    autoPushTime = seconds;
    if (seconds > 0) autoPushTimer.Run(seconds);
}

void Poolable::OnFrame(float) {
    if (!autoPushTimer.Done()) return;
    // Stopped first, so that the elapsed timer does not trigger another return.
    autoPushTimer.Stop();
    Push();
}

const Ref<Resetor>& Poolable::GetResetor() {
    if (!std::exchange(resetorSearched, true)) resetor = FindComponent<Resetor>();
    return resetor;
}

void SmartPooler::OnInitialize() {
    inactiveParent = engine::Sceneling::Create("InactiveParent", Sceneling());
    inactiveParent->SetActive(false);
}

Ref<engine::Sceneling> SmartPooler::Pop(const engine::Held<engine::Blueprint>& blueprint, engine::Vector3 position,
                                        engine::Quaternion rotation, Ref<Poolable>& poolable) {
    const Ref<engine::Blueprint> key = blueprint;
    if (!m_PoolIDs.Contains(key)) {
        // The ID is the index the new pool is about to get, so this line has to come before the
        // push_back, and pools must never be removed or reordered.
        m_PoolIDs.Add(key, int32_t(pooledObjects.size()));
        pooledObjects.push_back({blueprint, {}});
    }
    const int32_t id = m_PoolIDs[key];
    auto& waiting = pooledObjects[id].waiting;
    poolable = waiting.IsEmpty() ? nullptr : waiting.TakeLast();
    if (poolable) {
        poolable->IsNew = false;
        // Placed while still under the inactive parent, so that it becomes active at its new pose
        // and not where it was last used.
        poolable->Sceneling()->SetPose(position, rotation);
    } else { // none, or it was destroyed while it waited
        poolable = blueprint->Instantiate(position, rotation)->FindOrAdd<Poolable>();
        poolable->Register(id, [self = Ref<SmartPooler>(this)](const Ref<Poolable>& back) {
            // An object may outlive the pooler; its return then does nothing.
            if (self) self->ReturnToCache(back);
        });
        poolable->IsNew = true;
    }
    const auto object = poolable->Sceneling();
    object->SetParent({});
    if (poolable->GetResetor()) poolable->GetResetor()->ResetStates();
    return object;
}

void SmartPooler::ReturnToCache(const Ref<Poolable>& poolable) {
    const auto object = poolable->Sceneling();
    if (object->Parent() == inactiveParent) return; // it is back already
    if (poolable->GetResetor()) poolable->GetResetor()->ResetStates();
    object->SetParent(inactiveParent);
    object->EndLife();
    poolable->EndLife();
    // PoolID is an index here, so only objects that Pop has registered may come in.
    pooledObjects[poolable->PoolID].waiting.Add(poolable);
}

}
