/*
 * Connects what is visible to the registry and turns a mesh with its materials into entries of a
 * draw list. Enabling, disabling and changes of bounds are passed on to the registry, which later
 * culls and calls `Collect`; that ends in `CollectMesh`, which reads the world box the registry
 * took last. Materials and meshes are shared until someone asks for an own copy, and a flag or bit
 * remembers which ones are copies.
 */
#include "engine/render/Renderer.h"

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RendererRegistry.h"
#include "engine/render/SkinnedRenderer.h"

ENGINE_DESCRIBE(engine::Renderer) {
    ENGINE_FIELD(m_Materials);
    ENGINE_FIELD(m_CastsShadows);
    ENGINE_FIELD(m_ReceivesShadows);
    ENGINE_FIELD(m_SortingOrder);
}

ENGINE_DESCRIBE(engine::MeshRenderer) { ENGINE_FIELD(m_Mesh); }

namespace engine {

void Renderer::OnObjectEnabled() { RendererRegistry::All().Join(*this); }
void Renderer::OnObjectDisabled() { RendererRegistry::All().Leave(*this); }
void Renderer::BoundsChanged() { RendererRegistry::All().MarkMoved(*this); }
Bounds Renderer::WorldBounds() const { return LocalBounds().Transformed(Sceneling()->ToWorld()); }

Held<Material> Renderer::SharedMaterial(int index) const {
    // The cast makes a negative index huge, so that it gives null as well.
    return size_t(index) < m_Materials.size() ? m_Materials[index] : nullptr;
}

Held<Material> Renderer::OwnMaterial(int index) {
    const Held<engine::Material> shared = SharedMaterial(index);
    if (m_OwnMaterials >> index & 1) return shared;
    SetMaterial((shared ? shared : Drawing::DefaultMaterial())->Copy(), index);
    // Must follow `SetMaterial`, which clears this bit; the other way round, each call would make
    // another copy.
    m_OwnMaterials |= 1ull << index;
    return m_Materials[index];
}

void Renderer::SetMaterial(const Held<engine::Material>& material, int index) {
    // `m_OwnMaterials` has one bit for each index, and 64 of them.
    if (index < 0 || index > 63) Raise("A renderer has at most 64 materials");
    if (size_t(index) >= m_Materials.size()) m_Materials.Resize(index + 1);
    m_Materials[index] = material;
    m_OwnMaterials &= ~(1ull << index);
}

void Renderer::SetMaterials(List<Held<engine::Material>> materials) {
    m_Materials = std::move(materials);
    // Bits left over from earlier copies would pass shared materials off as own ones, and changes
    // to them would show on other renderers.
    m_OwnMaterials = 0;
}

void MeshRenderer::SetMesh(const Held<engine::Mesh>& mesh) {
    m_Mesh = mesh;
    m_IsOwnMesh = false;
    BoundsChanged();
}

Held<Mesh> MeshRenderer::OwnMesh() {
    if (!m_IsOwnMesh && m_Mesh) {
        // The cast hands over only the `MeshData` part of the shared mesh, from which the new
        // asset is built.
        m_Mesh = NewAsset<engine::Mesh>(m_Mesh->Name(), static_cast<const MeshData&>(*m_Mesh));
        m_IsOwnMesh = true;
        BoundsChanged(); // versions count from one again
    }
    return m_Mesh;
}

/// A hat or a gun right before a camera whose clip plane opens a wall.
static bool IsWornBeforeWall(const Renderer& renderer, const View& view) {
    constexpr float Reach = 5; // metres
    // The cheap tests come first, so that the hierarchy is searched only for things within reach
    // of a camera whose clip plane really changes its projection.
    if (view.isShadow || !view.camera || Distance(renderer.Sceneling()->Position(), view.position) > Reach ||
        view.camera->Clipped(view.viewProjection) == view.viewProjection)
        return false;
    const auto figure = renderer.FindInParents<Animator>();
    return figure && figure->FindInChildren<SkinnedRenderer>();
}

void MeshRenderer::Collect(DrawList& list, const View& view) {
    const bool isWorn = IsWornBeforeWall(*this, view);
    if (isWorn) list.SetWorn(true);
    CollectMesh(list, *m_Mesh, Sceneling()->ToWorld());
    // The list keeps the flag, so it would stick to the renderers collected after this one.
    if (isWorn) list.SetWorn(false);
}

void Renderer::CollectMesh(DrawList& list, const Mesh& mesh, const Matrix4& matrix, uint32_t firstBone,
                           bool hasMirroredBones) const {
    // A mesh without submeshes counts as one part.
    const int parts = std::max(1, int(mesh.submeshes.size())), materials = m_Materials.Count();
    DrawList::Look look{.mesh = &mesh,
                        .values = &m_Values,
                        .matrix = matrix,
                        .box = m_Box,
                        .firstBone = firstBone,
                        .order = m_SortingOrder,
                        .receivesShadows = m_ReceivesShadows,
                        .hasMirroredBones = hasMirroredBones,
                        .isProminent = m_IsProminent};
    if (const float growth = list.Growth(); growth < 1 && firstBone == ~0u) {
        // Shrinks the mesh towards the middle of its box's underside, so that it stays on the
        // ground. With a growth of 0.5 and a foot at height 2, a point at height 4 moves to 2 *
        // 0.5 + 4 * 0.5 = 3, and the foot stays at 2. Meshes with bones keep their size.
        const Vector3 middle = m_Box.Center(), foot{middle.x, middle.y - m_Box.Extents().y, middle.z};
        look.matrix = Matrix4::Pose(foot * (1 - growth), {}, Vector3::One * growth) * matrix;
    }
    const auto areAll = [&](bool (*is)(const engine::Material&)) {
        return std::ranges::all_of(m_Materials.Span(),
                                   [&](const Held<engine::Material>& material) { return material && is(*material); });
    };
    // One entry can stand for all parts where nobody could tell them apart: in shadows if each
    // material casts a plain one, otherwise if the box is tiny, all materials are plain and no
    // layers follow. A missing material rules this out, as `areAll` fails on null.
    if (parts > 1 && materials >= parts &&
        (list.IsShadow() ? areAll(DrawList::HasPlainShadow)
                         : materials == parts && list.IsTiny(m_Box) && areAll(DrawList::IsPlain))) {
        look.material = list.IsShadow() ? m_Materials[0].Get() : Drawing::DefaultMaterial().Get();
        return list.Add(look);
    }
    for (int i = 0; i < std::max(parts, materials); ++i) {
        // Two submeshes with three materials give entries for submesh 0, submesh 1 and, as a
        // layer, -1 for the whole mesh. Three submeshes with one material draw the last two with
        // the default one. A missing layer is skipped, a missing part is not.
        const engine::Material* material = i < materials ? m_Materials[i].Get() : nullptr;
        if (!material && i >= parts) continue;
        look.material = material ? material : Drawing::DefaultMaterial().Get();
        look.submesh = mesh.submeshes.empty() || i >= parts ? -1 : i;
        list.Add(look);
    }
}

}
