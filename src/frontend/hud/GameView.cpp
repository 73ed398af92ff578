/*
 * Turns the vars of the on-foot screen into visible buttons and pictures. Each refresh combines
 * the hero's state with what is near him and sets the buttons anew, so most of them need no memory
 * of earlier refreshes. The vehicle button is the exception: the view remembers its last offer in
 * order to announce a new one by message. The overrides call the base class before doing their own
 * work.
 */
#include "frontend/hud/GameView.h"
#include "activities/quests/TutorialManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/HudItems.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "frontend/hud/effects/AbilityCooldownEffect.h"

ENGINE_DESCRIBE(App::GameView) {
    ENGINE_FIELD(primaryAbilityCooldown);
    ENGINE_FIELD(secondaryAbilityCooldown);
    ENGINE_FIELD(tetriaryAbilityCooldown);
    ENGINE_FIELD(attackButton);
    ENGINE_FIELD(jumpButton);
    ENGINE_FIELD(sprintButton);
    ENGINE_FIELD(shopButton);
    ENGINE_FIELD(garageButton);
    ENGINE_FIELD(scopeAimButton);
    ENGINE_FIELD(aimButton);
    ENGINE_FIELD(launchRocketsButton);
    ENGINE_FIELD(dogAttackButton);
    ENGINE_FIELD(dogReviveButton);
    ENGINE_FIELD(shipShopButton);
    ENGINE_FIELD(zoomInButton);
    ENGINE_FIELD(zoomOutButton);
    ENGINE_FIELD(primaryAbilityButton);
    ENGINE_FIELD(secondaryAbilityButton);
    ENGINE_FIELD(tertiaryAbilityButton);
    ENGINE_FIELD(tutorialTargets);
    ENGINE_FIELD(unlockedVehicleSprite);
    ENGINE_FIELD(lockedVehicleSprite);
    ENGINE_FIELD(m_vehicleButtonImage);
    ENGINE_FIELD(pc_abilityBgImage);
}

namespace App {

void GameView::OnInitialize() {
    GameViewBase::OnInitialize();
    // Looked up once and possibly null, so OnRefresh checks it before asking about the dialog.
    m_tutorialManager = ServiceLocator::Get<TutorialManager>(false);
}

void GameView::OnShow(bool resume) {
    GameViewBase::OnShow(resume);
    shared->dogsReviveOverView.SetActive(false);
    // Forgetting the offer makes a vehicle that is still beside the hero be announced again after
    // the screen returns.
    m_vehicleAvailable = false;
}

void GameView::OnHide(bool suspend) {
    GameViewBase::OnHide(suspend);
    ServiceLocator::SendMessage(MessageID::GUI::GameViewClosed, this);
}

void GameView::OnRefresh(bool force) {
    GameViewBase::OnRefresh(force);
    const bool isPulled = playerPullingToRope.Value();
    // Being pulled to a rope is kept apart because it alone hides the jump button and the
    // joystick; a climbing or ragdolled hero keeps both.
    const bool isFree = !playerClimbing.Value() && !isPulled && !playerRagdolled.Value();
    const bool isMobile = InputModeProvider::IsMobilePlatform();
    const bool isScoped = playerScopeAiming.Value();
    // Done only when the aiming state changes, not on every refresh.
    if (VarIsDirty(playerScopeAiming) && m_hintsManager) // the scope has its own, for the same buttons
        m_hintsManager->SetHintsAside(TargetHintBar, isScoped);
    // A tutorial dialog hides the ability buttons as well as the scope does.
    const bool showsAbilities = !isScoped && !(m_tutorialManager && m_tutorialManager->IsDialogVisible());

    RefreshVehicleButton(isFree && closeToVehicle.Value());
    attackButton.SetActive(isFree);
    sprintButton.SetActive(isFree);
    shared->laserButton.SetActive(isFree);
    jumpButton.SetActive(!isPulled);
    shared->leftJoystick.SetActive(!isPulled);
    shopButton.SetActive(isFree && closeToShop.Value());
    garageButton.SetActive(isFree && closeToGarage.Value());
    scopeAimButton.SetActive(isFree && zoomableGunEquiped.Value());
    aimButton.SetActive(isFree && aimableGunEquiped.Value());
    launchRocketsButton.SetActive(canLaunchRockets.Value());
    // The zoom buttons are for touch platforms; elsewhere they stay hidden even in the scope.
    zoomInButton.SetActive(isScoped && isMobile);
    zoomOutButton.SetActive(isScoped && isMobile);
    dogAttackButton.SetActive(canDogAttack.Value());
    dogReviveButton.SetActive(canReviveDog.Value());
    shipShopButton.SetActive(isShipShopAvailable.Value());

    RefreshAbilityButton(primaryAbilityButton, showsAbilities && isPrimaryAbilitySet.Value(), primaryAbilityIcon);
    RefreshAbilityButton(secondaryAbilityButton, showsAbilities && isSecondaryAbilitySet.Value(), secondaryAbilityIcon);
    RefreshAbilityButton(tertiaryAbilityButton, showsAbilities && isTertiaryAbilitySet.Value(), tertiaryAbilityIcon);
    // The background depends on whether an ability is set, not on showsAbilities, so it stays
    // while the scope or a dialog hides the buttons.
    if (pc_abilityBgImage && !isMobile)
        pc_abilityBgImage->SetEnabled(isPrimaryAbilitySet.Value() || isSecondaryAbilitySet.Value() ||
                                      isTertiaryAbilitySet.Value());

    // Away from mobile these stay visible even while he climbs or is pulled, and on mobile they go
    // with the attack button.
    SetActive({&shared->grenadeButton, &shared->grenadeBarSnippet, &shared->stickyRocketSnippet}, isFree || !isMobile);
    shared->playersGuideButton.SetActive(isPlayrsGuideAvailable.Value());
    shared->dogsReviveOverView.SetActive(isDogsReviveOverviewAvailble.Value());
}

void GameView::RefreshVehicleButton(bool isOffered) {
    // Compares with the previous offer, so it must run before the next statement stores the new
    // one. A vehicle that stays on offer is announced once, with the ID that is in the vars at
    // that time.
    if (isOffered && !m_vehicleAvailable)
        ServiceLocator::SendMessage(MessageID::Vehicle::ReadyToEnter, this, vars->vehicleID.Value());
    m_vehicleAvailable = isOffered;
    shared->vehicleButton.SetActive(isOffered);
    if (!isOffered || !m_vehicleButtonImage) return;
    const auto icon =
        SettingsManager::GameSettings()->GetVehicleIcon(vars->vehicleType.Value(), vars->vehicleID.Value());
    // A locked vehicle shows the locked picture even if it has an icon of its own. Otherwise its
    // icon is used, and the unlocked picture fills in when there is none.
    m_vehicleButtonImage->SetSprite(lockedVehicle.Value() ? lockedVehicleSprite : icon ? icon : unlockedVehicleSprite);
}

void GameView::RefreshAbilityButton(const PlatformField& button, bool isShown, const ObjectVar<engine::Sprite>& icon) {
    // A button may have no element on the current platform, and then there is nothing to show or
    // paint.
    if (!button.GetElement()) return;
    button.SetActive(isShown);
    // Visibility is set on every refresh, but the sprite is replaced only when the icon var has
    // changed.
    if (!VarIsDirty(icon)) return;
    if (const auto image = button.GetSceneling()->FindInChildren<engine::Image>(true)) image->SetSprite(icon.Value());
}

}
