#pragma once
#include "app/gameplay/GameplayManager.h"
#include "projectiles/effects/GameplayEffect.h"

namespace engine { class Blueprint; }

namespace App {

class EffectsManager final : public GameplayManager {
    ENGINE_TYPE(EffectsManager)
public:
    /// A free one of this template; nothing without a template, or when it is no T.
    template <class T = GameplayEffect>
    engine::Ref<T> GetEffect(const engine::Ref<engine::Blueprint>& blueprint) { return Take(blueprint).template As<T>(); }

private:
    engine::Ref<GameplayEffect> Take(const engine::Ref<engine::Blueprint>& blueprint);
};

}
