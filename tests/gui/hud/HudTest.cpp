/*
 * Plays the HUD and its screens in a running scene: simulated keys, gamepad, mouse and touches go
 * in, and the tests check which panel is active, what the hero does and where things lie on the
 * screen. Most go through the static helpers of Hud, which ask the ViewsManager for the active
 * panel. Time matters throughout, since actions rest briefly after a menu closes and several
 * screens open only on a held button. The touch fixtures switch the device mode before the scene
 * is built. The last test needs no scene and checks the crosshair's spring alone.
 */
#include "activities/loot/CollectServices.h"
#include "activities/quests/TutorialManager.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/InputAxis.h"
#include "engine/loop/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/HUDAdsNotifyPanel.h"
#include "foundation/gui/controls/HUDTexts.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/GunType.h"
#include "foundation/records/UI_Spring.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "frontend/hud/CommonHud.h"
#include "frontend/hud/HUDHitIndicator.h"
#include "frontend/hud/weapons/WeaponSelectionControl.h"
#include "frontend/menus/radial/PieMenu.h"
#include "frontend/menus/radial/PieMenuLayout.h"
#include "support/Devices.h"
#include "support/Vehicles.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Armor.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/crime/CrimeManager.h"
#include "world/jobs/MissionHud.h"
#include "world/player/PlayerController.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/sound/RadioPlayer.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponsComponent.h"
#include "world/weapons/mounted/WeaponLauncher.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Scenes, engine::Vector2;

// Common ground of the HUD tests: it knows the active panel, waits out the rest after a screen
// change and clicks elements by their place on the screen. Screens are reached through input
// rather than opened directly, so the way to them is tested too.
class Hud : public VehicleGround {
protected:
    using VehicleGround::VehicleGround;
    // Several tests resize the window, which outlives them, so the size found at the start is put
    // back.
    ~Hud() override { engine::Window::SetSize(m_Width, m_Height); }
    static Ref<ViewsManager> Views() { return ServiceLocator::Get<ViewsManager>(); }
    // Needs an active view, as the result is used unchecked.
    static PanelType Shown() { return Views()->GetActiveView()->GetViewType(); }
    static void PressAfterScreenChange(KeyCode key) {
        // Actions are ignored for a moment after a menu closes; without this wait the key would
        // have no effect.
        StepSeconds(0.6f);
        Press(key);
    }
    /// Clicks the middle of an element with the mouse.
    static void Click(const Ref<engine::Sceneling>& element) {
        const auto corners = element->FindComponent<engine::RectTransform>()->WorldCorners();
        // Corners 0 and 2 lie opposite each other, so their average is the middle wherever the
        // pivot may be.
        const engine::Vector3 centre = (corners[0] + corners[2]) / 2;
        engine::Input::SimulateMouse({centre.x, centre.y});
        // The pointer has to rest on the element for a frame or two before the press, so that the
        // press finds it.
        StepFrames(2);
        Press(KeyCode::MouseLeft);
    }
    template <class T>
    static engine::List<Ref<T>> OnScreen() {
        engine::List<Ref<T>> found;
        // Searches below the active view only, so that controls of other screens are not found.
        // The view is an interface and has to be cast to a component to reach its node.
        Views()->GetActiveView().As<engine::Component>()->Sceneling()->FindAllInChildren(found);
        return found;
    }

private:
    // Initialized after the base class has been constructed, and so before a test can resize the
    // window.
    const int m_Width = engine::Window::Width(), m_Height = engine::Window::Height();
};

TEST_F(Hud, WheelEquipsTheConfirmedWeaponAndEscapeChangesNothing) {
    Screenshot("hud", 1280, 720);
    const GunType before = hero->WeaponInventory()->GetCurrentRunningGunType();
    Press(KeyCode::Tab);
    ASSERT_EQ(Shown(), PanelType::WeaponSelection);
    // Leaves the wheel without confirming, so the weapon noted before must still be the current
    // one.
    PressAfterScreenChange(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), before);

    // Makes the revolver his, so that there is a pistol to choose.
    director->Saves()->playerSave.GetGunSave(GunType::Revolver)->Buyed.SetValue(true);
    PressAfterScreenChange(KeyCode::Tab);
    StepSeconds(0.6f);
    Click(Scenes::FindByName("pistols"));
    // Read while the wheel is open, because the choice is compared with the hero's weapon after it
    // has closed.
    const auto entry = Scenes::Find<WeaponSelectionControl>()->SelectedSecondaryControl().As<WeaponItemControl>();
    ASSERT_TRUE(entry);
    Screenshot("wheel");
    Press(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::Game);
    // Closing the wheel must leave the game running at its normal speed.
    EXPECT_EQ(engine::Time::Scale(), 1);
    StepSeconds(1);
    // The button stays down during the check and the picture, so the chosen weapon is seen in use;
    // it is released afterwards.
    Hold(KeyCode::MouseLeft);
    StepSeconds(0.7f);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), entry->WeaponSettingsItem()->GunType());
    Screenshot("armed");
    Hold(KeyCode::MouseLeft, false);

    PressAfterScreenChange(KeyCode::Tab);
    StepSeconds(0.6f);
    Click(Scenes::FindByName("unarmed"));
    Press(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::Game);
    StepSeconds(1);
    // Unknown is the type that stands for bare hands.
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), GunType::Unknown);
}

// The buttons that open or confirm a wheel also mean something elsewhere. This test makes sure
// that one press is not used twice, first with the gamepad on the weapon wheel and then with the
// mouse on the quick menu.
TEST_F(Hud, WhatOpensOrLeavesAWheelDoesNothingElse) {
    const auto gun = SettingsManager::WeaponSettings()->Find("Weapon.Revolver");
    for (const GunType type : {GunType::M92, gun->GunType()}) // above it in the list, and in his hand
        director->Saves()->playerSave.GetGunSave(type)->Buyed.SetValue(true);
    hero->WeaponInventory()->SwitchWeapon(gun);
    Press(Pad::A); // now he plays with a gamepad
    StepSeconds(1);
    // A long press opens the wheel. If the same press also moved the selection upwards, M92 would
    // be chosen instead of the revolver.
    Hold(Pad::Up);
    StepSeconds(0.7f);
    Hold(Pad::Up, false);
    StepSeconds(0.3f);
    ASSERT_EQ(Shown(), PanelType::WeaponSelection);
    // Confirms without moving the selection, so the gun in his hand must remain.
    Press(Pad::A);
    StepSeconds(1);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), gun->GunType()) << "nothing else was chosen";

    Hold(KeyCode::Q);
    StepSeconds(0.8f);
    ASSERT_EQ(Shown(), PanelType::HotMenuView);
    const engine::Vector3 icon = Scenes::FindByName("nextWeaponIcon")->Position();
    engine::Input::SimulateMouse({icon.x, icon.y});
    StepSeconds(0.3f);
    // Stays down for a whole second, long after the choice has closed the menu, so a button still
    // held could reach the gun.
    Hold(KeyCode::MouseLeft);
    StepSeconds(1);
    Hold(KeyCode::MouseLeft, false);
    ASSERT_EQ(Shown(), PanelType::Game);
    const auto weapon = hero->ShotController()->GetWeapon();
    ASSERT_TRUE(weapon);
    // One shot would leave fewer rounds than the clip holds.
    EXPECT_EQ(weapon->GetAmmo(), weapon->GetClipSize()) << "the click that chose it did not fire it";
    Hold(KeyCode::Q, false);
}

