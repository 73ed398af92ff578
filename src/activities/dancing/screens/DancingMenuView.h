/*
 * Declares an on-foot HUD and the controller that sets its camera. The view's public variables are
 * its input and its private widgets are its output, with OnRefresh as the only link between them.
 */
#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"

namespace App {

class CameraManager;

/// An on-foot HUD for a dancing scene without a song list; the two share a panel type.
class DancingMenuView final : public BaseView {
    ENGINE_TYPE(DancingMenuView)
public:
    PanelType GetViewType() const override { return PanelType::DancingMiniGameMenu; }
    bool IsGameplayView() const override { return true; }

    // These start false, so a button that needs one of them stays hidden until it is set.
    BoolVar playerClimbing{false}, playerPullingToRope{false}, closeToVehicle{false}, closeToShop{false},
        closeToGarage{false};
    BoolVar zoomableGunEquiped{false}, canStickRocket{false}, canLaunchRockets{false}, showFindTankTip{false};
    BoolVar canDogAttack{false}, isPlayrsGuideAvailable{false};
    IntVar rocketCount{0};

private:
    void OnShow(bool resume) override;
    void OnRefresh(bool) override;

    engine::Ref<engine::Sceneling> attackButton, jumpButton, sprintButton, shopButton, garageButton, aimButton;
    engine::Ref<engine::Sceneling> stickRocketButton, launchRocketsButton, findTankLabel;
    // OnRefresh tests this one before use; the other widgets are used unchecked and must be
    // assigned in the scene.
    engine::Ref<engine::Sceneling> dogAttackButton; ///< may be missing
    engine::Ref<engine::Text> rocketCountLabel;
};

class DancingMenuViewController final : public BaseController<DancingMenuView> {
    ENGINE_TYPE(DancingMenuViewController)
private:
    void OnInitialize() override;
    void OnShow(bool) override;

    // Filled in OnInitialize, which has to run before the first OnShow.
    engine::Ref<CameraManager> cameraManager;
};

}
