/*
 * Describes the baked sun and its light reference to the engine.
 */
#include "rendering/voxel/DirectionalLightBaked.h"
#include "engine/core/Describe.h"
#include "engine/render/Light.h"

ENGINE_DESCRIBE(App::DirectionalLightBaked) { ENGINE_FIELD(sun); }
