/*
 * Describes the lighting asset to the engine: the lighting type, three gradients and the direction
 * of the sun. Setting and popping the lighting each come in two forms, one of which takes a
 * command buffer.
 */
#include "rendering/voxel/EnviromentSettings.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/render/CommandBuffer.h"

// Names and numbers repeat the order of the enum, so a new value has to be entered in both places.
ENGINE_DESCRIBE_ENUM(App::LightingType) {
    type.values = {{"None", 0}, {"Lightmap", 1}, {"VoxelLighting", 2}, {"Preview", 3}};
}
ENGINE_DESCRIBE(App::EnviromentSettings) {
    ENGINE_FIELD(lightingType);
    ENGINE_FIELD(sunGradient);
    ENGINE_FIELD(skyGradient);
    ENGINE_FIELD(ambientGradient);
    ENGINE_FIELD(sunDirection);
}

namespace App {

void EnviromentSettings::SetLighting(engine::Vector3) { engine::NotBuiltYet(); }
void EnviromentSettings::SetLighting(engine::Vector3, const engine::Held<engine::CommandBuffer>&) {
    engine::NotBuiltYet();
}
void EnviromentSettings::PopLighting() { engine::NotBuiltYet(); }
void EnviromentSettings::PopLighting(const engine::Held<engine::CommandBuffer>&) { engine::NotBuiltYet(); }

}
