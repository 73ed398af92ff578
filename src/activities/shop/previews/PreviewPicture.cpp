/*
 * Supplies the lighting and the colours for a model preview and takes the picture. Take renders
 * the camera once into a temporary texture, with one command buffer run before the opaque stage
 * and the other after the effects, then makes the sprite from the pixels read back. Camera and
 * global environment are borrowed: the buffers are removed and the fog density is put back after
 * the render, while the transparent background stays set on the camera.
 */
#include "activities/shop/previews/PreviewPicture.h"

#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"
#include "world/rendering/voxel/EnviromentSettings.h"

namespace App {

using engine::Held;

Held<EnviromentSettings> PreviewPicture::DefaultLighting() {
    const auto lighting = engine::NewAsset<EnviromentSettings>("Preview lighting");
    lighting->lightingType = LightingType::Preview;
    lighting->sunGradient = lighting->skyGradient =
        engine::Gradient({{0, {1, 1, 1, 1}}, {0.5f, {0.8f, 0.5f, 0.2f, 1}}});
    lighting->ambientGradient = engine::Gradient({{0, {0.4f, 0.5f, 0.8f, 1}}, {1, {1, 1, 1, 1}}});
    return lighting;
}

void PreviewPicture::Brighten(const engine::Sceneling& model, const Held<engine::Shader>& shader) {
    constexpr float Brightness = 1.1f;
    engine::List<engine::Ref<engine::Renderer>> renderers;
    model.FindAllInChildren(renderers);
    for (const auto& renderer : renderers) {
        const Held<engine::Material> material = renderer->OwnMaterial();
        if (!material) continue;
        if (shader) material->SetShader(shader);
        const engine::Color color = material->MainColor();
        const float value = std::max({color.r, color.g, color.b});
        // Scales all channels by one factor, so the hue stays: (0.5, 0.25, 0) has the value 0.5,
        // is multiplied by 2.2 and becomes (1.1, 0.55, 0). Black has no hue to keep and turns into
        // an even 1.1, which also avoids a division by zero.
        const auto raise = [&](float channel) { return value > 0 ? channel * Brightness / value : Brightness; };
        material->SetMainColor({raise(color.r), raise(color.g), raise(color.b), color.a});
    }
}

Held<engine::Sprite> PreviewPicture::Take(engine::Camera& camera, engine::Vector2 size, engine::Vector2 pivot,
                                          const Held<engine::CommandBuffer>& lighting,
                                          const Held<engine::CommandBuffer>& restore) {
    const auto target = engine::NewAsset<engine::Texture>(
        "Preview target", engine::TextureInfo{.width = int(size.x), .height = int(size.y), .hasDepth = true});
    camera.SetBackground(engine::Camera::Background::Color);
    camera.SetBackgroundColor({0, 0, 0, 0});
    camera.AddCommands(engine::CameraStage::BeforeOpaque, lighting);
    camera.AddCommands(engine::CameraStage::AfterEffects, restore);
    const float fog = std::exchange(engine::Environment::Current().fogDensity, 0.0f); // the camera stands far off
    camera.Render(target);
    engine::Environment::Current().fogDensity = fog;
    // The same camera serves the next picture, where buffers left on it would run again beside the
    // new ones.
    camera.RemoveCommands(engine::CameraStage::BeforeOpaque, lighting);
    camera.RemoveCommands(engine::CameraStage::AfterEffects, restore);
    const auto sprite = engine::Sprite::Of(engine::Texture::From("Preview", target->ReadPicture(), false));
    sprite->SetPivot(pivot);
    return sprite;
}

}