TEST_F(Hud, ActionsRestAfterMenusButNotAfterTheQuickMenu) {
    Press(KeyCode::M);
    ASSERT_EQ(Shown(), PanelType::Map);
    PressAfterScreenChange(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Game);
    // Pressed at once, without the usual wait, because this key is meant to be ignored.
    Press(KeyCode::M);
    EXPECT_EQ(Shown(), PanelType::Game) << "so soon after a menu";
    StepSeconds(0.6f);
    Hold(KeyCode::Q);
    StepSeconds(0.8f);
    ASSERT_EQ(Shown(), PanelType::HotMenuView);
    Hold(KeyCode::Q, false);
    // Only three frames after the quick menu, far less than the rest that follows other menus, and
    // the map must open all the same.
    StepFrames(3);
    ASSERT_EQ(Shown(), PanelType::Game);
    Press(KeyCode::M);
    EXPECT_EQ(Shown(), PanelType::Map);
}

TEST_F(Hud, EachBarAndNumberShowsItsOwnValue) {
    auto& player = director->Saves()->playerSave;
    player.Armor.SetValue(0.6f);
    player.Armor.Save();
    player.GetGunSave(GunType::Grenade)->Ammo.SetValue(7);
    player.GetGunSave(GunType::StickyRocket)->Ammo.SetValue(5);
    // Adds the difference, so the balance is 1234 whatever it was before. Four digits also show
    // the separator in "1,234".
    CurrencyManager::Add(player, 1234 - player.Score.Value(), CurrencyType::GameMoney);
    hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find("Weapon.Uzi"));
    hero->FindComponent<GrenadeThrowController>()->SetGrenadeType(GunType::Grenade);
    StepSeconds(1);
    const auto health = hero->Health();
    const auto energy = hero->FindComponent<EnergyScript>();
    // Health, armour and energy are brought to different levels, so a bar bound to the wrong value
    // cannot pass by chance.
    health->ResetHealth(0.8f);
    energy->ConsumeEnergy(energy->MaxEnergy() * 0.7f);
    // The expected values are read only two frames later, so whatever recovers with time hardly
    // moves between reading and comparing.
    StepFrames(2);

    // Looks below the named item first, since the same name, such as "count", occurs in more than
    // one of them. It also insists that the part is visible.
    const auto part = [](const char* item, const char* name) {
        const auto element = Scenes::FindByName(item)->FindDeep(name);
        EXPECT_TRUE(element && element->IsActive()) << item << " " << name;
        return element;
    };
    const struct {
        const char* bar;
        float value;
    } bars[] = {{"health", health->GetCurrentHealth()},
                {"energy", energy->GetCurrentEnergy()},
                {"armour", hero->Armor()->CurrentArmor()}};
    // The fill is compared with the value itself, so all three run from 0 to 1.
    for (const auto& [bar, value] : bars) {
        const auto fill = part("playerStatsSnippet_pc", bar)->FindDeep("fill");
        EXPECT_NEAR(fill->FindComponent<engine::Image>()->FillAmount(), value, 0.01f) << bar;
    }
    const auto weapon = hero->ShotController()->GetWeapon();
    const struct {
        const char* item;
        const char* text;
        std::string value;
    } numbers[] = {{"desktopMoney", "amount", "1,234"},
                   {"playerLevelSnippet", "number",
                    std::to_string(ExperienceManager::GetLevelFromExperience(player.Experience.Value()) + 1)},
                   {"weaponSnippet_pc", "ammo", std::to_string(weapon->GetAmmoReserve())},
                   {"grenadeBarSnippet", "count", "7"},
                   {"stickyRocketSnippet", "count", "5"}};
    for (const auto& [item, text, value] : numbers)
        EXPECT_EQ(part(item, text)->FindComponent<engine::Text>()->GetText(), value) << item;
}

TEST_F(Hud, WheelOffersEveryWeaponOfTheCatalogue) {
    Press(KeyCode::Tab);
    // Covers the controls of the whole wheel, so no category has to be selected before its weapons
    // are looked up.
    const auto controls = OnScreen<SelectControlBase>();
    for (const auto& weapon : SettingsManager::WeaponSettings()->Items()) {
        if (weapon.GunType() == GunType::Unknown) continue; // vehicles' weapons and explosions
        EXPECT_TRUE(
            std::ranges::any_of(controls, [&](auto& each) { return bool(each->FindEquipmentInSettings(weapon.ID())); }))
            << weapon.ID() << " is missing: run tools/content/make weapon_wheel";
    }
}

TEST_F(Hud, QuickMenuOpensThePointedItemOnReleaseAndCancelsInTheMiddle) {
    // The cancelled run comes first, because the other one ends with the guide open.
    for (const bool isPointing : {false, true}) {
        // On the second round the menu has only just closed, so the actions get time to wake.
        StepSeconds(0.6f);
        Hold(KeyCode::Q);
        StepSeconds(0.8f);
        ASSERT_EQ(Shown(), PanelType::HotMenuView);
        // `info` lies in the middle, where letting go chooses nothing.
        const engine::Vector3 target = Scenes::FindByName(isPointing ? "guideIcon" : "info")->Position();
        engine::Input::SimulateMouse({target.x, target.y});
        StepSeconds(0.3f);
        Screenshot("quick_menu");
        // Letting go of the key is what decides; the pointer only marks the item.
        Hold(KeyCode::Q, false);
        StepSeconds(0.3f);
        EXPECT_EQ(Shown(), isPointing ? PanelType::PlayersGuide : PanelType::Game);
    }
    Screenshot("guide");
    // Opening the guide from the menu is enough to note it as read in the save.
    EXPECT_TRUE(director->Saves()->settingsSave.isPlayersGuideRead);
}

