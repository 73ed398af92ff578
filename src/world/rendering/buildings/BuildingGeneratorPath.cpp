/*
 * Turns one authored path into wall chunks, a collision mesh and shadow casters while its object
 * is enabled. Enabling disposes old results, generates anew and then registers with the active
 * renderer, which reads the chunks later, in its own late frame. Generation has to keep its order:
 * the collision mesh is built from the chunks, and the shadow boxes from the segment corners
 * computed along with them.
 */
#include "world/rendering/buildings/BuildingGeneratorPath.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "world/rendering/buildings/BuildingGeneratorRenderer.h"
#include "world/rendering/buildings/BuildingGeneratorUtility.h"
#include "world/rendering/voxel/StaticShadowCaster.h"

ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingGenerator) {}
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingGeneratorPath) { ENGINE_FIELD(m_generationData); }

namespace Zt::BuildingGeneratorSystem {

void BuildingGeneratorPath::OnObjectEnabled() {
    Dispose();
    Initialize();
    BuildingGeneratorRenderer::RegisterGenerator(this);
    Sceneling()->SetParent({});
}

void BuildingGeneratorPath::OnObjectDisabled() {
    Dispose();
    BuildingGeneratorRenderer::UnregisterGenerator(this);
}

void BuildingGeneratorPath::Initialize() {
    if (!m_collider) m_collider = Sceneling()->AddComponent<engine::MeshCollider>();
    // A path with its own settings keeps them; with neither these nor a renderer, GenerateChunks
    // returns false and nothing is built.
    if (const auto renderer = BuildingGeneratorRenderer::Instance(); renderer && !m_generationData.data)
        m_generationData.data = renderer->Settings();
    m_isCreated = true;
    Generate();
}

void BuildingGeneratorPath::Dispose() {
    m_isCreated = false;
    m_generationData.Batches.Dispose();
    m_generationData.Indirection.Dispose();
    if (std::exchange(m_colliderMesh, {}) && m_collider) m_collider->SetMesh({});
    DestroyShadowCasters();
}

void BuildingGeneratorPath::Generate() {
    // Cleared even when the path turns out incomplete; the return below then leaves the collision
    // mesh and shadow casters as they were.
    IsDirty = false;
    if (!BuildingGeneratorUtility::GenerateChunks(m_generationData, int32_t(Sceneling()->Id()))) return;
    engine::Guarded(this, "collision mesh", [&] { GenerateCollider(); });
    CreateShadowCasters();
    if (const auto renderer = BuildingGeneratorRenderer::Instance()) renderer->RendererData()->SetDirty(true);
}

void BuildingGeneratorPath::GenerateCollider() {
    BuildingGeneratorUtility::GenerateColliderMesh(m_generationData, m_colliderMesh);
    const engine::Bounds& bounds = m_colliderMesh->bounds;
    const engine::Vector3 center = bounds.Center(), extents = bounds.Extents();
    // The negated test reports NaN extents as well as flat or empty ones. It only warns; the mesh
    // is assigned regardless.
    if (!(extents.x > 0 && extents.y > 0 && extents.z > 0))
        engine::Log::Warning("[BuildingGeneratorPath] Incorrect Collider Generated for {0} Center: ({1}, {2}, {3}), "
                             "Extents: ({4}, {5}, {6})",
                             Sceneling()->Name(), center.x, center.y, center.z, extents.x, extents.y, extents.z);
    if (m_collider) m_collider->SetMesh(m_colliderMesh);
}

void BuildingGeneratorPath::CreateShadowCasters() {
    using VoxelRendering::StaticShadowCaster, VoxelRendering::StaticShadowCasterType;
    DestroyShadowCasters();
    for (const auto& box : BuildingGeneratorUtility::GenerateStaticShadowBoxes(m_generationData)) {
        const auto object = m_ShadowCasters.Add(engine::Sceneling::Create("Building shadow"));
        object->SetPose(box.position, box.rotation);
        // Inactive while it is set up, so that the caster is first enabled with its type and size
        // in place.
        object->SetActive(false);
        const auto caster = object->AddComponent<StaticShadowCaster>();
        caster->shadowType = StaticShadowCasterType::box;
        // Takes half the full size, so a box 10 m long gets 5 here. The fourth component keeps the
        // caster's own value.
        caster->box_size = {box.size / 2, caster->box_size.w};
        object->SetActive(true);
    }
}

void BuildingGeneratorPath::DestroyShadowCasters() {
    for (const auto& object : std::exchange(m_ShadowCasters, {}))
        if (object) object->Destroy();
}

}
