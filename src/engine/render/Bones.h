#pragma once
#include "engine/math/Matrix.h"

namespace engine {

/// The matrices of all skinned meshes in one texture, so that a crowd of one kind is a single draw.
class Bones {
public:
    /// Grows whenever poses may have changed since they were written.
    static uint64_t Pose() { return s_Pose; }
    static void NextPose();
    /// Three rows for each bone go behind what is there.
    static std::vector<Vector4>& Rows() { return s_Rows; }
    /// Gives the device what was added since the last call.
    static void Upload();

private:
    static uint64_t s_Pose;
    static std::vector<Vector4> s_Rows;
};

}
