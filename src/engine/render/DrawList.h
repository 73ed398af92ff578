#pragma once
#include "engine/render/Device.h"
#include "engine/render/MeshUpload.h"
#include "engine/render/View.h"

namespace engine {

class OcclusionBuffer;

/// The draw calls of one view: collected, sorted, instanced by mesh, then submitted. Its memory is reused.
class DrawList {
public:
    /// Per-instance shader data.
    struct Instance {
        Vector4 rows[3];
        Vector4 tint;                      ///< linear
        std::array<uint32_t, 4> numbers{}; ///< first bone, lights, the renderer's own number
    };
    struct Look {
        const Mesh* mesh = nullptr;
        int submesh = -1; ///< -1 for all
        const engine::Material* material = nullptr;
        const ShaderValues* values = nullptr; ///< overrides the material's values
        Matrix4 matrix;
        Bounds box;               ///< in the world, for its lights and its distance
        uint32_t firstBone = ~0u; ///< when it is skinned
        int order = 0;            ///< among transparent ones
        bool receivesShadows = true;
        bool hasMirroredBones = false; ///< they flip the winding order
        bool isProminent = false;      ///< keeps its detail where geometry is saved
    };

    /// `occlusion` lives until the list is finished. `pixels` is the size of the viewport, zero where it is not known
    /// or has several samples in each.
    void Begin(const View& view, const OcclusionBuffer* occlusion = nullptr, Vector2 pixels = {});
    bool IsShadow() const { return m_View->isShadow; }
    /// Its shadow needs no material, so all submeshes can share one draw call.
    static bool HasPlainShadow(const engine::Material& material);
    /// So small on the screen that one material can draw all submeshes, whose colours the vertices hold as well.
    bool IsTiny(const Bounds& box) const;
    /// The factor on the allowed LOD error at this distance; near geometry is reduced less.
    static float Coarseness(float distance);
    /// It looks like the default one, but for its own light and gloss.
    static bool IsPlain(const engine::Material& material);
    void Add(const Look& look);
    /// What is added from now on is worn or held by a figure: it stays whole with it where a clip plane opens a wall.
    void SetWorn(bool isWorn) { m_IsWorn = isWorn; }
    /// The share of their size at which meshes are drawn from now on, while their feet stay in place.
    void SetGrowth(float share) { m_Growth = share; }
    float Growth() const { return m_Growth; }
    /// World-space triangles for this frame: particles, trails, labels. The vertices are copied.
    void AddTriangles(const engine::Material& material, std::span<const MeshUpload::Point> points,
                      std::span<const uint16_t> indices, Vector3 center, const ShaderValues* values = nullptr,
                      int order = 0);
    /// One of many flat instances that the shader places.
    struct Pane {
        Bounds box;  ///< in the world
        Plane front; ///< its normal points to the side that shows
    };
    /// Draws those that this view sees as one mesh. Their numbers stand in the points' u, and a_Object.w is 1.
    void AddPanes(const Mesh& mesh, int submesh, const engine::Material& material, std::span<const Pane> panes,
                  bool receivesShadows);
    /// Any other draw, in its material's queue; what it points to must live until the view is drawn. The lamps near its
    /// box light all of its instances.
    void AddDraw(const Draw& draw, const Bounds& box, const Matrix4& matrix = {}, bool receivesShadows = true);
    /// The vertex and instance layout of meshes.
    static const VertexLayout& Layout(bool isSkinned);
    /// This matrix flips the winding order, which needs the state below.
    static bool IsMirrored(const Matrix4& matrix);
    static RenderState MirroredState(const engine::Material& material, int pass);
    /// This global keyword stands for light around the main camera's eye. What lies deeper than so many metres is drawn
    /// without it.
    static void SetLocalKeyword(Name keyword, float reach);
    /// Where fine occlusion ends.
    static void SetFineBox(const Bounds& box) { s_FineBox = box; }
    static Instance InstanceOf(const Matrix4& matrix, const engine::Material& material);
    void Finish();
    /// Submits the draw calls in this range of render queues.
    void Submit(int fromQueue, int toQueue) const;
    bool Has(int fromQueue, int toQueue) const;

private:
    enum class Zone : uint8_t {
        Near,
        Distant, ///< beyond near shadows and fine occlusion
        Unlit    ///< and beyond the light that the local keyword stands for
    };
    /// The part of the view that is less than some metres deep.
    struct Slice {
        View view;
        Bounds box; ///< around it
        Slice() = default;
        Slice(const View& whole, float depth);
        bool Sees(const Bounds& other) const { return box.Touches(other) && view.Sees(other); }
    };
    struct Item {
        uint64_t key;
        float distance;
        uint32_t index;
    };
    struct Entry {
        const Mesh* mesh;
        const engine::Material* material;
        const ShaderValues* values;
        int submesh;
        int level; ///< of detail, 0 the finest
        uint32_t keywords;
        int queue;
        bool isSkinned;
        int firstSoft; ///< first vertex in CpuSkinning's buffer, -1 for others
        int draw;      ///< into m_Draws, -1 for meshes
        Instance instance;
        bool receivesShadows = true;
        bool isMirrored = false; ///< flipped winding order
        Zone zone = Zone::Near;
        bool isDepth = false; ///< draws its depth alone, before all colours of its queue
    };
    struct Batch {
        uint32_t first, count; ///< of the sorted items
        float distance;
        int queue;
        Zone zone;           ///< of its nearest instance
        int firstIndex = -1; ///< into m_Cut, where it draws a part of its triangles
        int indexCount = 0;
    };

