#include "frontend/devtools/DirectStart.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "foundation/app/scene/GameScene.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "foundation/save/SaveEntities.h"

namespace App {
namespace {

engine::Ref<SceneBase> RunningScene() {
    const auto loader = StandaloneSceneLoader::Instance();
    const bool isIdle = loader && loader->IsIdle() && !LoadingScreen::Instance()->Sceneling()->IsActive();
    return isIdle ? engine::Scenes::Find<SceneBase>() : engine::Ref<SceneBase>();
}

engine::Ref<SceneBase> StepUntilSceneRuns() {
    constexpr int MaxFrames = 6000;
    for (int frame = 0; frame < MaxFrames && !engine::Loop::IsQuitting(); ++frame) {
        engine::Loop::Step(1.0 / 60);
        if (const auto scene = RunningScene()) return scene;
    }
    return {};
}

}

bool StartInScene(const std::string& sceneID) {
    engine::Scenes::Load("First");
    const auto menu = StepUntilSceneRuns();
    if (!menu) return false;
    if (TutorialSaveData& tutorial = menu->Saves()->tutorialSaveEntity.Data();
        tutorial.State() == TutorialStateType::Ready)
        tutorial.SetState(TutorialStateType::Skip);
    // Nor does the question about the first loot boxes interrupt.
    LootSystemSaveEntity& loot = menu->Saves()->playerSave.LootSystemSaveEntityManager.Entity();
    loot.LootSystemSaveData().LootRewardSystemSaveData().SetHasReceivedStartLootRewards(true);
    loot.Save();
    menu->GetGameService<SceneLoadManager>()->LoadScene(sceneID);
    const auto scene = StepUntilSceneRuns();
    return scene && scene->GameData()->CurrentScene() == sceneID;
}

}
