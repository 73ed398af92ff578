/*
 * Turns reported progress into achievement stars, rewards and saved records. Progress arrives as
 * messages, is added to the achievement in memory, and is copied at once into its save record.
 * Without a reward the write to storage is put off and `Update` does it later; with a reward it
 * happens before anything is paid. When the player spawns, purchases are compared with the counted
 * progress and the difference is reported through the same message. Loading must come first,
 * because progress for an id that isn't in the map is dropped.
 */
#include "world/gameplay/AchievementsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/activities/AchievementsSaveEntity.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/settings/CharacterClothingSettingsProvider.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/ClothingSettings.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::AchievementsManager) {}

namespace App {

using engine::Payload;

void AchievementsManager::OnInitialize() {
    ServiceLocator::SubscribeMessage(MessageID::Achievements::AddProgress, this,
                                     &AchievementsManager::OnAddAchievementProgress);
    ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &AchievementsManager::OnPlayerSpawned);
    LoadAchievements();
}

void AchievementsManager::OnDeinitialize() {
    // A delayed save may still be waiting for its timer, and no later `Update` would run it.
    if (saveRequested) SaveAchievements();
    ServiceLocator::UnsubscribeMessage(MessageID::Achievements::AddProgress, this,
                                       &AchievementsManager::OnAddAchievementProgress);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Spawned, this, &AchievementsManager::OnPlayerSpawned);
}

void AchievementsManager::LoadAchievements() {
    // The map is filled once; further calls change nothing and keep the progress gathered so far.
    if (!Achievements.IsEmpty()) return;
    const bool hasCasino = IsAvailableScene(m_GameplayDirector->GameConfig()->PlatformRestrictionSettings(),
                                            "SceneSettings.Minigame_Casino");
    for (Achievement& achievement : SettingsManager::AchievementSettings()->Achievements) {
        // The map points at the settings' own objects, which can still hold progress from an
        // earlier scene. They start from 0 and take their values from the save below.
        achievement.Progress = 0;
        // Where the casino scene is not available its achievement is left out of the map, so
        // `AddProgress` ignores that id.
        if (hasCasino || achievement.ID() != AchievementsIds::casino_money)
            Achievements.Set(achievement.ID(), &achievement);
    }
    SaveEntities& saves = *m_GameplayDirector->Saves();
    // The records must be loaded before `FillAchievements` copies them into the map.
    if (!saves.achievementsSaveEntity->IsLoaded()) saves.achievementsSaveEntity->LoadAchievements(saves);
    saves.achievementsSaveEntity->FillAchievements(Achievements);
}

void AchievementsManager::SaveAchievements() {
    AchievementsSaveEntity& save = *m_GameplayDirector->Saves()->achievementsSaveEntity;
    for (const auto& [id, achievement] : Achievements)
        if (const auto entry = save.FindChild(id)) entry->Progress.SetValue(achievement->Progress);
    save.Save();
    saveRequested = false;
}

void AchievementsManager::RequestSave() {
    saveRequested = true;
    // Each request moves the deadline, so a burst ends in one write: requests at 10.0 and 10.3
    // save after 10.8. Unscaled time keeps the delay the same when the game's time is slowed or
    // stopped.
    saveRequestTimer = engine::Time::UnscaledNow() + 0.5;
}

void AchievementsManager::Update(float) {
    if (saveRequested && engine::Time::UnscaledNow() > saveRequestTimer) SaveAchievements();
}

void AchievementsManager::OnAddAchievementProgress(const Payload&, const Payload& id, const Payload& amount) {
    // Limited modes count no progress. A message without a usable id gives an empty id, and one
    // without an amount gives 0.
    if (!LimitedGameModeHelper::IsLimitedGameMode(m_GameplayDirector))
        AddProgress(id.ValueOr<std::string>({}), amount.ValueOr(0), true);
}

