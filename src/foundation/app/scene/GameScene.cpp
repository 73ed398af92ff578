/*
 * Gives scene roots their user interface and their first actions. `OnInitializationStart` asks the
 * virtual `GetGUIBlueprint` for a template and puts an instance under the root, and
 * `OnDeinitialize` destroys it. The main menu chooses one follow-up when it runs; the city scene
 * announces its initialisation.
 */
#include "foundation/app/scene/GameScene.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/AchievementsLoadingViewContext.h"
#include "foundation/save/CloudUtils.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/AchievementService.h"
#include "foundation/services/GamePlayService.h"
#include "foundation/services/RateAppService.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::GameScene) {}
ENGINE_DESCRIBE(App::MainMenuScene) {}
ENGINE_DESCRIBE(App::CityGameScene) {}
ENGINE_DESCRIBE(App::MiniGameScene) {}
ENGINE_DESCRIBE(App::HairdressingSaloneScene) {}
ENGINE_DESCRIBE(App::DummyGameScene) {}
ENGINE_DESCRIBE(App::LootScene) {}
ENGINE_DESCRIBE(App::AssetsDownloaderScene) {}

namespace App {

void GameScene::OnInitializationStart() {
    const auto link = GetGUIBlueprint();
    const auto blueprint = link.Load();
    // Without a loaded template the scene goes on and `m_GUI` stays empty.
    if (!blueprint) return;
    // `SceneBase` collects services and scene objects only after this step, so it searches the new
    // interface along with the rest of the root.
    m_GUI = blueprint->Instantiate(Sceneling());
    m_GUI->SetSiblingIndex(0);
    m_GUI->SetActive(true);
}

void GameScene::OnDeinitialize() {
    if (m_GUI) m_GUI->Destroy();
    m_GUI = {};
}

engine::AssetLink<engine::Blueprint> MainMenuScene::GetGUIBlueprint() const {
    return GameData()->GameConfig()->MenuGUIBlueprint();
}

void MainMenuScene::OnRun() {
    if (CloudUtils::IsCloudEnable() && Saves() && Saves()->CanTrySynchronizeCloudService()) {
        ServiceLocator::SendMessage(MessageID::Cloud::TrySynchronize, this, false);
    } else if (GamePlayService::IsAchievemtsAvailable() && AchievementService::CanSynchronize()) {
        const auto views = ServiceLocator::Get<ViewsManager>();
        // Without a views manager nothing is offered here, not even the rating.
        if (!views) return;
        auto context = std::make_shared<AchievementsLoadingViewContext>();
        context->IsTryRateReview = true;
        // The reference is tested because the menu may be gone when the view closes. The flag is
        // read from the closed context, so clearing it while the view is open suppresses the
        // rating.
        context->OnCloseView = [self = engine::Ref(this)](const AchievementsLoadingViewContext& closed) {
            if (self && closed.IsTryRateReview) self->TryRateReview(false);
        };
        views->ShowView(PanelType::AchievementsLoading, context, false);
    } else {
        TryRateReview(true);
    }
}

void MainMenuScene::TryRateReview(bool isShowNested) {
    // Sought among the kept objects, not in the scene; without the service nothing happens.
    if (const auto service = DontDestroyOnLoadManager::GetComponent<RateAppService>()) service->TryReview(isShowNested);
}

engine::AssetLink<engine::Blueprint> CityGameScene::GetGUIBlueprint() const {
    return GameData()->GameConfig()->GameGUIBlueprint();
}

// Sent after the services and scene objects went through `Initialize`, but before the scene waits
// for them to be ready.
void CityGameScene::OnInitialize() { ServiceLocator::SendMessage(MessageID::Game::Initialized, this); }

}
