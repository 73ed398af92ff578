#pragma once
#include "engine/render/Mesh.h"

namespace engine {

/// The same triangles on fewer points: points that share a small cube become one of them. Seen from where a cube is
/// smaller than a pixel, nobody can tell. Points of other colours or other sides stay apart, unless only the shape
/// counts.
std::vector<uint32_t> Coarsen(const MeshData& mesh, std::span<const uint32_t> indices, float cube, bool isShapeOnly);

}
