#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// A visual effect that is shown for a while and goes back to its pool by itself.
class GameplayEffect : public BaseBehaviour {
    ENGINE_TYPE(GameplayEffect)
public:
    /// At a place in the world, or in its new parent.
    void Activate(engine::Vector3 position, const engine::Ref<engine::Sceneling>& parentOverride = {}, bool isLocalPosition = false, bool isUnscaledTime = false);
    void Deactivate();
};

/// Lays one more material over a renderer.
class AddMaterialOnHitEffect final : public GameplayEffect {
    ENGINE_TYPE(AddMaterialOnHitEffect)
public:
    void UpdateMaterial(const engine::Ref<engine::Sceneling>& renderer);
    /// Fades it in or out.
    void SetVisible(bool isVisible);
};

}
