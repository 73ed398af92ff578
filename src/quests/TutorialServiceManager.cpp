/*
 * Answers whether the tutorial is running and whether the city may spawn, from the director's
 * save, scene and config. CanSpawn builds on IsTutorial, and neither keeps any state of its own.
 */
#include "quests/TutorialServiceManager.h"
#include "engine/core/NotBuiltYet.h"
#include "save/SaveEntities.h"
#include "settings/IGameConfig.h"

namespace App {

void TutorialServiceManager::CheckTutorialState(const engine::Ref<GameplayDirectorBase>&) { engine::NotBuiltYet(); }

bool TutorialServiceManager::IsTutorial(const engine::Ref<GameplayDirectorBase>& director) {
    // The null check comes first because the rest goes through the director.
    if (!director || director->Saves()->tutorialSaveEntity.Data().State() != TutorialStateType::Ready) return false;
    const std::string& scene = director->Scene()->GameData()->CurrentScene();
    return scene == director->GameConfig()->TutorialConfigSettings().m_SceneID ||
           scene == director->GameConfig()->MenuSceneID();
}

bool TutorialServiceManager::CanSpawn(const engine::Ref<GameplayDirectorBase>& director) {
    // A null director leaves here with true, because IsTutorial is false for it and GameConfig()
    // is then not reached. An empty quest list means there is nothing to wait for.
    if (!IsTutorial(director) || director->GameConfig()->TutorialConfigSettings().m_QuestIDs.IsEmpty()) return true;
    return engine::NotBuiltYet();
}

}
