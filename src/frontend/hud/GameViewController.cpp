/*
 * Drives the on-foot screen: a refresh reads the player's components and writes the findings into
 * the variables of the view. The order inside a refresh matters, since UpdateHints reads back
 * flags that UpdateWeapons has just set. Showing the screen loads the abilities, subscribes to two
 * messages and hooks the callback for refused abilities; hiding it undoes these hooks and takes
 * the hints off the bar. The vehicle and dog checks run on quarter-second timers of their own, and
 * between two checks their variables keep the last values.
 */
#include "activities/farming/FieldsManager.h"
#include "activities/money/garage/GarageControlZone.h"
#include "activities/shop/ClothesShoppingZone.h"
#include "activities/shop/ControlZoneProvider.h"
#include "activities/shop/ShoppingZone.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/util/time/DurationTimer.h"
#include "frontend/hud/GameView.h"
#include "frontend/hud/NearbyVehicleCheck.h"
#include "frontend/hud/effects/AbilityCooldownEffect.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/StickyRocketController.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/dogs/DogManager.h"
#include "world/gui/BaseController.h"
#include "world/interaction/WorldInteractions.h"
#include "world/player/ClimbController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/CameraManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/CarDriver.h"

namespace App {

using engine::Ref;

/// Reads the hero and the world for the on-foot screen, and keeps the hints of what he can do now.
class GameViewController final : public GameViewBaseController<GameView> {
    ENGINE_TYPE(GameViewController)
private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    // Lets go of the clip loaded in OnInitialize; from then on OnAbilityActivationFailed stops at
    // its first test.
    void OnDeinitialize() override { abilityFailedSound = {}; }

    // Gives an empty reference both without a director and without a player, so callers need a
    // single test.
    Ref<PlayerAgent> Player() const { return gameplayDirector ? gameplayDirector->Player() : Ref<PlayerAgent>(); }
    void ReloadAbilities();
    // The payloads are ignored, because ReloadAbilities reads the three slots from the manager
    // itself.
    void OnAbilitiesChanged(const engine::Payload&, const engine::Payload&) { ReloadAbilities(); }
    void OnAbilityActivationFailed(const Ref<Ability>& ability);
    void OnGrenadeTypeChanged(const engine::Payload&, const engine::Payload&);
    void UpdateZones();
    void UpdateWeapons(const PlayerAgent& player);
    void UpdateFindTankTip();
    void UpdateVehicleType(const PlayerAgent& player);
    void UpdateDogControls(const PlayerAgent& player);
    void UpdateHints(const PlayerAgent& player);
    void ShowHint(HintDefinition& hint, bool isShown);

    engine::AssetLink<engine::AudioClip> abilityActivationFailedRef;
    // A new hint has to be added here, in UpdateHints, in the loop of OnHide and in the
    // description at the end.
    HintDefinition stickyRocketLaunchHint, placeStickyRocketHint, grenadeThrowHint, grenadeSwitchHint, dogAttackHint;

