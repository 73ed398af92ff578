/*
 * Decides which start-up notices and gifts are due and hands them out: loot boxes once, a notice
 * for each active booster, and a daily question about unspent skill points. The conditions are
 * checked in IsAllowedExecution_Internal; the work is done in Execute_Internal, which may be
 * called again each frame until IsExecuted is set. The daily limit rests on a saved record, which
 * must be loaded before the conditions are checked.
 */
#include "activities/startup/StartUpCheckers.h"
#include "activities/quests/TutorialServiceManager.h"
#include "activities/quests/screens/LevelUpNotifyControl.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/util/time/DateTimeService.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/player/progression/BoosterAttributesManager.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::StartUpSystemSettingsBase) { ENGINE_FIELD(m_StartDelay); }
ENGINE_DESCRIBE(App::BoosterActivateSystemSettings) { ENGINE_FIELD(betweenDelay); }
ENGINE_DESCRIBE(App::LootStartRewardSystemSettings) {
    ENGINE_FIELD(m_LootBoxIDs);
    ENGINE_FIELD(m_RarityTextColors);
}
ENGINE_DESCRIBE(App::FreeSkillsPointNotifySystemSettings) {}
ENGINE_DESCRIBE(App::StartUpCheckerServiceData) {
    ENGINE_FIELD(m_BoosterActivateSystemSettings);
    ENGINE_FIELD(m_LootStartRewardSystemSettings);
    ENGINE_FIELD(m_FreeSkillsPointNotifySystemSettings);
}

namespace App {

// --- Once a day

void StartUpCheckerBase::LoadExecutedData() {
    // A record that is not found is replaced by a new one with time 0, which stays out of the
    // saved list until SaveExecutedTime adds it.
    m_SaveData = m_GameplayDirector->Saves()->MonitoringDataSaveEntity.StartUpCheckerSaveData.Find(GetID());
    if (m_SaveData) return;
    m_SaveData = std::make_shared<StartUpCheckerSaveDataItem>();
    m_SaveData->Initialize(GetID(), 0);
}

// Compares calendar days, not elapsed hours: after a run at 23:50 the next is allowed at 00:10,
// but after one at 00:10 not before midnight. Without a loaded record there is no limit.
bool StartUpCheckerBase::CanExecutedByTime() const {
    return !m_SaveData || engine::DateTime{m_SaveData->Start()}.Date() != DateTimeService::Now().Date();
}

void StartUpCheckerBase::SaveExecutedTime() {
    if (!m_SaveData) return;
    MonitoringDataSaveEntity& saved = m_GameplayDirector->Saves()->MonitoringDataSaveEntity;
    m_SaveData->Initialize(GetID(), DateTimeService::Now().ticks);
    saved.StartUpCheckerSaveData.Add(m_SaveData);
    saved.Save();
}

// --- A gift of loot boxes, once

bool LootRewardStartUpChecker::IsAllowedExecution_Internal() {
    // Kept for Execute_Internal, which uses the pointer unchecked, so the permission check must
    // run before it.
    lootSystemSaveEntity = &m_GameplayDirector->Saves()->playerSave.LootSystemSaveEntityManager.Entity();
    return !LimitedGameModeHelper::IsLimitedGameMode(m_GameplayDirector) &&
           m_GameplayDirector->GameConfig()->IsAllowedLoots() &&
           !lootSystemSaveEntity->LootSystemSaveData().LootRewardSystemSaveData().HasReceivedStartLootRewards();
}

void LootRewardStartUpChecker::Execute_Internal(float) {
    IsExecuted = true;
    // An id without a box in the settings is skipped, and the gift still counts as received.
    for (const std::string& id : Settings->LootBoxIDs())
        if (const auto box = SettingsManager::LootBoxSettings()->Find(id))
            LootSystemManager::ReceiveReward(std::make_shared<LootBoxSaveData>(box->LootBoxID(), box->Rarity()),
                                             Settings->RarityTextColors(), m_GameplayDirector->Saves()->playerSave,
                                             false);
    // Set and saved only after the loop, and before OnExecuted, so that listeners find the gift
    // already recorded.
    lootSystemSaveEntity->LootSystemSaveData().LootRewardSystemSaveData().SetHasReceivedStartLootRewards(true);
    lootSystemSaveEntity->Save();
    ExecutedInThisLaunchGame = true;
    OnExecuted.Raise(this);
}

// --- Each active booster is announced

void BoosterActivateStartUpChecker::Initialize_Internal(const StartUpCheckerServiceData::SettingsList& settings) {
    StartUpChecker::Initialize_Internal(settings);
    // May be null; the notices then appear without a sound.
    m_CameraSounds = ServiceLocator::Get<CameraSounds>(false);
}

bool BoosterActivateStartUpChecker::IsAllowedExecution_Internal() {
    return !TutorialServiceManager::IsTutorial(m_GameplayDirector) &&
           m_GameplayDirector->GameConfig()->Boosters().IsAvailable();
}

void BoosterActivateStartUpChecker::Execute_Internal(float) {
    const auto player = m_GameplayDirector->Player();
    // Leaves IsExecuted false, so the next frame tries again until there is a player.
    if (!player) return;
    const auto boosters = player->BoosterAttributes();
    // Ends one call after the last notice, or at once when no booster is active. With two boosters
    // and a delay of 0.5, the texts come about 0.5 and 1 second after the first call, and the call
    // after that finds index 2 and finishes.
    if (!boosters || m_CurrentIdx >= boosters->ActiveBoosters.Count()) {
        IsExecuted = true;
        OnExecuted.Raise(this);
        m_CurrentIdx = 0;
        return;
    }
    // Started only when it is not running, since a restart in each frame would put the notice off
    // forever.
    if (!m_Timer.Running()) m_Timer.Run(Settings->BetweenDelay());
    if (!m_Timer.Done()) return;
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                BoosterTextProvider::GetActivatedText(boosters->ActiveBoosters[m_CurrentIdx]->Data));
    if (const auto sounds = SettingsManager::SoundSettings(); sounds && m_CameraSounds)
        m_CameraSounds->PlayOneShot(sounds->BoosterSettings.Activate, 1);
    // Moves on before the timer restarts, so each booster is told about once and the next waits a
    // full delay.
    ++m_CurrentIdx;
    m_Timer.Run(Settings->BetweenDelay());
}

