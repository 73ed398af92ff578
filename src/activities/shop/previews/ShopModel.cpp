/*
 * Puts models into shop lists and sizes them to their place. Create makes the display copy under
 * an anchor, Place poses it from an authored setting, and VisibleBounds measures the meshes that
 * are drawn. ShopModelFitter works without such a setting: in the late frame it looks at the
 * anchor's first child and, if it has not fitted that model yet, measures it and writes position
 * and scale to the anchor, leaving the model's own pose alone.
 */
#include "activities/shop/previews/ShopModel.h"

#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/catalogues/PreviewSettings.h"

ENGINE_DESCRIBE(App::ShopModelFitter) {
    ENGINE_FIELD(m_Anchor);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Model);
    type.Order(engine::Hook::LateFrame, 110); // after chains of bones have bent
}

namespace App {

using engine::Ref, engine::Vector3;

Ref<engine::Sceneling> ShopModel::Create(const engine::Held<engine::Blueprint>& blueprint,
                                         const Ref<engine::Sceneling>& anchor) {
    if (!blueprint) return {};
    const auto model = blueprint->InstantiateForDisplay(anchor);
    model->SetLayer(Layers::UI, true);
    engine::List<Ref<engine::Light>> lights;
    model->FindAllInChildren(lights, true);
    for (const auto& light : lights) light->SetEnabled(false);
    engine::List<Ref<engine::Particles>> wakes; // fitting the model into its row moves it
    model->FindAllInChildren(wakes, true);
    for (const auto& wake : wakes)
        if (wake->m_RatePerMetre > 0) wake->SetEnabled(false);
    // Comes last, so that the lights and wakes are already off when the model goes live.
    model->SetActive(true);
    return model;
}

// The rotation is added to the one the model has, so without `facesAnchor` the blueprint's own
// turn stays in. With a divisor of 4, an offset of 2 becomes 0.5 and a scale of 1 becomes 0.25.
void ShopModel::Place(engine::Sceneling& model, const TransformSetting& setting, bool facesAnchor, float divisor) {
    if (facesAnchor) model.SetLocalRotation(engine::Quaternion::Identity);
    model.SetLocalPosition(setting.position / divisor);
    model.Rotate(setting.rotation);
    model.SetLocalScale(setting.scale / divisor);
}

/// The box by which a skinned mesh is culled has room for every pose.
static engine::Bounds BoundsOf(engine::Renderer& renderer) {
    const auto skinned = Ref(&renderer).As<engine::SkinnedRenderer>();
    if (!skinned) return renderer.WorldBounds();
    const engine::Bounds shown = skinned->Bake().bounds;
    return shown.IsEmpty() ? shown : shown.Transformed(skinned->Sceneling()->ToWorld());
}

std::optional<engine::Bounds> ShopModel::VisibleBounds(const engine::Sceneling& model) {
    engine::List<Ref<engine::Renderer>> renderers;
    model.FindAllInChildren(renderers);
    std::optional<engine::Bounds> all;
    for (const auto& renderer : renderers) {
        if (!renderer->IsEnabled() || !(renderer.Is<engine::MeshRenderer>() || renderer.Is<engine::SkinnedRenderer>()))
            continue;
        const engine::Bounds bounds = BoundsOf(*renderer);
        // A box without size shows nothing, yet its position would stretch the total.
        if (bounds.Size() == Vector3::Zero) continue;
        if (all)
            all->Add(bounds);
        else
            all = bounds;
    }
    return all;
}

void ShopModelFitter::OnObjectEnabled() {
    if (m_Anchor->ChildCount() == 0) ShopModel::Create(m_Model.Load(), m_Anchor);
}

void ShopModelFitter::OnLateFrame(float) {
    const auto model = m_Anchor->ChildCount() > 0 ? m_Anchor->Child(0) : nullptr;
    if (!model || model == m_Fitted) return;
    // Measured in the world's axes, which may not be those of the canvas.
    const engine::Quaternion angle = m_Anchor->LocalRotation();
    // Clears the scale and offset of an earlier fit, which would distort the measurement. The
    // local angle is then applied as the world rotation, which keeps the turn of the parents out
    // of the box.
    m_Anchor->SetLocalPose({}, angle, Vector3::One);
    m_Anchor->SetRotation(angle);
    const auto bounds = ShopModel::VisibleBounds(*model);
    const Vector3 origin = m_Anchor->Position();
    m_Anchor->SetLocalRotation(angle);
    if (!bounds) return;

    const float canvasScale = Sceneling()->Scale().x;
    const Vector3 size = bounds->Size() / canvasScale, center = (bounds->Center() - origin) / canvasScale;
    const auto rect = FindComponent<engine::RectTransform>();
    const engine::Vector2 room = rect ? rect->Size() : m_Size;
    // The smaller ratio keeps the whole model inside: a room of 2 by 1 and a size of 4 by 4 give
    // min(0.5, 0.25) = 0.25. If both extents are zero the result is not finite, m_Fitted stays as
    // it was, and the next late frame tries again.
    const float scale = std::min(room.x / size.x, room.y / size.y);
    if (!std::isfinite(scale)) return;
    m_Anchor->SetLocalPose(-center * scale, angle, Vector3::One * scale);
    m_Fitted = model;
}

}
