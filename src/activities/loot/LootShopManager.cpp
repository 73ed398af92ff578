/*
 * Runs the shop row of the loot scene, from the entrance of the boxes to the choice of one.
 * Present brings the boxes in, shows the shop view and focuses the current box; the left and right
 * signals then move the focus. Opening switches to the game view and hands the row to the box
 * opener, and the message to go back starts Present again. The director at the end holds back the
 * run until the objects it started report that they are done.
 */
#include "activities/loot/LootShopManager.h"
#include "activities/loot/boxes/LootBox.h"
#include "activities/loot/boxes/OpenBoxManager.h"
#include "activities/loot/boxes/RatioCameraSettings.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/IInitializeOnCommand.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/player/LootSystemSaveEntity.h"
#include "world/player/camera/CameraManager.h"

namespace App {

using engine::Payload;

void LootShopManagerBase::OnInitialize() {
    for (const auto& box : lootBoxes) box->Initialize(m_GameplayDirector);
    currentActiveLootBox = lootBoxes.First();
    ServiceLocator::SubscribeMessage(MessageID::InputSignal::ShopLeftClicked, this,
                                     [this](const Payload&, const Payload&) { Step(-1); });
    ServiceLocator::SubscribeMessage(MessageID::InputSignal::ShopRightClicked, this,
                                     [this](const Payload&, const Payload&) { Step(1); });
}

void LootShopManagerBase::Step(int direction) {
    const int count = lootBoxes.Count();
    // Adding count keeps the left side from going negative, as % in C++ keeps the sign. With 4
    // boxes, left from index 0 gives (0 - 1 + 4) % 4 = 3, and right from index 3 gives (3 + 1 + 4)
    // % 4 = 0.
    currentActiveLootBox = lootBoxes[size_t((lootBoxes.IndexOf(currentActiveLootBox) + direction + count) % count)];
    Focus();
}

void LootShopManagerBase::Focus() {
    currentActiveLootBox->Active(m_GameplayDirector->CameraManager());
    ServiceLocator::SendMessage(MessageID::Shop::ItemFocused, this, currentActiveLootBox);
}

void LootShopManager::OnInitialize() {
    LootShopManagerBase::OnInitialize();
    // Puts the camera in place at once, before the run starts; Present later hands the same place
    // to the camera manager instead.
    PlaceCamera(true);
    ServiceLocator::SubscribeMessage(MessageID::LootSystem::OpenBox, this, [this](const Payload&, const Payload& box) {
        // The payload only has to be a box; the one that gets opened is currentActiveLootBox.
        if (!box.Is<LootBox>()) return;
        ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::LootGame);
        if (openBoxManager) openBoxManager->StartProcess(lootBoxes, currentActiveLootBox);
    });
    ServiceLocator::SubscribeMessage(MessageID::LootSystem::BackToShop, this,
                                     [this](const Payload&, const Payload&) { StartRunlet(Present()); });
}

// With the default delays and five boxes, they appear 2, 2.5, 2.7, 2.9 and 3.1 seconds after the
// start, and the shop view opens a second after the last.
engine::Runlet LootShopManager::Present() {
    for (const auto& box : lootBoxes) box->Restart();
    PlaceCamera(false);
    co_await engine::RealSeconds(2 * startDelay); // once for the camera, once before the first box
    for (size_t i = 0; i < lootBoxes.size(); ++i) {
        lootBoxes[i]->Spawn();
        // The list of delays may be shorter than the row; the boxes beyond it follow without a
        // pause.
        if (i < spawnBoxDelays.size()) co_await engine::RealSeconds(spawnBoxDelays[i]);
    }
    currentActiveLootBox->Active(m_GameplayDirector->CameraManager());
    co_await engine::RealSeconds(cameraWaitDelayOnReady);
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::LootShop);
    // Repeats the camera call made above, but also sends ItemFocused, which goes out only after
    // the shop view was asked for.
    Focus();
}

void LootShopManager::PlaceCamera(bool isForced) {
    const auto* placements = ratioCameraSettingsProvider ? ratioCameraSettingsProvider->RatioCameraSettings() : nullptr;
    // Without a provider, or without an entry for this number of boxes, the camera point keeps its
    // present position.
    if (const auto* placement = placements ? placements->GetCameraPositionByLootBoxCount(lootBoxes.Count()) : nullptr)
        cameraPositionByRatio->SetLocalPosition(placement->cameraPosition);
    const auto& camera = m_GameplayDirector->CameraManager();
    if (isForced)
        camera->Sceneling()->SetPose(cameraPositionByRatio->Position(), cameraPositionByRatio->Rotation());
    else
        camera->SetLootCamera(cameraPositionByRatio);
}

/// The director of the loot scene.
class LootGameManager final : public App::GameplayDirector {
    ENGINE_TYPE(LootGameManager)
private:
    void OnInitialize() override {
        GameplayDirector::OnInitialize();
        // Collects the objects before starting them; GetIsReadyForRun goes through the same list.
        Sceneling()->FindAllInChildren(initializeOnCommands);
        for (const auto& each : initializeOnCommands) each->OnStartInitialize();
    }
    bool GetIsReadyForRun() override {
        // True for an empty list, so a scene without such objects is ready immediately.
        return std::ranges::all_of(initializeOnCommands, [](const auto& each) { return each->IsStartCompleted(); });
    }

    engine::List<engine::Ref<IInitializeOnCommand>> initializeOnCommands;
};

}

ENGINE_DESCRIBE(App::LootShopManagerBase) {
    ENGINE_FIELD(cameraWaitDelayOnReady);
    ENGINE_FIELD(lootBoxes);
}
ENGINE_DESCRIBE(App::LootShopManager) {
    ENGINE_FIELD(startDelay);
    ENGINE_FIELD(spawnBoxDelays);
    ENGINE_FIELD(openBoxManager);
    ENGINE_FIELD(cameraPositionByRatio);
    ENGINE_FIELD(ratioCameraSettingsProvider);
}
ENGINE_DESCRIBE(App::LootGameManager) {}
