/*
 * Paints clothing and tattoo layers into a material's colour and normal textures on the GPU.
 * TextureCombiner::Apply runs one channel for each texture that the material has; the channel
 * starts from the original and lets each layer draw over the latest result. What was painted is
 * then read back into a new texture, which replaces the old one in the material.
 */
#include "world/clothes/baking/TextureCombiner.h"
#include "engine/core/Log.h"

#include "engine/core/Describe.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "engine/render/TargetPool.h"

ENGINE_DESCRIBE(App::MulTexProperty) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(tex);
    ENGINE_FIELD(bump);
    ENGINE_FIELD(texSpecular);
    ENGINE_FIELD(texMask);
    ENGINE_FIELD(maskColor);
    ENGINE_FIELD(dx);
    ENGINE_FIELD(dy);
    ENGINE_FIELD(ratio);
    ENGINE_FIELD(useBackgroundSpecular);
    ENGINE_FIELD(specularRatio);
    ENGINE_FIELD(saveOriginalSize);
}
ENGINE_DESCRIBE(App::RenderTextureCombiner) {
    ENGINE_FIELD(_multexProperties);
    ENGINE_FIELD(_materialRT);
}

namespace App {

using engine::Held, engine::Texture;

// A missing shader is logged and leaves `_material` empty, in which case Render returns the
// original unchanged.
RenderChannel::RenderChannel(std::string_view shaderName, const Held<Texture>& original) : _originalTexture(original) {
    if (const auto shader = engine::Shader::Find(shaderName))
        _material = engine::NewAsset<engine::Material>(std::string(shaderName), shader);
    else
        engine::Log::Error("Shader {0} is not found!", shaderName);
}

Held<Texture> RenderChannel::Render(std::span<const MulTexProperty> layers) {
    if (!_material || !_originalTexture) return _originalTexture;
    _currentTex = _originalTexture;
    for (const MulTexProperty& layer : layers) ApplyProperty(layer);
    // Moves the result out, so the channel does not hold on to the pooled target after this call.
    const Held<Texture> result = std::exchange(_currentTex, {});
    if (result == _originalTexture) return result;
    // The target belongs to a pool and may be reused, so the picture is copied into a texture of
    // its own. Name and wrap mode are carried over from the original.
    const auto combined = Texture::From(_originalTexture->Name(), result->ReadPicture());
    combined->SetWrap(_originalTexture->Wrap());
    return combined;
}

void RenderChannel::RenderToTexture(int pass) {
    // The source is still held while the target is taken, so the two differ. Keeping its size
    // preserves the original's resolution through all passes.
    const auto target = engine::TargetPool::Take({.width = _currentTex->Width(), .height = _currentTex->Height()});
    engine::Drawing::Blit(_currentTex, {target.Get()}, _material.Get(), pass);
    _currentTex = target;
}

// The order matters: the tint covers the picture just painted, and the specular pass comes last.
// Each pass is skipped without its texture.
void RenderChannelDiffuse::ApplyProperty(const MulTexProperty& layer) {
    engine::ShaderValues& values = _material->Values();
    values.SetFloat("_specular_ratio", layer.specularRatio);
    if (layer.tex) {
        if (layer.saveOriginalSize) {
            const double width = _originalTexture->Width(), height = _originalTexture->Height();
            values.SetFloat("_x_offset", float(layer.dx / width));
            // `dy` counts from the top but the offset from the bottom. With a height of 1024, a
            // picture 256 high and `dy` 64, it is (1024 - 256 - 64) / 1024 = 0.6875, and `_v_div`
            // is 4.
            values.SetFloat("_y_offset", float((height - layer.tex->Height() - layer.dy) / height));
            values.SetFloat("_u_div", float(width / layer.tex->Width()));
            values.SetFloat("_v_div", float(height / layer.tex->Height()));
        }
        // Keeps the picture from repeating beyond its edges. This changes the layer's texture
        // itself, which stays clamped afterwards.
        layer.tex->SetWrap(engine::TextureWrap::Clamp);
        values.SetTexture("_CombaineTex", layer.tex);
        RenderToTexture(layer.saveOriginalSize ? PassBaseEx : PassBase);
    }
    if (layer.texMask) {
        values.SetColor("_mask_color", layer.maskColor);
        values.SetTexture("_MaskTex", layer.texMask);
        RenderToTexture(PassColorMask);
    }
    if (layer.texSpecular) {
        values.SetTexture("_SpecularTex", layer.texSpecular);
        RenderToTexture(PassSpecular);
    }
}

void RenderChannelBump::ApplyProperty(const MulTexProperty& layer) {
    // The normal map is weighed by the alpha of `tex`, so a layer needs both. Layers that only
    // tint leave the normals alone.
    if (!layer.bump || !layer.tex) return;
    _material->Values().SetTexture("_CombaineTex", layer.bump);
    _material->Values().SetTexture("_Alpha", layer.tex);
    RenderToTexture(0);
}

void TextureCombiner::Apply(engine::Material& material, std::span<const MulTexProperty> layers) {
    engine::ShaderValues& values = material.Values();
    if (const auto diffuse = values.GetTexture("_MainTex"))
        values.SetTexture("_MainTex", RenderChannelDiffuse(diffuse).Render(layers));
    if (const auto bump = values.GetTexture("_BumpMap"))
        values.SetTexture("_BumpMap", RenderChannelBump(bump).Render(layers));
}

// The results go back into the same material, so a second call paints over the textures of the
// first. Without `_materialRT` there must be a renderer beside this component.
void RenderTextureCombiner::ApplyProperties() {
    TextureCombiner::Apply(_materialRT ? *_materialRT : *FindComponent<engine::Renderer>()->OwnMaterial(),
                           _multexProperties);
}

}
