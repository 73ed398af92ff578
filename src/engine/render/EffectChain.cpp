/*
 * Draws a camera's light into a target in one full-screen pass that takes bloom, blur, vignette
 * and underwater strengths together. When bloom or blur is wanted, Apply first has Soften build a
 * blurred copy through a chain of shrinking pool textures, and otherwise passes the plain light in
 * its place. One set of shader values serves each of these passes and is refilled before every
 * fill, so the order of setting and filling matters.
 */
#include "engine/render/EffectChain.h"

#include "engine/render/Quality.h"
#include "engine/render/TargetPool.h"

namespace engine {
namespace {

const Name s_Source = "_Source", s_Texel = "_Texel", s_Glow = "_Glow", s_Strength = "_Strength", s_WaterColor = "_WaterColor";

// The quality setting switches off bloom alone; blur, vignette and underwater stay as they were
// asked for.
float BloomOf(const ImageEffects& effects) { return Quality::Current().hasImageEffects ? effects.bloom : 0; }

void SetSource(ShaderValues& values, const Held<Texture>& source) {
    values.SetTexture(s_Source, source);
    values.SetVector(s_Texel, {1.0f / float(source->Width()), 1.0f / float(source->Height()), 0, 0});
}

/// The picture at half its size, with light spread over ever wider circles.
Held<Texture> Soften(const Material& material, const Held<Texture>& light, ShaderValues& values) {
    std::array<Held<Texture>, 5> steps;
    size_t count = 0;
    // `count` rises only after its step is drawn. A height of 1080 gives 540, 270, 135, 67 and 33,
    // while 100 stops after 50, 25 and 12.
    for (Held<Texture> from = light; count < steps.size() && from->Height() > 16; from = steps[count++]) {
        steps[count] = TargetPool::Take({.width = std::max(1, from->Width() / 2), .height = std::max(1, from->Height() / 2), .format = TextureFormat::R11G11B10F});
        Device::SetTarget({.color = steps[count].Get()});
        SetSource(values, from);
        Device::Fill(material, material.Shader()->FindPass("Shrink"), &values);
    }
    // Goes back up from the smallest step: with five, 4 is drawn into 3, then 3 into 2, until 0
    // holds the result. With fewer than two steps nothing runs.
    for (size_t i = count; i-- > 1;) {
        Device::SetTarget({.color = steps[i - 1].Get()});
        SetSource(values, steps[i]);
        Device::Fill(material, material.Shader()->FindPass("Widen"), &values);
    }
    // A picture at most 16 high got no steps and comes back unchanged, at its full size.
    return count ? steps[0] : light;
}

}

bool EffectChain::Needs(const ImageEffects& effects) {
    return BloomOf(effects) > 0 || effects.blur > 0 || effects.vignette > 0 || effects.underwater > 0;
}

void EffectChain::Apply(const ImageEffects& effects, const Held<Texture>& light, const DrawTarget& target, const Rect& area) {
    static const Held<Material> material = NewAsset<Material>("Effects", Shader::Find("Effects"));
    static ShaderValues& values = *new ShaderValues;
    const float bloom = BloomOf(effects);
    values.SetTexture(s_Glow, bloom > 0 || effects.blur > 0 ? Soften(*material, light, values) : light);
    // Has to follow Soften, which leaves one of its own steps as the source in the same values.
    SetSource(values, light);
    values.SetVector(s_Strength, {bloom, effects.blur, effects.vignette, effects.underwater});
    values.SetVector(s_WaterColor, ToLinear(effects.waterColor));
    // Soften also moved the device to its own targets, so the real one is set only now.
    Device::SetTarget(target);
    Device::SetViewport(area);
    Device::Fill(*material, 0, &values);
    values.Clear();   // targets go back to the pool
}

}
