#pragma once
#include "engine/render/MeshUpload.h"

namespace engine {

/// Skins points on all cores, once for all views of a frame, where the graphics processor is only pretended and would
/// do it again for each.
class SoftSkin {
public:
    static bool IsWanted();
    /// Where the points of this figure will begin, in `Points`. The same request is made once.
    static int Add(const Mesh& mesh, uint32_t firstBone);
    /// Does what was added since the last call.
    static void Run();
    static const GraphicsBuffer* Points();
    /// Poses may have changed.
    static void Clear();
};

}
