#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Ref.h"
#include "foundation/app/scene/PlaceData.h"

namespace App {

class IGameConfig;
class SaveEntities;

/// What outlives every scene change. The start scene makes it, once; it lives as long as the game.
class GameData final : public engine::Object {
public:
    GameData();
    ~GameData() override;

    engine::Ref<IGameConfig> GameConfig() const { return m_GameConfig; }
    engine::Ref<SaveEntities> Saves() const;
    /// The id of the scene loaded last.
    const std::string& CurrentScene() const { return m_CurrentScene; }
    const engine::List<std::string>& ScenesHistory() const { return m_ScenesHistory; } ///< oldest first
    engine::List<std::shared_ptr<PlaceData>>& PlaceDataHistory() {
        return m_PlaceDataHistory;
    } ///< departures, oldest first

    /// Once; when it fails the next scene load tries again.
    void CreateSaveEntities();

private:
    friend class StartScene;
    friend class StandaloneSceneLoader;
    void Enter(const std::string& sceneID) {
        m_ScenesHistory.Add(sceneID);
        m_CurrentScene = sceneID;
    }

    engine::Ref<IGameConfig> m_GameConfig;
    engine::Held<engine::Asset> m_GameConfigAsset; ///< keeps it when its start scene is gone
    std::unique_ptr<SaveEntities> m_Saves;
    std::string m_CurrentScene;
    engine::List<std::string> m_ScenesHistory;
    engine::List<std::shared_ptr<PlaceData>> m_PlaceDataHistory;
};

}
