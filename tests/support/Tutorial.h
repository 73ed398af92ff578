#pragma once
#include "engine/scene/Scene.h"
#include "foundation/app/scene/GameScene.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"

namespace support {

/// Counts the tutorial's quests as played, so that a new profile starts in a living city with nothing in its way.
inline void PassTutorialQuests() {
    const auto scene = engine::Scenes::Find<App::SceneBase>();
    auto& finished = scene->Saves()->playerSave.FinishedQuests;
    finished.AddRangeUnique(scene->GameData()->GameConfig()->TutorialConfigSettings().QuestIDs());
    finished.Save();
    auto& loot = scene->Saves()->playerSave.LootSystemSaveEntityManager.Entity(); // the gift comes with a question
    loot.LootSystemSaveData().LootRewardSystemSaveData().SetHasReceivedStartLootRewards(true);
    loot.Save();
}

}
