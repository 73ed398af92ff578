#pragma once
#include "engine/render/Material.h"
#include "engine/render/View.h"
#include "engine/scene/Component.h"

namespace engine {

class DrawList;
class LodGroup;
class Mesh;

/// Something that can be seen. The game's components on the same object are told when the first camera sees it and when
/// none does any more.
class Renderer : public Builtin {
    ENGINE_TYPE(Renderer)
public:
    bool RunsOnDisplay() const override { return true; }

    /// The one that others may use too.
    Held<engine::Material> SharedMaterial(int index = 0) const;
    /// One of its own, copied at the first call.
    Held<engine::Material> OwnMaterial(int index = 0);
    void SetMaterial(const Held<engine::Material>& material, int index = 0);
    /// One for each submesh; further ones are layers over the whole mesh.
    const List<Held<engine::Material>>& Materials() const { return m_Materials; }
    void SetMaterials(List<Held<engine::Material>> materials);

    /// Values for this renderer alone, nearer than the material's. A colour alone does not keep it from being drawn
    /// together with its like.
    ShaderValues& Values() { return m_Values; }
    const ShaderValues& Values() const { return m_Values; }

    bool CastsShadows() const { return m_CastsShadows; }
    void SetCastsShadows(bool casts) { m_CastsShadows = casts; }
    bool ReceivesShadows() const { return m_ReceivesShadows; }
    void SetReceivesShadows(bool receives) { m_ReceivesShadows = receives; }
    /// Among transparent ones: higher numbers are drawn later, whatever their distance.
    int SortingOrder() const { return m_SortingOrder; }
    void SetSortingOrder(int order) { m_SortingOrder = order; }

    /// Some camera drew it in the last frame.
    bool IsVisible() const { return m_IsVisible; }
    virtual Bounds WorldBounds() const;
    virtual Bounds LocalBounds() const = 0;
    /// Hands in what `view` is to show. Called only when the bounds are in sight.
    virtual void Collect(DrawList& list, const View& view) = 0;

protected:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void Vanish() override { Renderer::OnObjectDisabled(); }
    /// After the local bounds changed.
    void BoundsChanged();
    /// Another number when they may have changed without that call.
    virtual uint32_t ShapeVersion() const { return 0; }
    /// Each submesh with its material, then the layers over the last one. Skinned meshes bring their first bone.
    void CollectMesh(DrawList& list, const engine::Mesh& mesh, const Matrix4& matrix, uint32_t firstBone = ~0u,
                     bool hasMirroredBones = false) const;

protected:
    void SetFollowsBones() { m_FollowsBones = true; }

private:
    friend class RendererStock;
    friend class LodGroup;

    List<Held<engine::Material>> m_Materials;
    ShaderValues m_Values;
    uint64_t m_OwnMaterials = 0; ///< which materials are its own, as bits
    bool m_CastsShadows = true;
    bool m_ReceivesShadows = true;
    int m_SortingOrder = 0;
    bool m_IsVisible = false;
    int64_t m_SeenFrame = -1;
    int64_t m_CanvasFrame = -1;  ///< last one in which a canvas drew it
    bool m_FollowsBones = false; ///< its box changes without its object moving
    Bounds m_Box;                ///< in the world, as last drawn
    int m_Place = -1;            ///< among all that could be seen
    LodGroup* m_Group = nullptr;
    uint32_t m_GroupLevels = 0; ///< levels of the group that show it, as bits
};

}
