#include "activities/farming/FieldsManager.h"
#include "activities/money/garage/GarageControlZone.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/TutorialManager.h"
#include "activities/shop/ClothesShoppingZone.h"
#include "activities/shop/ControlZoneProvider.h"
#include "activities/shop/ShoppingZone.h"
#include "activities/shop/rows/GoodsShopItemControls.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/DamageTypes.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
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

static constexpr const char* KnowsHealingKey = "knowsHealing";

/// Reads the hero and the world for the on-foot screen, and keeps the hints of what he can do now.
class GameViewController final : public GameViewBaseController<GameView> {
    ENGINE_TYPE(GameViewController)
private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void OnDeinitialize() override;

    Ref<PlayerAgent> Player() const { return gameplayDirector ? gameplayDirector->Player() : Ref<PlayerAgent>(); }
    void ReloadAbilities();
    void OnAbilitiesChanged(const engine::Payload&, const engine::Payload&) { ReloadAbilities(); }
    void OnAbilityActivationFailed(const Ref<Ability>& ability);
    void OnGrenadeTypeChanged(const engine::Payload&, const engine::Payload&);
    void UpdateZones();
    void UpdateWeapons(const PlayerAgent& player);
    void TurnThroughWeapons(const PlayerAgent& player);
    void UpdateFindTankTip();
    void UpdateVehicleType(const PlayerAgent& player);
    void UpdateDogControls(const PlayerAgent& player);
    void UpdateHints(const PlayerAgent& player);
    void UpdateHealing(const PlayerAgent& player);
    int HowToHeal(const PlayerAgent& player) const;
    void OnDamage(float, DamageTypes kind, const Ref<engine::Sceneling>&, float);
    void OnHealed(const engine::Payload&, const engine::Payload&);
    void ShowHint(HintDefinition& hint, bool isShown);

    engine::AssetLink<engine::AudioClip> abilityActivationFailedRef;
    HintDefinition stickyRocketLaunchHint, placeStickyRocketHint, grenadeThrowHint, grenadeSwitchHint, dogAttackHint,
        shopHint, shopMenuHint; ///< the second for gamepads, which have no button for the shop

    Ref<ControlZoneProvider> controlZoneProvider;
    Ref<FieldsManager> fieldsManager;
    Ref<HintsBarManager> hintsManager;
    engine::Held<engine::AudioClip> abilityFailedSound;
    NearbyVehicleCheck vehicleCheck;
    DurationTimer hideFindTankTimer;
    bool findTankDisplayed = false;
    float dogCheckTimer = 0; ///< seconds until the next check
    double m_NextTurn = 0;   ///< of the mouse wheel, real time
    bool m_HasToldToHeal = false;
    bool m_KnowsGuns = false; ///< he has held one since the screen was made
};

void GameViewController::OnInitialize() {
    GameViewBaseController::OnInitialize();
    fieldsManager = gameplayDirector->GetManager<FieldsManager>();
    hintsManager = ServiceLocator::Get<HintsBarManager>(false);
    controlZoneProvider = ServiceLocator::Get<ControlZoneProvider>(false);
    if (!controlZoneProvider) engine::Log::Info("ControlZoneProvider is null.");
    abilityFailedSound = abilityActivationFailedRef.Load();
    ServiceLocator::SubscribeMessage(MessageID::Player::MedkitUsed, this, &GameViewController::OnHealed);
    m_HasToldToHeal = engine::Preferences::Shared().Has(KnowsHealingKey);
}

void GameViewController::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Player::MedkitUsed, this, &GameViewController::OnHealed);
    abilityFailedSound = {};
}

/// Whoever has bought a first-aid kit need not be told of them again.
void GameViewController::OnHealed(const engine::Payload&, const engine::Payload&) {
    const auto& screen = viewsManager->ActiveView();
    if (!screen || screen->GetViewType() != PanelType::ShopView) return; // he has only found one
    engine::Preferences::Shared().SetInt(KnowsHealingKey, 1);
    m_HasToldToHeal = true;
}

