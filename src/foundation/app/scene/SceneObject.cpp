/*
 * Registers the scene object base with the engine's type description, listing no fields.
 */
#include "foundation/app/scene/SceneObject.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SceneObject) {}
