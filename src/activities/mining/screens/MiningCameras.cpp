/*
 * Switches and aims two cameras that film mining subjects for other screens. Both are turned off
 * at the end of their initialization and film only after ToggleActive(true). The deposit camera is
 * moved above a chosen deposit, while the preview camera owns one model per miner type, keyed by
 * type id, and shows the one last asked for.
 */
#include "activities/mining/screens/MiningCameras.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"

ENGINE_DESCRIBE(App::DepositUpgradeCamera) {}
ENGINE_DESCRIBE(App::MinerPreviewCamera) {
    ENGINE_FIELD(blueprintOffSetPosition);
    ENGINE_FIELD(blueprintOffSetRotation);
}

namespace App {

void DepositUpgradeCamera::OnInitialize() {
    FindComponent<engine::Camera>()->SetOrthographicSize(BoringUtils::Settings().MapCameraStartingZoom());
    ToggleActive(false);
}

void DepositUpgradeCamera::ToggleActive(bool isActive) { FindComponent<engine::Camera>()->SetEnabled(isActive); }

// The world position is scaled by MiniMapViewScale to land on the map. Only x and z are taken from
// it, so the camera keeps its own height.
void DepositUpgradeCamera::CenterOnSelectedDeposit(int depositId) {
    const engine::Vector3 onMap = gameplayDirector->GetManager<DepositManager>()->GetDepositPosition(depositId) *
                                  BoringGameSettings::MiniMapViewScale;
    SetPosition({onMap.x, Position().y, onMap.z});
}

void MinerPreviewCamera::OnInitialize() {
    for (const auto& type : BoringUtils::Settings().AllMinerTypes()) {
        const auto model = type->MinerBlueprintRef().Load()->Instantiate(Sceneling());
        const auto miner = minerPreviewModels[type->Id()] = model->FindComponent<MinerAgent>();
        miner->Initialize(gameplayDirector, {}, {});
        miner->SetAsPreviewMiner();
        model->SetLocalPosition(blueprintOffSetPosition);
        model->SetLocalEulerAngles(blueprintOffSetRotation);
    }
    // Passes -1 as the id, so it hides every model only as long as no miner type uses -1.
    HideAll();
    ToggleActive(false);
}

void MinerPreviewCamera::OnDeinitialize() {
    // The map is emptied before the loop, so no entry can be looked up while its model is being
    // torn down.
    for (const auto& entry : std::exchange(minerPreviewModels, {})) {
        if (!entry.second) continue;
        entry.second->Deinitialize();
        entry.second->Sceneling()->Destroy();
    }
}

void MinerPreviewCamera::ToggleActive(bool isActive) { FindComponent<engine::Camera>()->SetEnabled(isActive); }

void MinerPreviewCamera::SetPreviewModel(int minerTypeId) {
    for (const auto& [id, miner] : minerPreviewModels) miner->ToggleActive(id == minerTypeId);
}

}