void GameViewController::OnShow(bool resume) {
    GameViewBaseController::OnShow(resume);
    gameplayDirector->CameraManager()->SetPlayerCamera();
    if (!findTankDisplayed && gameplayDirector->Saves()->historySave.findTankDisplayedCount <= 1) {
        findTankDisplayed = true;
        hideFindTankTimer.Run(6);
    }
    ReloadAbilities();
    ServiceLocator::SubscribeMessage(MessageID::Player::AbilitiesChanged, this,
                                     &GameViewController::OnAbilitiesChanged);
    ServiceLocator::SubscribeMessage(MessageID::GUI::GrenadeTypeChanged, this,
                                     &GameViewController::OnGrenadeTypeChanged);
    OnGrenadeTypeChanged({}, {});
    if (const auto player = Player(); player && player->Health())
        player->Health()->OnDamage().AddUnique(this, &GameViewController::OnDamage);
}

void GameViewController::OnHide(bool suspend) {
    GameViewBaseController::OnHide(suspend);
    if (const auto player = Player()) {
        if (player->AbilityManager()) player->AbilityManager()->AbilityActivationFailed = {};
        player->PlayerController()->TryDeactivateAimingShooting();
        if (player->Health()) player->Health()->OnDamage().RemoveAll(this);
    }
    for (HintDefinition* hint : {&stickyRocketLaunchHint, &placeStickyRocketHint, &grenadeThrowHint, &grenadeSwitchHint,
                                 &dogAttackHint, &shopHint, &shopMenuHint})
        ShowHint(*hint, false);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::AbilitiesChanged, this,
                                       &GameViewController::OnAbilitiesChanged);
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::GrenadeTypeChanged, this,
                                       &GameViewController::OnGrenadeTypeChanged);
}

void GameViewController::ReloadAbilities() {
    const auto player = Player();
    if (!player || !player->AbilityManager()) return;
    AbilityManager& abilities = *player->AbilityManager();
    abilities.AbilityActivationFailed = {this, &GameViewController::OnAbilityActivationFailed};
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

void GameViewController::OnAbilityActivationFailed(const Ref<Ability>& ability) {
    if (const int reason = Player()->AbilityManager()->RefusalTextID(ability))
        ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this,
                                    LocalizationManager::GetLocalizedText(reason));
    CameraSounds::Play(abilityFailedSound);
}

void GameViewController::OnGrenadeTypeChanged(const engine::Payload&, const engine::Payload&) {
    const auto player = Player();
    if (!player || !player->GrenadeThrowController()) return;
    grenadeThrowHint.CustomText = player->GrenadeThrowController()->ThrowGrenadeHintText();
    if (hintsManager) hintsManager->RefreshHint(TargetHintBar::Top, grenadeThrowHint, false);
}

void GameViewController::OnRefresh(bool force) {
    GameViewBaseController::OnRefresh(force);
    const auto player = Player();
    if (!player) return;
    TryActivateAim();
    if (player->ClimbController()) view->playerClimbing.SetValue(player->ClimbController()->Running());
    const auto& animator = player->PlayerAnimatorHandler();
    const bool isStandingUp = animator->StandUpFromBackState().Running() || animator->StandUpFromBellyState().Running();
    view->playerRagdolled.SetValue(player->RagdollHelper()->Ragdolled() || isStandingUp);
    view->playerPullingToRope.SetValue(animator->PullToRope());
    UpdateZones();
    UpdateWeapons(*player);
    TurnThroughWeapons(*player);
    UpdateFindTankTip();
    view->isPlayrsGuideAvailable.SetValue(!gameplayDirector->Saves()->settingsSave.isPlayersGuideRead);
    UpdateVehicleType(*player);
    UpdateDogControls(*player);
    if (fieldsManager) view->isFarmingFieldSnippetAvaiable.SetValue(bool(fieldsManager->ActiveField()));
    const auto& swim = player->SwimController();
    view->isShipShopAvailable.SetValue(swim && swim->usedWater && swim->WalkingInWater() && swim->IsAllowedShipShop());
    UpdateHints(*player);
    UpdateHealing(*player);
}