    Ref<ControlZoneProvider> controlZoneProvider;
    Ref<FieldsManager> fieldsManager;
    Ref<HintsBarManager> hintsManager;
    engine::Held<engine::AudioClip> abilityFailedSound;
    double m_FailedSoundEnd = 0; ///< unscaled seconds
    NearbyVehicleCheck vehicleCheck;
    DurationTimer hideFindTankTimer;
    // Set when the tip starts and not reset, so coming back to the screen does not start it again.
    bool findTankDisplayed = false;
    float dogCheckTimer = 0; ///< seconds until the next check
};

// The two services asked for with false may be absent, so their later uses are guarded. The
// director is not tested and must be there.
void GameViewController::OnInitialize() {
    GameViewBaseController::OnInitialize();
    fieldsManager = gameplayDirector->GetManager<FieldsManager>();
    hintsManager = ServiceLocator::Get<HintsBarManager>(false);
    controlZoneProvider = ServiceLocator::Get<ControlZoneProvider>(false);
    if (!controlZoneProvider) engine::Log::Info("ControlZoneProvider is null.");
    abilityFailedSound = abilityActivationFailedRef.Load();
}

void GameViewController::OnShow(bool resume) {
    GameViewBaseController::OnShow(resume);
    gameplayDirector->CameraManager()->SetPlayerCamera();
    // A saved count of 0 or 1 lets the tip start, 2 blocks it. The count rises in
    // UpdateFindTankTip when the timer has run out, not here.
    if (!findTankDisplayed && gameplayDirector->Saves()->historySave.findTankDisplayedCount <= 1) {
        findTankDisplayed = true;
        hideFindTankTimer.Run(6);
    }
    // The message below tells of later changes, so the present abilities must be read once here.
    // This also sets the callback that OnHide has cleared.
    ReloadAbilities();
    ServiceLocator::SubscribeMessage(MessageID::Player::AbilitiesChanged, this,
                                     &GameViewController::OnAbilitiesChanged);
    ServiceLocator::SubscribeMessage(MessageID::GUI::GrenadeTypeChanged, this,
                                     &GameViewController::OnGrenadeTypeChanged);
    // Called by hand for the same reason: the grenade type may have changed while the screen was
    // not subscribed.
    OnGrenadeTypeChanged({}, {});
}

void GameViewController::OnHide(bool suspend) {
    GameViewBaseController::OnHide(suspend);
    if (const auto player = Player()) {
        // The callback points at this controller; left in place, a refused ability would still
        // play its sound while the screen is hidden.
        if (player->AbilityManager()) player->AbilityManager()->AbilityActivationFailed = {};
        player->PlayerController()->TryDeactivateAimingShooting();
    }
    // Otherwise hints are removed in UpdateHints, which needs a refresh and a player, so all five
    // are taken off here, shown or not.
    for (HintDefinition* hint :
         {&stickyRocketLaunchHint, &placeStickyRocketHint, &grenadeThrowHint, &grenadeSwitchHint, &dogAttackHint})
        ShowHint(*hint, false);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::AbilitiesChanged, this,
                                       &GameViewController::OnAbilitiesChanged);
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::GrenadeTypeChanged, this,
                                       &GameViewController::OnGrenadeTypeChanged);
}

// Copies the three ability slots into the view. Without a player or an ability manager the view
// keeps what it had.
void GameViewController::ReloadAbilities() {
    const auto player = Player();
    if (!player || !player->AbilityManager()) return;
    AbilityManager& abilities = *player->AbilityManager();
    // Assigned, not added, so running this again at each change of abilities does not pile up
    // callbacks.
    abilities.AbilityActivationFailed = {this, &GameViewController::OnAbilityActivationFailed};
    // An empty slot is written out too: the flag becomes false, the icon empty, and the cooldown
    // effect gets the empty reference in place of its former ability.
    const auto show = [](const Ref<Ability>& ability, BoolVar& isSet, ObjectVar<engine::Sprite>& icon,
                         const Ref<AbilityCooldownEffect>& cooldown) {
        isSet.SetValue(bool(ability));
        icon.SetValue(ability ? Ref<engine::Sprite>(ability->Settings()->Icon()) : Ref<engine::Sprite>());
        if (cooldown) cooldown->BindAbility(ability);
    };
    show(abilities.Primary(), view->isPrimaryAbilitySet, view->primaryAbilityIcon, view->primaryAbilityCooldown);
    show(abilities.Secondary(), view->isSecondaryAbilitySet, view->secondaryAbilityIcon,
         view->secondaryAbilityCooldown);
    show(abilities.Tertiary(), view->isTertiaryAbilitySet, view->tertiaryAbilityIcon, view->tetriaryAbilityCooldown);
}

/// A held power is refused again in every frame, whose sounds would add up to a roar.
void GameViewController::OnAbilityActivationFailed(const Ref<Ability>&) {
    // A refusal is silent until the clip played last is over. With a clip of 0.8 seconds started
    // at 10.0, calls before 10.8 return here. Unscaled time keeps this right when the game's time
    // is slowed or stopped.
    if (!abilityFailedSound || engine::Time::UnscaledNow() < m_FailedSoundEnd) return;
    m_FailedSoundEnd = engine::Time::UnscaledNow() + abilityFailedSound->Length();
    CameraSounds::Play(abilityFailedSound);
}

