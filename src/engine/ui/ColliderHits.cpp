/*
 * Offers the scene's colliders to the event system as a pointer source, which registers itself
 * when the program's statics are built. Its order of 100 puts its single hit behind everything the
 * canvases found, so an interface element in front keeps the pointer.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/FlatCollider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/ui/EventSystem.h"

namespace engine {

/// Pointers go through the main camera to the nearest collider. Its own object gets the event, then those above it.
static const bool s_IsPointedAt = [] {
    EventSystem::AddSource("colliders", 100, [](Vector2 point, List<PointerHit>& into) {
        const Ref<Camera> camera = Camera::Main();
        if (!camera) return;
        const Ray ray = camera->ScreenRay(point);
        const RayHit hit = Physics::CastRay(ray.origin, ray.direction, camera->Far());
        float distance = 0;
        const Ref<FlatCollider> flat = FlatCollider::Find(ray, distance);
        // The flat collider wins only when it is strictly nearer; at equal distance the physics
        // hit keeps the pointer.
        const Ref<Sceneling> object = flat && (!hit || distance < hit.distance) ? flat->Sceneling()
                                      : hit                                     ? hit.collider->Sceneling()
                                                                                : nullptr;
        // Follows the same choice: `distance` belongs to the flat collider, `hit.point` to the
        // other.
        const Vector3 place = object && hit && object == hit.collider->Sceneling() ? hit.point : ray.At(distance);
        if (object) into.Add({object, place, Distance(place, camera->Sceneling()->Position()), false});
    });
    return true;
}();

}
