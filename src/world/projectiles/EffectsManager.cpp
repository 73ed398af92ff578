/*
 * Lends out effects and takes them back, with one pair of lists for each template. Take reuses a
 * free effect or instantiates one, whose callback later hands it to Return. Return moves it from
 * Used to Cache, ready for the next Take.
 */
#include "world/projectiles/EffectsManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::EffectsManager) {
    ENGINE_FIELD(objectiveEffectBlueprint);
    ENGINE_FIELD(arrowEffectBlueprint);
    ENGINE_FIELD(npcMarkEffectBlueprint);
    ENGINE_FIELD(enemyMarkEffectBlueprint);
    ENGINE_FIELD(wreckExplosionBlueprint);
    ENGINE_FIELD(glassExplosionClips);
}

namespace App {

using engine::Blueprint;
using engine::Held;
using engine::Ref;

EffectsManager::EffectCache& EffectsManager::CacheOf(const Held<Blueprint>& blueprint) {
    if (EffectCache* known = caches.Find([&](const EffectCache& cache) { return cache.Blueprint == blueprint; }))
        return *known;
    // Adding may move the entries, so a reference from an earlier CacheOf call must not be used
    // after this.
    caches.Add({blueprint});
    return caches.Last();
}

Ref<GameplayEffect> EffectsManager::Take(const Held<Blueprint>& blueprint) {
    if (!blueprint) return {};
    EffectCache& cache = CacheOf(blueprint);
    cache.Cache.RemoveAll([](const Ref<GameplayEffect>& effect) { return !effect; }); // destroyed with a parent
    cache.Used.RemoveAll([](const Ref<GameplayEffect>& effect) { return !effect; });
    Ref<GameplayEffect> effect;
    if (!cache.Cache.IsEmpty()) {
        effect = cache.Cache.TakeLast();
    } else {
        const auto made = blueprint->Instantiate(Sceneling()->Parent());
        effect = made->FindComponent<GameplayEffect>();
        if (!effect) {
            // A template without a GameplayEffect yields nothing, and the copy just made must not
            // stay in the scene.
            made->Destroy();
            return {};
        }
        effect->Initialize([this, blueprint](const Ref<GameplayEffect>& back) { Return(blueprint, back); });
    }
    CacheOf(blueprint).Used.Add(effect); // its creation may have changed the list
    return effect;
}

void EffectsManager::Return(const Held<Blueprint>& blueprint, const Ref<GameplayEffect>& effect) {
    EffectCache& cache = CacheOf(blueprint);
    // Only an effect on loan is accepted: a second return of the same one stops here, so it cannot
    // enter the free list twice and be lent to two users.
    if (!cache.Used.Remove(effect)) return;
    effect->EndLife();
    cache.Cache.Add(effect);
}

void EffectsManager::OnDeinitialize() {
    GameplayManager::OnDeinitialize();
    caches.Clear();
}

}