// The text comes from the throw controller and not from the payloads, which is why OnShow can pass
// empty ones. The bar is then told to refresh, as the text of a hint already on it has changed.
void GameViewController::OnGrenadeTypeChanged(const engine::Payload&, const engine::Payload&) {
    const auto player = Player();
    if (!player || !player->GrenadeThrowController()) return;
    grenadeThrowHint.CustomText = player->GrenadeThrowController()->ThrowGrenadeHintText();
    if (hintsManager) hintsManager->RefreshHint(TargetHintBar::Top, grenadeThrowHint, false);
}

// UpdateHints must stay behind UpdateWeapons, or the hints would lag one refresh behind the flags.
// Without a player nothing below runs and the view keeps its last values.
void GameViewController::OnRefresh(bool force) {
    GameViewBaseController::OnRefresh(force);
    const auto player = Player();
    if (!player) return;
    TryActivateAim();
    if (player->ClimbController()) view->playerClimbing.SetValue(player->ClimbController()->Running());
    const auto& animator = player->PlayerAnimatorHandler();
    // Getting up still counts as ragdolled for the view, so the flag does not drop between the end
    // of the fall and the end of the stand-up animation.
    const bool isStandingUp = animator->StandUpFromBackState().Running() || animator->StandUpFromBellyState().Running();
    view->playerRagdolled.SetValue(player->RagdollHelper()->Ragdolled() || isStandingUp);
    view->playerPullingToRope.SetValue(animator->PullToRope());
    UpdateZones();
    UpdateWeapons(*player);
    UpdateFindTankTip();
    view->isPlayrsGuideAvailable.SetValue(!gameplayDirector->Saves()->settingsSave.isPlayersGuideRead);
    UpdateVehicleType(*player);
    UpdateDogControls(*player);
    if (fieldsManager) view->isFarmingFieldSnippetAvaiable.SetValue(bool(fieldsManager->ActiveField()));
    const auto& swim = player->SwimController();
    // The shop needs a swim controller, a water body in use, the hero walking in it, and
    // permission; if one is missing the flag is false.
    view->isShipShopAvailable.SetValue(swim && swim->usedWater && swim->WalkingInWater() && swim->IsAllowedShipShop());
    UpdateHints(*player);
}

void GameViewController::UpdateZones() {
    if (!controlZoneProvider) return;
    // Generic, because the zones are of different types. A missing zone counts as one the player
    // is not in.
    const auto isIn = [](const auto& zone) { return zone && zone->IsPlayerIn(); };
    view->closeToGarage.SetValue(isIn(controlZoneProvider->GarageControlZone()));
    // Both kinds of shop share one flag, so the view cannot tell from it which of them is near.
    view->closeToShop.SetValue(isIn(controlZoneProvider->ShoppingZone()) ||
                               isIn(controlZoneProvider->ClothesShoppingZone()));
}

// A missing inventory, aiming, rocket or grenade component gives false instead of leaving the flag
// alone, so a flag from earlier cannot stay on.
void GameViewController::UpdateWeapons(const PlayerAgent& player) {
    const auto& inventory = player.WeaponInventory();
    const auto& aiming = player.AimingController();
    const auto& rockets = player.StickyRocketController();
    const auto& grenades = player.GrenadeThrowController();
    // GunType::Unknown is treated as having no gun to aim with.
    view->aimableGunEquiped.SetValue(player.PlayerController()->CanActivateAimingShooting() && inventory &&
                                     inventory->GetCurrentRunningGunType() != GunType::Unknown);
    view->zoomableGunEquiped.SetValue(aiming && aiming->CanAim());
    view->playerScopeAiming.SetValue(aiming && aiming->IsAiming());
    view->canStickRocket.SetValue(rockets && rockets->CanStick());
    // The input permission is part of this flag, while canStickRocket above leaves it out;
    // UpdateHints therefore adds that test for the sticking hint alone.
    view->canLaunchRockets.SetValue(rockets && rockets->CanLaunch() && input->CanUseAction(input->LaunchStickyRockets));
    view->canThrowGrenade.SetValue(grenades && grenades->Runnable());
    view->canSwitchGrenade.SetValue(inventory && inventory->CanSwitchGrenades());
}

