#pragma once
#include "engine/render/DrawList.h"

namespace engine {

class Renderer;

/// All renderers whose objects are active, with their boxes in rows that a processor walks quickly.
class RendererStock {
public:
    static RendererStock& All();

    void Join(Renderer& renderer);
    void Leave(Renderer& renderer);
    void MarkMoved(const Renderer& renderer);
    /// Takes the boxes of what moved since the last call.
    void Refresh();
    /// Hands the list everything in sight and remembers what cameras saw.
    void Collect(DrawList& list, const View& view);
    /// What stands on a canvas is drawn by it and not by cameras: said anew each frame.
    void LeaveToCanvas(Renderer& renderer);
    /// The same as `Collect` for one that was left to a canvas.
    void CollectFor(Renderer& renderer, DrawList& list, const View& view);
    /// Tells the objects what became visible and what no camera sees any more, once a frame.
    void TellVisible();
    int Count() const { return int(m_Renderers.size()); }

private:
    void TakeBox(size_t place);
    /// Another number after each change of its pose or shape.
    static uint32_t VersionOf(const Renderer& renderer);

    std::vector<Renderer*> m_Renderers;
    std::vector<uint32_t> m_Versions;          ///< versions at which the boxes were taken
    std::array<std::vector<float>, 6> m_Boxes; ///< centres x, y, z, extents x, y, z
    std::vector<uint8_t> m_InSight;
    std::vector<Ref<Renderer>> m_Seen, m_SeenBefore;
    int64_t m_Frame = 0; ///< counted by `TellVisible`
};

}
