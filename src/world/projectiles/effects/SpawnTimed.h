#pragma once
#include "engine/scene/Blueprint.h"

namespace App {

struct SpawnOptions {
    float scale = 1;                       ///< times the template's own
    engine::Ref<engine::Sceneling> parent; ///< see `StickTo`
};

/// Shows an instance of a template from the scene's `SmartPooler` at a pose, and lets it go back after so many seconds.
/// With 0 seconds it stays for the template's own `Poolable` time, or until somebody pushes it. Nothing without a
/// template or a pooler.
engine::Ref<engine::Sceneling> SpawnTimed(const engine::Held<engine::Blueprint>& blueprint, engine::Vector3 position,
                                          engine::Quaternion rotation = {}, float seconds = 3,
                                          const SpawnOptions& options = {});

/// Parents an object, keeping its world pose. A pooled one goes back to its pool as soon as the host is deactivated, so
/// it never reappears on a recycled person or vehicle.
void StickTo(const engine::Ref<engine::Sceneling>& object, const engine::Ref<engine::Sceneling>& host);

/// Gives a pooled object back, at once or after so many seconds; any other object is destroyed.
void ReturnOrDestroy(const engine::Ref<engine::Sceneling>& object, float afterSeconds = 0);

}
