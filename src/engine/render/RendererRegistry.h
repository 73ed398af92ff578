#pragma once
#include "engine/render/DrawList.h"

namespace engine {

class OcclusionBuffer;
class Renderer;
class Sceneling;

/// All active renderers, with their AABBs as a structure of arrays for frustum culling.
class RendererRegistry {
public:
    static RendererRegistry& All();

    void Join(Renderer& renderer);
    void Leave(Renderer& renderer);
    void MarkMoved(const Renderer& renderer);
    /// Updates the AABBs of what has moved since the last call.
    void Refresh();
    /// What narrows a view down, besides its frustum.
    struct Limits {
        std::span<const Plane> planes;
        const OcclusionBuffer* occlusion = nullptr;
        Vector2 pixels;            ///< of the viewport, as the draw list wants them
        float distance = INFINITY; ///< metres from the eye, in any direction
        int part = 0, parts = 1;   ///< takes only one of so many shares
        bool leavesOutMoving = false;
    };
    /// Adds everything inside the frustum to the list, and records visibility. What is occluded counts as visible,
    /// since it may come round a corner in any frame.
    void Collect(DrawList& list, const View& view, const Limits& limits);
    /// Marks a renderer as drawn by a canvas instead of by cameras, for this frame.
    void LeaveToCanvas(Renderer& renderer);
    /// The same as `Collect` for one that was left to a canvas.
    void CollectFor(Renderer& renderer, DrawList& list, const View& view, const OcclusionBuffer* occlusion = nullptr);
    /// Sends the visibility callbacks, once a frame.
    void NotifyVisibility();
    int Count() const { return int(m_Renderers.size()); }
    /// Whether a view shows a thing with this box at its full size. Farther away it is smaller, or left out.
    static bool IsGrown(const View& view, const Bounds& local, const Sceneling& object);

private:
    void TakeBox(size_t index);
    /// Changes with each change of its pose or shape.
    static uint32_t VersionOf(const Renderer& renderer);

    std::vector<Renderer*> m_Renderers;
    std::vector<uint32_t> m_Versions;          ///< versions at which the boxes were taken
    std::array<std::vector<float>, 6> m_Boxes; ///< centres x, y, z, extents x, y, z
    std::vector<float> m_Sizes;                ///< metres across, for culling what is too small to see
    std::vector<int64_t> m_Moved;              ///< the frame in which each last moved
    std::vector<uint8_t> m_InSight;
    std::vector<Ref<Renderer>> m_Seen, m_SeenBefore;
    int64_t m_Frame = 0; ///< counted by `NotifyVisibility`
};

}