TEST_F(Hud, QuickMenuSelectsTheSliceUnderThePointerForAnyItemCount) {
    Hold(KeyCode::Q);
    StepSeconds(0.8f);
    PieMenu& menu = *Scenes::Find<PieMenu>();
    // Takes the direction from the menu's centre to the icon of slice `i` and expects the
    // calculation to answer `i`. It calls the calculation directly, so the mouse need not move.
    // Slices and icons must therefore agree for this count of items.
    const auto checkEachSlice = [&](int count) {
        ASSERT_EQ(menu.Tracker.PieMenuItems.Count(), count);
        for (int i = 0; i < count; ++i) {
            const engine::Vector3 to =
                menu.Tracker.PieMenuItems[i]->Icon()->Sceneling()->Position() - menu.Sceneling()->Position();
            EXPECT_EQ(SelectionCalculator::CalculateSelection(menu.Info, count, {to.x, to.y}, 0), i) << "of " << count;
        }
    };
    int count = 6;
    checkEachSlice(count);
    // IDs, not positions: the items after a hidden one move up, but their IDs stay. The order
    // takes one from the middle, then the first and the last, and leaves only ID 1.
    for (const int id : {3, 0, 5, 2, 4}) {
        MenuItemsManager::Hide(menu, {id});
        checkEachSlice(--count);
    }
    // Hiding the only item left is refused with an exception, and the check below shows that the
    // menu is unchanged.
    EXPECT_ANY_THROW(MenuItemsManager::Hide(menu, {1})); // the last one stays
    checkEachSlice(1);
    // An empty list brings back all hidden items, and in their old order, so ID 0 is first again.
    MenuItemsManager::Restore(menu, {});
    checkEachSlice(6);
    EXPECT_EQ(menu.Tracker.PieMenuItems[0]->Id(), 0);

    const auto settings = menu.FindComponent<PieMenuGeneralSettings>();
    const struct {
        int count, degrees, rotation;
    } cases[] = {{4, 80, 355}, {3, 110, 325}, {1, 360, 270}};
    // A slice is its share of the circle less the spacing: 360 / 4 - 10 = 80 and 360 / 3 - 10 =
    // 110. A single item has no neighbour, so it keeps the full 360.
    for (const auto& c : cases) {
        settings->menuItemCount = c.count;
        settings->menuItemSpacing = 10;
        // The fields are only data; this call rebuilds the menu from them.
        settings->OnCountChange();
        checkEachSlice(c.count);
        EXPECT_EQ(menu.Info.MenuItemDegrees, c.degrees);
        EXPECT_EQ(menu.Info.Rotation, c.rotation);
    }
}

TEST_F(Hud, QuickMenuFollowsItsSettings) {
    Hold(KeyCode::Q);
    StepSeconds(0.8f);
    PieMenu& menu = *Scenes::Find<PieMenu>();
    const auto item = menu.Tracker.PieMenuItems[2];
    const auto general = menu.FindComponent<PieMenuGeneralSettings>();
    const auto icons = menu.FindComponent<MenuItemIconsSettings>();
    // Noted before the size changes, to be compared with the doubled value later.
    const int offset = icons->offsetFromCenter;
    general->size *= 2;
    general->OnSizeChange();
    // Switching off removes the icon and its offset. Switching on again must bring back the offset
    // for the doubled size, not the original one.
    for (const bool isOn : {true, false, true}) {
        icons->addIcons = isOn;
        icons->OnEnableSettingChange();
        ASSERT_EQ(bool(item->Icon()), isOn);
        EXPECT_EQ(icons->offsetFromCenter, isOn ? 2 * offset : 0);
        if (isOn) EXPECT_EQ(item->Icon()->Sceneling()->LocalScale().x, 2);
    }

    const auto sounds = menu.FindComponent<PieMenuAudioSettings>();
    const auto hover = item->HoverAudioSource()->Clip();
    // Both indices lie outside the list and must fall back to the usual clip. The clip is emptied
    // first, so the old one cannot pass for the result.
    for (const int index : {-1, 99}) {
        item->HoverAudioSource()->SetClip({});
        sounds->CreateHoverDropdownList(index);
        EXPECT_EQ(item->HoverAudioSource()->Clip(), hover) << index;
    }

    const auto animations = menu.FindComponent<PieMenuAnimationsSettings>();
    // The animation is chosen by its position in the list of names, so the position is looked up
    // rather than fixed.
    animations->AnimationDropdownList = animations->AnimationNames.IndexOf("Grow");
    animations->SwapAnimations();
    const auto preview = menu.FindComponent<PieMenuPreviewModeSettings>();
    preview->previewModeEnabled = true;
    preview->OnEnableValueChange();
    StepFrames(1);
    // In preview mode hiding leads straight to opening again, so a frame later the menu is in
    // transition.
    menu.HidePieMenu();
    StepFrames(1);
    EXPECT_TRUE(menu.Info.IsTransitioning) << "a previewed menu opens again";
    EXPECT_EQ(menu.Elements.pieMenuCanvas->LocalRotation(), engine::Quaternion::Identity) << "and now only grows";
    // An animator name that does not exist must be reported when the menu starts.
    menu.Elements.animator = "Unknown";
    EXPECT_ANY_THROW(menu.InitializePieMenu());
}

TEST_F(Hud, EachWayOfMovingHasItsScreen) {
    Press(KeyCode::X);
    Press(KeyCode::Space, 1);
    EXPECT_EQ(Shown(), PanelType::Flying);
    Screenshot("flying");
    // The pause screen has to remember what it covered, so leaving it leads back to the flying
    // screen and not to the usual HUD.
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Pause);
    PressAfterScreenChange(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Flying);
    PressAfterScreenChange(KeyCode::X);
    // The screen changes some time after the key, so the test waits for it instead of counting
    // frames.
    EXPECT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }));
}

// On a gamepad the same buttons serve the wheel, the powers and the hero's moves. The test walks
// through the wheel by stick and by button, confirms, and then checks that he has neither thrown
// anything nor moved.
TEST_F(Hud, WheelByGamepadOpensNoOtherScreenAndLeavesTheHeroAlone) {
    // Tilts a stick and lets it return to the middle; the pause at zero separates one push from
    // the next.
    const auto push = [](engine::AxisSource axis, float value) {
        engine::Input::SimulateStick(axis, value);
        StepSeconds(0.2f);
        engine::Input::SimulateStick(axis, 0);
        StepSeconds(0.2f);
    };
    // Reads the number from the HUD itself, so it is compared as text.
    const auto grenades = [] {
        return engine::Scenes::FindByName("grenadeBarSnippet")->FindInChildren<engine::Text>()->GetText();
    };
    const std::string grenadesBefore = grenades();
    Press(KeyCode::JoystickButton13); // the second power
    ASSERT_EQ(Shown(), PanelType::Game);
    StepSeconds(3);
    Press(KeyCode::JoystickButton11);
    ASSERT_EQ(Shown(), PanelType::WeaponSelection);
    StepSeconds(0.6f);
    const auto wheel = Scenes::Find<WeaponSelectionControl>();
    const auto selected = [&] {
        return wheel->SelectedSecondaryControl().As<WeaponItemControl>()->WeaponSettingsItem();
    };
    push(engine::AxisSource::LeftStickX, 1);
    EXPECT_EQ(selected()->WeaponCategory(), WeaponCategory::Pistols);
    const auto stepTo = [&](const char* category, KeyCode key) {
        // At most 16 presses, so a category that cannot be reached ends in a failed check instead
        // of an endless loop.
        for (int i = 0; i < 16 && wheel->SelectedPrimaryWeaponControl()->Sceneling()->Name() != category; ++i)
            Press(key);
    };
    // Going to `unarmed` first gives a known start, and the way to `smgs` then tests the other
    // button.
    stepTo("unarmed", KeyCode::JoystickButton10);
    stepTo("smgs", KeyCode::JoystickButton9);
    ASSERT_EQ(Shown(), PanelType::WeaponSelection);
    const auto first = selected();
    EXPECT_EQ(first->WeaponCategory(), WeaponCategory::SMGs);
    push(engine::AxisSource::RightStickY, -1);
    const auto second = selected();
    EXPECT_NE(second, first);
    // Up leads back to the first gun and down to the second again, so the second is selected when
    // the choice is confirmed below.
    for (const float way : {1.0f, -1.0f}) {
        push(engine::AxisSource::RightStickY, way);
        EXPECT_EQ(selected(), way > 0 ? first : second);
    }
    Screenshot("wheel_gamepad");
    // Noted just before the confirming press, which might also have made him act.
    const engine::Vector3 stood = hero->Position();
    Press(KeyCode::JoystickButton0);
    float moved = 0;
    // Keeps the greatest distance within the two seconds, so a jump that ends where it began is
    // noticed as well.
    StepSeconds(2, [&] { moved = std::max(moved, (hero->Position() - stood).Length()); });
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), second->GunType());
    EXPECT_EQ(grenades(), grenadesBefore);
    EXPECT_LT(moved, 0.2f);
    Screenshot("after_wheel");
}

