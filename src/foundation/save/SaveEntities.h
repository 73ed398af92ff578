/*
 * Holds the saves of one game title together with the state of their way to the cloud. Saves built
 * with Saved() set isDirty when they are saved, and SaveCloudData later acts on that flag. The
 * constructor already loads, so an object is ready for use once built; cloud work starts
 * separately, through TryLoad, TrySynchronize or InitializeCloudSaves. It also serves as the
 * context of the question whether to use the cloud, whose answer it passes on as messages.
 */
#pragma once
#include "engine/core/Payload.h"
#include "foundation/gui/contexts/IConfirmViewContext.h"
#include "foundation/save/AdsInGameSaveEntity.h"
#include "foundation/save/HistorySaveEntity.h"
#include "foundation/save/MonitoringDataSaveEntity.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/SettingsSaveEntity.h"
#include "foundation/save/TutorialSaveEntity.h"
#include "foundation/save/cloud/CloudInfoSaveEntity.h"
#include "foundation/settings/GameTitle.h"

namespace App {

// Declarations suffice for the types held through JoinedSave or a unique_ptr; the saves held by
// value need their headers above.
class AchievementsSaveEntity;
class AirTracksMinigameSaveEntity;
class BoringGameSaveEntity;
class DancingMinigameSaveEntity;
class FarmingMinigameSaveEntity;
class ICloudDataSynchronizer;
class LockpickingMinigameSaveEntity;
class LuckyGameSaveEntity;
class PrisonFightSaveEntity;
class ProgressTrackerSaveEntity;
class WingsuitMinigameSaveEntity;
enum class CloudLoadTypeState : int32_t;

/// The root of everything the player keeps.
class SaveEntities final : public engine::Object, public IConfirmViewContext {
public:
    // Also the whole root key of the settings, which is why titles share them.
    static constexpr const char* RootKeyPrefix = "SaveRoot";
    // A null config is accepted and gives the title Unspecified.
    explicit SaveEntities(const engine::Ref<IGameConfig>& gameConfig);
    ~SaveEntities() override;
    /// Of the same title, with what another store holds.
    std::unique_ptr<SaveEntities> Copy(engine::Preferences& store) const;

private:
    const engine::Ref<IGameConfig> m_GameConfig;
    // Must stay declared before m_RootKey, and that before the saves: members are built in this
    // order, and each step uses the one before.
    GameTitle gameTitle;
    std::string m_RootKey; ///< differs by title, so that titles on one device share nothing but the options

public:
    App::PlayerSaveEntity playerSave;
    App::SettingsSaveEntity settingsSave;
    // Built without a saved action, so saving the history does not mark anything for upload.
    App::HistorySaveEntity historySave;
    // The joined saves are empty until Load creates them.
    JoinedSave<DancingMinigameSaveEntity> dancingMinigameSave;
    JoinedSave<LockpickingMinigameSaveEntity> lockpickingMinigameSave;
    JoinedSave<App::AchievementsSaveEntity> achievementsSaveEntity;
    JoinedSave<App::AirTracksMinigameSaveEntity> airTracksMinigameSaveEntity;
    JoinedSave<PrisonFightSaveEntity> prisonFightMinigameSaveEntity;
    JoinedSave<App::WingsuitMinigameSaveEntity> wingsuitMinigameSaveEntity;
    JoinedSave<App::FarmingMinigameSaveEntity> farmingMinigameSaveEntity;
    JoinedSave<SaveEntityManagerBase<BoringGameSaveEntity>> BoringGameSaveEntityManager;
    JoinedSave<App::ProgressTrackerSaveEntity> progressTrackerSaveEntity;
    JoinedSave<App::LuckyGameSaveEntity> luckyGameSaveEntity;
    App::AdsInGameSaveEntity adsInGameSaveEntity;
    App::TutorialSaveEntity tutorialSaveEntity;
    // From here the member hides the type of the same name within the class, hence the App:: in
    // front.
    App::CloudInfoSaveEntity CloudInfoSaveEntity;
    App::MergeCloudInfoSaveEntity MergeCloudInfoSaveEntity;
    App::MonitoringDataSaveEntity MonitoringDataSaveEntity;

