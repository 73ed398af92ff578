#pragma once
#include "activities/shop/PreviewModelPreparer.h"
#include "engine/render/Material.h"
#include "engine/ui/Sprite.h"
#include "foundation/app/scene/SceneObject.h"

namespace engine {
class Camera;
class CommandBuffer;
}

namespace App {

class EnviromentSettings;
struct PreviewSettings;

/// Renders the model of a record that has no picture into a sprite, with a camera and lighting of its own.
class PreviewModelCreator final : public SceneObject {
    ENGINE_TYPE(PreviewModelCreator)
public:
    PreviewModelCreator();
    ~PreviewModelCreator() override;

    static bool CanCreatePreview(const engine::Ref<SettingsItem>& settingsItem);
    /// Empty for a record without a model or preview settings. Leaves the service active.
    engine::Held<engine::Sprite> CreatePreview(const engine::Ref<SettingsItem>& settingsItem, engine::Vector2 pivot);
    void Activate();
    void Deactivate();
    bool IsActivate() const { return m_IsActivate; }
    bool CanUseShader(const engine::Ref<SettingsItem>& settingsItem) const;

private:
    int GetOrder() const override { return 100; }
    void OnInitilize() override;
    void OnFirstFrame() override { Sceneling()->SetPosition(m_Position); }
    engine::Held<engine::Sprite> CreatePreview(engine::Sceneling& model, const PreviewSettings& settings,
                                               engine::Vector2 pivot);

    engine::Ref<engine::Camera> m_PreviewCamera;     ///< orthographic
    engine::Vector3 m_Position{-5000, -5000, -5000}; ///< far from the playing area
    engine::Ref<engine::Sceneling> m_SpawnPosition;
    engine::Held<EnviromentSettings> m_EnviromentSettings; ///< made on first use unless set
    engine::Held<engine::Shader> m_Shader;                 ///< replaces those of the model; may be missing
    bool m_CanUseShaderForShip = false;
    engine::Vector2 m_SpriteSize{256, 256}; ///< pixels
    bool m_IsDontDestroy = true;

    PreviewModelPreparer m_PreviewModelPreparer;
    engine::Held<engine::CommandBuffer> BeforeCommandBuffer, AfterCommandBuffer; ///< set and restore the lighting
    bool m_IsActivate = false;
};

}
