#pragma once
#include "activities/shop/lists/BatchableSettingsItemList.h"
#include "activities/shop/rows/SpawnData.h"
#include "engine/ui/Sprite.h"

namespace App {

enum class CurrencyType : int32_t;
enum class VehicleCategory : int32_t;
class GarageCamera;
class OwnedItemsManager;
class PlayerSaveEntity;

/// The showroom's logic: its tabs, the selected vehicle with its model on the spot, prices and purchases.
class VehicleShopManager final : public engine::Component {
    ENGINE_TYPE(VehicleShopManager)
public:
    /// A tab of the shop.
    struct Group {
        ENGINE_RECORD(Group)
        int NameID = 0;                      ///< text
        engine::Held<engine::Sprite> Sprite; ///< may be missing
        engine::List<VehicleCategory> Categories;
        bool PagingEnabled = false;
    };
    using Vehicle = engine::Ref<VehicleSettingsItem>;

    VehicleShopManager();
    ~VehicleShopManager() override;

    void Initialize(const engine::Ref<GameplayDirector>& director, const engine::Ref<engine::Sceneling>& spawnPoint,
                    const engine::List<VehicleCategory>& hideCategories, bool canSpawn);
    void Deinitialize();

    /// By its index among `Groups`. A forced one keeps the selected vehicle.
    void SetGroup(int index, bool isForceRespawn);
    void SelectVehicle(const Vehicle& vehicle);
    void OnNextItem() { ItemsCreator.SelectNextItem(); }
    void OnPrevItem() { ItemsCreator.SelectPrevItem(); }

    const engine::List<Group>& Groups() const { return m_Groups; }
    int SelectedGroupIndex() const { return idx_category; } ///< -1 without any
    const engine::List<Vehicle>& CategoryVehicles() const { return m_VehiclesInCategory; }
    const Vehicle& SelectedVehicle() const { return m_SelectedSettingsItem; }
    const engine::Ref<App::GarageCamera>& GarageCamera() const { return m_GarageCamera; }
    bool CanSpawn() const { return m_CanSpawn; }
    /// The selected vehicle's model is not shown yet.
    bool IsLodingSelected() const;
    bool IsOwned() const;
    int GetPrice(const Vehicle& vehicle) const;
    /// Of its delivery, once it is owned.
    int GetPriceOfSelected() const;
    CurrencyType GetCurrencyTypeOfSelected() const;
    bool HasEnoughMoneyToPayAction() const;
    bool CanSpawnVehicle() const { return m_CanSpawn && IsOwned() && HasEnoughMoneyToPayAction(); }

    bool BuySelected();
    /// Only pays for the delivery.
    bool BuySpawnSelected();
    /// Pays, and puts the vehicle next to the player.
    bool SpawnSelected();

    BatchableSettingsItemControlCreator ItemsCreator; ///< of the screen's list

private:
    void BuildGroups(const engine::List<VehicleCategory>& hideCategories);
    void ClearVehicleData();
    VehicleSpawnData* SelectedData() const;
    void SpawnVehiclePreviewAsync();
    void SpawnPreview(VehicleSpawnData& data);
    PlayerSaveEntity& PlayerSave() const;

    float m_CameraDistance = 0.3f; ///< beyond the model's half diagonal, as a fraction of it
    float m_CameraSpeed = 10;
    engine::Vector2 m_CameraVerticalLimit{-5, 45}; ///< degrees
    engine::List<Group> m_GroupDefinitions;

    bool m_CanSpawn = false;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<engine::Sceneling> m_SpawnPoint;
    engine::Ref<App::GarageCamera> m_GarageCamera;
    engine::Ref<OwnedItemsManager> m_OwnedItems;
    engine::List<Group> m_Groups;
    int idx_category = -1;
    engine::List<Vehicle> m_VehiclesInCategory;
    std::vector<std::unique_ptr<VehicleSpawnData>> m_VehicleData; ///< one for each of them
    Vehicle m_SelectedSettingsItem;
};

}
