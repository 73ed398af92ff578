#pragma once
#include "app/scene/GameScene.h"
#include "engine/scene/Scene.h"
#include "save/SaveEntities.h"
#include "settings/IGameConfig.h"

namespace support {

/// The gift of a new profile comes with a question over the game, as soon as the tutorial is done.
inline void SkipStartLootBoxes() {
    auto& loot = engine::Scenes::Find<App::SceneBase>()->Saves()->playerSave.LootSystemSaveEntityManager.Entity();
    loot.LootSystemSaveData().LootRewardSystemSaveData().SetHasReceivedStartLootRewards(true);
    loot.Save();
}

/// Counts the tutorial's quests as played, so that a new profile starts in a living city with nothing in its way.
inline void PassTutorialQuests() {
    const auto scene = engine::Scenes::Find<App::SceneBase>();
    auto& finished = scene->Saves()->playerSave.FinishedQuests;
    finished.AddRangeUnique(scene->GameData()->GameConfig()->TutorialConfigSettings().QuestIDs());
    finished.Save();
    SkipStartLootBoxes();
}

}
