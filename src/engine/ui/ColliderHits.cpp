#include "engine/physics/Collider.h"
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
        if (const RayHit hit = Physics::CastRay(ray.origin, ray.direction, camera->Far())) into.Add({hit.collider->Sceneling(), hit.point, Distance(hit.point, camera->Sceneling()->Position()), false});
    });
    return true;
}();

}
