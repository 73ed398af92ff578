#pragma once
#include "engine/render/View.h"

namespace engine {

/// Finds out which triangles colour a pixel. A software rasteriser needs far longer for one that does not.
class TriangleFilter {
public:
    enum class Side : uint8_t { Both, Clockwise, CounterClockwise }; ///< that shows, on the screen

    /// `pixels` is the size of the viewport, which takes one sample in the middle of each pixel.
    TriangleFilter(const View& view, Vector2 pixels, const Matrix4& toWorld, Side side);
    /// Moves those that may colour a pixel to the front, and returns how many indices they have. `point` is the first
    /// position, and the next ones lie `stride` bytes apart.
    int Keep(const Vector3* point, size_t stride, std::span<uint16_t> triangles) const;

private:
    using Lanes = float __attribute__((vector_size(16)));

    std::array<Lanes, 4> m_ToPixels; ///< x and y from the viewport's middle, times the depth in the last
    Lanes m_Half;                    ///< of the viewport, twice
    Side m_Side;
};

}
