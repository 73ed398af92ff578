/*
 * Holds what the on-foot screen is told and what it shows. Public vars take in the hero's state,
 * and private refresh methods turn them into the state of the buttons. One result goes back out:
 * whether a vehicle is on offer, which the input conditions read to decide if entering is
 * possible.
 */
#pragma once
#include "engine/ui/Sprite.h"
#include "foundation/gui/ITutorialTargets.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/hints/PlatformField.h"
#include "world/gui/GameViewBase.h"

namespace engine {
// Held only through Ref here, so a declaration is enough; code that uses its members includes the
// full header.
class Image;
}

namespace App {

class AbilityCooldownEffect;
class TutorialManager;

/// The screen of the hero on foot. Its controller writes the vars; every refresh sets each button's visibility from
/// them.
class GameView final : public GameViewBase, public ITutorialTargets {
    ENGINE_TYPE(GameView)
public:
    // The vehicle input condition finds this view by its panel type and then casts it to GameView,
    // so the two belong together.
    PanelType GetViewType() const override { return PanelType::Game; }
    bool LockingCursor() const override { return true; }
    bool IsAllowedBossHealthBar() const override { return true; }
    const engine::List<engine::Ref<engine::RectTransform>>& TutorialTargets() const override { return tutorialTargets; }
    /// The button that enters a vehicle is offered.
    bool VehicleAvaiable() const { return m_vehicleAvailable; }

    // The first three each take away most buttons, while the fourth brings up the zoom and hides
    // the abilities.
    BoolVar playerClimbing{false}, playerPullingToRope{false}, playerRagdolled{false}, playerScopeAiming{false};
    // Being close is not enough for a button, since the hero must also be free to move.
    // lockedVehicle changes only the picture, not the offer.
    BoolVar closeToVehicle{false}, lockedVehicle{false}, closeToShop{false}, closeToGarage{false};
    BoolVar aimableGunEquiped{false}, zoomableGunEquiped{false};
    BoolVar canStickRocket{false}, canLaunchRockets{false}, canThrowGrenade{false}, canSwitchGrenade{false};
    BoolVar showFindTankTip{false};
    BoolVar canDogAttack{false}, canReviveDog{false}, isDogsReviveOverviewAvailble{false};
    BoolVar isPlayrsGuideAvailable{false}, isFarmingFieldSnippetAvaiable{false}, isShipShopAvailable{false};
    // A set ability can still be hidden by the scope or a tutorial dialog.
    BoolVar isPrimaryAbilitySet{false}, isSecondaryAbilitySet{false}, isTertiaryAbilitySet{false};
    ObjectVar<engine::Sprite> primaryAbilityIcon, secondaryAbilityIcon, tertiaryAbilityIcon;

    /// May be missing.
    engine::Ref<AbilityCooldownEffect> primaryAbilityCooldown, secondaryAbilityCooldown, tetriaryAbilityCooldown;

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;
    void OnHide(bool suspend) override;
    void RefreshVehicleButton(bool isOffered);
    void RefreshAbilityButton(const PlatformField& button, bool isShown, const ObjectVar<engine::Sprite>& icon);

    PlatformField attackButton, jumpButton, sprintButton, shopButton, garageButton, scopeAimButton, aimButton,
        launchRocketsButton;
    PlatformField dogAttackButton, dogReviveButton, shipShopButton, zoomInButton, zoomOutButton;
    PlatformField primaryAbilityButton, secondaryAbilityButton, tertiaryAbilityButton;
    engine::List<engine::Ref<engine::RectTransform>> tutorialTargets;
    // The unlocked picture is the fallback for vehicles without an icon of their own.
    engine::Held<engine::Sprite> unlockedVehicleSprite, lockedVehicleSprite;
    engine::Ref<engine::Image> pc_abilityBgImage; ///< may be missing

    engine::Ref<engine::Image> m_vehicleButtonImage;
    engine::Ref<TutorialManager> m_tutorialManager; ///< missing in scenes without a tutorial
    // The offer of the last refresh, needed to tell a new offer from a continuing one; it is reset
    // when the screen is shown.
    bool m_vehicleAvailable = false;
};

}