TEST_F(Hud, KeysOfOtherScreensDoNotLeaveThePauseScreen) {
    Press(KeyCode::Escape);
    for (const KeyCode key : {KeyCode::Tab, KeyCode::Q, KeyCode::M, KeyCode::K, KeyCode::B, KeyCode::J,
                              KeyCode::JoystickButton13, KeyCode::JoystickButton14}) {
        // Waits before the key, so the rest after a screen change cannot be the reason that it
        // does nothing.
        PressAfterScreenChange(key);
        ASSERT_EQ(Shown(), PanelType::Pause) << int(key);
    }
}

TEST_F(Hud, WhatChoosesInAMenuIsNoOrderToTheHero) {
    const auto input = ServiceLocator::GetInput();
    hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find("Weapon.WA2000"));
    StepSeconds(1);
    // The round on the HUD proves that the keys do reach their actions. Without it, the silence
    // expected in the menu would also be met by a wrong key.
    for (const bool isMenu : {false, true}) {
        if (isMenu) Press(KeyCode::P);
        StepSeconds(1);
        ASSERT_EQ(Shown(), isMenu ? PanelType::Pause : PanelType::Game);
        // Pairs a pointer to an action with a key bound to it, so one loop can read different
        // members of the input.
        for (const auto& [action, key] : {std::pair(&InputActions::Attack, KeyCode::MouseLeft),
                                          {&InputActions::TankMinigun, KeyCode::MouseLeft},
                                          {&InputActions::TankRockets, Pad::LB},
                                          {&InputActions::HeliMinigun, KeyCode::MouseLeft},
                                          {&InputActions::MechPrimaryAttack, KeyCode::MouseLeft},
                                          {&InputActions::AirplanePrimaryAttack, KeyCode::MouseLeft},
                                          {&InputActions::MechTechnology, Pad::X},
                                          {&InputActions::AirplaneReset, Pad::Down},
                                          {&InputActions::DogAttack, KeyCode::T}}) {
            Hold(key);
            StepFrames();
            EXPECT_EQ((input.Get()->*action).GetButton(), !isMenu) << int(key);
            Hold(key, false);
            // Two frames without the key, so that the next action does not start from this press.
            StepFrames(2);
        }
        // On the HUD this click starts aiming. In the pause screen it must not end it, so he is
        // aiming after both rounds.
        Press(KeyCode::MouseRight);
        StepSeconds(0.5f);
        EXPECT_TRUE(hero->AimingController()->IsAiming()) << "only on the HUD a click opens or closes the scope";
    }
}

TEST_F(Hud, HintsLeaveThePowersTheirRoom) {
    const auto rows = Scenes::FindByName("hintRows");
    hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find("Weapon.Pistol"));
    for (const auto& [width, height] : {std::pair(1280, 720), {1080, 720}, {1024, 768}}) {
        engine::Window::SetSize(width, height);
        // The two narrower windows also get the largest interface, where room is scarcest.
        if (width < 1280) director->Saves()->settingsSave.canvasScalerGameViewMatch = 1; // the largest interface
        rows->SetActive(false); // they look at the screen's shape when they appear
        rows->SetActive(true);
        for (const std::string language : {"de", "fr", "ru", "es", "en"}) {
            LocalizationManager::Instance().Load(language);
            // Leaving the HUD and coming back makes it build its texts again in the new language.
            // English comes last in the list, so the tests that follow find it loaded.
            Views()->ShowView(PanelType::Unknown);
            Views()->ShowView(PanelType::Game);
            StepSeconds(1);
            // The right edge of the hint that reaches furthest, over both rows; hidden hints do
            // not count.
            float end = 0;
            for (const char* row : {"topHints", "bottomHints"})
                for (const auto& hint : Scenes::FindByName(row)->Children())
                    if (hint->IsActive()) {
                        const engine::Rect rect = engine::RectTransform::Of(hint)->WorldRect();
                        end = std::max(end, rect.x + rect.width);
                    }
            // Without hints `end` would stay 0 and pass the next check for nothing.
            EXPECT_GT(end, 400) << language << width; // there are some
            EXPECT_LT(end, engine::RectTransform::Of(Scenes::FindByName("primaryRoom"))->WorldRect().x)
                << language << " at " << width << " x " << height;
        }
    }
}

TEST_F(Hud, TheRowsOfHintsComeAndGoTogether) {
    const auto hints = ServiceLocator::Get<HintsBarManager>();
    const auto expectBoth = [&](bool isShown, const char* when) {
        EXPECT_EQ(hints->HasHint(TargetHintBar::Top, {.InputActionName = "HotMenu"}), isShown) << when;
        EXPECT_EQ(hints->HasHint(TargetHintBar::Bottom, {.InputActionName = "Jump"}), isShown) << when;
    };
    expectBoth(true, "at first");
    // Long enough for the hints to retire by themselves.
    StepSeconds(42);
    expectBoth(false, "later");
    ServiceLocator::Get<InputHelperManager>()->SwitchCurrentController(ControllerType::Gamepad);
    StepFrames(2);
    expectBoth(true, "with another device");
    StepSeconds(30);
    // Switches 30 seconds after the last change, and 30 more follow. That makes 60 in all, more
    // than the 42 after which they were gone above, so the switch must have started their time
    // anew.
    ServiceLocator::Get<InputHelperManager>()->SwitchCurrentController(ControllerType::KeyboardMouse);
    StepSeconds(30);
    expectBoth(true, "when it changes before they are gone");
}

