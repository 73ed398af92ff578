/*
 * Creates and owns the save entities of the game.
 */
#include "foundation/app/scene/GameData.h"
#include "engine/core/Log.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

GameData::GameData() {
    m_ScenesHistory.Reserve(4);
    m_PlaceDataHistory.Reserve(3);
}
// Defined here because the `unique_ptr` needs the complete `SaveEntities` to delete it.
GameData::~GameData() = default;

engine::Ref<SaveEntities> GameData::Saves() const { return m_Saves.get(); }

void GameData::CreateSaveEntities() {
    if (m_Saves) return;
    try {
        // If the constructor throws, `m_Saves` stays empty and the test above lets a later call
        // through.
        m_Saves = std::make_unique<SaveEntities>(m_GameConfig);
    } catch (const std::exception& error) {
        engine::Log::Error("Saves Creation has failed: {0}", error.what());
    }
}

}