    const Entry& FirstOf(const Batch& batch) const { return m_Entries[m_Items[batch.first].index]; }
    Zone ZoneOf(const Bounds& box) const;
    bool JoinsBatch(const Batch& batch, uint32_t item) const;
    /// Gives each instance a batch of its own where that saves triangles and all can be joined again.
    void SplitBatches();
    /// Leaves out the triangles that face away from the view or lie outside it.
    void CullTriangles(Batch& batch);
    /// Leaves out those that colour no pixel.
    void FilterTriangles(Batch& batch);
    static bool IsFiltered(const Entry& entry);
    /// Draws what lies beyond the zone of its mesh with the next one's pixels, which are cheaper.
    void SplitZones();
    /// Draws small meshes of one material together: their points are placed here, which costs less than a draw call.
    void JoinSmallBatches();
    bool IsSmall(const Batch& batch) const;
    /// Its shader finds places, and all else that it needs, in placed points.
    static bool CanBePlaced(const Entry& entry);
    bool HasOneLook(const Batch& batch) const;
    size_t TrianglesOf(const Batch& batch) const; ///< in each instance; 0 where they are not known
    /// Whether two small batches look alike, so that one draw call can show both.
    bool LookAlike(const Batch& a, const Batch& b) const;
    void JoinFrom(int first, Batch& joined);
    void Place(const Batch& batch, size_t basePoint);
    std::span<const uint16_t> AllIndices(const Entry& entry) const; ///< none of a mesh that changes all the time

    static inline Bounds s_FineBox;

    const View* m_View = nullptr;
    Slice m_Near, m_Lit; ///< its zones
    const OcclusionBuffer* m_Occlusion = nullptr;
    Vector2 m_Pixels;
    bool m_IsWorn = false;
    float m_Growth = 1;
    std::vector<Entry> m_Entries;
    std::vector<Item> m_Items;
    std::vector<Batch> m_Batches;
    std::vector<Draw> m_Draws;
    std::vector<Instance> m_Instances;
    std::vector<MeshUpload::Point> m_Points;
    std::vector<uint16_t> m_Indices;
    std::vector<uint16_t> m_Cut; ///< indices of what is left of single meshes
    std::vector<Batch> m_Split;
    std::vector<uint8_t> m_Seen;    ///< of the clusters of one mesh
    std::vector<int> m_Next;        ///< the batch that follows each in its draw call, -1 after the last
    std::vector<uint16_t> m_Placed; ///< of one mesh: where its points have gone
    Held<GraphicsBuffer> m_InstanceBuffer, m_PointBuffer, m_IndexBuffer;
};

}
