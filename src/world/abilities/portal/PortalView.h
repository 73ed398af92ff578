#pragma once
#include "engine/core/Event.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace App {

/// Renders what is seen through a portal: from where the player's camera would stand if this portal were the other one.
class PortalView final : public engine::Component {
    ENGINE_TYPE(PortalView)
public:
    enum class Resolution : int32_t { Low = 256, Medium = 512, High = 1024, VeryHigh = 2048 };

    void StartRendering();
    void StopRendering();
    void CreateRT();
    const engine::Held<engine::Texture>& RenderTexture() const { return renderTexture; }

    engine::Event<> OnRenderTextureChanged;
    engine::Ref<engine::Camera> playerCamera;

private:
    void OnFirstFrame() override;
    void OnLateFrame(float) override;
    void OnObjectDisabled() override { StopRendering(); }
    void OnObjectDestroyed() override;

    engine::Ref<engine::Camera> portalViewCamera; ///< on a child of `portalRoot2`
    Resolution portalViewResolution = Resolution::High;
    engine::Ref<engine::Sceneling> portalRoot1, portalRoot2; ///< this portal and the other one
    engine::Held<engine::Texture> renderTexture;
};

/// Shows a `PortalView` on the renderer of its object.
class PortalMesh final : public engine::Component {
    ENGINE_TYPE(PortalMesh)
private:
    void OnObjectCreated() override;
    void ShowView();

    std::string viewTextureName = "_MainTex";
    engine::Ref<PortalView> view;
    int materialId = 0; ///< the material slot
};

}
