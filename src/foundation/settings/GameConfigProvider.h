#pragma once
#include "foundation/app/scene/SceneObject.h"
#include "foundation/settings/GameConfigDataform.h"

namespace App {

class AttributesManager;
class BoosterAttributesManager;

/// What code without a director needs: the configuration as the first scene had it, and the current hero's attributes.
class GameDataCache final : public engine::Object, public IGameConfigProvider {
public:
    static GameDataCache& Instance();

    /// Only the first call of the run counts.
    void Save(const engine::Ref<GameConfigDataform>& asset);
    engine::Ref<IGameConfig> GameConfig() const override { return m_GameConfig; }
    void SetGameConfig(const engine::Ref<IGameConfig>& config) { m_GameConfig = config; }

    /// Nothing while there is no hero.
    engine::Ref<App::AttributesManager> PlayerAttributesManager() const { return m_PlayerAttributesManager; }
    engine::Ref<App::BoosterAttributesManager> PlayerBoosterAttributesManager() const {
        return m_PlayerBoosterAttributesManager;
    }
    void InitializePlayerAttributesManager(const engine::Ref<AttributesManager>& manager) {
        m_PlayerAttributesManager = manager;
    }
    void InitializePlayerBoosterAttributesManager(const engine::Ref<BoosterAttributesManager>& manager) {
        m_PlayerBoosterAttributesManager = manager;
    }
    void ClearPlayerManagers();

private:
    std::unique_ptr<GameConfigData> m_Copy;
    engine::Ref<IGameConfig> m_GameConfig;
    engine::Ref<App::AttributesManager> m_PlayerAttributesManager;
    engine::Ref<App::BoosterAttributesManager> m_PlayerBoosterAttributesManager;
};

/// The configuration for code that has no director at hand.
class GameConfigProvider final {
public:
    static GameConfigProvider& Instance();

    void Initialize(const engine::Ref<GameConfigDataform>& asset);
    bool IsInitialized() const { return m_IsInitialized; }
    /// Only after `Initialize`.
    engine::Ref<IGameConfig> GameConfig() const { return gameConfigProvider->GameConfig(); }

    static inline bool useServiceLocator = false; ///< take the scene's own configuration in place of the first one

private:
    engine::Ref<IGameConfigProvider> gameConfigProvider;
    bool m_IsInitialized = false;
};

/// Holds the configuration of its scene.
class ConfigContainer final : public SceneObject, public IGameConfigProvider {
    ENGINE_TYPE(ConfigContainer)
public:
    engine::Ref<IGameConfig> GameConfig() const override { return gameConfig.Get(); }
    /// Before the scene is initialised.
    void SetGameConfig(const engine::Held<GameConfigDataform>& config) { gameConfig = config; }

protected:
    int GetOrder() const override { return InitOrder::GameConfig; }
    void OnInitilize() override;

private:
    engine::Held<GameConfigDataform> gameConfig;
};

}
