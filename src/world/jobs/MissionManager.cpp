/*
 * Carries a job mission from start to result. StartMission issues a key, and the caption, reward
 * and time limit are then set under that key. FinishMission, called by a job or by the countdown,
 * pays and announces the result, then clears the mission and runs its stop callback. On success
 * the announcement may wait until a result dialog is closed, although the mission itself has
 * already ended by then.
 */
#include "world/jobs/MissionManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/ads/IAdvertisementProvider.h"
#include "foundation/sound/CameraSounds.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/jobs/MissionHud.h"

ENGINE_DESCRIBE_ENUM(App::MissionJobType) {
    type.values = {{"None", 0},   {"Transport", 1}, {"FoodTruck", 2},
                   {"Police", 3}, {"FireTruck", 4}, {"GarbageTruck", 5}};
}
ENGINE_DESCRIBE(App::MissionManager) { ENGINE_FIELD(m_SuccessSound); }

namespace App {

namespace {
constexpr int MissionSuccessText = 5006, MissionFailureText = 5007, JobLevelText = 4104, CloseResultText = 4179,
              ResultRewardText = 4034;
constexpr float ResultCaptionSeconds = 5;
}

void MissionManager::OnInitialize() {
    GameplayManager::OnInitialize();
    missionLabel = ServiceLocator::Get<MissionLabel>(false);
    missionTimer = ServiceLocator::Get<MissionTimer>(false);
    viewsManager = ServiceLocator::Get<ViewsManager>(false);
    // Borrowed from the director's saves, not owned.
    playerSave = &m_GameplayDirector->Saves()->playerSave;
    advertisementProvider = m_GameplayDirector->GetGameService<IAdvertisementProvider>();
}

void MissionManager::ShowCaption(const std::string& text, float hideAfter) {
    if (missionLabel) missionLabel->Show(text, hideAfter);
}

int MissionManager::StartMission(MissionJobType jobType, const std::string& jobText, int jobLevel, Callback afterStop) {
    rewards = 0;
    if (missionTimer) missionTimer->AbortCountdown();
    // Runs while the old mission is still the current one, so its callback can tell a replacement
    // from an ordinary end. The exchange empties the member first, so that the callback cannot run
    // twice.
    if (const Callback replaced = std::exchange(AfterStopMissionCallback, {})) replaced();
    // Counting up before use makes the first key 1, which leaves 0 free to mean that no mission
    // runs.
    m_Mission = {++counter, jobType};
    AfterStopMissionCallback = std::move(afterStop);
    // Level 0 leaves out the level line.
    const std::string level =
        jobLevel ? engine::Format("{0} {1}\n", LocalizationManager::GetLocalizedText(JobLevelText), jobLevel) : "";
    ShowCaption(level + jobText + "\n", 0);
    return m_Mission.ID;
}

void MissionManager::SetJobOn(MissionJobType type, bool isOn) {
    // Two vehicles with the same job make two entries, so the job still counts as on after one of
    // them is switched off.
    if (isOn)
        m_JobsOn.insert(type);
    else
        m_JobsOn.extract(type); // one of them
}

bool MissionManager::SetJobText(int key, const std::string& jobText) {
    if (!CompareMission(key)) return false;
    ShowCaption(jobText, 0);
    return true;
}

bool MissionManager::SetRewards(int key, int reward) {
    if (!CompareMission(key)) return false;
    // The bonus is cut to whole money: a reward of 55 with an attribute value of 0.15 adds 8, not
    // 8.25, and gives 63.
    rewards = reward + int(float(reward) * AgentExtensions::GetAttributeValuePercentual(m_GameplayDirector->Player(),
                                                                                        AttributeType::JobReward));
    return true;
}

bool MissionManager::SetRemainTime(int key, float seconds, Callback onTimeOut) {
    if (!CompareMission(key)) return false;
    if (missionTimer)
        missionTimer->StartCountdown(seconds, [self = engine::Ref(this), key, onTimeOut = std::move(onTimeOut)] {
            if (self) self->FinishMission(key, false);
            if (onTimeOut) onTimeOut();
        });
    return true;
}

Zt::Map::NativeMapIcon MissionManager::SetTargetNativeMapIcon(Zt::Map::NativeMapIcon& mapIcon,
                                                              const engine::Held<Zt::Map::MapIconDataform>& settings,
                                                              const engine::Ref<engine::Sceneling>& parent) {
    // The old icon is disabled before it is overwritten, since afterwards nothing here could reach
    // it.
    mapIcon.OnDisable();
    mapIcon = {settings, parent};
    mapIcon.OnEnable();
    return mapIcon;
}

bool MissionManager::FinishMission(int key, bool isSuccess, const std::optional<std::string>& customText,
                                   const Zt::Map::NativeMapIcon& mapIcon) {
    if (!CompareMission(key)) return false;
    mapIcon.OnDisable();
    const std::string caption =
        customText.value_or(LocalizationManager::GetLocalizedText(isSuccess ? MissionSuccessText : MissionFailureText));
    if (!isSuccess) {
        // Listeners run while the mission is still current, so CompareMission still accepts its
        // key.
        missionFailed.Raise(key);
        ShowCaption(caption, ResultCaptionSeconds);
    } else {
        CameraSounds::Play(m_SuccessSound);
        // Paid before any dialog opens, so the money does not depend on its being closed.
        Pay();
        if (!TryShowResultDialog(key, caption)) {
            ShowCaption(caption, ResultCaptionSeconds);
            AnnounceSuccess(key);
        }
    }
    if (m_Mission.ID != key) return true; // a listener has ended or replaced it already
    // Cleared before the callback, which thereby sees that nothing runs any more and may start the
    // next mission. The callback is taken out of its member for the same reason: a new one stored
    // meanwhile is kept.
    m_Mission = {};
    if (missionTimer) missionTimer->AbortCountdown();
    if (const Callback afterStop = std::exchange(AfterStopMissionCallback, {})) afterStop();
    return true;
}

bool MissionManager::TryShowResultDialog(int key, const std::string& caption) {
    // If any condition fails, the caller shows the caption and announces the success at once.
    if (!InputModeProvider::IsMobilePlatform() || rewards <= 0 || !viewsManager) return false;
    if (!advertisementProvider || !advertisementProvider->IsIntervalAlreadyPassed()) return false;
    const auto context = std::make_shared<ResultWithRewardAdsViewContext>();
    context->TitleText = caption;
    context->RewardText = CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, rewards);
    context->RewardLabelText = LocalizationManager::GetLocalizedText(ResultRewardText);
    context->CloseButtonText = LocalizationManager::GetLocalizedText(CloseResultText);
    context->IsAllowedAd = false;
    // The key travels with the dialog, because the mission is cleared long before the dialog
    // closes.
    context->Data = key;
    context->OnClose = {this, &MissionManager::OnCloseDialog};
    viewsManager->ShowView(PanelType::ResultWithRewardAds, context);
    return true;
}

void MissionManager::OnCloseDialog(const ResultWithRewardAdsViewContext& context) {
    AnnounceSuccess(context.Data.ValueOr(0));
    // On this path no result caption replaced the job text, which has no time limit and would
    // stay.
    if (missionLabel) missionLabel->Hide();
}

void MissionManager::Pay() {
    if (rewards <= 0) return;
    CurrencyManager::Add(*playerSave, rewards, CurrencyType::GameMoney);
    // The progress counts the money earned, including the attribute's bonus.
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "work", rewards);
}

void MissionManager::AnnounceSuccess(int key) {
    missionFinished.Raise(key);
    ServiceLocator::SendMessage(MessageID::Job::Completed, this, rewards);
    // Reset last, so that listeners to the event and the message can still read the amount.
    rewards = 0;
}

}
