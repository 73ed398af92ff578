#pragma once
#include "foundation/app/scene/SceneObject.h"

namespace App {

class GamePlayService;
class IGameConfig;

/// The platform's online services, started once and kept for all scenes.
class VelmoGamingService final : public engine::Component {
    ENGINE_TYPE(VelmoGamingService)
public:
    static engine::Ref<VelmoGamingService> Instance() { return m_Instance; }

    void Initialize(const engine::Ref<IGameConfig>& gameConfig);
    /// Not awaited: the result is only logged.
    void InitializeAsync() { InitializeVelmoService(); }
    void InitializeVelmoService();
    /// Cloud saving can be offered: the services run, and the player is signed in.
    bool IsReady() const;

private:
    void OnObjectCreated() override;

    std::string m_Environment; ///< players always get "production"
    engine::Ref<IGameConfig> m_GameConfig;

    static engine::Ref<VelmoGamingService> m_Instance;
};

/// Starts the online services with its scene, after everything else.
class StartAppServices final : public engine::Component, public ISceneObject {
    ENGINE_TYPE(StartAppServices)
public:
    int Order() const override { return 1000; }
    bool IsInitialized() const override { return m_IsInitialized; }
    bool IsReadyForActivation() override { return true; }
    void Initialize(const engine::Ref<SceneBase>& scene) override;
    void Run(const engine::Ref<SceneBase>&) override {}
    void Deinitialize() override {}
    void Update(float) override {}
    void LowMemoryWarning() override {}

private:
    engine::Ref<VelmoGamingService> m_VelmoGamingService;
    engine::Ref<GamePlayService> m_GamePlayService;
    bool m_IsInitialized = false;
};

class MenuStartAppServices final : public SceneObject {
    ENGINE_TYPE(MenuStartAppServices)
protected:
    int GetOrder() const override { return InitOrder::Managers; }
};

}
