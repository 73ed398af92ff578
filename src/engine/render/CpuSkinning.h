#pragma once
#include "engine/render/MeshUpload.h"

namespace engine {

/// CPU skinning on all cores, once for all views of a frame. Used on software rasterisers, which would skin again for
/// each view.
class CpuSkinning {
public:
    static bool IsWanted();
    /// The index of this mesh's first vertex in `Points`. Duplicate requests are merged.
    static int Add(const Mesh& mesh, uint32_t firstBone);
    /// Skins what was added since the last call.
    static void Run();
    static const GraphicsBuffer* Points();
    static std::span<const MeshUpload::Point> Placed(); ///< the same
    /// Poses may have changed.
    static void Clear();
};

}
