/*
 * Makes the configuration reachable without a scene object at hand. When a `ConfigContainer`
 * initialises, it passes its asset to `GameConfigProvider`, which chooses a source and has
 * `GameDataCache` keep a copy.
 */
#include "foundation/settings/GameConfigProvider.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::ConfigContainer) { ENGINE_FIELD(gameConfig); }

namespace App {

GameDataCache& GameDataCache::Instance() {
    // Never deleted, so it can still be used while static objects are destroyed at exit.
    static GameDataCache& instance = *new GameDataCache;
    return instance;
}

void GameDataCache::Save(const engine::Ref<GameConfigDataform>& asset) {
    // A configuration given through `SetGameConfig` also counts as the first one.
    if (m_GameConfig) return;
    m_Copy = std::make_unique<GameConfigData>(*asset);
    m_GameConfig = m_Copy.get();
}

void GameDataCache::ClearPlayerManagers() {
    m_PlayerAttributesManager = {};
    m_PlayerBoosterAttributesManager = {};
}

GameConfigProvider& GameConfigProvider::Instance() {
    static GameConfigProvider& instance = *new GameConfigProvider;
    return instance;
}

void GameConfigProvider::Initialize(const engine::Ref<GameConfigDataform>& asset) {
    gameConfigProvider =
        useServiceLocator ? engine::Ref<IGameConfigProvider>(ServiceLocator::Get<ConfigContainer>()) : nullptr;
    // Used when the locator is switched off or has no container.
    if (!gameConfigProvider) gameConfigProvider = &GameDataCache::Instance();
    GameDataCache::Instance().Save(asset);
    m_IsInitialized = true;
}

void ConfigContainer::OnInitilize() {
    SceneObject::OnInitilize();
    GameConfigProvider::Instance().Initialize(gameConfig);
}

}
