#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "services/AchievementService.h"
#include "services/GamePlayService.h"
#include "services/LocalNotificationsScheduler.h"
#include "services/MusicPlayer.h"
#include "services/RateAppService.h"

ENGINE_DESCRIBE(App::GamePlayService) {}
ENGINE_DESCRIBE(App::RateAppService) {}
ENGINE_DESCRIBE(App::LocalNotificationsScheduler) {}
ENGINE_DESCRIBE(App::MusicPlayer) {}

namespace App {

bool AchievementService::CanSynchronize() { return engine::NotBuiltYet(); }
void GamePlayService::Initialize(const engine::Ref<IGameConfig>&) { engine::NotBuiltYet(); }
bool RateAppService::TryReview(bool) { return engine::NotBuiltYet(); }
void RateAppService::ShowReviewWindow(bool) { engine::NotBuiltYet(); }
void LocalNotificationsScheduler::Initialize(const engine::Ref<GameData>&) { engine::NotBuiltYet(); }
void MusicPlayer::OnCitySceneInitialized(const SettingsSaveEntity&) { engine::NotBuiltYet(); }
void MusicPlayer::Play(bool) { engine::NotBuiltYet(); }
void MusicPlayer::Stop() { engine::NotBuiltYet(); }
void MusicPlayer::SetIsAutoPlay(bool) { engine::NotBuiltYet(); }
bool MusicPlayer::IsIgnoredClip(const engine::Held<engine::AudioClip>&) const { return engine::NotBuiltYet(); }

}
