#pragma once
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Draws a skinned mesh. Bones are scene objects, found by name below any root; a missing bone follows the nearest one.
class SkinnedRenderer final : public Renderer {
    ENGINE_TYPE(SkinnedRenderer)
public:
    SkinnedRenderer() { SetFollowsBones(); }

    const Held<engine::Mesh>& SharedMesh() const { return m_Mesh; }
    /// Keeps its bones where names agree.
    void SetMesh(const Held<engine::Mesh>& mesh);

    /// The top of the skeleton; without one the object's parent is searched.
    const Ref<engine::Sceneling>& RootBone() const { return m_RootBone; }
    /// Binds the renderer to this skeleton.
    void SetRootBone(const Ref<engine::Sceneling>& root);
    /// One for each of the mesh's bone names, gaps empty.
    const std::vector<Ref<engine::Sceneling>>& Bones();
    void SetBones(std::vector<Ref<engine::Sceneling>> bones);

    int FindBlendShape(std::string_view name) const; ///< -1 when the mesh has none of that name
    void SetBlendShapeWeight(int shape, float weight);

    /// The skinned result, in the object's space.
    MeshData Bake();

    Bounds LocalBounds() const override;
    Bounds WorldBounds() const override;
    void Collect(DrawList& list, const View& view) override;

private:
    void FindBones();
    void FillGaps();
    void WriteBones(std::vector<Vector4>& rows);
    bool IsMirrored(std::span<const Vector4> rows) const;
    const engine::Mesh& Shown();

    Held<engine::Mesh> m_Mesh;
    Ref<engine::Sceneling> m_RootBone;
    std::vector<Ref<engine::Sceneling>> m_Bones;
    std::vector<int> m_Instead;      ///< for each bone itself, or the one that stands in for it; -1 without any
    std::vector<bool> m_CarriesSkin; ///< for each bone; the root often carries none and stays behind
    List<float> m_BlendWeights;
    Held<engine::Mesh> m_Blended; ///< with blend shapes applied
    bool m_HasBones = false;
    bool m_IsBlendStale = true;
    uint32_t m_FirstBone = 0; ///< in the texture of all bones
    uint64_t m_BonesFrame = 0;
    bool m_IsMirrored = false; ///< by its bones, in that frame
};

}
