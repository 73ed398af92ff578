/*
 * Opens the vehicle showroom as an extra scene over the running one and closes it again.
 * ShowGarage only requests the load; SceneLoaded does the rest when that scene arrives: it moves
 * the showroom into place, switches the camera, starts the shop manager, hides the host's objects
 * and pauses the game. The active flag rises only at the end of this, and LeaveGarage does nothing
 * without it.
 */
#include "activities/money/garage/VehicleShopScene.h"

#include "activities/money/garage/VehicleShopManager.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/GarageCamera.h"

ENGINE_DESCRIBE(App::VehicleShopScene) {
    ENGINE_FIELD(cameraPosition);
    ENGINE_FIELD(spawnPoint);
}
ENGINE_DESCRIBE(App::VehicleShopSceneManager) {
    ENGINE_FIELD(sceneID);
    ENGINE_FIELD(garagePosition);
    ENGINE_FIELD(hideCategories);
    ENGINE_FIELD(deactiveObjectsOnEnterGarage);
}

namespace App {

using engine::Ref;

void VehicleShopScene::Initialize(const Ref<GameplayDirector>& director,
                                  const engine::List<VehicleCategory>& hideCategories, bool canSpawn) {
    // The scene's own camera goes, because the director's garage camera films the showroom.
    if (const auto camera = FindInChildren<engine::Camera>(true)) camera->Destroy();
    manager = FindInChildren<VehicleShopManager>(true);
    manager->Initialize(director, spawnPoint, hideCategories, canSpawn);
}

Ref<VehicleShopManager> VehicleShopSceneManager::ShopManager() const {
    return vehicleShopScene ? vehicleShopScene->Manager() : nullptr;
}

void VehicleShopSceneManager::ShowGarage() {
    if (m_IsActiveScene) return;
    m_GameplayDirector->GetGameService<SceneLoadManager>()->LoadAdditiveScene(sceneID);
}

void VehicleShopSceneManager::SceneLoaded(const LoadedSceneData& data) {
    // Other scenes are reported here too, so the ID decides.
    if (data.SceneID() != sceneID) return;
    for (const auto& root : data.RootObjects)
        if (!vehicleShopScene) vehicleShopScene = root->FindComponent<VehicleShopScene>();
    if (!vehicleShopScene) return engine::Log::Error("GarageStandaloneScene object not Found");

    vehicleShopScene->Sceneling()->SetPosition(garagePosition ? garagePosition->Position()
                                                              : engine::Vector3{-100, 300, -100});
    m_GameplayDirector->CameraManager()->SetGarageCamera(vehicleShopScene->cameraPosition);
    // Delivery needs a city around the player: under any other director, such as the menu's,
    // canSpawn is false and vehicles can only be bought.
    vehicleShopScene->Initialize(m_GameplayDirector, hideCategories, m_GameplayDirector.Is<CityGameplayDirector>());
    ShowHostObjects(false);
    ServiceLocator::SendMessage(MessageID::VehiclesShop::Show, this);
    m_GameplayDirector->SetPause(true);
    m_IsActiveScene = true;
}

void VehicleShopSceneManager::OnFrame(float) {
    // Renewed each frame, so the game stays paused even if other code resumes it while the
    // showroom is open.
    if (IsInitialized() && m_IsActiveScene) m_GameplayDirector->SetPause(true);
}

void VehicleShopSceneManager::ShowHostObjects(bool isShown) const {
    for (const auto& object : deactiveObjectsOnEnterGarage)
        if (object) object->SetActive(isShown);
}

void VehicleShopSceneManager::LeaveGarage() {
    if (!m_IsActiveScene) return;
    ShowHostObjects(true);
    const SceneSettingItem* host = m_GameplayDirector->Scene()->Settings();
    // A host scene without settings counts as gameplay and gets the player camera.
    if (host && IsMenuScene(host->sceneType))
        m_GameplayDirector->CameraManager()->SetMenuCamera();
    else
        m_GameplayDirector->CameraManager()->SetPlayerCamera();
    // The manager clears its records while the scene still exists. Emptying the reference makes
    // ShopManager return null from here on.
    std::exchange(vehicleShopScene, {})->Manager()->Deinitialize();
    m_GameplayDirector->GetGameService<SceneLoadManager>()->UnloadAdditiveScene(sceneID);
    m_IsActiveScene = false;
}

}
