/*
 * Draws a camera's full-screen effects with the passes of one shared material. Compose brings the
 * scene's picture to its target with blur, vignette and water; when only edge smoothing is left,
 * ComposeLater puts that step into a callback that runs later. AddGlow works on the finished image
 * and adds bloom. All of them go through one Painter, whose values and keywords outlast a draw, so
 * each has to reset what it set.
 */
#include "engine/render/PostProcessChain.h"

#include "engine/render/DeviceState.h"
#include "engine/render/Quality.h"
#include "engine/render/TargetPool.h"

namespace engine {
namespace {

const Name s_Source = "_Source", s_Texel = "_Texel", s_Glow = "_Glow", s_Strength = "_Strength",
           s_WaterColor = "_WaterColor";

struct Painter {
    Held<Material> material = NewAsset<Material>("Effects", Shader::Find("Effects"));
    // Pass reads `material`, which therefore has to be declared before these.
    int compose = Pass("Compose"), glow = Pass("Glow"), bright = Pass("Bright"), shrink = Pass("Shrink"),
        widen = Pass("Widen"), scale = Pass("Scale");
    ShaderValues values;

    int Pass(const char* name) const { return material->Shader()->FindPass(name); }
    void SmoothEdges(bool isOn) {
        static const Name keyword = "SMOOTH_EDGES";
        material->EnableKeyword(keyword, isOn);
    }
    // Target and viewport must be set before, and other values the pass reads must already be in
    // `values`.
    void Draw(int pass, const Held<Texture>& source) {
        values.SetTexture(s_Source, source);
        values.SetVector(s_Texel, {1.0f / float(source->Width()), 1.0f / float(source->Height()), 0, 0});
        Device::Fill(*material, pass, &values);
    }
    /// The same at half the size, and then again and again; the result is spread over ever wider circles.
    Held<Texture> Spread(const Held<Texture>& from, int firstPass, size_t most) {
        // Ends early on small pictures: from a height of 20 come steps of 10 and 5, and then no
        // more.
        std::array<Held<Texture>, 5> steps;
        size_t count = 0;
        for (Held<Texture> source = from; count < std::min(most, steps.size()) && source->Height() > 8;
             source = steps[count++]) {
            steps[count] = TargetPool::Take(
                {.width = std::max(1, source->Width() / 2), .height = std::max(1, source->Height() / 2)});
            Device::SetTarget({.color = steps[count].Get()});
            Draw(count ? shrink : firstPass, source);
        }
        // Goes back from the smallest step to the first, each drawn into the next larger one. With
        // three steps that is 2 into 1 and 1 into 0; with one or none nothing is drawn.
        for (size_t i = count; i-- > 1;) {
            Device::SetTarget({.color = steps[i - 1].Get()});
            Draw(widen, steps[i]);
        }
        // Without a step the input itself comes back, and `firstPass` has not run.
        return count ? steps[0] : from;
    }
};

Painter& P() {
    // Built on the first call, which looks up the shader and its passes, and never destroyed.
    static Painter& painter = *new Painter;
    return painter;
}

}

bool PostProcessChain::NeedsPicture(const ImageEffects& effects) {
    return effects.blur > 0 || effects.vignette > 0 || effects.underwater > 0;
}

void PostProcessChain::Compose(const ImageEffects& effects, const Held<Texture>& picture, const DrawTarget& target,
                               const Rect& area) {
    Painter& p = P();
    // A blur of 0.5 asks for 1 + 2 = 3 steps, and 1 for all 5. This has to precede SetTarget
    // below, since Spread sets targets of its own.
    p.values.SetTexture(s_Glow, effects.blur > 0 ? p.Spread(picture, p.shrink, 1 + size_t(Clamp01(effects.blur) * 4))
                                                 : picture);
    // Bloom stays 0 here; AddGlow fills that component in a draw of its own.
    p.values.SetVector(s_Strength, {0, effects.blur, effects.vignette, effects.underwater});
    p.values.SetVector(s_WaterColor, {effects.waterColor.r, effects.waterColor.g, effects.waterColor.b, 1});
    Device::SetTarget(target);
    Device::SetViewport(area);
    p.SmoothEdges(Quality::Current().SmoothsEdges());
    p.Draw(NeedsPicture(effects) ? p.compose : p.scale, picture);
    p.SmoothEdges(false);
    p.values.Clear(); // targets go back to the pool
}

bool PostProcessChain::CanWait(const ImageEffects& effects) {
    const Quality& q = Quality::Current();
    // The last condition matches the one under which AddGlow returns at once: bloom would need the
    // finished image, which does not exist yet.
    return !NeedsPicture(effects) && q.SmoothsEdges() && q.antiAliasing <= 1 &&
           (effects.bloom <= 0 || !q.hasImageEffects);
}

void PostProcessChain::ComposeLater(const Held<Texture>& picture, const DrawTarget& target) {
    Device::SetTarget({.color = picture.Get()});
    DeviceState::ClearOpacity(); // what canvases cover from now on stays sharp
    // The callback holds its own reference to the picture, which keeps it alive until the screen
    // is drawn.
    DeviceState::DivertScreen(picture, [picture, target] {
        static const Name keyword = "UNDER_CANVAS";
        Painter& p = P();
        Device::SetTarget(target);
        p.SmoothEdges(true);
        p.material->EnableKeyword(keyword, true);
        p.Draw(p.scale, picture);
        // The material is shared, so a keyword left on would change the next Compose.
        p.material->EnableKeyword(keyword, false);
        p.SmoothEdges(false);
        p.values.Clear();
    });
}

void PostProcessChain::AddGlow(const ImageEffects& effects, const DrawTarget& target, const Rect& area) {
    // From 32 rows on, the half-size copy has at least 16, which is above Spread's limit of 8. So
    // the bright pass runs at least once and the plain image is never added as glow.
    if (effects.bloom <= 0 || !Quality::Current().hasImageEffects || area.height < 32) return;
    Painter& p = P();
    const Held<Texture> half =
        TargetPool::Take({.width = std::max(1, int(area.width) / 2), .height = std::max(1, int(area.height) / 2)});
    // The glow is made from a copy, as the target itself is drawn to at the end.
    Device::Copy(target, area, {.color = half.Get()}, {0, 0, float(half->Width()), float(half->Height())});
    const Held<Texture> glow = p.Spread(half, p.bright, Quality::Current().tier > 0 ? 4 : 3);
    p.values.SetVector(s_Strength, {effects.bloom, 0, 0, 0});
    Device::SetTarget(target);
    Device::SetViewport(area);
    p.Draw(p.glow, glow);
    p.values.Clear();
}

}
