/*
 * Drives an on-foot HUD from a set of observable flags. OnShow puts the shared widgets into their
 * starting state, then OnRefresh decides from the flags which buttons are visible. Two conditions
 * derived there, being off the rope and being free, gate most of the controls. The controller only
 * switches the camera to its menu setting when the view is shown.
 */
#include "activities/dancing/screens/DancingMenuView.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::DancingMenuView) {
    ENGINE_FIELD(attackButton);
    ENGINE_FIELD(jumpButton);
    ENGINE_FIELD(sprintButton);
    ENGINE_FIELD(shopButton);
    ENGINE_FIELD(garageButton);
    ENGINE_FIELD(aimButton);
    ENGINE_FIELD(stickRocketButton);
    ENGINE_FIELD(launchRocketsButton);
    ENGINE_FIELD(dogAttackButton);
    ENGINE_FIELD(rocketCountLabel);
    ENGINE_FIELD(findTankLabel);
}
ENGINE_DESCRIBE(App::DancingMenuViewController) {}

namespace App {

void DancingMenuView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    // The list holds pointers into the shared GUI, so the widgets themselves are switched, not
    // copies.
    const std::initializer_list<AbstractGuiItem*> shown{
        &shared->scoreSnippet, &shared->PlayerStatsSnippet(), &shared->crimeMeterSnippet,
        &shared->pauseButton,  &shared->WeaponSnippet(),      &shared->miniMap,
        &shared->crosshair,    &shared->fastMissionSnippet,   &shared->flyButton};
    for (AbstractGuiItem* item : shown) item->SetActive(true);
    shared->interactiveMenuControl.SetActive(false);
    // Starts hidden; OnRefresh turns it on once isPlayrsGuideAvailable is set.
    shared->playersGuideButton.SetActive(false);
}

void DancingMenuView::OnRefresh(bool) {
    const bool isOffRope = !playerPullingToRope.Value();
    // Free means neither pulled to a rope nor climbing. While climbing, isOffRope is true and
    // isFree false: jump and the left joystick stay, but attack, sprint and the shop button go.
    const bool isFree = isOffRope && !playerClimbing.Value();
    attackButton->SetActive(isFree);
    sprintButton->SetActive(isFree);
    jumpButton->SetActive(isOffRope);
    shopButton->SetActive(isFree && closeToShop.Value());
    garageButton->SetActive(isFree && closeToGarage.Value());
    aimButton->SetActive(isFree && zoomableGunEquiped.Value());
    // The rocket, dog and tank tip items follow their own flag alone, so they can show while
    // climbing or on the rope.
    stickRocketButton->SetActive(canStickRocket.Value());
    launchRocketsButton->SetActive(canLaunchRockets.Value());
    if (dogAttackButton) dogAttackButton->SetActive(canDogAttack.Value());
    findTankLabel->SetActive(showFindTankTip.Value());
    // The text is rebuilt only when the count has changed, which spares a string on the other
    // refreshes.
    if (VarIsDirty(rocketCount)) rocketCountLabel->SetText(std::to_string(rocketCount.Value()));

    shared->vehicleButton.SetActive(isFree && closeToVehicle.Value());
    shared->leftJoystick.SetActive(isOffRope);
    shared->laserButton.SetActive(isFree);
    shared->grenadeButton.SetActive(isFree);
    shared->grenadeBarSnippet.SetActive(isFree);
    shared->stickyRocketSnippet.SetActive(isFree);
    shared->playersGuideButton.SetActive(isPlayrsGuideAvailable.Value());
}

void DancingMenuViewController::OnInitialize() {
    BaseController::OnInitialize();
    // Fetched once here, because OnShow uses it without a check.
    cameraManager = ServiceLocator::Get<CameraManager>();
}

void DancingMenuViewController::OnShow(bool) { cameraManager->SetMenuCamera(); }

}
