#pragma once
#include "foundation/save/cloud/CloudInfoSaveEntity.h"
#include <future>

namespace App {

class SettingsSlot;

/// What the cloud holds, as the game's start gets to know.
enum class CloudLoadTypeState : int32_t { Success = 1, Failed = 2, NotEnableClodSave = 3 };

/// Carries progress between the device and the cloud.
class ICloudDataSynchronizer {
public:
    virtual ~ICloudDataSynchronizer() = default;
    virtual App::CloudSaveSlots& CloudSaveSlots() = 0;
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;
    virtual void Synchronize() = 0;
    /// `get` throws the error.
    virtual std::future<void> LoadAllAndDeserializeCloudDataAsync() = 0;
    virtual SettingsSlot* GetCloudSettingsSlot() = 0;
    /// False when it could not begin: what is not saved yet stays so.
    virtual bool SaveCloudData(bool isForce, bool isInitSaveTime, SlotType slotType) = 0;
    virtual bool SaveCloudDataAsync(bool isForce, bool isInitSaveTime, SlotType slotType) = 0;
    virtual void ResolveCloudData() = 0;
    virtual void SetIsDirty() = 0;
    virtual void CancelWaitingForConfirmResolver() = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsAvailableUser() const = 0;
    /// The player is being asked which side is right.
    virtual bool IsWaitingForConfirmResolver() const = 0;
};

std::unique_ptr<ICloudDataSynchronizer> CreateCloudSynchronizer(SaveEntities& saves);

}
