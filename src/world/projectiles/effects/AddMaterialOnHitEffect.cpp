/*
 * Lays a copy of a material over a renderer and takes it off again. Cover gets one effect for each
 * suitable renderer in a hierarchy, activates it with that renderer's object as parent and then
 * calls UpdateMaterial. Apply finds the renderer through the parent, so activation has to come
 * first. While packSettings is visible, OnUpdate keeps resetting the timer, so the time left to
 * the effect runs only after SetVisible(false).
 */
#include "world/projectiles/effects/AddMaterialOnHitEffect.h"
#include "engine/effects/EffectControl.h"
#include "engine/effects/MaterialFades.h"
#include "engine/render/MeshRenderer.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/projectiles/EffectsManager.h"

ENGINE_DESCRIBE(App::IgnoreMaterialEffects) {}

ENGINE_DESCRIBE(App::AddMaterialOnHitEffect) {
    ENGINE_FIELD(packSettings);
    ENGINE_FIELD(Material);
    ENGINE_FIELD(UsePointMatrixTransform);
    ENGINE_FIELD(TransformScale);
    ENGINE_FIELD(materialQueue);
}

namespace App {

using engine::Ref;

void AddMaterialOnHitEffect::Cover(const Ref<EffectsManager>& manager, const engine::Held<engine::Blueprint>& blueprint,
                                   const Ref<engine::Sceneling>& root, Overlays& overlays, const engine::RayHit& hit) {
    if (!manager || !root) return;
    static engine::List<Ref<engine::Renderer>> renderers;
    // The static list still holds the renderers of the previous call.
    renderers.Clear();
    root->FindAllInChildren(renderers);
    for (const auto& renderer : renderers) {
        if (BaseMaterialCount(*renderer) == 0 || renderer->FindComponent<IgnoreMaterialEffects>()) continue;
        const auto overlay = manager->GetEffect<AddMaterialOnHitEffect>(blueprint);
        // Without an effect to use the whole pass ends; overlays added so far stay in the caller's
        // list.
        if (!overlay) return;
        overlay->Activate({}, renderer->Sceneling(), true);
        if (hit)
            overlay->UpdateMaterial(hit);
        else
            overlay->UpdateMaterial(renderer->Sceneling());
        overlays.Add(overlay);
    }
}

void AddMaterialOnHitEffect::OnInitialize() { Sceneling()->FindAll(m_Animations); }

void AddMaterialOnHitEffect::SetVisible(bool isVisible) { packSettings->m_IsVisible = isVisible; }

void AddMaterialOnHitEffect::Apply(const Ref<engine::Sceneling>& hitTransform, engine::Vector3 hitPoint) {
    if (!hitTransform) return;
    ResetTimer();
    // This has to happen before parentRenderer is replaced, or the material of an earlier use
    // could no longer be found and taken off.
    Uncover();
    const auto parent = Sceneling()->Parent();
    parentRenderer = parent ? parent->FindComponent<engine::Renderer>() : nullptr;
    if (!parentRenderer || !Material) return;

    // The queue, the matrix and the animations change this copy, so other overlays from the same
    // template keep their own look.
    instanceMat = Material->Copy();
    // The larger count is the slot: with 2 materials set and a base count of 3, the copy goes to
    // slot 3 and replaces no base material.
    parentRenderer->SetMaterial(instanceMat,
                                std::max(parentRenderer->Materials().Count(), BaseMaterialCount(*parentRenderer)));
    MoveSpot(hitPoint);
    if (materialQueue != -1) instanceMat->SetQueue(materialQueue);
    for (const auto& animation : m_Animations) animation->Bind(instanceMat);
}

void AddMaterialOnHitEffect::MoveSpot(engine::Vector3 point) {
    // The points of a skinned mesh move with its bones: a body is covered whole.
    if (!UsePointMatrixTransform || !instanceMat || point == engine::Vector3::Zero ||
        !parentRenderer.As<engine::MeshRenderer>())
        return;
    // The matrix is in the renderer's local space, so the spot travels with the object. A zero
    // point means that none was given, as when UpdateMaterial gets only a transform.
    instanceMat->Values().SetMatrix("_DecalMatr",
                                    engine::Matrix4::Pose(parentRenderer->Sceneling()->PointToLocal(point),
                                                          engine::Quaternion::Euler(180, 180, 0), TransformScale));
}

/// Takes off its own material only: other overlays may have come and gone since.
void AddMaterialOnHitEffect::Uncover() {
    if (parentRenderer && instanceMat) {
        auto materials = parentRenderer->Materials();
        if (materials.Remove(instanceMat)) parentRenderer->SetMaterials(std::move(materials));
    }
    // The animations are unbound as well, so that they don't go on driving a copy that has been
    // taken off.
    for (const auto& animation : m_Animations) animation->Bind({});
    parentRenderer = {};
    instanceMat = {};
}

void AddMaterialOnHitEffect::OnUpdate() {
    if (packSettings && packSettings->m_IsVisible) ResetTimer();
}

void AddMaterialOnHitEffect::OnDeActivate() {
    SetVisible(false);
    Uncover();
}

}
