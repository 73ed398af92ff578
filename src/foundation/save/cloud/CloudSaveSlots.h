#pragma once
#include "engine/core/Map.h"
#include "engine/storage/Preferences.h"
#include "foundation/save/SaveEntities.h"

namespace App {

/// What travels under one key of the cloud: the stored values of an entity and all below it.
class SlotBase : public engine::Object {
public:
    explicit SlotBase(App::SlotType slotType);
    App::SlotType SlotType() const { return m_SlotType; }
    /// The cloud had it.
    bool HasData() const { return m_HasData; }

    std::string Serialize(SaveEntities& saveEntities) const;
    bool IsDirty(SaveEntities& saveEntities) const;
    bool IsLoaded(SaveEntities& saveEntities) const;
    void DismissIsSaveDirty(SaveEntities& saveEntities) const;
    /// Merges the cloud's copy into the live entity as the player chose, and saves that. What is not loaded yet waits
    /// until it is. False when something went wrong.
    bool MergeCloudData(SaveEntities& saveEntities, CloudSaveSlots& slots, bool isRequiredSave) const;

private:
    friend class CloudSaveSlots;
    /// Into the store of the copy. False when the cloud does not have it or it cannot be read.
    bool DeserializeLoadedData(SaveEntities& saveEntities, const engine::Map<std::string, std::string>& loadedCloudData,
                               engine::Preferences& store);

    const App::SlotType m_SlotType;
    const struct SlotRow& m_Row;
    bool m_HasData = false;
    bool m_IsDamaged = false; ///< the cloud had it, and it cannot be read
};

class CloudInfoSlot final : public SlotBase {
public:
    CloudInfoSlot() : SlotBase(App::SlotType::CloudInfo) {}
    engine::Ref<CloudInfoSaveEntity> CloudInfo;
    engine::Ref<MergeCloudInfoSaveEntity> MergeCloudInfo;
};
class PlayerSlot final : public SlotBase {
public:
    PlayerSlot() : SlotBase(App::SlotType::Player) {}
    engine::Ref<PlayerSaveEntity> Player; ///< the cloud's; nothing when it has none
};
class SettingsSlot final : public SlotBase {
public:
    SettingsSlot() : SlotBase(App::SlotType::Settings) {}
    engine::Ref<SettingsSaveEntity> Settings;
};

/// All that is mirrored, with what the cloud had when it was read last.
class CloudSaveSlots final : public engine::Object {
public:
    std::unique_ptr<App::CloudInfoData>
        CloudInfoData; ///< both sides and the player's choice; nothing while the cloud is empty

    App::CloudInfoSlot CloudInfoSlot;
    App::PlayerSlot PlayerSlot;
    App::SettingsSlot SettingsSlot;
#define APP_FURTHER_SLOTS(X) \
    X(Achievements)          \
    X(Lockpicking)           \
    X(Farming)               \
    X(Dancing)               \
    X(Prison)                \
    X(AirTrack)              \
    X(Wingsuit)              \
    X(Boring)                \
    X(ProgressTracker)       \
    X(LuckyGame)             \
    X(AdsInGame)
#define APP_SLOT(Name) SlotBase Name##Slot{SlotType::Name};
    APP_FURTHER_SLOTS(APP_SLOT)
#undef APP_SLOT
#define APP_SLOT(Name) &Name##Slot,
    const engine::List<SlotBase*> Slots{&CloudInfoSlot, &PlayerSlot, &SettingsSlot, APP_FURTHER_SLOTS(APP_SLOT)};
#undef APP_SLOT

    SlotBase* FindItem(SlotType slotType) const;
    /// Takes over the texts by their keys, in place of what was read before.
    void Deserialize(SaveEntities& saveEntities, const engine::Map<std::string, std::string>& loadedCloudData);
    /// What the cloud holds, as if it were this device's.
    SaveEntities& CloudEntities() { return *m_CloudEntities; }

private:
    engine::Preferences m_Store; ///< of the copy
    std::unique_ptr<SaveEntities> m_CloudEntities;
};

}
