#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Gradient.h"

namespace engine {
class CommandBuffer;
class ShaderValues;
}

namespace App {

enum class LightingType : int32_t { None, Lightmap, VoxelLighting, Preview };

/// The weights that follow from the direction towards the sun.
struct SunTerms {
    explicit SunTerms(engine::Vector3 towardsSun);
    float height;
    float weight;       ///< daylight: 0 up to a height of -0.1, 1 from 0.025
    float lowWeight;    ///< 1 at the horizon and below, 0 from a height of 0.5
    float gradientTime; ///< 0.5 at the horizon
};

/// Turns the direction towards the sun into the global lighting values.
class EnviromentSettings final : public engine::Asset {
    ENGINE_TYPE(EnviromentSettings)
public:
    /// Makes it the current lighting: at once, or when the commands are run.
    void SetLighting(engine::Vector3 sunDirection);
    void SetLighting(engine::Vector3 sunDirection, const engine::Held<engine::CommandBuffer>& commands);
    /// Remembers the current lighting as the world's.
    static void PushLighting();
    /// Brings back the lighting that was pushed before; nothing happens without one.
    static void PopLighting();
    static void PopLighting(const engine::Held<engine::CommandBuffer>& commands);

    /// Only the shader values: no keywords, and it does not become current.
    void WriteValues(engine::Vector3 towardsSun, engine::ShaderValues& values) const;

    LightingType lightingType = LightingType::VoxelLighting;
    float diffuseIBL = 0.7f, specularIBL = 0.7f;
    engine::Gradient sunGradient;          ///< over `SunTerms::gradientTime`, like the other two
    engine::Vector3 sunDirection{0, 1, 0}; ///< the last one applied
    engine::Color moonColor{0.05f, 0.05f, 0.1f, 1};
    engine::Vector3 moonDirection{0, 1, 0};
    engine::Gradient skyGradient, ambientGradient;

private:
    /// Weak: they end with the scenes that use them.
    static engine::Ref<EnviromentSettings> lastSettings, currentSettings;
};

}
