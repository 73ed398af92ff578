#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/sound/AudioClipsDataform.h"

namespace App {

/// Pools of effects, one for each template. Effects return by themselves.
class EffectsManager final : public GameplayManager {
    ENGINE_TYPE(EffectsManager)
public:
    /// A free one, not shown yet; nothing without a template, or when it is no T.
    template <class T = GameplayEffect>
    engine::Ref<T> GetEffect(const engine::Held<engine::Blueprint>& blueprint) {
        return Take(blueprint).template As<T>();
    }
    /// Loads the template inside the call.
    template <class T = GameplayEffect>
    engine::Ref<T> GetEffect(const engine::AssetLink<engine::Blueprint>& reference) {
        return GetEffect<T>(reference.Load());
    }

    // For others
    engine::Held<engine::Blueprint> objectiveEffectBlueprint, arrowEffectBlueprint, npcMarkEffectBlueprint,
        enemyMarkEffectBlueprint, wreckExplosionBlueprint;
    engine::Held<AudioClipsDataform> glassExplosionClips;

private:
    struct EffectCache {
        engine::Held<engine::Blueprint> Blueprint;
        engine::List<engine::Ref<GameplayEffect>> Used, Cache; ///< a stack: last in, first out
    };

    engine::Ref<GameplayEffect> Take(const engine::Held<engine::Blueprint>& blueprint);
    void Return(const engine::Held<engine::Blueprint>& blueprint, const engine::Ref<GameplayEffect>& effect);
    EffectCache& CacheOf(const engine::Held<engine::Blueprint>& blueprint);
    void OnDeinitialize() override;

    engine::List<EffectCache> caches;
};

}