    // These accessors return the live members, so a change through them is a change to the save
    // itself.
    auto& PlayerSave() { return playerSave; }
    auto& SettingsSave() { return settingsSave; }
    auto& HistorySave() { return historySave; }
    // For a joined save the accessor gives the JoinedSave, not the entity inside.
    auto& DancingMinigameSave() { return dancingMinigameSave; }
    auto& LockpickingMinigameSave() { return lockpickingMinigameSave; }
    auto& AchievementsSaveEntity() { return achievementsSaveEntity; }
    auto& AirTracksMinigameSaveEntity() { return airTracksMinigameSaveEntity; }
    auto& PrisonFightMinigameSaveEntity() { return prisonFightMinigameSaveEntity; }
    auto& WingsuitMinigameSaveEntity() { return wingsuitMinigameSaveEntity; }
    auto& FarmingMinigameSaveEntity() { return farmingMinigameSaveEntity; }
    auto& ProgressTrackerSaveEntity() { return progressTrackerSaveEntity; }
    auto& LuckyGameSaveEntity() { return luckyGameSaveEntity; }
    auto& AdsInGameSaveEntity() { return adsInGameSaveEntity; }
    auto& TutorialSaveEntity() { return tutorialSaveEntity; }

    /// Once.
    void Init(const engine::Ref<IGameConfig>& gameConfig);
    void Dump();

    /// Something was saved since the cloud was told last.
    bool IsDirty() const { return isDirty; }
    // Marks or clears by hand; setting true uploads nothing until SaveCloudData is called.
    void SetIsDirty(bool value) { isDirty = value; }

    // --- The cloud

    /// After each scene load, which drops all subscriptions.
    void RegisterMessages();
    // Null until InitializeCloudSaves has created one, and again after ActivateCloudSave(false),
    // which destroys it. Don't keep the pointer over such a call.
    ICloudDataSynchronizer* CloudDataSynchronizer() const { return cloudDataSynchronizer.get(); }
    void SaveCloudData(bool isForce, bool isAsync, bool isInitSaveTime, SlotType slotType);
    bool IsCloudSynchronizerAvailable() const;
    void InitializeCloudSaves();
    /// At the start of the game: decides whether this device saves to the cloud, and reads what is there.
    void TryLoad(const std::function<void(CloudLoadTypeState)>& onCompleted);
    /// Lasts until all is read.
    void LoadCloudData(const std::function<void(CloudLoadTypeState)>& onCompleted);
    void SaveCheckCloudDataEnabledOnCloud();
    void TrySynchronize();
    void ActivateCloudSave(bool activate);
    void TryRequestCloudSavePermission();
    bool CanCloudSaveSetAsDefaultEnable() const;
    bool CanTrySynchronizeCloudService() const;
    void CancelWaitingForConfirmResolver();
    void ResolveCloudData();

    // The question whether to save to the cloud
    std::string Description() const override;
    int ConfirmTextID() const override { return 1023; }
    int RefuseTextID() const override { return 3002; }
    // Nothing happens here: the answer is handled in OnAfterClosed.
    void OnClose(bool) override {}
    void OnAfterClosed(bool confirmed) override;

private:
    // The action holds a bare pointer to this object, so it must not be called after the object is
    // gone.
    std::function<void()> Saved() {
        return [this] { OnSavedAction(); };
    }
    // Just sets a flag, so many saves in a row lead to one upload at the next request.
    void OnSavedAction() { isDirty = true; }
    void Load(const engine::Ref<IGameConfig>& gameConfig);
    void TrySetReadyForTutorial();
    void OnRequestSaveCloudData(const engine::Payload&, const engine::Payload&);
    CloudLoadTypeState TryLoad_Internal();
    void LoadCloudData_Internal();

    // Declared after the saves and so destroyed before them; it was created with a reference to
    // this object.
    std::unique_ptr<ICloudDataSynchronizer> cloudDataSynchronizer;
    // isDirty starts false: what was stored in an earlier run does not count as a change.
    bool initialized = false, isDirty = false;
};

}