TEST_F(Hud, KeysTuneTheRadioAndDrivingHintsGoWithTheCar) {
    const auto hints = ServiceLocator::Get<HintsBarManager>();
    const auto radio = ServiceLocator::Get<RadioPlayer>();
    Seat(hero, SpawnVehicle("Vehicle.Car", {4, 0, 0}));
    const auto controls = hero->GetActiveVehicleDriver()->GetControlHints();
    // Copied, because it is looked up once more after he has left the car.
    const HintDefinition driving = controls[0];
    const auto devices = ServiceLocator::Get<InputHelperManager>();
    const auto isShown = [&](const HintDefinition& hint) { return hints->HasHint(TargetHintBar::Top, hint); };
    // Ends with the keyboard, which the keys pressed further down belong to.
    for (const auto device : {ControllerType::Gamepad, ControllerType::KeyboardMouse}) {
        devices->SwitchCurrentController(device);
        StepSeconds(0.2f);
        for (const HintDefinition& hint : controls)
            EXPECT_EQ(isShown(hint),
                      device == ControllerType::Gamepad ? hint.VisibleWithGamepad : hint.VisibleWithKeyboard)
                << hint.InputActionName;
        Screenshot(device == ControllerType::Gamepad ? "car_gamepad" : "car_keys");
    }
    // The radio comes on by itself some time after he gets in.
    ASSERT_TRUE(StepUntil([&] { return !radio->IsStopped(); }, 6));
    const std::string station = radio->Name();
    Press(KeyCode::E);
    EXPECT_NE(radio->Name(), station);
    Press(KeyCode::Q);
    // One key goes forward and the other back, so together they return to the same station.
    EXPECT_EQ(radio->Name(), station);
    // On foot Q opens the quick menu; in the car it may only tune the radio.
    EXPECT_EQ(Shown(), PanelType::Vehicle);
    Screenshot("radio");
    Press(KeyCode::T);
    EXPECT_TRUE(radio->IsStopped());
    Press(KeyCode::T);
    EXPECT_FALSE(radio->IsStopped());
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }));
    EXPECT_FALSE(hints->HasHint(TargetHintBar::Top, driving));
}

TEST_F(Hud, TellsOfAttackersSkillPointsAndAComingAdvert) {
    // Stands 12 metres along the x axis, and the mark is later expected to point that way.
    const auto attacker = SpawnPerson({12, 0, 0})->Sceneling();
    hero->Health()->ApplyDamage(1, DamageTypes::Ability, attacker, {}, 0);
    // New levels bring skill points, which the badge announces by its colour.
    hero->ExperienceManager()->AddExperienceToReachLevel(3);
    const auto notice = ServiceLocator::Get<HUDAdsControlsHolder>()->HUDAdsNotifyPanel();
    int adverts = 0;
    notice->Activate({});
    notice->OnAdsNotifyEnd = [&](const auto&) { ++adverts; };
    // Short enough for the mark to be visible still and the advert's notice to be running.
    StepSeconds(0.45f);
    const auto mark = Scenes::Find<HitIndicator>();
    ASSERT_TRUE(mark);
    // The mark turns its upper side towards the attacker, here to the right.
    EXPECT_GT(mark->Sceneling()->Up().x, 0.9f);
    const auto badge = Scenes::FindByName("badge")->FindComponent<engine::Image>();
    EXPECT_LT(badge->GetColor().b, 0.1f); // yellow
    EXPECT_EQ(adverts, 0);
    Screenshot("notices");
    StepSeconds(3);
    EXPECT_FALSE(Scenes::Find<HitIndicator>());
    // The notice reports its end once, after its time has passed.
    EXPECT_EQ(adverts, 1);
    // A second hit gives a fresh mark, so that its absence on the skills screen is not just due to
    // age.
    hero->Health()->ApplyDamage(1, DamageTypes::Ability, attacker, {}, 0);
    StepFrames(2);
    EXPECT_TRUE(Scenes::Find<HitIndicator>());
    Press(KeyCode::K);
    EXPECT_FALSE(Scenes::Find<HitIndicator>()) << "on the skills";
    PressAfterScreenChange(KeyCode::Escape);
    // Having seen the skills, he needs no reminder, and the badge is no longer yellow.
    EXPECT_EQ(badge->GetColor().b, 1);
}

// Puts the device mode to touch for as long as it lives. As the first base class it is constructed
// before Hud and destroyed after it, so the scene is built and torn down with touch controls.
struct HudTouchMode {
    HudTouchMode() { InputModeProvider::DeviceMode = InputModeProvider::MOBILE; }
    ~HudTouchMode() { InputModeProvider::DeviceMode = InputModeProvider::PC; }
};

// The touch interface in the city scene, where the sea can be reached. `Tap` serves for buttons
// that act on a short touch.
class HudOnPhone : HudTouchMode, public Hud {
protected:
    HudOnPhone() : Hud("SceneSettings.City") {}
    static void Tap(const char* name) {
        // Comes first, so that a screen opened by the previous tap is ready for this one.
        StepSeconds(0.6f);
        const auto corners = Scenes::FindByName(name)->FindComponent<engine::RectTransform>()->WorldCorners();
        const engine::Vector3 centre = (corners[0] + corners[2]) / 2;
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
            engine::Input::SimulateTouch(1, phase, {centre.x, centre.y});
            // Some frames after both phases, so that beginning and end are seen as separate
            // events.
            StepFrames(2);
        }
    }
};

TEST_F(HudOnPhone, TapsChooseAWeaponAndTheSeaHasItsScreen) {
    director->Saves()->playerSave.GetGunSave(GunType::Shotgun)->Buyed.SetValue(true);
    Screenshot("phone");
    director->Saves()->playerSave.GetGunSave(GunType::Shotgun)->Buyed.SetValue(true);
    Tap("weaponSnippet_mobile");
    ASSERT_EQ(Shown(), PanelType::WeaponSelection);
    Screenshot("wheel_phone");
    // The tap on a category also selects a weapon in it; `confirm` then equips that one.
    Tap("shotguns");
    Tap("confirm");
    StepSeconds(1);
    ASSERT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), GunType::Shotgun);
    director->Saves()->playerSave.GetGunSave(GunType::Revolver)->Buyed.SetValue(true);
    Tap("weaponSnippet_mobile");
    Tap("pistols");
    Tap("confirm");
    StepSeconds(1);
    ASSERT_EQ(Shown(), PanelType::Game);
    // He owns the revolver as well, but a category starts with its first weapon.
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), GunType::Pistol);

    // True if the middle of the chosen entry lies within the visible part of its scrolling list.
    const auto isChosenSeen = [] {
        const auto entry = Scenes::Find<WeaponSelectionControl>()->SelectedSecondaryControl()->Sceneling();
        const auto list = engine::RectTransform::Of(entry->FindInParents<engine::ScrollView>()->Sceneling());
        return list->WorldRect().Contains(engine::RectTransform::Of(entry)->WorldRect().Center());
    };
    const auto lastPistol = SettingsManager::WeaponSettings()->Find("Weapon.ElectricPistol");
    director->Saves()->playerSave.GetGunSave(lastPistol->m_GunType)->Buyed.SetValue(true);
    // This gun stands far down in its category, so the list has to scroll to it when the wheel
    // opens.
    hero->WeaponInventory()->SwitchWeapon(lastPistol);
    StepSeconds(1);
    Tap("weaponSnippet_mobile");
    StepSeconds(0.2f);
    EXPECT_TRUE(isChosenSeen());
    // Choosing the category anew selects its first weapon, and the list must scroll back.
    Tap("pistols");
    StepSeconds(0.2f);
    EXPECT_TRUE(isChosenSeen()) << "the first one";
    Tap("confirm");
    StepSeconds(1);

    // Puts him into the water instead of letting him walk there.
    hero->Sceneling()->SetPosition(Origin + engine::Vector3{160, 0, 30});
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Swiming; }));
    StepSeconds(2);
    Screenshot("swimming");
}