void AchievementsManager::AddProgress(const std::string& id, int amount, bool isReportGameplayService) {
    const auto* found = Achievements.Find(id);
    if (!found) return;
    // A cloud merge may have changed the save since the last fill.
    AchievementsSaveEntity& save = *m_GameplayDirector->Saves()->achievementsSaveEntity;
    // Skipped while a save is pending, so during a burst the progress in memory is not replaced by
    // the records.
    if (!saveRequested) save.FillAchievements(Achievements);
    engine::List<AchievementReward> rewards;
    // When the achievement reports no change, nothing is saved, refreshed or paid. Otherwise
    // `rewards` holds what this step earned, possibly several entries if a large amount passes
    // more than one star.
    if (!(*found)->AddProgress(amount, isReportGameplayService, rewards)) return;
    // The shop shows the records.
    if (const auto record = save.FindChild(id)) record->Progress.SetValue((*found)->Progress);
    if (rewards.IsEmpty())
        RequestSave();
    else
        SaveAchievements(); // in the same frame as the reward, or a quit in between would pay it again
    // Comes after the record has its new value, and before the rewards change the player's save.
    m_GameplayDirector->Saves()->playerSave.RefreshScoreMemory();
    for (const AchievementReward& reward : rewards)
        OnAchievementComplete(reward, LocalizationManager::GetLocalizedText((*found)->TitleID()));
}

// Runs once for each earned reward, so two stars reached in one step pay twice and show two texts
// with the same title.
void AchievementsManager::OnAchievementComplete(const AchievementReward& reward, const std::string& title) {
    CurrencyManager::Add(m_GameplayDirector->Saves()->playerSave, reward.MoneyReward, CurrencyType::GameMoney);
    // Without a player in the scene, or without his experience component, the static call takes
    // the experience instead, so the reward isn't lost.
    if (const auto player = m_GameplayDirector->Player(); player && player->ExperienceManager())
        player->ExperienceManager()->AddCustomExperience(reward.ExperienceReward);
    else
        ExperienceManager::AddExperience(m_GameplayDirector, this, reward.ExperienceReward);
    const std::string format = LocalizationManager::Instance().GetColoredText(11823, {1, 0.92156863f, 0.015686275f});
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, engine::Format(format, title));
    CameraSounds::Play(SettingsManager::SoundSettings()->ShopSettings.CollectMoney);
}

// Catches up on purchases that were not reported: 5 owned hats with a progress of 3 send 2. A
// difference of 0 or less sends nothing, so progress never goes down. Going through the message
// keeps the check for limited modes.
void AchievementsManager::OnPlayerSpawned(const Payload&, const Payload&) {
    for (const auto& [id, achievement] : Achievements)
        if (achievement->IsBuyAchievement)
            if (const int uncounted = CountBoughtItems(achievement->BuyType) - achievement->Progress; uncounted > 0)
                ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, id, uncounted);
}

int AchievementsManager::CountBoughtItems(BuyAchievementType type) const {
    using enum BuyAchievementType;
    const PlayerSaveEntity& save = m_GameplayDirector->Saves()->playerSave;
    // Planes are counted before the player is looked up, since they don't depend on who the hero
    // is.
    if (type == BuyPlanes) return save.BuyedAirplanes.Count();
    const auto player = m_GameplayDirector->Player();
    const auto* clothes = SettingsManager::CharacterClothingSettingsProvider();
    // Clothes are listed per hero, so without a player or clothing settings the count is 0, and
    // `OnPlayerSpawned` then reports nothing.
    if (type == Undefined || !player || !clothes || !clothes->CharacterClothingSettings()) return 0;
    // Each type that is neither masks nor hats ends up as glasses; a new clothing type needs its
    // own branch here.
    const ClothesKind kind = type == BuyMasks  ? ClothesKind::Mask
                             : type == BuyHats ? ClothesKind::Hat
                                               : ClothesKind::Glasses;
    const auto items = clothes->CharacterClothingSettings()->GetCategoryItems(player->Settings()->ID(), kind);
    // Counts the items of this hero's category that were bought, not all bought clothes. A
    // category that doesn't exist counts as 0.
    return items ? int(std::ranges::count_if(*items,
                                             [&](const auto& item) { return save.BuyedClothes.Contains(item->ID()); }))
                 : 0;
}

}
