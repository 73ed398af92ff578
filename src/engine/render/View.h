#pragma once
#include "engine/math/Math.h"

namespace engine {

class Camera;

/// One view of the world: a camera's or a shadow cascade's.
struct View {
    Matrix4 view, projection, viewProjection;
    Vector3 position;
    Vector3 detailPosition; ///< the origin of LOD distances; the camera's in shadow views too
    Quaternion rotation;
    bool isOrthographic = false;
    bool isShadow = false;
    uint32_t layers = ~0u;                  ///< as bits
    std::array<float, 32> layerDistances{}; ///< 0 for no limit
    std::array<Plane, 6> planes;            ///< inside is positive
    float detailFactor = 1;                 ///< height on the screen = size / distance * this
    float fullDetailFactor = 0;             ///< the same where no geometry is saved; 0 for shadows
    float leastHeight = 0;                  ///< fraction of the screen below which objects are culled
    float leastSize = 0;                    ///< the same in metres, for shadows
    const engine::Camera* camera = nullptr; ///< for shadows the one they are made for

    /// From `viewProjection`.
    void FindPlanes();
    bool Sees(const Bounds& box) const;
    float DistanceTo(Vector3 point) const { return (point - position).Length(); }
};

}
