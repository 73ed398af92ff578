/*
 * Answers questions about the tutorial from the director's saves and config, and keeps no state of
 * its own. The quest list in the tutorial config is the common source: the tutorial is finished
 * when the save holds each quest on it, and spawning waits for the first one.
 */
#include "foundation/app/startup/TutorialChecks.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/QuestSettings.h"

namespace App {

static const engine::List<std::string>& TutorialQuestIDs(const engine::Ref<GameplayDirectorBase>& director) {
    return director->GameConfig()->TutorialConfigSettings().QuestIDs();
}

bool TutorialChecks::IsTutorial(const Director& director) {
    // A null director is allowed here, and so in CanSpawn too; the other checks dereference it at
    // once.
    if (!director || director->Saves()->tutorialSaveEntity.Data().State() != TutorialStateType::Ready) return false;
    const std::string& scene = director->Scene()->GameData()->CurrentScene();
    return scene == director->GameConfig()->TutorialConfigSettings().m_SceneID ||
           scene == director->GameConfig()->MenuSceneID();
}

bool TutorialChecks::IsFinishedQuest(const Director& director, const std::string& questID) {
    return director->Saves()->playerSave.FinishedQuests.Contains(questID);
}

bool TutorialChecks::IsFinishedTutorial(const Director& director) {
    // Looks for a quest that is not finished. With A and B listed and only A finished, it finds B
    // and answers false; an empty list counts as finished.
    return !TutorialQuestIDs(director).Find([&](const std::string& id) { return !IsFinishedQuest(director, id); });
}

bool TutorialChecks::IsTutorialQuest(const Director& director, const std::string& questID) {
    return TutorialQuestIDs(director).Contains(questID);
}

bool TutorialChecks::CanSpawn(const Director& director) {
    // The order matters: the first ID is read only from a list that is not empty. With quests A
    // and B, spawning begins once A is finished, while IsFinishedTutorial still answers false.
    return !IsTutorial(director) || TutorialQuestIDs(director).IsEmpty() ||
           IsFinishedQuest(director, TutorialQuestIDs(director)[0]);
}

}
