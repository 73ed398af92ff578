#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Gradient.h"

namespace engine {
class CommandBuffer;
}

namespace App {

enum class LightingType : int32_t { None, Lightmap, VoxelLighting, Preview };

/// How sun, sky and surroundings light the world, by the height of the sun.
class EnviromentSettings final : public engine::Asset {
    ENGINE_TYPE(EnviromentSettings)
public:
    /// Makes it the current lighting: at once, or when the commands are run.
    void SetLighting(engine::Vector3 sunDirection);
    void SetLighting(engine::Vector3 sunDirection, const engine::Held<engine::CommandBuffer>& commands);
    /// Brings back the lighting that was pushed before; nothing happens without one.
    static void PopLighting();
    static void PopLighting(const engine::Held<engine::CommandBuffer>& commands);

    LightingType lightingType = LightingType::None;
    engine::Gradient sunGradient, skyGradient, ambientGradient;
    engine::Vector3 sunDirection;
};

}
