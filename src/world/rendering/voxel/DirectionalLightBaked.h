#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Component.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "world/rendering/voxel/EnviromentSettings.h"

namespace engine {
class Light;
}

namespace App {

/// On the scene's sun: applies the lighting again whenever the sun has turned far enough.
class DirectionalLightBakedBase : public engine::Component {
    ENGINE_TYPE(DirectionalLightBakedBase)
public:
    DirectionalLightBakedBase();
    ~DirectionalLightBakedBase() override;

    /// The sun that initialised last.
    static engine::Ref<DirectionalLightBakedBase> Instance() { return s_Instance; }
    static void RecalculateLighting();
    /// These two set the global values only: no keywords, and the current settings stay.
    static void SetLighting(engine::Vector3 towardsSun, engine::Color sunColor, float sunIntensity,
                            engine::Color skyColor, engine::Color ambientColor, float diffuseIBL, float specularIBL);
    static void SetLighting(engine::Vector3 towardsSun, const engine::Held<EnviromentSettings>& settings);

    /// Shadows that are on become soft ones.
    void UpdateSettings();
    void UpdateLighting();
    void UpdateShadows();
    static void EnableShadowKeywords();
    static void DisableShadowKeywords();
    void ReleaseCommandBuffer();

    bool rebake = true;
    engine::Ref<engine::Light> sun;
    engine::Held<EnviromentSettings> enviromentSettings; ///< may be missing
    std::function<void()> UpdatedLight;                  ///< after a re-bake, unless the sun is far below the horizon
    float UpdateDeadZoneAngle = 2;                       ///< degrees
    engine::Vector3 SkyWeight{1, 1, 1};                  ///< x: the daylight weight of the last re-bake

protected:
    void Initialize_Internal();
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFirstFrame() override;
    void OnFrame(float) override;

private:
    static engine::Ref<DirectionalLightBakedBase> s_Instance;

    engine::Vector3 lastDir; ///< forward at the last re-bake
    float dot = 0;           ///< height of the sun, -1..1
    std::string textureSemanticName = "_ShadowMapTextureCopy";
    bool reset = false;                                ///< the command buffer is rebuilt in the next frame
    engine::Held<engine::CommandBuffer> commandBuffer; ///< runs after the shadow map is drawn
};

/// The game's sun: also follows the player's shadows option.
class DirectionalLightBaked final : public DirectionalLightBakedBase, public IGameplayObject {
    ENGINE_TYPE(DirectionalLightBaked)
public:
    bool GetIsReadyForRun() override { return true; }
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) override;
    void Deinitialize() override;
    void Run() override {}

    void CheckShadowEnabled();
    /// Sets the shadow quality and distance that the option stands for.
    static void TurnShadowsOn();

private:
    void OnShawdowEnabledChange(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<GameplayDirectorBase> m_gameplayDirector;
    bool forceShadow = false; ///< whatever the option says
};

}