void GameViewController::UpdateZones() {
    if (!controlZoneProvider) return;
    const auto isIn = [](const auto& zone) { return zone && zone->IsPlayerIn(); };
    view->closeToGarage.SetValue(isIn(controlZoneProvider->GarageControlZone()));
    view->closeToShop.SetValue(isIn(controlZoneProvider->ShoppingZone()) ||
                               isIn(controlZoneProvider->ClothesShoppingZone()));
}

/// With the mouse wheel. A flick is one step.
void GameViewController::TurnThroughWeapons(const PlayerAgent& player) {
    constexpr double Pause = 0.15; // seconds
    const float wheel = ServiceLocator::GetInput()->ScrollWheel.GetAxis();
    if (wheel == 0 || engine::Time::UnscaledNow() < m_NextTurn || view->playerScopeAiming.Value() ||
        !player.WeaponInventory())
        return;
    m_NextTurn = engine::Time::UnscaledNow() + Pause;
    player.WeaponInventory()->SwitchGun(wheel < 0);
}

void GameViewController::UpdateWeapons(const PlayerAgent& player) {
    const auto& inventory = player.WeaponInventory();
    const auto& aiming = player.AimingController();
    const auto& rockets = player.StickyRocketController();
    const auto& grenades = player.GrenadeThrowController();
    const GunType held = inventory ? inventory->GetCurrentRunningGunType() : GunType::Unknown;
    view->aimableGunEquiped.SetValue(player.PlayerController()->CanActivateAimingShooting() &&
                                     held != GunType::Unknown);
    if (const auto lessons =
            held != GunType::Unknown && !std::exchange(m_KnowsGuns, true) ? TutorialManager::Instance() : nullptr)
        lessons->SetKnown("tutorial.guns");
    view->zoomableGunEquiped.SetValue(aiming && aiming->CanAim());
    view->playerScopeAiming.SetValue(aiming && aiming->IsAiming());
    view->canStickRocket.SetValue(rockets && rockets->CanStick());
    view->canLaunchRockets.SetValue(rockets && rockets->CanLaunch() && input->CanUseAction(input->LaunchStickyRockets));
    view->canThrowGrenade.SetValue(grenades && grenades->Runnable());
    view->canSwitchGrenade.SetValue(inventory && inventory->CanSwitchGrenades());
}

void GameViewController::UpdateFindTankTip() {
    if (hideFindTankTimer.Done()) {
        hideFindTankTimer.Stop();
        HistorySaveEntity& history = gameplayDirector->Saves()->historySave;
        ++history.findTankDisplayedCount;
        history.Save();
    }
    view->showFindTankTip.SetValue(hideFindTankTimer.InProgress());
}

void GameViewController::UpdateVehicleType(const PlayerAgent& player) {
    const auto near = vehicleCheck.Update(player, player.GetDriver<CarDriver>());
    if (!near) return;
    if (!near->driver) return view->closeToVehicle.SetValue(false);
    const auto& vehicle = near->vehicle;
    if (!vehicle || vehicle->Health()->Dead() || (vehicle->Settings() && vehicle->Settings()->IsAIVehicle())) return;
    view->closeToVehicle.SetValue(true);
    view->lockedVehicle.SetValue(vehicle->IsLocked());
    vars->vehicleType.SetValue(near->driver->DriverType());
    vars->vehicleID.SetValue(near->VehicleID());
}

void GameViewController::UpdateDogControls(const PlayerAgent& player) {
    dogCheckTimer -= engine::Time::Delta();
    if (dogCheckTimer > 0) return;
    dogCheckTimer = 0.25f;
    const auto& dogs = player.DogManager();
    if (!dogs) return;
    view->canDogAttack.SetValue(dogs->IsAnyDogReady());
    view->isDogsReviveOverviewAvailble.SetValue(true);
    view->canReviveDog.SetValue(dogs->CanRevive());
}