TEST_F(HudOnPhone, TheGamepadThatPausesCanContinue) {
    // Runs once with the pause screen untouched and once after it was opened and left by touch,
    // since that may leave another state behind for the gamepad.
    for (const bool wasOpen : {false, true}) {
        if (wasOpen) {
            Tap("pause");
            Tap("buttonResume");
            StepSeconds(1);
        }
        ASSERT_EQ(Shown(), PanelType::Game);
        Press(Pad::Start);
        ASSERT_EQ(Shown(), PanelType::Pause);
        // A acts on the selected button, so the screen must have selected the one that continues
        // without any touch.
        PressAfterScreenChange(Pad::A);
        EXPECT_EQ(Shown(), PanelType::Game) << wasOpen;
        StepSeconds(1);
    }
}

TEST_F(HudOnPhone, WhatOnlyAFightNeedsGivesTheViewFree) {
    const auto weapons = SettingsManager::WeaponSettings();
    // Gives him something to throw, so that the `throw` button is there at all.
    director->GetManager<CollectServices>()->Collect(weapons->Find("Weapon.Molotov"), true, false);
    hero->WeaponInventory()->SwitchWeapon(weapons->Find("Weapon.Pistol"));
    StepSeconds(1);
    const auto bottle = Scenes::FindByName("throw"), aim = Scenes::FindByName("aim");
    const auto alpha = [](const auto& button) {
        return button->template FindComponent<engine::CanvasGroup>()->Alpha();
    };
    // Noted while the button is bright, to show later that only its opacity changes.
    const auto place = bottle->Position();
    // Without a fight the buttons fade, and the limits of 0.3 and 0.4 leave them faint but
    // visible.
    ASSERT_TRUE(StepUntil([&] { return alpha(bottle) < 0.4f; }, 20));
    EXPECT_GT(std::min(alpha(aim), alpha(bottle)), 0.3f) << "each can always be pressed";
    const int bottles = hero->GrenadeThrowController()->SelectedAmmo();
    Tap("attack");
    // Both are fully opaque again: 1 + 1. One attack is enough for that, also for the button that
    // was not pressed.
    EXPECT_EQ(alpha(bottle) + alpha(aim), 2);
    EXPECT_EQ(bottle->Position(), place);
    Tap("throw");
    StepSeconds(2);
    // The button works after it has faded and returned, and one tap throws one bottle.
    EXPECT_EQ(hero->GrenadeThrowController()->SelectedAmmo(), bottles - 1);
}

// Touch controls that are held rather than tapped, on the ordinary test ground. The helper runs a
// function while the finger rests, so steering, pedals and zoom can be checked under the finger.
class HudTouchControls : HudTouchMode, public Hud {
protected:
    /// Rests a finger on an element, `offset` pixels from its middle, while `meanwhile` runs.
    static void Touch(const char* name, const std::function<void()>& meanwhile = {}, Vector2 offset = {}) {
        const engine::Vector3 centre = Scenes::FindByName(name)->Position();
        const Vector2 point = Vector2{centre.x, centre.y} + offset;
        engine::Input::SimulateTouch(1, engine::TouchPhase::Began, point);
        // The control has to see the finger before `meanwhile` looks at its effect.
        StepFrames(2);
        if (meanwhile) meanwhile();
        engine::Input::SimulateTouch(1, engine::TouchPhase::Ended, point);
        // Lets the control settle and the interface follow before the next touch.
        StepSeconds(0.7f);
    }
};

TEST_F(HudTouchControls, AimLatchesAndTheScopeZooms) {
    hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find("Weapon.M98"));
    StepSeconds(1);
    // The button stays pressed in after the finger has gone, so touches alternate between aiming
    // and not aiming. The third leaves him aiming, as the scope needs.
    for (const bool isAiming : {true, false, true}) {
        Touch("aim");
        EXPECT_EQ(hero->PlayerController()->IsAimingShooting(), isAiming);
    }
    Screenshot("aim_latched");
    Touch("scopeAim");
    const float wide = director->Camera()->FieldOfView();
    Touch("zoomIn", [] { StepSeconds(1); });
    const float narrow = director->Camera()->FieldOfView();
    EXPECT_LT(narrow, wide - 1);
    // Held longer than the zoom in, so the view surely gets back to its full width.
    Touch("zoomOut", [] { StepSeconds(2); });
    EXPECT_GE(director->Camera()->FieldOfView(), wide);
}

TEST_F(HudTouchControls, SteeringIsAnalogAndThePedalsDrive) {
    const Vehicle car = SpawnVehicle("Vehicle.Car", {4, 0, 0});
    Seat(hero, car);
    StepSeconds(1);
    const auto steering = [] { return ServiceLocator::GetInput()->VehicleHorizontal.GetAxis(); };
    // The axis follows the place of the finger: about half way at the middle of the left side,
    // full 32 pixels further out, and a small turn to the right 15 pixels beside the centre of the
    // whole control.
    Touch("steerLeft", [&] { EXPECT_NEAR(steering(), -0.55f, 0.05f); });
    Touch("steerLeft", [&] { EXPECT_LT(steering(), -0.95f); }, {-32, 0});
    Touch("steering", [&] { EXPECT_NEAR(steering(), 0.2f, 0.1f); }, {15, 0});
    // With the finger gone, the wheel must return to the middle.
    EXPECT_EQ(steering(), 0);
    Touch("throttle", [&] {
        StepSeconds(1.5f);
        Screenshot("driving_phone");
        EXPECT_GT(Speed(car), 3);
    });
}

