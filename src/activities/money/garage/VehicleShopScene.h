#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/loading/ISceneLoaderListener.h"
#include "world/interaction/ShopContexts.h"

namespace App {

enum class VehicleCategory : int32_t;

/// The root of the showroom's scene.
class VehicleShopScene final : public engine::Component {
    ENGINE_TYPE(VehicleShopScene)
public:
    void Initialize(const engine::Ref<GameplayDirector>& director, const engine::List<VehicleCategory>& hideCategories,
                    bool canSpawn);
    const engine::Ref<VehicleShopManager>& Manager() const { return manager; }

    engine::Ref<engine::Sceneling> cameraPosition; ///< where the garage camera starts
    engine::Ref<engine::Sceneling> spawnPoint;     ///< where the vehicle stands

private:
    engine::Ref<VehicleShopManager> manager;
};

/// Loads the showroom on top of the city or the menu, and unloads it again.
class VehicleShopSceneManager final : public GameplayManager, public IVehicleShopContext, public ISceneLoaderListener {
    ENGINE_TYPE(VehicleShopSceneManager)
public:
    void ShowGarage();
    void ExitShop() override { LeaveGarage(); }
    void LeaveGarage();
    engine::Ref<VehicleShopManager> ShopManager() const override;
    bool IsActiveScene() const { return m_IsActiveScene; }

    void SceneLoading(const SceneData&) override {}
    void SceneLoaded(const LoadedSceneData& data) override;
    void SceneUnloading(const SceneData&) override {}
    void SceneUnloaded(const SceneData&) override {}

private:
    void OnFrame(float) override;
    void ShowHostObjects(bool isShown) const;

    std::string sceneID;
    engine::Ref<engine::Sceneling> garagePosition; ///< high above the city unless set
    engine::List<VehicleCategory> hideCategories;
    engine::List<engine::Ref<engine::Sceneling>> deactiveObjectsOnEnterGarage;
    engine::Ref<VehicleShopScene> vehicleShopScene;
    bool m_IsActiveScene = false;
};

}