// Counts the tip when its time is over, not when it starts, and saves the count at once.
void GameViewController::UpdateFindTankTip() {
    if (hideFindTankTimer.Done()) {
        // Stopped together with the count, so that one run of the timer is counted once and not
        // again at the next refresh.
        hideFindTankTimer.Stop();
        HistorySaveEntity& history = gameplayDirector->Saves()->historySave;
        ++history.findTankDisplayedCount;
        history.Save();
    }
    view->showFindTankTip.SetValue(hideFindTankTimer.InProgress());
}

// An empty result means that no check was due, so the view stays as it is. A result without a
// driver means that nothing is in reach, and closeToVehicle is cleared.
void GameViewController::UpdateVehicleType(const PlayerAgent& player) {
    const auto near = vehicleCheck.Update(player, player.GetDriver<CarDriver>());
    if (!near) return;
    const auto& vehicle = near->vehicle;
    // Lying upside down rules out cars only; other types are ruled out by being dead. Without a
    // vehicle this is false, and the driver decides alone.
    const bool isOfNoUse =
        vehicle && (vehicle->Health()->Dead() || (vehicle->type == VehicleType::Car && vehicle->IsUpsideDown()));
    if (!near->driver || isOfNoUse) return view->closeToVehicle.SetValue(false);
    // Here closeToVehicle is left at its last value. A vehicle without settings is not taken for
    // an AI vehicle and goes on.
    if (!vehicle || (vehicle->Settings() && vehicle->Settings()->IsAIVehicle())) return;
    view->closeToVehicle.SetValue(true);
    view->lockedVehicle.SetValue(vehicle->IsLocked());
    // The type comes from the driver and the ID from the vehicle's settings, so the ID may be
    // empty while the type is set.
    vars->vehicleType.SetValue(near->driver->DriverType());
    vars->vehicleID.SetValue(near->VehicleID());
}

// The timer starts at zero, so the first refresh checks at once. At 60 frames a second the next
// check follows about 15 frames later.
void GameViewController::UpdateDogControls(const PlayerAgent& player) {
    dogCheckTimer -= engine::Time::Delta();
    if (dogCheckTimer > 0) return;
    // Set before the test for the manager, so a hero without dogs waits out the interval as well.
    dogCheckTimer = 0.25f;
    const auto& dogs = player.DogManager();
    if (!dogs) return;
    view->canDogAttack.SetValue(dogs->IsAnyDogReady());
    // Depends on the manager being there, not on a dog that can be revived; canReviveDog tells
    // that.
    view->isDogsReviveOverviewAvailble.SetValue(true);
    view->canReviveDog.SetValue(dogs->CanRevive());
}

// Runs in each refresh, so the bar gets the same add or remove call again and again while nothing
// changes.
void GameViewController::UpdateHints(const PlayerAgent& player) {
    ShowHint(stickyRocketLaunchHint, view->canLaunchRockets.Value());
    ShowHint(placeStickyRocketHint, view->canStickRocket.Value() && input->CanUseAction(input->StickRocket));
    ShowHint(grenadeThrowHint, view->canThrowGrenade.Value());
    ShowHint(grenadeSwitchHint, view->canSwitchGrenade.Value());
    // The dog hint is not derived from canDogAttack: it needs an active manager, at least one dog
    // and the permitted action, but no dog that is ready.
    if (const auto& dogs = player.DogManager())
        ShowHint(dogAttackHint, dogs->isActive && !dogs->Dogs().IsEmpty() && input->CanUseAction(input->DogAttack));
}

void GameViewController::ShowHint(HintDefinition& hint, bool isShown) {
    if (!hintsManager) return;
    if (isShown)
        hintsManager->AddHint(TargetHintBar::Top, hint);
    else
        hintsManager->RemoveHint(TargetHintBar::Top, hint);
}

}

// The class itself assigns neither the clip link nor the hints, apart from the text of the grenade
// hint; their content has to come in through these fields.
ENGINE_DESCRIBE(App::GameViewController) {
    ENGINE_FIELD(abilityActivationFailedRef);
    ENGINE_FIELD(stickyRocketLaunchHint);
    ENGINE_FIELD(placeStickyRocketHint);
    ENGINE_FIELD(grenadeThrowHint);
    ENGINE_FIELD(grenadeSwitchHint);
    ENGINE_FIELD(dogAttackHint);
}
