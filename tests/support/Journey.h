#pragma once
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/GameScene.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "support/NewProfile.h"
#include "support/Tutorial.h"

/// The game's own way from its first scene, without drawing, by a player who never played before unless it is said.
class Journey : public testing::Test {
protected:
    explicit Journey(bool hasPlayed = false, bool playsTutorial = false) {
        support::PrepareTest(hasPlayed);
        engine::Scenes::Load("First");
        EXPECT_TRUE(Arrives("Menu_Universal"));
        const auto isAskingTheCloud = [] {
            const auto views = App::ServiceLocator::Get<App::ViewsManager>();
            return views->CompareActiveViewType(App::PanelType::CloudSaveLoading) ||
                   views->CompareActiveViewType(App::PanelType::AchievementsLoading);
        };
        for (int frame = 0; frame < 400 && isAskingTheCloud(); ++frame) engine::Loop::Step(1.0 / 60);
        for (int frame = 0; frame < 31; ++frame)
            engine::Loop::Step(1.0 / 60); // a screen that closes keeps the buttons quiet for a moment
        if (!playsTutorial) support::PassTutorialQuests();
    }
    ~Journey() override { engine::Loop::ShutDown(); }

    /// Until that scene runs and the loading screen is gone; seeds chance as `StartScene` does.
    static bool Arrives(std::string_view scene) {
        for (int frame = 0; frame < 300; ++frame) {
            engine::Loop::Step(1.0 / 60);
            const auto loader = App::StandaloneSceneLoader::Instance();
            if (engine::Scenes::Active()->Name() == scene && loader && loader->IsIdle() &&
                !App::LoadingScreen::Instance()->Sceneling()->IsActive()) {
                support::SeedChance();
                return true;
            }
        }
        return false;
    }
    static engine::Ref<App::SceneLoadManager> Loader() {
        return engine::Scenes::Find<App::SceneBase>()->GetGameService<App::SceneLoadManager>();
    }
};
