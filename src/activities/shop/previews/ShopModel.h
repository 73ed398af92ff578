#pragma once
#include "engine/assets/Assets.h"
#include "engine/math/Shapes.h"
#include "engine/scene/Blueprint.h"

namespace App {

struct TransformSetting;

/// Models in shop lists.
struct ShopModel {
    /// A display-only copy on the interface layer: no script, body, sound or trail of it runs. Empty without a
    /// template.
    static engine::Ref<engine::Sceneling> Create(const engine::Held<engine::Blueprint>& blueprint,
                                                 const engine::Ref<engine::Sceneling>& anchor);
    /// `divisor` shrinks the authored offset and scale for smaller entries.
    static void Place(engine::Sceneling& model, const TransformSetting& setting, bool facesAnchor, float divisor = 1);
    /// Of the visible meshes, in the world; empty when there are none.
    static std::optional<engine::Bounds> VisibleBounds(const engine::Sceneling& model);
};

/// Scales and centres the anchor below it so that the model on it fills a list entry's rectangle or a place of a rack.
/// Records then need no `TransformSetting` of their own.
class ShopModelFitter final : public engine::Component {
    ENGINE_TYPE(ShopModelFitter)
private:
    void OnObjectEnabled() override;
    void OnLateFrame(float) override;

    engine::Ref<engine::Sceneling> m_Anchor;      ///< turned to the angle that models are seen from
    engine::Vector2 m_Size{1, 1};                 ///< metres; only where it has no rectangle
    engine::AssetLink<engine::Blueprint> m_Model; ///< shown on the anchor; empty where others put a model there
    engine::Ref<engine::Sceneling> m_Fitted;
};

}
