/*
 * Shows pooled instances of templates and gets them back after a time, on request, or when the
 * object they hang on is deactivated. `SpawnTimed` pops and sets up an instance, and `StickTo`
 * parents it and puts a `StuckPoolable` on it that remembers the host. `ReturnOrDestroy` also
 * takes objects that came from no pool.
 */
#include "world/projectiles/effects/SpawnTimed.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/population/SmartPooler.h"

namespace App {

using engine::Ref, engine::Sceneling;

/// Returns a pooled object whose host was deactivated.
class StuckPoolable final : public engine::Component {
    ENGINE_TYPE(StuckPoolable)
public:
    Ref<engine::Sceneling> Host;

private:
    void OnObjectDisabled() override {
        // With the host active and still the parent, the object was switched off for its own sake,
        // and the host has nothing to do with it.
        if (!Ref(this) || !Host || (Host->IsActive() && Sceneling()->Parent() == Host)) return;
        // `Host` is cleared before the push, so being disabled again does not push twice. An
        // object that has since moved to another parent is not pushed.
        if (std::exchange(Host, {}) == Sceneling()->Parent()) FindComponent<Poolable>()->Push();
    }
};

Ref<Sceneling> SpawnTimed(const engine::Held<engine::Blueprint>& blueprint, engine::Vector3 position,
                          engine::Quaternion rotation, float seconds, const SpawnOptions& options) {
    const auto pooler = blueprint ? ServiceLocator::Get<SmartPooler>() : nullptr;
    if (!pooler) return {};
    Ref<Poolable> poolable;
    const auto object = pooler->Pop(blueprint, position, rotation, poolable);
    // The scale is set afresh from the template, since a reused instance can still carry the scale
    // of its last use, as a soap bubble does.
    object->SetLocalScale(blueprint->Root()->LocalScale() * options.scale);
    object->SetActive(true);
    if (seconds > 0) poolable->UpdatePushTime(seconds);
    if (options.parent) StickTo(object, options.parent);
    return object;
}

void StickTo(const Ref<Sceneling>& object, const Ref<Sceneling>& host) {
    // An object stuck before keeps its one marker, which now follows the new host.
    if (object->FindComponent<Poolable>()) object->FindOrAdd<StuckPoolable>()->Host = host;
    object->SetParent(host);
}

void ReturnOrDestroy(const Ref<Sceneling>& object, float afterSeconds) {
    if (!object) return;
    // A template may bring a `Poolable` of its own: only a pool gives it an id.
    const auto poolable = object->FindComponent<Poolable>();
    if (poolable && poolable->PoolID >= 0)
        afterSeconds > 0 ? poolable->UpdatePushTime(afterSeconds) : poolable->Push();
    else
        afterSeconds > 0 ? object->Destroy(afterSeconds) : object->Destroy();
}

}

ENGINE_DESCRIBE(App::StuckPoolable) {}
