#pragma once
#include "engine/physics/Physics.h"
#include "engine/render/Material.h"
#include "engine/scene/Blueprint.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace engine {
class EffectControl;
class MaterialAnimation;
class Renderer;
}

namespace App {

class EffectsManager;

/// Keeps overlay materials off the renderer beside it.
class IgnoreMaterialEffects final : public engine::Component {
    ENGINE_TYPE(IgnoreMaterialEffects)
};

/// Draws one extra material (frost, energy, embers) over the renderer of its parent. It stays while it is visible, and
/// fades out and goes back to its pool afterwards.
class AddMaterialOnHitEffect final : public GameplayEffect {
    ENGINE_TYPE(AddMaterialOnHitEffect)
public:
    using Overlays = engine::List<engine::Ref<AddMaterialOnHitEffect>>;

    /// Puts one overlay of the template on every active mesh of a hierarchy, and appends them to `overlays`.
    static void Cover(const engine::Ref<EffectsManager>& manager, const engine::Held<engine::Blueprint>& blueprint,
                      const engine::Ref<engine::Sceneling>& root, Overlays& overlays, const engine::RayHit& hit = {});

    /// Covers the renderer; call it once, after `Activate` with the renderer's object as parent.
    void UpdateMaterial(const engine::RayHit& hit) { Apply(hit.object, hit.point); }
    void UpdateMaterial(const engine::Ref<engine::Sceneling>& transform) { Apply(transform, {}); }
    /// Fades it in or out.
    void SetVisible(bool isVisible);
    /// Follows a hit that wanders over the mesh, when only the surroundings of the hit are covered.
    void MoveSpot(engine::Vector3 point);

    int MaterialQueue() const { return materialQueue; }
    void SetMaterialQueue(int queue) { materialQueue = queue; }
    int DefaultMaterialQueue() const { return instanceMat ? instanceMat->Queue() : -1; }

private:
    void OnInitialize() override;
    void OnActivate() override { SetVisible(true); }
    void OnDeActivate() override;
    void OnUpdate() override;
    void Apply(const engine::Ref<engine::Sceneling>& hitTransform, engine::Vector3 hitPoint);
    void Uncover();

    engine::Ref<engine::EffectControl> packSettings;
    engine::Held<engine::Material> Material;
    bool UsePointMatrixTransform = false; ///< covers only the surroundings of the hit, as far as `TransformScale`
    engine::Vector3 TransformScale = engine::Vector3::One;
    int materialQueue = -1; ///< -1 keeps the material's own

    engine::List<engine::Ref<engine::MaterialAnimation>> m_Animations; ///< its fades and its texture animation
    engine::Ref<engine::Renderer> parentRenderer;
    engine::Held<engine::Material> instanceMat;
};

}