TEST_F(HudTouchControls, OneThumbDrivesAnArmedCarWhileTheOtherFiresAndAims) {
    const Vehicle truck = SpawnVehicle("Vehicle.GunTruck", {4, 0, 0});
    Seat(hero, truck);
    StepSeconds(1);
    const auto rectOf = [](const char* name) {
        return engine::RectTransform::Of(Scenes::FindByName(name))->WorldRect();
    };
    // These buttons may appear later in the same corner, so their places are kept free of
    // `nextWeapon`.
    for (const char* place : {"trailerAddButtonOnTouch", "trailerShopOnTouch"})
        EXPECT_FALSE(rectOf("nextWeapon").Touches(rectOf(place))) << place;
    const auto ammo = [&] { return truck->Sceneling()->FindInChildren<WeaponLauncher>()->GetAmmo(); };
    const auto heading = [&] { return director->Camera()->Sceneling()->EulerAngles().y; };
    const int ammoBefore = ammo();
    // All of this happens while the first finger rests on the pedal; the second finger has the ID
    // 2 and must not disturb it.
    Touch("throttle", [&] {
        StepSeconds(1);
        Screenshot("armed_car_phone", 780, 360);
        const float headingBefore = heading();
        const engine::Vector3 gun = Scenes::FindByName("gunTouch")->Position();
        // Begins at the middle of the gun's field and then slides 39 pixels to the right, one in
        // each frame.
        for (float x = 0; x < 40; ++x) {
            engine::Input::SimulateTouch(2, x == 0 ? engine::TouchPhase::Began : engine::TouchPhase::Moved,
                                         {gun.x + x, gun.y});
            StepFrames();
        }
        // Measured as the shorter way round, so a turn across 0 degrees is not taken for a huge
        // one.
        EXPECT_GT(std::abs(engine::DeltaAngle(heading(), headingBefore)), 5);
        engine::Input::SimulateTouch(2, engine::TouchPhase::Ended, {gun.x, gun.y});
        // The car still drives, so the second finger has not taken the pedal from the first.
        EXPECT_GT(Speed(truck), 2);
    });
    // The finger that turned the view has fired as well.
    EXPECT_LT(ammo(), ammoBefore);
}

TEST_F(HudTouchControls, ARiderHasAFireButtonWhileHeHoldsAGun) {
    for (const char* ride : {"Horse", "Glider"}) {
        // Names the mount in failures from anywhere in this round.
        SCOPED_TRACE(ride);
        hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find("Weapon.Uzi"));
        const Vehicle vehicle = SpawnVehicle(std::string("Vehicle.") + ride, {0, 0.1f, 6});
        StepSeconds(0.5f);
        // Sets him right at the trigger of the mount, so the button for getting on appears.
        hero->SetPosition(vehicle->handleTrigger->Position() + engine::Vector3::Up * 0.05f);
        StepSeconds(0.5f);
        Touch("vehicleButton");
        StepSeconds(2);
        ASSERT_EQ(vehicle->driver, hero->Sceneling());
        const auto gun = hero->Weapons()->CurrentWeapon().As<IWeapon>();
        const int ammo = gun->GetAmmo();
        Touch("attack", [] { StepSeconds(0.5f); });
        EXPECT_LT(gun->GetAmmo(), ammo);
        hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find("Weapon.Sword"));
        StepSeconds(1);
        // With a blade in his hand the button is gone, so it depends on the weapon and not only on
        // the ride.
        EXPECT_FALSE(Scenes::FindByName("attack")) << "he does not fence there";
        Touch("vehicleButton");
        StepSeconds(2);
        // Removed before the next round, so that its trigger does not answer for the next mount.
        vehicle->Despawn();
    }
}

TEST_F(HudTouchControls, TheTopCentreKeepsClearOfTheUpperCorners) {
    // Checks the current scene in four shapes of window, from a wide phone to 4:3. It is called
    // again whenever something new has come to the corners.
    const auto keepsClear = [] {
        for (const auto& [width, height] : {std::pair(1560, 720), {1280, 800}, {1080, 720}, {1024, 768}}) {
            engine::Window::SetSize(width, height);
            // Sent again for each size, as the message may have gone since the last one.
            ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, nullptr,
                                        "The bridge to the old harbour is closed until the storm is over");
            StepSeconds(0.5f);
            int corners = 0;
            for (const char* corner : {"playerStatsSnippet_mobile", "scoreSnippet", "boosterButton",
                                       "vehicleShopButton", "weaponSnippet_mobile", "prev", "pause"}) {
                const auto object = Scenes::FindByName(corner);
                // Which corners are there depends on whether he walks or drives, so absent ones
                // are passed over.
                if (!object || !object->IsActive()) continue;
                ++corners;
                for (const char* item : {"fastMissionSnippet", "message"})
                    EXPECT_FALSE(engine::RectTransform::Of(Scenes::FindByName(item))
                                     ->WorldRect()
                                     .Touches(engine::RectTransform::Of(object)->WorldRect()))
                        << item << " lies over " << corner << " at " << width << " x " << height;
            }
            // Makes sure that enough corners were present for the checks above to mean something.
            EXPECT_GE(corners, 3);
        }
    };
    ServiceLocator::Get<MissionLabel>()->Show("Take the passengers home before the storm begins", 0);
    keepsClear();
    // The taxi brings other elements to the corners, so the same long texts are measured once
    // more.
    Seat(hero, SpawnVehicle("Vehicle.Taxi", {4, 0, 0}));
    StepSeconds(1);
    keepsClear();
    Scenes::FindByName("radio")->SetActive(false);                 // as on a motorbike
    director->Saves()->settingsSave.canvasScalerGameViewMatch = 1; // the largest interface
    keepsClear();
}

// The mission text stands under the weapon's plate. It must leave the plate free for long names
// and other languages, and it must not jump when the numbers of the ammunition get shorter or
// longer.
TEST_F(HudTouchControls, ATaskStandsStillWhileHeShootsAndLeavesTheGunItsName) {
    const auto snippet = Scenes::FindByName("weaponSnippet_mobile");
    const auto boss = engine::Assets::Load<engine::Blueprint>("Assets/gui/hud/Boss.blueprint.json");
    boss->Instantiate(snippet->Parent()); // the task stands below it
    ServiceLocator::Get<MissionLabel>()->Show("Take the passengers home", 0);
    const auto rectOf = [](const Ref<engine::Sceneling>& object) {
        return engine::RectTransform::Of(object)->WorldRect();
    };
    for (const auto& [language, gun, width] : {std::tuple("en", "Weapon.Uzi", 1280), {"ru", "Weapon.Vector", 1560}}) {
        engine::Window::SetSize(width, 720);
        LocalizationManager::Instance().Load(language);
        hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find(gun));
        StepSeconds(1);
        const auto task = Scenes::FindByName("fastMissionSnippet");
        const engine::Rect before = rectOf(task);
        Screenshot(gun);
        EXPECT_FALSE(before.Touches(rectOf(snippet->FindDeep("plate")))) << gun;
        const auto weapon = hero->FindComponent<WeaponsComponent>()->CurrentWeapon().As<IWeapon>();
        // Replaces the numbers by short ones, as shooting would do, without having to fire.
        weapon->SetAmmo(9);
        weapon->SetAmmoReserve(90);
        StepFrames(3);
        EXPECT_EQ(rectOf(task).Center(), before.Center()) << gun;
    }
    // The language is shared by all tests in the process, so it is put back.
    LocalizationManager::Instance().Load("en");
}

