/*
 * Describes the saved state of one weapon and the manager that holds such a state per weapon type.
 * Loading, saving, deleting and discarding walk the same Properties array, so a new property must
 * be added there and to IsChanged as well. On load the manager goes through its list of types and
 * gets or creates the entity of each.
 */
#pragma once
#include "foundation/save/EntityManagers.h"
#include "foundation/save/SaveProperties.h"

namespace App {

enum class GunType : int32_t;

class GunSaveEntity final : public CloudSaveEntity<GunSaveEntity> {
public:
    GunSaveEntity(std::string_view parentKey, std::string_view key, App::GunType gunType,
                  std::function<void()> onSavedAction);

    // Inside the class this member hides the enum of the same name, so the type must be written
    // App::GunType.
    const App::GunType GunType;
    // Must stay declared before Buyed: members are built in the order of declaration, and the
    // constructor reads these flags to choose Buyed's default.
    const bool IsGrenade, IsGun, IsMelee;
    BoolSaveProperty Buyed; ///< grenades and bombs are from the start
    BoolSaveProperty IsFromGameEvent;
    IntSaveProperty Ammo; ///< in the clip
    IntSaveProperty AmmoReserve;

    bool IsChanged() const override {
        return Buyed.IsChanged() || Ammo.IsChanged() || AmmoReserve.IsChanged() || IsFromGameEvent.IsChanged();
    }
    bool CanSave() const override { return IsChanged(); }
    bool IsForCloud() const override {
        // Grenades are bought by default, so that flag would say nothing about them and ammunition
        // decides. A grenade with 0 in Ammo and 3 in AmmoReserve qualifies; a gun with the same
        // numbers that is neither bought nor from an event does not.
        return IsGrenade ? Ammo.Value() || AmmoReserve.Value() : Buyed.Value() || IsFromGameEvent.Value();
    }
    void Dump() override;

private:
    // The array size is written out, so a fifth property needs the 4 raised too.
    std::array<SavePropertyBase*, 4> Properties() { return {&Buyed, &IsFromGameEvent, &Ammo, &AmmoReserve}; }
    void LoadData() override {
        for (SavePropertyBase* property : Properties()) property->Load();
    }
    void SaveData() override {
        for (SavePropertyBase* property : Properties()) property->Save();
    }
    void DeleteData() override {
        for (SavePropertyBase* property : Properties()) property->Delete();
    }
    void DiscardNotifyChanged_Internal() override {
        for (SavePropertyBase* property : Properties()) property->DiscardNotifyChanged();
    }
    void OnCreateMockData() override;
    void OnCloudDataMerge(GunSaveEntity& cloudData) override;
    void OnCloudResolveType_Merge(GunSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(GunSaveEntity& cloudData) override;
};

/// One for every kind of weapon.
class GunSaveEntitiesManager final : public SaveEntitiesManagerBase<GunSaveEntity, GunType> {
public:
    static constexpr const char* GunKeyPrefix = "Gun@";
    GunSaveEntitiesManager(std::string entityKey, AbstractSaveEntity& parent,
                           const engine::Ref<IGameConfig>& gameConfig, bool isLoadOnRequest,
                           std::function<void()> onSavedAction);

private:
    bool CanCreateID(const GunType& gunType) const override { return m_GunTypes.Contains(gunType); }
    void Load_Internal() override {
        // Types the player never touched get an entity too, with the default values.
        for (const GunType type : m_GunTypes) GetOrCreateSaveEntity(type);
    }
    std::shared_ptr<GunSaveEntity> FindSaveEntity(const GunType& gunType) const override;
    std::shared_ptr<GunSaveEntity> CreateSaveEntity(const GunType& gunType) override;
    void OnCloudDataMerge(engine::List<std::shared_ptr<GunSaveEntity>>& cloudItems) override;

    // Filled in the constructor, before a load can walk it; CanCreateID refuses types that are not
    // in it.
    engine::List<GunType> m_GunTypes;
};

}
