/*
 * Brings up the online services from a scene object and keeps one service component across scenes.
 * The first VelmoGamingService created claims the static instance and detaches itself from its
 * scene; later ones destroy themselves. StartAppServices then hands the scene's game config to the
 * instance that was kept, and to the game-play service if there is one.
 */
#include "foundation/app/startup/AppServices.h"
#include "engine/core/Log.h"
#include "engine/platform/GameServices.h"
#include "engine/platform/OnlineServices.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/services/GamePlayService.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::VelmoGamingService) { ENGINE_FIELD(m_Environment); }
ENGINE_DESCRIBE(App::StartAppServices) {
    ENGINE_FIELD(m_VelmoGamingService);
    ENGINE_FIELD(m_GamePlayService);
}
ENGINE_DESCRIBE(App::MenuStartAppServices) {}

namespace App {

engine::Ref<VelmoGamingService> VelmoGamingService::m_Instance;

void VelmoGamingService::OnObjectCreated() {
    // Leaves before the detaching below, so a second copy neither replaces the instance nor
    // outlives its scene.
    if (m_Instance) return Sceneling()->Destroy();
    m_Instance = this;
    Sceneling()->SetParent({}); // its parent goes with its scene
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void VelmoGamingService::Initialize(const engine::Ref<IGameConfig>& gameConfig) {
    m_GameConfig = gameConfig;
    InitializeAsync();
}

void VelmoGamingService::InitializeVelmoService() {
    // The result comes through the callback, where an empty text means success.
    engine::OnlineServices::Initialize("production", [](const std::string& error) {
        if (error.empty())
            engine::Log::Info("VelmoGamingService has been successfully initialized.");
        else
            engine::Log::Error("VelmoGamingService failed to initialize with error: {0}.", error);
    });
}

bool VelmoGamingService::IsReady() const {
    return engine::OnlineServices::IsInitialized() && engine::GameServices::IsSignedIn();
}

void StartAppServices::Initialize(const engine::Ref<SceneBase>& scene) {
    const engine::Ref<IGameConfig> config = scene->GameData()->GameConfig();
    // Its own one is destroyed if an earlier scene's instance was kept.
    if (const auto service = VelmoGamingService::Instance()) service->Initialize(config);
    if (m_GamePlayService) m_GamePlayService->Initialize(config);
    // Says that the calls were made, not that the services are up: the callback may still be
    // outstanding.
    m_IsInitialized = true;
}

}