TEST_F(Hud, MessagesCoverNeitherTheAimNorEachOtherAndLieOverMenus) {
    const auto rectOf = [](const Ref<engine::Sceneling>& object) {
        return engine::RectTransform::Of(object)->WorldRect();
    };
    const auto tell = [](const MessageText& id, const engine::Payload& data) {
        ServiceLocator::SendMessage(id, nullptr, data);
    };
    const auto crime = director->GetManager<CrimeManager>();
    // One point above the threshold is enough for the first step, so the crime meter appears.
    crime->SetCrime(crime->Threshold(1) + 1);
    ServiceLocator::Get<MissionLabel>()->Show("Take the passengers home", 0);
    tell(MessageID::GUI::ShowStaticText, "The bridge to the old harbour is closed until the storm is over");
    // Two gains and the text after them fill three rows of HUDText.
    for (const int experience : {100, 250}) tell(MessageID::Player::ExperienceGained, experience);
    tell(MessageID::GUI::ShowText, "New star");
    StepSeconds(0.6f);
    Screenshot("messages", 1280, 720);
    engine::List<Ref<engine::Sceneling>> shown;
    for (const char* name : {"crimeMeterSnippet", "fastMissionSnippet", "message", "nextPicture"})
        shown.Add(Scenes::FindByName(name));
    for (const auto& row : Scenes::Find<HUDText>()->Sceneling()->Children())
        if (row->IsActive()) shown.Add(row);
    // Four named elements and three rows. A missing one would otherwise make the comparisons below
    // easier to pass.
    ASSERT_EQ(shown.Count(), 7);
    const engine::Vector3 aim = Scenes::FindByName("aimPoint")->Position();
    for (int i = 0; i < shown.Count(); ++i) {
        const engine::Rect rect = rectOf(shown[i]);
        EXPECT_FALSE(rect.Contains({aim.x, aim.y})) << shown[i]->Name();
        // Compares only with the elements before this one, so a pair is checked once and nothing
        // is compared with itself.
        for (int j = 0; j < i; ++j) {
            const engine::Rect other = rectOf(shown[j]);
            // Two rectangles overlap if they do so on both axes. Vertically one pixel is allowed,
            // since rows may stand directly upon one another.
            EXPECT_FALSE(rect.x < other.x + other.width && other.x < rect.x + rect.width &&
                         rect.y < other.y + other.height - 1 && other.y < rect.y + rect.height - 1)
                << shown[i]->Name() << " overlaps " << shown[j]->Name();
        }
    }

    PressAfterScreenChange(KeyCode::Escape);
    tell(MessageID::GUI::ShowStaticText, "Not enough money");
    StepSeconds(1);
    Screenshot("message_over_menu");
    const auto message = Scenes::Find<CommonHud>()->Sceneling();
    // Later siblings are drawn over earlier ones. This holds only under the same parent, which the
    // next line makes sure of.
    EXPECT_GT(message->SiblingIndex(), Scenes::FindByName("screens")->SiblingIndex());
    EXPECT_EQ(message->Parent(), Scenes::FindByName("screens")->Parent());
}

// Spoken lines float above the speaker, so the test puts a speaker where his words would fall on a
// card of the interface, on the crosshair or outside the picture, and looks where the line ends up
// or whether it appears.
TEST_F(Hud, WordsKeepClearOfTheInterfaceAndComeFromWhoIsInThePicture) {
    const auto camera = engine::Camera::Main();
    const Vector2 screen = engine::Canvas::ScreenSize();
    const auto speaker = engine::Sceneling::Create("speaker");
    const auto lineOver = [&](Vector2 point) {
        const engine::Ray view = camera->ScreenRay(point);
        // Six metres along the view through this point, then two metres down, because the words
        // hang above the speaker's feet. His words thus start near the given point.
        speaker->SetPosition(view.origin + view.direction * 6 - engine::Vector3::Up * 2);
        Speech::Say(speaker, 70800);
        StepSeconds(0.5f);
        // Empty if no line is shown, which the callers have to expect.
        return Scenes::FindByName("spoken")->FindInChildren<engine::Text>();
    };
    const auto minimap = Scenes::FindByName("miniMap")->FindDeep("frame");
    for (const auto& item :
         {minimap, Scenes::FindByName("playerStatsSnippet_pc"), Scenes::FindByName("weaponSnippet_pc")}) {
        const auto card = engine::RectTransform::Of(item)->WorldRect();
        const auto line = lineOver(card.Center());
        if (!line) continue; // too far inside
        engine::Rect letters = line->Frame()->WorldRect();
        // The frame can be wider than its text. The size of the laid out text, scaled to pixels
        // and centred in the frame, is what must stay off the card.
        const Vector2 size = line->Layout().size * engine::Canvas::Of(line->Sceneling())->ScaleFactor();
        letters = {letters.Center().x - size.x / 2, letters.y, size.x, size.y};
        EXPECT_FALSE(letters.Touches(card)) << item->Name();
    }
    EXPECT_TRUE(lineOver(screen / 2));
    // The point is five percent beyond the right edge, so the speaker is out of the picture and
    // must not be heard in writing.
    EXPECT_FALSE(lineOver({screen.x * 1.05f, screen.y / 2}));

    hero->WeaponInventory()->SwitchWeapon(SettingsManager::WeaponSettings()->Find("Weapon.Pistol"));
    StepSeconds(1);
    const engine::Vector3 aim = director->Crosshair()->Position();
    // Speakers slightly above the crosshair: their words have to move up until the lower edge is
    // more than a tenth of the screen's height above it.
    for (const float above : {0.02f, 0.08f})
        if (const auto line = lineOver({aim.x, aim.y + above * screen.y}))
            EXPECT_GT(line->Frame()->WorldRect().y, aim.y + 0.1f * screen.y);
}

TEST_F(Hud, LeftStickMovesTheSelection) {
    Press(KeyCode::JoystickButton6);
    StepSeconds(0.6f);
    engine::Input::SimulateStick(engine::AxisSource::LeftStickY, -1);
    // The stick stays down for only three frames, so the selection moves by one button.
    StepFrames(3);
    EXPECT_EQ(engine::EventSystem::Selected()->Name(), "buttonPlayersGuide");
}

TEST(CrosshairSpring, KicksAndSettlesAtRest) {
    // The same force given at once or spread out must visibly kick the spring and still let it
    // come to rest at {1, 1}.
    for (const int distribution : {1, 5, 500}) {
        UI_Spring spring({1, 1}, 0);
        spring.AddDistributedForce({2, 0}, distribution);
        float furthest = 0;
        for (int step = 0; step < 300; ++step) {
            spring.PhysicsStep();
            spring.FrameStep(0.02f);
            // Keeps the peak, because the final position says nothing about the kick.
            furthest = std::max(furthest, spring.Position().x);
        }
        EXPECT_GT(furthest, 1.01f) << distribution;
        EXPECT_LT((spring.Position() - Vector2{1, 1}).Length(), 0.01f) << distribution;
    }
}
