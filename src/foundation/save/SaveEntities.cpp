/*
 * Builds the player's saves under a root key for the title, loads them, and decides whether and
 * when they go to the cloud. Construction runs Load; after that a reported save sets isDirty, and
 * a cloud message leads through OnRequestSaveCloudData to SaveCloudData, which hands the work to
 * the synchronizer. TryLoad settles whether cloud saving is on, notes in the settings that this
 * was checked, and reads the cloud's data. The synchronizer is created late and may be null, so
 * methods check for it before they use it.
 */
#include "foundation/save/SaveEntities.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "foundation/save/cloud/ICloudDataSynchronizer.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/util/data/InternetUtil.h"

namespace App {

// Titles from Pelmar to Wendrak, in the order of the enum, get their own text behind "SaveRoot";
// the rest share the bare prefix. Changing the prefix, the range or a title's text moves the key,
// and existing saves are no longer found under it.
static std::string RootKey(GameTitle title) {
    const bool hasOwn = title >= GameTitle::Pelmar && title <= GameTitle::Wendrak;
    return SaveEntities::RootKeyPrefix + (hasOwn ? engine::EnumText(title) : std::string());
}

// Without a config the title is Unspecified. The saves receive actions that point to this object,
// and loading waits for the constructor's body, when all members, the flags included, are there.
SaveEntities::SaveEntities(const engine::Ref<IGameConfig>& gameConfig)
    : m_GameConfig(gameConfig),
      gameTitle(gameConfig ? gameConfig->GameTitle() : GameTitle::Unspecified),
      m_RootKey(RootKey(gameTitle)),
      playerSave(m_RootKey, "playerSave", gameConfig, Saved()),
      settingsSave(RootKeyPrefix, "settingsSave", Saved()),
      historySave(m_RootKey, "historySave"),
      adsInGameSaveEntity(m_RootKey, true),
      tutorialSaveEntity(m_RootKey),
      CloudInfoSaveEntity(m_RootKey),
      MergeCloudInfoSaveEntity(m_RootKey),
      MonitoringDataSaveEntity(m_RootKey, {}) {
    Init(gameConfig);
}
// Defined here because deleting the synchronizer needs its full type, which the header only
// declares.
SaveEntities::~SaveEntities() = default;

std::unique_ptr<SaveEntities> SaveEntities::Copy(engine::Preferences& store) const {
    // Must be in place before the constructor runs, since that is what loads the saves.
    const PrefStoreExt::Scope scope(store);
    return std::make_unique<SaveEntities>(m_GameConfig);
}

void SaveEntities::Init(const engine::Ref<IGameConfig>& gameConfig) {
    // The flag is set before Load starts, so a second call does nothing, even one that comes
    // during loading. The constructor has already used up the one time.
    if (!std::exchange(initialized, true)) Load(gameConfig);
}

void SaveEntities::Load(const engine::Ref<IGameConfig>& gameConfig) {
    // One that fails starts with defaults, and what is stored of it stays.
    const auto load = [](IDataManager* manager, const char* name) {
        try {
            // A null manager is skipped without an error.
            if (manager) manager->Load();
        } catch (const std::exception& error) {
            engine::Log::Error("{0} cannot be loaded: {1}", name, error.what());
        }
    };
    // The name becomes the key below the root, so renaming one loses sight of what is stored. With
    // isReported false the save gets an empty action and leaves isDirty alone.
    const auto join = [&](auto& joined, const char* name, bool isReported = true) {
        return joined.Create(
            {m_RootKey, name, nullptr, nullptr, gameConfig, isReported ? Saved() : std::function<void()>()});
    };
    load(&playerSave, "playerSave");
    load(&settingsSave, "settingsSave");
    load(&historySave, "historySave");
    // Needs the loaded history, and comes before TrySetReadyForTutorial, which asks the history
    // about the version.
    historySave.CheckVersion();
    // These are loaded on demand.
    join(dancingMinigameSave, "dancingMinigameSave");
    join(lockpickingMinigameSave, "lockpickingMinigameSave");
    join(achievementsSaveEntity, "achievementsSave");
    join(airTracksMinigameSaveEntity, "airTracksMinigameSave");
    join(prisonFightMinigameSaveEntity, "prisonFight");
    join(wingsuitMinigameSaveEntity, "wingsuitMinigameSave");
    join(farmingMinigameSaveEntity, "farmingMinigame");
    // Unlike the joined saves above, this one and the next two are loaded at once.
    load(join(BoringGameSaveEntityManager, "boringGameSave"), "boringGameSave");
    load(join(progressTrackerSaveEntity, "progressTrackerSave"), "progressTrackerSave");
    load(join(luckyGameSaveEntity, "LuckyGame", false), "LuckyGame");
    load(&adsInGameSaveEntity, "AdsInGame");
    load(&tutorialSaveEntity, "Tutorial");
    // Has to follow the load of the tutorial, whose state it reads and may overwrite.
    TrySetReadyForTutorial();
    load(&CloudInfoSaveEntity, "CloudInfo");
    load(&MergeCloudInfoSaveEntity, "MergeCloudInfo");
    load(&MonitoringDataSaveEntity, "MonitoringData");
}

void SaveEntities::TrySetReadyForTutorial() {
    // All three must hold: a first installation, a changed version and a tutorial still at None.
    // Progress already made is therefore never set back to Ready.
    if (!historySave.isFirstInstallation || !historySave.IsChangedVersion() ||
        tutorialSaveEntity.Data().State() != TutorialStateType::None)
        return;
    tutorialSaveEntity.Data().SetState(TutorialStateType::Ready);
    // Stored at once, so the next start finds Ready and leaves it.
    tutorialSaveEntity.Save();
}

void SaveEntities::Dump() {
    playerSave.Dump();
    settingsSave.Dump();
    historySave.Dump();
    dancingMinigameSave.Dump();
    achievementsSaveEntity.Dump();
    prisonFightMinigameSaveEntity.Dump();
    farmingMinigameSaveEntity.Dump();
    luckyGameSaveEntity.Dump();
    adsInGameSaveEntity.Dump();
    tutorialSaveEntity.Dump();
    BoringGameSaveEntityManager.Dump();
    CloudInfoSaveEntity.Dump();
    MonitoringDataSaveEntity.Dump();
}

// --- The cloud

void SaveEntities::RegisterMessages() {
    ServiceLocator::SubscribeMessage(MessageID::Cloud::SaveCloudData, this, &SaveEntities::OnRequestSaveCloudData);
}

// While the synchronizer waits for a confirmation, the request is dropped. isDirty stays set, so a
// later request still uploads the change.
void SaveEntities::OnRequestSaveCloudData(const engine::Payload&, const engine::Payload&) {
    if (!cloudDataSynchronizer || !cloudDataSynchronizer->IsWaitingForConfirmResolver())
        SaveCloudData(false, true, true, SlotType::Default);
}

void SaveEntities::SaveCloudData(bool isForce, bool isAsync, bool isInitSaveTime, SlotType slotType) {
    // Holds for a forced save too: isForce matters to the synchronizer and does not get past this
    // check.
    if (!isDirty) return;
    if (!IsCloudSynchronizerAvailable()) {
        // Without a usable cloud the change is noted in the local cloud info. isDirty then goes
        // off, so further calls do nothing until something is saved again.
        CloudInfoSaveEntity.InitAndSave();
        isDirty = false;
        return;
    }
    cloudDataSynchronizer->SetIsDirty();
    // If an upload cannot start, its data waits for the next one.
    isDirty = !(isAsync ? cloudDataSynchronizer->SaveCloudDataAsync(isForce, isInitSaveTime, slotType)
                        : cloudDataSynchronizer->SaveCloudData(isForce, isInitSaveTime, slotType));
}

bool SaveEntities::IsCloudSynchronizerAvailable() const {
    // The connection is asked about last, once there is a synchronizer and the player's setting is
    // on.
    return cloudDataSynchronizer && settingsSave.CloudSaveEnabled.Value() && InternetUtil::IsConnected();
}

// Can be called repeatedly: an existing synchronizer is kept, and one that was deinitialized is
// started again. The creation may yield null, which callers have to expect.
void SaveEntities::InitializeCloudSaves() {
    if (!cloudDataSynchronizer) cloudDataSynchronizer = CreateCloudSynchronizer(*this);
    if (cloudDataSynchronizer && !cloudDataSynchronizer->IsInitialized()) cloudDataSynchronizer->Initialize();
}

// An exception from the loading is logged and reported as Failed. The callback runs outside the
// try, so its own exceptions reach the caller.
void SaveEntities::TryLoad(const std::function<void(CloudLoadTypeState)>& onCompleted) {
    auto state = CloudLoadTypeState::Failed;
    try {
        state = TryLoad_Internal();
    } catch (const std::exception& error) {
        engine::Log::Error("The cloud cannot be loaded: {0}", error.what());
    }
    onCompleted(state);
}

// With the setting on, it goes straight to reading. With it off, the cloud's settings slot and
// then the device's default decide, and that question is asked until the check is noted as done.
CloudLoadTypeState SaveEntities::TryLoad_Internal() {
    if (!settingsSave.CloudSaveEnabled.Value()) {
        if (settingsSave.isCheckCloudDataEnableOnCloud) return CloudLoadTypeState::Failed;
        InitializeCloudSaves();
        if (!cloudDataSynchronizer) return CloudLoadTypeState::Failed;
        const SettingsSlot* slot = cloudDataSynchronizer->GetCloudSettingsSlot();
        // A slot with data has the last word: if it says off, cloud saving stays off even on a
        // device that meets the default's conditions. The default counts when the slot is missing
        // or empty.
        if (!(slot && slot->HasData() ? slot->Settings->CloudSaveEnabled.Value() : CanCloudSaveSetAsDefaultEnable())) {
            // The synchronizer was started just to ask, so it is stopped again; the object stays
            // and can be initialized later.
            cloudDataSynchronizer->Deinitialize();
            SaveCheckCloudDataEnabledOnCloud();
            return CloudLoadTypeState::NotEnableClodSave;
        }
        // Set before the reading starts; LoadCloudData_Internal saves the settings once the
        // reading is done.
        settingsSave.CloudSaveEnabled.SetValue(true);
    } else {
        InitializeCloudSaves();
    }
    LoadCloudData_Internal();
    return CloudLoadTypeState::Success;
}

// Reports Success or nothing: unlike in TryLoad, an exception goes to the caller and the callback
// is not called.
void SaveEntities::LoadCloudData(const std::function<void(CloudLoadTypeState)>& onCompleted) {
    LoadCloudData_Internal();
    onCompleted(CloudLoadTypeState::Success);
}

void SaveEntities::LoadCloudData_Internal() {
    // Waits for the result, which blocks the calling thread; the check is noted as done after
    // that. Without a synchronizer nothing is read, but the check is still noted.
    if (cloudDataSynchronizer) cloudDataSynchronizer->LoadAllAndDeserializeCloudDataAsync().get();
    SaveCheckCloudDataEnabledOnCloud();
}

// The settings lie under the prefix that titles share, so a check noted by one title holds for the
// others on the device.
void SaveEntities::SaveCheckCloudDataEnabledOnCloud() {
    settingsSave.isCheckCloudDataEnableOnCloud = true;
    settingsSave.Save();
}

void SaveEntities::TrySynchronize() {
    // Off and already checked means the matter is settled. Off but not yet checked goes on.
    if (!settingsSave.CloudSaveEnabled.Value() && settingsSave.isCheckCloudDataEnableOnCloud) return;
    InitializeCloudSaves();
    if (cloudDataSynchronizer) cloudDataSynchronizer->Synchronize();
}

void SaveEntities::ActivateCloudSave(bool activate) {
    // Switching on sends a request and starts nothing here; the setting is not changed in this
    // method either.
    if (activate) return TryRequestCloudSavePermission();
    if (cloudDataSynchronizer) {
        // Goes to the synchronizer directly, past the isDirty check, and must come before
        // Deinitialize. TryLoad reads CloudSaveEnabled from this slot when a device's own setting
        // is off.
        cloudDataSynchronizer->SaveCloudData(true, false, SlotType::Settings);
        cloudDataSynchronizer->Deinitialize();
        cloudDataSynchronizer.reset();
    }
    // Sent even when there was no synchronizer to stop.
    ServiceLocator::SendMessage(MessageID::Cloud::Deactivated, this);
}

void SaveEntities::TryRequestCloudSavePermission() {
    if (!settingsSave.CloudSaveEnabled.Value()) ServiceLocator::SendMessage(MessageID::Cloud::ActivationRequest, this);
}

// On by default needs a changed version, an option not listed as set in the history, and enough
// memory. Both limits are easy to misread: 3500 passes the first, while 999 fails the second and
// 1000 passes.
bool SaveEntities::CanCloudSaveSetAsDefaultEnable() const {
    return historySave.IsChangedVersion() &&
           !historySave.optionsSettingsHistory.OptionsSetProperties.Contains("CloudSaveEnabled") &&
           settingsSave.memoryRam >= 3500 && engine::Platform::GraphicsMemory() > 999;
}

bool SaveEntities::CanTrySynchronizeCloudService() const {
    // With the setting on, there is something to do as long as no initialized synchronizer exists.
    if (settingsSave.CloudSaveEnabled.Value()) return !cloudDataSynchronizer || !cloudDataSynchronizer->IsInitialized();
    return CanCloudSaveSetAsDefaultEnable() || !settingsSave.isCheckCloudDataEnableOnCloud;
}

void SaveEntities::CancelWaitingForConfirmResolver() {
    if (cloudDataSynchronizer) cloudDataSynchronizer->CancelWaitingForConfirmResolver();
}
void SaveEntities::ResolveCloudData() {
    if (cloudDataSynchronizer) cloudDataSynchronizer->ResolveCloudData();
}

std::string SaveEntities::Description() const { return LocalizationManager::GetLocalizedText(1022); }

void SaveEntities::OnAfterClosed(bool confirmed) {
    // The answer is sent first; after a yes a second message asks for the synchronizing, after a
    // no nothing follows.
    ServiceLocator::SendMessage(confirmed ? MessageID::Cloud::ConfirmCloudData : MessageID::Cloud::NotConfirmCloudData,
                                this);
    if (confirmed) ServiceLocator::SendMessage(MessageID::Cloud::TrySynchronize, this, true);
}

}
