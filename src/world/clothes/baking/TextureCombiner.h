#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace App {

/// One layer that is painted into a material's textures. Every picture may be missing.
struct MulTexProperty {
    ENGINE_RECORD(MulTexProperty)
    std::string name;
    engine::Held<engine::Texture> tex;  ///< with alpha, which also weighs `bump`
    engine::Held<engine::Texture> bump; ///< a normal map
    engine::Held<engine::Texture> texSpecular;
    engine::Held<engine::Texture> texMask; ///< where `maskColor` applies
    engine::Color maskColor{1, 1, 1, 1};
    int dx = 0, dy = 0; ///< pixels from the top left, with `saveOriginalSize`
    float ratio = 0;
    bool useBackgroundSpecular = true;
    float specularRatio = 0;
    bool saveOriginalSize = false; ///< otherwise `tex` is stretched over the whole texture
};

/// Paints layers over one texture on the GPU.
class RenderChannel {
public:
    RenderChannel(std::string_view shaderName, const engine::Held<engine::Texture>& original);
    virtual ~RenderChannel() = default;

    /// A new texture with mips; the original itself when nothing was painted.
    engine::Held<engine::Texture> Render(std::span<const MulTexProperty> layers);

protected:
    virtual void ApplyProperty(const MulTexProperty& layer) = 0;
    /// From the latest result into a pooled target, which frees the one before.
    void RenderToTexture(int pass);

    engine::Held<engine::Material> _material; ///< missing without the shader
    engine::Held<engine::Texture> _originalTexture;

private:
    engine::Held<engine::Texture> _currentTex;
};

class RenderChannelDiffuse final : public RenderChannel {
public:
    explicit RenderChannelDiffuse(const engine::Held<engine::Texture>& original)
        : RenderChannel("Custom/DifCombine", original) {}

private:
    enum PassDiff { PassBase, PassColorMask, PassSpecular, PassBaseEx };
    void ApplyProperty(const MulTexProperty& layer) override;
};

class RenderChannelBump final : public RenderChannel {
public:
    explicit RenderChannelBump(const engine::Held<engine::Texture>& original)
        : RenderChannel("Custom/NormCombine", original) {}

private:
    void ApplyProperty(const MulTexProperty& layer) override;
};

struct TextureCombiner {
    /// Replaces the material's `_MainTex` and `_BumpMap` by copies with the layers painted in, in order.
    static void Apply(engine::Material& material, std::span<const MulTexProperty> layers);
};

/// Paints authored layers into a material before the first frame.
class RenderTextureCombiner final : public engine::Component {
    ENGINE_TYPE(RenderTextureCombiner)
public:
    const engine::List<MulTexProperty>& GetPropertyArray() const { return _multexProperties; }
    void SetPropertyArray(engine::List<MulTexProperty> layers) { _multexProperties = std::move(layers); }
    void ApplyProperties();

private:
    void OnFirstFrame() override { ApplyProperties(); }

    engine::List<MulTexProperty> _multexProperties;
    engine::Held<engine::Material> _materialRT; ///< without it, the own material of the renderer beside it
};

}
