#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Math.h"
#include "engine/scene/Layers.h"

namespace engine {

class Body;
class Collider;
class Sceneling;

/// What a ray or a sweep met. A miss tests false and is all zero.
struct RayHit {
    Ref<engine::Collider> collider;
    Ref<engine::Body> body;        ///< nothing for what stands still
    Ref<engine::Sceneling> object; ///< the body's, or the collider's own where there is no body
    Vector3 point, normal;
    float distance = 0;
    Vector2 uv; ///< on meshes that have texture coordinates

    explicit operator bool() const { return bool(collider); }
};

/// What a query looks at.
struct Filter {
    /// Without one, rays and sweeps leave out the layer of zones and overlaps see every layer.
    std::optional<LayerMask> layers;
    bool hitsTriggers = true;
    Ref<Sceneling> without; ///< left out with all its children
};

struct RayTask {
    Vector3 origin, direction;
    float distance = 0;
};

/// Questions to the world. They see whatever was made, moved, switched on or off before, also in the same call.
/// Lists are sorted by distance, then by creation; a buffer that is too small keeps the nearest. A ray does not report
/// what it starts in, and sees triangles from the front only. A sweep reports what it touches already at distance 0.
class Physics {
public:
    static constexpr float Endless = 1e6f;

    static RayHit CastRay(Vector3 origin, Vector3 direction, float distance = Endless, const Filter& filter = {});
    static RayHit CastLine(Vector3 from, Vector3 to, const Filter& filter = {});
    static RayHit CastSphere(Vector3 origin, float radius, Vector3 direction, float distance = Endless,
                             const Filter& filter = {});
    static RayHit CastBox(Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction,
                          float distance = Endless, const Filter& filter = {});

    /// All hits, one for each collider; answers how many there are in the buffer.
    static int CastRay(std::span<RayHit> into, Vector3 origin, Vector3 direction, float distance = Endless,
                       const Filter& filter = {});
    static int CastSphere(std::span<RayHit> into, Vector3 origin, float radius, Vector3 direction,
                          float distance = Endless, const Filter& filter = {});
    static int CastBox(std::span<RayHit> into, Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction,
                       float distance = Endless, const Filter& filter = {});

    static int FindInSphere(std::span<Ref<Collider>> into, Vector3 center, float radius, const Filter& filter = {});
    static int FindInBox(std::span<Ref<Collider>> into, Vector3 center, Vector3 halfSize, Quaternion rotation = {},
                         const Filter& filter = {});
    /// `from` and `to` are the centres of the round ends.
    static int FindInCapsule(std::span<Ref<Collider>> into, Vector3 from, Vector3 to, float radius,
                             const Filter& filter = {});
    static bool IsSphereFree(Vector3 center, float radius, const Filter& filter = {});
    static bool IsBoxFree(Vector3 center, Vector3 halfSize, Quaternion rotation = {}, const Filter& filter = {});
    static bool IsCapsuleFree(Vector3 from, Vector3 to, float radius, const Filter& filter = {});

    /// The nearest hit of each ray, all cast inside the call: jobs that read the results do not care what happens to
    /// the scene meanwhile.
    static void CastRays(std::span<const RayTask> rays, std::span<RayHit> into, const Filter& filter = {});

    static Vector3 Gravity();
    static void SetGravity(Vector3 gravity); ///< metres per second squared
    /// Off, bodies stay where they are and nobody is told of contacts.
    static void SetSimulating(bool isOn);
};

}
