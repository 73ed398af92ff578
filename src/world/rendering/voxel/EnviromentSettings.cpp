/*
 * Computes sky, sun, moon and ambient shader values from the height of the sun and writes them at
 * once or through a command buffer. Applying an asset makes it current; a push remembers the
 * current one, and a pop applies the remembered one again with the direction stored in it, so a
 * temporary lighting can be undone.
 */
#include "world/rendering/voxel/EnviromentSettings.h"
#include "engine/render/CommandBuffer.h"

ENGINE_DESCRIBE_ENUM(App::LightingType) {
    type.values = {{"None", 0}, {"Lightmap", 1}, {"VoxelLighting", 2}, {"Preview", 3}};
}
ENGINE_DESCRIBE(App::EnviromentSettings) {
    ENGINE_FIELD(lightingType);
    ENGINE_FIELD(diffuseIBL);
    ENGINE_FIELD(specularIBL);
    ENGINE_FIELD(sunGradient);
    ENGINE_FIELD(sunDirection);
    ENGINE_FIELD(moonColor);
    ENGINE_FIELD(moonDirection);
    ENGINE_FIELD(skyGradient);
    ENGINE_FIELD(ambientGradient);
}

namespace App {

using engine::Held, engine::ShaderValues, engine::Vector3;

engine::Ref<EnviromentSettings> EnviromentSettings::lastSettings, EnviromentSettings::currentSettings;

// `height` is declared first because the others are computed from it. On the horizon the result is
// a weight of 0.8, a low weight of 1 and a gradient time of 0.5; the gradients reach their ends at
// heights of -0.5 and 0.5.
SunTerms::SunTerms(Vector3 towardsSun)
    : height(towardsSun.y),
      weight(engine::Clamp01(8 * (height + 0.1f))),
      lowWeight(1 - engine::Clamp01(2 * height)),
      gradientTime(engine::Clamp01(height + 0.5f)) {}

void EnviromentSettings::WriteValues(Vector3 towardsSun, ShaderValues& values) const {
    const SunTerms sun(towardsSun);
    values.SetVector("_SkyWeight", {sun.weight, sun.lowWeight, sun.height, 0});
    values.SetVector("_IBLIntensity", {diffuseIBL, specularIBL, 0, 0});
    values.SetColor("_SkyColor", skyGradient.At(sun.gradientTime));
    values.SetColor("_AmbientColor", ambientGradient.At(sun.gradientTime));
    // The gradient colour is faded out as well, so the sun gives nothing from a height of -0.1
    // down, whatever the gradient holds.
    values.SetColor("_LightColorX", sunGradient.At(sun.gradientTime) * sun.weight);
    values.SetVector("_LightDirX", {towardsSun, 0});
    values.SetColor("_MoonColorX", moonColor);
    values.SetVector("_MoonDirX", {moonDirection.Unit(), 0});
}

void EnviromentSettings::SetLighting(Vector3 direction) {
    currentSettings = this;
    sunDirection = direction;
    WriteValues(direction, ShaderValues::Global());
    // A preview leaves the keyword as the lighting before it had set it.
    if (lightingType != LightingType::Preview)
        engine::Shader::SetGlobalKeyword("_LIGHTMAP_ON", lightingType == LightingType::Lightmap);
}

void EnviromentSettings::SetLighting(Vector3 direction, const Held<engine::CommandBuffer>& commands) {
    // These two change while recording; the shader values and keywords wait until the commands
    // run.
    currentSettings = this;
    sunDirection = direction;
    // The captured `Held` keeps the asset alive for as long as the recorded command exists.
    commands->SetGlobal([self = Held<EnviromentSettings>(this), direction](ShaderValues& global) {
        self->WriteValues(direction, global);
    });
    commands->SetGlobalKeyword("_LIGHTMAP_ON", lightingType == LightingType::Lightmap);
    commands->SetGlobalKeyword("_PREVIEW", lightingType == LightingType::Preview);
    if (lightingType != LightingType::None) return;
    // Only for `None`: the moon's colour, faded by the sun's daylight weight, also goes into the
    // engine-style light values, with the sun's direction.
    commands->SetGlobal([color = moonColor * SunTerms(direction).weight, direction](ShaderValues& global) {
        global.SetColor("_LightColor0", color);
        global.SetVector("_WorldSpaceLightPos0", {direction, 0});
    });
}

void EnviromentSettings::PushLighting() { lastSettings = currentSettings; }

void EnviromentSettings::PopLighting() {
    if (lastSettings) lastSettings->SetLighting(lastSettings->sunDirection);
}

void EnviromentSettings::PopLighting(const Held<engine::CommandBuffer>& commands) {
    if (lastSettings)
        lastSettings->SetLighting(lastSettings->sunDirection, commands);
    else
        commands->SetGlobalKeyword("_PREVIEW", false); // a preview must not leave its lighting on in a sunless scene
}

}
