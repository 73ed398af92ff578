#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Math.h"
#include "engine/scene/Layers.h"

namespace engine {

class Body;
class Collider;
class Sceneling;

/// The result of a raycast or sweep. A miss tests false and is all zero.
struct RayHit {
    Ref<engine::Collider> collider;
    Ref<engine::Body> body;        ///< null for static colliders
    Ref<engine::Sceneling> object; ///< the body's, or the collider's own where there is no body
    Vector3 point, normal;
    float distance = 0;
    Vector2 uv; ///< on meshes that have texture coordinates

    explicit operator bool() const { return bool(collider); }
};

/// A query filter.
struct Filter {
    /// Without one, rays and sweeps leave out the layer of zones and overlaps see every layer.
    std::optional<LayerMask> layers;
    bool hitsTriggers = true;
    Ref<Sceneling> without;   ///< left out with all its children
    bool blocksSight = false; ///< only what a camera has to stay before
    /// For what stands still: anything that has moved since the last query is found where it was. In a crowd this
    /// spares moving everybody's colliders once more.
    bool isStale = false;
};

struct RayTask {
    Vector3 origin, direction;
    float distance = 0;
};

/// Scene queries. They see all earlier changes, even within the same callback. Results are sorted by distance, then by
/// creation order; a buffer that is too small keeps the nearest. A ray ignores colliders it starts in, and back faces.
/// A sweep reports initial overlaps at distance 0.
class Physics {
public:
    static constexpr float Endless = 1e6f;

    static RayHit CastRay(Vector3 origin, Vector3 direction, float distance = Endless, const Filter& filter = {});
    static RayHit CastLine(Vector3 from, Vector3 to, const Filter& filter = {});
    static RayHit CastSphere(Vector3 origin, float radius, Vector3 direction, float distance = Endless,
                             const Filter& filter = {});
    static RayHit CastBox(Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction,
                          float distance = Endless, const Filter& filter = {});

    /// All hits, one for each collider; returns the count in the buffer.
    static int CastRay(std::span<RayHit> into, Vector3 origin, Vector3 direction, float distance = Endless,
                       const Filter& filter = {});
    static int CastSphere(std::span<RayHit> into, Vector3 origin, float radius, Vector3 direction,
                          float distance = Endless, const Filter& filter = {});
    static int CastBox(std::span<RayHit> into, Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction,
                       float distance = Endless, const Filter& filter = {});

    static int FindInSphere(std::span<Ref<Collider>> into, Vector3 center, float radius, const Filter& filter = {});
    static int FindInBox(std::span<Ref<Collider>> into, Vector3 center, Vector3 halfSize, Quaternion rotation = {},
                         const Filter& filter = {});
    /// `from` and `to` are the centres of the caps.
    static int FindInCapsule(std::span<Ref<Collider>> into, Vector3 from, Vector3 to, float radius,
                             const Filter& filter = {});
    static bool IsSphereFree(Vector3 center, float radius, const Filter& filter = {});
    static bool IsBoxFree(Vector3 center, Vector3 halfSize, Quaternion rotation = {}, const Filter& filter = {});
    static bool IsCapsuleFree(Vector3 from, Vector3 to, float radius, const Filter& filter = {});

    /// Casts a batch of rays synchronously and stores the nearest hit of each, so jobs can read the results while the
    /// scene changes.
    static void CastRays(std::span<const RayTask> rays, std::span<RayHit> into, const Filter& filter = {});

    static Vector3 Gravity();
    static void SetGravity(Vector3 gravity); ///< metres per second squared
    /// Off pauses the simulation and its contact callbacks.
    static void SetSimulating(bool isOn);
};

}
