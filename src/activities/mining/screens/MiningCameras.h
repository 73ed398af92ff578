#pragma once
#include "foundation/app/gameplay/GameplayObject.h"

namespace App {

class MinerAgent;

/// Looks down on a deposit of the mine's map for the deposit upgrade screen.
class DepositUpgradeCamera final : public GameplayObject {
    ENGINE_TYPE(DepositUpgradeCamera)
public:
    void ToggleActive(bool isActive);
    void CenterOnSelectedDeposit(int depositId);

private:
    void OnInitialize() override;
};

/// Films one model of each kind of miner for the hire and upgrade screens.
class MinerPreviewCamera final : public GameplayObject {
    ENGINE_TYPE(MinerPreviewCamera)
public:
    void ToggleActive(bool isActive);
    void SetPreviewModel(int minerTypeId);
    void HideAll() { SetPreviewModel(-1); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override;

    engine::Vector3 blueprintOffSetPosition, blueprintOffSetRotation; ///< of the models, below the camera
    std::map<int, engine::Ref<MinerAgent>> minerPreviewModels;        ///< by the kind's id
};

}
