#pragma once
#include "engine/render/Material.h"
#include "engine/render/View.h"
#include "engine/scene/Component.h"

namespace engine {

class DrawList;
class LodGroup;
class Mesh;

/// Base of everything visible. Components on the same object are notified when it becomes visible to any camera and
/// when it stops being so.
class Renderer : public Builtin {
    ENGINE_TYPE(Renderer)
public:
    bool RunsOnDisplay() const override { return true; }

    /// The shared material.
    Held<engine::Material> SharedMaterial(int index = 0) const;
    /// A copy for this renderer, made on the first call.
    Held<engine::Material> OwnMaterial(int index = 0);
    void SetMaterial(const Held<engine::Material>& material, int index = 0);
    /// One for each submesh; further ones are layers over the whole mesh.
    const List<Held<engine::Material>>& Materials() const { return m_Materials; }
    void SetMaterials(List<Held<engine::Material>> materials);

    /// Per-renderer overrides of the material's values. A colour alone does not break instancing.
    ShaderValues& Values() { return m_Values; }
    const ShaderValues& Values() const { return m_Values; }

    bool CastsShadows() const { return m_CastsShadows; }
    void SetCastsShadows(bool casts) { m_CastsShadows = casts; }
    bool ReceivesShadows() const { return m_ReceivesShadows; }
    void SetReceivesShadows(bool receives) { m_ReceivesShadows = receives; }
    /// Where geometry is saved, it counts as large as it is all the same: people and cars, which one looks for.
    bool IsProminent() const { return m_IsProminent; }
    void SetProminent(bool is) { m_IsProminent = is; }
    /// Among transparent ones: higher numbers are drawn later, whatever their distance.
    int SortingOrder() const { return m_SortingOrder; }
    void SetSortingOrder(int order) { m_SortingOrder = order; }

    /// Some camera drew it in the last frame.
    bool IsVisible() const { return m_IsVisible; }
    virtual Bounds WorldBounds() const;
    virtual Bounds LocalBounds() const = 0;
    /// Adds its draw calls for `view`. Called only when the bounds pass frustum culling.
    virtual void Collect(DrawList& list, const View& view) = 0;

protected:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { Renderer::OnObjectDisabled(); }
    /// After the local bounds changed.
    void BoundsChanged();
    /// Changes when the bounds may have changed without that call.
    virtual uint32_t ShapeVersion() const { return 0; }
    /// Each submesh with its material, then the layers over the last one. Skinned meshes bring their first bone.
    void CollectMesh(DrawList& list, const engine::Mesh& mesh, const Matrix4& matrix, uint32_t firstBone = ~0u,
                     bool hasMirroredBones = false) const;
    void SetFollowsBones() { m_FollowsBones = true; }

private:
    friend class RendererRegistry;
    friend class LodGroup;

    List<Held<engine::Material>> m_Materials;
    ShaderValues m_Values;
    uint64_t m_OwnMaterials = 0; ///< which materials are its own, as bits
    bool m_CastsShadows = true;
    bool m_ReceivesShadows = true;
    bool m_IsProminent = false;
    int m_SortingOrder = 0;
    bool m_IsVisible = false;
    int64_t m_SeenFrame = -1;
    int64_t m_CanvasFrame = -1;  ///< last one in which a canvas drew it
    bool m_FollowsBones = false; ///< its box changes without its object moving
    Bounds m_Box;                ///< in the world, as last drawn
    int m_RegistryIndex = -1;    ///< in the renderer registry
    LodGroup* m_Group = nullptr;
    uint32_t m_GroupLevels = 0; ///< levels of the group that show it, as bits
};

}
