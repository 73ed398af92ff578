/*
 * Brings the game into a chosen scene by stepping the loop until each stage is reached. Both entry
 * points load the first scene, wait for a SceneLoadManager, ask it for the target and settle the
 * first-run questions in the save. Runs then confirms that the scene which came up is the one
 * asked for.
 */
#include "frontend/devtools/DirectStart.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "foundation/app/scene/GameScene.h"
#include "foundation/app/startup/StartScene.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "foundation/save/SaveEntities.h"

namespace App {
namespace {

// At 1/60 second a step this allows each wait 100 seconds of game time; after that it returns an
// empty reference.
constexpr int MaxFrames = 6000;

engine::Ref<SceneBase> RunningScene() {
    const auto loader = StandaloneSceneLoader::Instance();
    // A scene counts as running only when nothing loads and the loading screen is gone. The loader
    // is tested first, so the loading screen is not asked for before a loader exists.
    const bool isIdle = loader && loader->IsIdle() && !LoadingScreen::Instance()->Sceneling()->IsActive();
    return isIdle ? engine::Scenes::Find<SceneBase>() : engine::Ref<SceneBase>();
}

engine::Ref<SceneBase> StepUntilSceneRuns() {
    for (int frame = 0; frame < MaxFrames && !engine::Loop::IsQuitting(); ++frame) {
        engine::Loop::Step(1.0 / 60);
        if (const auto scene = RunningScene()) return scene;
    }
    return {};
}

/// The loader of the start scene, before that asks for the menu.
engine::Ref<SceneLoadManager> StepUntilItStarts() {
    for (int frame = 0; frame < MaxFrames && !engine::Loop::IsQuitting(); ++frame) {
        engine::Loop::Step(1.0 / 60);
        const auto start = engine::Scenes::Find<StartScene>();
        if (const auto loader = start ? start->GetGameService<SceneLoadManager>() : nullptr) return loader;
    }
    return {};
}

void SkipFirstQuestions(SaveEntities& saves) {
    // Changes only a tutorial that is ready to begin; one in another state stays as it is.
    if (TutorialSaveData& tutorial = saves.tutorialSaveEntity.Data(); tutorial.State() == TutorialStateType::Ready)
        tutorial.SetState(TutorialStateType::Skip);
    // Nor does the question about the first loot boxes interrupt.
    LootSystemSaveEntity& loot = saves.playerSave.LootSystemSaveEntityManager.Entity();
    loot.LootSystemSaveData().LootRewardSystemSaveData().SetHasReceivedStartLootRewards(true);
    loot.Save();
}

bool Runs(const std::string& sceneID) {
    const auto scene = StepUntilSceneRuns();
    // The wait accepts whichever scene runs, hence the comparison of ids.
    return scene && scene->GameData()->CurrentScene() == sceneID;
}

}

bool StartInScene(const std::string& sceneID) {
    engine::Scenes::Load("First");
    const auto menu = StepUntilSceneRuns();
    if (!menu) return false;
    SkipFirstQuestions(*menu->Saves());
    menu->GetGameService<SceneLoadManager>()->LoadScene(sceneID);
    return Runs(sceneID);
}

bool StartPastMenu(const std::string& sceneID) {
    engine::Scenes::Load("First");
    const auto loader = StepUntilItStarts();
    if (!loader) return false;
    loader->LoadScene(sceneID);
    const auto saves = engine::Scenes::Find<StartScene>()->Saves();
    if (!saves) return false;
    // No frame is stepped between LoadScene and this, so the answers are set before the wait for
    // the new scene begins.
    SkipFirstQuestions(*saves);
    return Runs(sceneID);
}

}
