#pragma once
#include "engine/core/List.h"
#include "engine/physics/Physics.h"
#include "foundation/util/extensions/Element.h"

namespace engine {
class CapsuleCollider;
}

namespace App {

class HumanAgent;

/// Physics queries that allocate nothing: all callers share three buffers. Fill one, read it, and only then run
/// the next query; callbacks must not query into the buffer they are called for.
class PhysicsUtils {
public:
    static engine::List<engine::RayHit> HitList;                       ///< 20 places for rays and sweeps
    static engine::List<engine::Ref<engine::Collider>> ColliderList;   ///< grows
    static engine::List<engine::Ref<engine::Collider>> CollidersArray; ///< 64 places, empty between calls

    /// Nothing solid within the sphere.
    static bool IsValidPosition(engine::Vector3 position, float radius, engine::LayerMask layerMask);
    /// Solid colliders, 64 at most.
    static int GetNumberOfObjectsInRadius(engine::Vector3 position, float radius, engine::LayerMask layerMask);
    /// The first free place on rings around the pivot, the nearest ring first, each beginning at `forward`, whose
    /// length scales the distances. The pivot itself when none is free.
    static engine::Vector3 GetValidSpherePosition(engine::Vector3 pivot, engine::Vector3 forward, float sphereRadius,
                                                  float startDistance, float maxDistance, float scanAngle,
                                                  engine::LayerMask layerMask, float step = 1,
                                                  const std::function<bool(engine::Vector3)>& isValidCallback = {});
    static engine::Vector3 RotatePointAroundPivot(engine::Vector3 point, engine::Vector3 pivot, engine::Vector3 angles);

    /// The nearest of the first `maxHitCount` that has a collider and passes, or an empty hit. Of equally near ones the
    /// last.
    template <class IsValid = std::nullptr_t>
    static engine::RayHit GetClosestHit(std::span<const engine::RayHit> hits, int maxHitCount,
                                        const IsValid& isValidCallback = {}) {
        const engine::RayHit* closest = nullptr;
        for (const engine::RayHit& hit : hits.first(std::clamp<size_t>(std::max(maxHitCount, 0), 0, hits.size()))) {
            if constexpr (!std::is_null_pointer_v<IsValid>)
                if (detail::IsSet(isValidCallback) && !isValidCallback(hit)) continue;
            if (hit.collider && (!closest || hit.distance <= closest->distance)) closest = &hit;
        }
        return closest ? *closest : engine::RayHit();
    }

    /// Adds to `result` what touches the agent's body, triggers too; returns how many.
    static int GetHumanOverlappingColliders(const engine::Ref<HumanAgent>& agent, engine::LayerMask layerMask,
                                            engine::List<engine::Ref<engine::Collider>>& result);
    /// The capsule counts as upright on its object, and its radius as metres in the world.
    static int GetCapsuleOverlappingColliders(const engine::Ref<engine::CapsuleCollider>& capsule,
                                              engine::LayerMask layerMask,
                                              engine::List<engine::Ref<engine::Collider>>& result);

    static void ClearColliders();
    static void ClearHitList();
    /// When a scene ends: nothing of it stays behind.
    static void ClearCaches();
};

}
