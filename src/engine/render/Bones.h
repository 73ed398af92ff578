#pragma once
#include "engine/math/Matrix.h"

namespace engine {

/// The bone matrices of all skinned meshes in one texture, so that a crowd of one mesh is a single draw call.
class Bones {
public:
    /// Incremented whenever poses may have changed since they were written.
    static uint64_t Pose() { return s_Pose; }
    static void NextPose();
    /// Append three rows for each bone.
    static std::vector<Vector4>& Rows() { return s_Rows; }
    /// Uploads what was appended since the last call.
    static void Upload();

private:
    static uint64_t s_Pose;
    static std::vector<Vector4> s_Rows;
};

}
