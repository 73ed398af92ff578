/*
 * Describes ThirdPersonCamera to the engine with its collision layers as the one listed field, and
 * defines its rotation setter and anchor queries.
 */
#include "player/ThirdPersonCamera.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ThirdPersonCamera) { type.Field("collisionLayers", &ThirdPersonCamera::collisionLayers); }

namespace App {

void ThirdPersonCamera::SetRotation(engine::Quaternion) { engine::NotBuiltYet(); }
engine::Vector3 ThirdPersonCamera::AnchorPosition() const { return engine::NotBuiltYet(); }
float ThirdPersonCamera::Distance() const { return engine::NotBuiltYet(); }

}
