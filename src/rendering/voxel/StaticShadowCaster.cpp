/*
 * Registers the static shadow caster with the engine's type description, without any fields.
 */
#include "rendering/voxel/StaticShadowCaster.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::StaticShadowCaster) {}

void Zt::VoxelRendering::StaticShadowCaster::OnObjectEnabled() { engine::NotBuiltYet(); }
void Zt::VoxelRendering::StaticShadowCaster::OnObjectDisabled() {}
