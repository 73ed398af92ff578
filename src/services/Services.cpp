#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "services/AchievementService.h"
#include "services/GamePlayService.h"
#include "services/LocalNotificationsScheduler.h"
#include "services/RateAppService.h"

ENGINE_DESCRIBE(App::GamePlayService) {}
ENGINE_DESCRIBE(App::RateAppService) {}
ENGINE_DESCRIBE(App::LocalNotificationsScheduler) {}

namespace App {

bool AchievementService::CanSynchronize() { return engine::NotBuiltYet(); }
void GamePlayService::Initialize(const engine::Ref<IGameConfig>&) { engine::NotBuiltYet(); }
bool RateAppService::TryReview(bool) { return engine::NotBuiltYet(); }
void RateAppService::ShowReviewWindow(bool) { engine::NotBuiltYet(); }
void LocalNotificationsScheduler::Initialize(const engine::Ref<GameData>&) { engine::NotBuiltYet(); }

}
