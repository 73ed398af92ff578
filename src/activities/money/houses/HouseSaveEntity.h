/*
 * Declares the save record of a house and the manager that holds these records by house ID.
 * Ownership and the wake-up choice are properties bound to the record, while purchases are lists
 * of strings that `AddAndSaveFurniture` and `AddAndSaveRoom` extend. The manager supplies the
 * lookup, creation and merge steps that its base class calls for.
 */
#pragma once
#include "foundation/records/RoomType.h"
#include "foundation/save/EntityManagers.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// One house: whether the player owns it and wakes up there, and what he has bought for it.
class HouseSaveEntity final : public ActivitySaveEntity<HouseSaveEntity> {
public:
    // These names are part of the stored data; with a changed key, existing saves no longer match.
    static constexpr const char *FurnitureKey = "furniture", *RoomsKey = "rooms", *IsOwnedKey = "isOwned",
                                *IsSpawnEnabledKey = "isSpawnEnabled";

    HouseSaveEntity(std::string_view parentKey, std::string houseID, std::function<void()> onSavedAction);

    static std::string ToFurnitureRecord(const std::string& furnitureID, const std::string& spawnPointID) {
        // "sofa" at "p1" becomes "sofa;p1". Neither ID may contain a semicolon: "a;b" with "c" and
        // "a" with "b;c" would give the same record.
        return furnitureID + ";" + spawnPointID;
    }
    void AddAndSaveFurniture(const std::string& furnitureID, const std::string& spawnPointID);
    bool ContainsFurniture(const std::string& furnitureID, const std::string& spawnPointID) const {
        return Furniture.Contains(ToFurnitureRecord(furnitureID, spawnPointID));
    }
    void AddAndSaveRoom(RoomType type);
    bool ContainsRoom(RoomType type) const;

    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    // A house that isn't owned stays out of the cloud.
    bool IsForCloud() const override { return IsOwned.Value(); }
    void Dump() override;

    const std::string HouseID;
    BoolSaveProperty IsOwned, IsSpawnEnabled;
    // Changing these directly marks nothing as changed; call `NotifyChanged` afterwards, as the
    // `AddAndSave` methods do.
    engine::List<std::string> Furniture, Rooms;

private:
    void OnResetData() override;
    void OnCreateMockData() override;
};

class HouseSaveEntitiesManager final : public SaveEntitiesManagerBase<HouseSaveEntity, std::string> {
public:
    using SaveEntitiesManagerBase::SaveEntitiesManagerBase;
    int GetOwnedCount();

private:
    using Entity = std::shared_ptr<HouseSaveEntity>;
    bool CanCreateID(const std::string& id) const override;
    void Load_Internal() override;
    Entity FindSaveEntity(const std::string& id) const override;
    Entity CreateSaveEntity(const std::string& id) override;
    void OnCloudDataMerge(engine::List<Entity>& cloudItems) override;
};

}
