#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace engine {
class DrawList;
struct View;
}

namespace App {

/// A soft dark patch on the ground below a figure or vehicle. It grounds them where the sun casts no shadow: in shade,
/// at night, and with the shadows option off. All patches of one material share a draw call.
class ContactShadow final : public engine::Component {
    ENGINE_TYPE(ContactShadow)
public:
    void SetSize(engine::Vector2 size) { m_Size = size; }

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    static void CollectAll(engine::DrawList& list, const engine::View& view);
    void Collect(engine::DrawList& list, const engine::View& view) const;

    engine::Held<engine::Material> m_Material;
    engine::Ref<engine::Sceneling> m_Anchor; ///< such as the hips, which a ragdoll takes along; may be missing
    float m_Height = 1;                      ///< metres from the ground to the anchor, or to where the ray starts
    engine::Vector2 m_Size{1.1f, 1.1f};      ///< metres across and along the object
    engine::LayerMask m_Ground;
};

}