void GameViewController::UpdateHints(const PlayerAgent& player) {
    ShowHint(stickyRocketLaunchHint, view->canLaunchRockets.Value());
    const auto& grenades = player.GrenadeThrowController();
    const bool isOnThrowKey = grenades && grenades->SelectedType() == GunType::StickyRocket;
    ShowHint(placeStickyRocketHint,
             view->canStickRocket.Value() && !isOnThrowKey && input->CanUseAction(input->StickRocket));
    ShowHint(grenadeThrowHint, view->canThrowGrenade.Value() && (!isOnThrowKey || view->canStickRocket.Value()));
    ShowHint(grenadeSwitchHint, view->canSwitchGrenade.Value());
    if (const auto& dogs = player.DogManager())
        ShowHint(dogAttackHint, dogs->isActive && !dogs->Dogs().IsEmpty() && input->CanUseAction(input->DogAttack));
}

constexpr int HealByPower = 92530, HealByKit = 92531, HealByRest = 92532; // texts

/// With what he has.
int GameViewController::HowToHeal(const PlayerAgent& player) const {
    const AbilityManager& abilities = *player.AbilityManager();
    for (const auto& ability : {abilities.Primary(), abilities.Secondary(), abilities.Tertiary()})
        if (ability && ability->Settings()->ID() == "Ability.Healing") return HealByPower;
    if (ConsumablesShopItemControl::IsInFight(*gameplayDirector)) return HealByRest;
    const auto kit = SettingsManager::ConsumableSettings()->Find("Consumable.Health");
    const ShopPriceSettings* price = kit ? kit->Prices().Item(ShopType::Default) : nullptr;
    return price && gameplayDirector->Saves()->playerSave.Score.Value() >= price->quantity ? HealByKit : HealByRest;
}

/// Tells once what to do when he is badly hurt.
void GameViewController::UpdateHealing(const PlayerAgent& player) {
    constexpr float BadlyHurt = 0.35f;
    const auto& health = player.Health();
    const bool isHurt = health && !health->Dead() && health->GetCurrentHealth() < BadlyHurt && player.AbilityManager();
    const int way = isHurt ? HowToHeal(player) : 0;
    ShowHint(shopHint, way == HealByKit);
    ShowHint(shopMenuHint, way == HealByKit);
    if (way == 0 || std::exchange(m_HasToldToHeal, true)) return;
    engine::Preferences::Shared().SetInt(KnowsHealingKey, 1); // not again whenever he comes back from a house
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, LocalizationManager::GetLocalizedText(way));
}

/// A lesson would stand where the quest's goal is named.
static bool MustReadGoal() {
    const auto quests = ServiceLocator::Get<QuestManager>(false);
    const auto quest = quests ? quests->CurrentQuest() : nullptr;
    const auto objective = quest ? quest->CurrentObjective() : nullptr;
    return objective && objective->IsActive();
}

/// Tells once that he carries guns: when he is shot at and has only his fists up.
void GameViewController::OnDamage(float, DamageTypes kind, const Ref<engine::Sceneling>&, float) {
    constexpr const char* ToldKey = "toldOfGuns";
    auto& store = engine::Preferences::Shared();
    if (kind != DamageTypes::Shot || store.Has(ToldKey)) return;
    const auto player = Player();
    const auto weapons = player ? player->WeaponInventory() : nullptr;
    const auto lessons = TutorialManager::Instance();
    if (!weapons || !lessons || lessons->IsUnderWay() || weapons->GetCurrentRunningGunType() != GunType::Unknown ||
        weapons->GetAvailableWeapons().Count() < 2 || MustReadGoal())
        return;
    store.SetInt(ToldKey, 1);
    ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, "tutorial.guns");
}

void GameViewController::ShowHint(HintDefinition& hint, bool isShown) {
    if (!hintsManager) return;
    if (isShown)
        hintsManager->AddHint(TargetHintBar::Top, hint);
    else
        hintsManager->RemoveHint(TargetHintBar::Top, hint);
}

}

ENGINE_DESCRIBE(App::GameViewController) {
    ENGINE_FIELD(abilityActivationFailedRef);
    ENGINE_FIELD(stickyRocketLaunchHint);
    ENGINE_FIELD(placeStickyRocketHint);
    ENGINE_FIELD(grenadeThrowHint);
    ENGINE_FIELD(grenadeSwitchHint);
    ENGINE_FIELD(dogAttackHint);
    ENGINE_FIELD(shopHint);
    ENGINE_FIELD(shopMenuHint);
}