// --- A player who forgot his skill points is asked, once a day

void FreeSkillPointStartUpChecker::Initialize_Internal(const StartUpCheckerServiceData::SettingsList& settings) {
    StartUpChecker::Initialize_Internal(settings);
    m_ViewsManager = ServiceLocator::Get<ViewsManager>(false);
    if (const auto gui = ServiceLocator::Get<SharedGui>(false))
        m_LevelUpNotifyControl = gui->playerLevelSnippet.GetSnippet<LevelUpNotifyControl>();
    // Needed before the permission check: CanExecutedByTime allows everything while no record is
    // loaded.
    LoadExecutedData();
}

// Asks only players who have a point to spend and have barely used their skills. Level 199 still
// passes and 200 does not; skill levels that add up to 10 pass and 11 do not.
bool FreeSkillPointStartUpChecker::IsAllowedExecution_Internal() {
    const PlayerSaveEntity& player = m_GameplayDirector->Saves()->playerSave;
    int levels = 0;
    for (const auto& skill : player.SkillSaveEntitiesManager.Items) levels += skill->Level();
    return !TutorialServiceManager::IsTutorial(m_GameplayDirector) && player.SkillPoints.Value() >= 1 &&
           ExperienceManager::GetLevelFromExperience(player.Experience.Value()) <= 199 && levels <= 10 &&
           CanExecutedByTime();
}

void FreeSkillPointStartUpChecker::Execute_Internal(float) {
    // Set before the points are checked, so there is one attempt per scene start. If the points
    // are gone, no time is saved and the question can still come later that day.
    IsExecuted = true;
    const int points = m_GameplayDirector->Saves()->playerSave.SkillPoints.Value();
    if (points < 1) return; // he has spent them since the scene started
    const auto context = std::make_shared<YesNoViewContext>();
    context->Message = engine::Format(LocalizationManager::Instance().GetTextWithReplacedNewLine(2004), points);
    context->OnViewResult.Add(this, &FreeSkillPointStartUpChecker::OnViewResult);
    context->SetShowViewAfterClosing(m_ViewsManager ? m_ViewsManager->ActiveView() : nullptr, false);
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, context);
    // The day is used up once the question is sent, whatever the answer will be.
    SaveExecutedTime();
}

// Removes itself from the context first, so that one answer is handled. Only Yes opens the skills,
// but any result turns off the level-up effect.
void FreeSkillPointStartUpChecker::OnViewResult(engine::Ref<YesNoViewContext> context) {
    context->OnViewResult.Remove(this, &FreeSkillPointStartUpChecker::OnViewResult);
    if (context->Result == DialogResult::Yes) ServiceLocator::SendMessage(MessageID::GUI::ShowSkills, this);
    if (m_LevelUpNotifyControl) m_LevelUpNotifyControl->SetActiveEffect(false);
}

}
