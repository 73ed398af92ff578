#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class LootBox;
class OpenBoxManager;
class RatioCameraSettingsProvider;

/// A row of boxes that the player steps through.
class LootShopManagerBase : public GameplayManager {
    ENGINE_TYPE(LootShopManagerBase)
protected:
    void OnInitialize() override;
    void Focus();

    float cameraWaitDelayOnReady = 1;             ///< real seconds
    engine::List<engine::Ref<LootBox>> lootBoxes; ///< in display order
    engine::Ref<LootBox> currentActiveLootBox;

private:
    void Step(int direction);
};

/// The row of the loot scene: brings the boxes in, and again after each reveal.
class LootShopManager final : public LootShopManagerBase {
    ENGINE_TYPE(LootShopManager)
private:
    void OnInitialize() override;
    void OnRun() override { StartRunlet(Present()); }
    engine::Runlet Present();
    void PlaceCamera(bool isForced);

    float startDelay = 1;                                       ///< real seconds
    engine::List<float> spawnBoxDelays{0.5f, 0.2f, 0.2f, 0.2f}; ///< after each box; later boxes wait for nothing
    engine::Ref<OpenBoxManager> openBoxManager;                 ///< may be missing
    engine::Ref<engine::Sceneling> cameraPositionByRatio;       ///< sees the whole row
    engine::Ref<RatioCameraSettingsProvider> ratioCameraSettingsProvider; ///< may be missing
};

}
