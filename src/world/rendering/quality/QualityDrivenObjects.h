#pragma once
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/app/scene/ISceneObject.h"

namespace App {

/// What the player chose.
enum class GraphicsQuality : int32_t { Low, Medium, High, VeryHigh };

/// Leaves a scene that is played in a lower quality.
class GraphicsQualityDrivenObject final : public engine::Component, public IDestroyableSceneObject {
    ENGINE_TYPE(GraphicsQualityDrivenObject)
public:
    using GraphicsQuality = App::GraphicsQuality;
    bool TryDestroy(const engine::Ref<SceneBase>& scene) override;

    /// Destroys the object of a component whose scene is played in less than `minAllowedQuality`.
    static bool TryDestroy(const engine::Ref<SceneBase>& scene, GraphicsQuality minAllowedQuality,
                           engine::Component& component);

private:
    GraphicsQuality minAllowedQuality = GraphicsQuality::Low;
};

/// Stays on every device.
class GraphicsSwitchQualityDrivenObject final : public engine::Component, public IDestroyableSceneObject {
    ENGINE_TYPE(GraphicsSwitchQualityDrivenObject)
public:
    enum class GraphicsQuality : int32_t { Handheld = 1, Console };
    bool TryDestroy(const engine::Ref<SceneBase>&) override { return false; }

private:
    GraphicsQuality minAllowedQuality = GraphicsQuality::Handheld;
};

/// Stays, and shows itself, in the listed qualities only, and only with or without the depth buffer where that matters.
class GraphicsQualitiesDrivenObject final : public GameplayObject {
    ENGINE_TYPE(GraphicsQualitiesDrivenObject)
public:
    using GraphicsQuality = App::GraphicsQuality;
    enum class DepthUsability : int32_t { IgnoreDepthSettings, DepthOff, DepthOn };

    engine::List<GraphicsQuality> AllowedInQualities;
    DepthUsability DepthSettings = DepthUsability::IgnoreDepthSettings;

protected:
    void OnInitialize() override;
};

}
