#include "app/messaging/ServiceLocator.h"
#include "engine/ui/Image.h"
#include "combat/guns/WeaponInventory.h"
#include "engine/loop/Time.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "gui/ViewsManager.h"
#include "gui/hud/weapons/UI_Spring.h"
#include "gui/hud/weapons/WeaponSelectionControl.h"
#include "gui/menus/radial/PieMenu.h"
#include "gui/menus/radial/PieMenuLayout.h"
#include "save/SaveEntities.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/WeaponSettings.h"
#include "support/ProvingGround.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Scenes, engine::Vector2;

class Hud : public ProvingGround {
protected:
    static Ref<ViewsManager> Views() { return ServiceLocator::Get<ViewsManager>(); }
    static PanelType Shown() { return Views()->GetActiveView()->GetViewType(); }
    static void PressAfterScreenChange(KeyCode key) {
        StepSeconds(0.6f);
        Press(key);
    }
    /// Clicks the middle of an element with the mouse.
    static void Click(const Ref<engine::Sceneling>& element) {
        const auto corners = element->FindComponent<engine::RectTransform>()->WorldCorners();
        const engine::Vector3 centre = (corners[0] + corners[2]) / 2;
        engine::Input::SimulateMouse({centre.x, centre.y});
        StepFrames(2);
        Press(KeyCode::MouseLeft);
    }
    template <class T>
    static engine::List<Ref<T>> OnScreen() {
        engine::List<Ref<T>> found;
        Views()->GetActiveView().As<engine::Component>()->Sceneling()->FindAllInChildren(found);
        return found;
    }
};

TEST_F(Hud, WheelEquipsTheConfirmedWeaponAndEscapeChangesNothing) {
    Screenshot("hud", 1280, 720);
    const GunType before = hero->WeaponInventory()->GetCurrentRunningGunType();
    Press(KeyCode::Tab);
    ASSERT_EQ(Shown(), PanelType::WeaponSelection);
    PressAfterScreenChange(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), before);

    PressAfterScreenChange(KeyCode::Tab);
    StepSeconds(0.6f);
    Click(Scenes::FindByName("pistols"));
    const auto entry = Scenes::Find<WeaponSelectionControl>()->SelectedSecondaryControl().As<WeaponItemControl>();
    ASSERT_TRUE(entry);
    Screenshot("wheel");
    Press(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::Game);
    EXPECT_EQ(engine::Time::Scale(), 1);
    StepSeconds(1);
    Hold(KeyCode::MouseLeft);
    StepSeconds(0.7f);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), entry->WeaponSettingsItem()->GunType());
    Screenshot("armed");
}

TEST_F(Hud, WheelOffersEveryWeaponOfTheCatalogue) {
    Press(KeyCode::Tab);
    const auto controls = OnScreen<SelectControlBase>();
    for (const auto& weapon : SettingsManager::WeaponSettings()->Items()) {
        if (weapon.GunType() == GunType::Unknown) continue; // vehicles' weapons and explosions
        EXPECT_TRUE(
            std::ranges::any_of(controls, [&](auto& each) { return bool(each->FindEquipmentInSettings(weapon.ID())); }))
            << weapon.ID() << " is missing: run tools/content/make weapon_wheel";
    }
}

TEST_F(Hud, QuickMenuOpensThePointedItemOnReleaseAndCancelsInTheMiddle) {
    for (const bool isPointing : {false, true}) {
        StepSeconds(0.6f);
        Hold(KeyCode::Q);
        StepSeconds(0.8f);
        ASSERT_EQ(Shown(), PanelType::HotMenuView);
        const engine::Vector3 target = Scenes::FindByName(isPointing ? "guideIcon" : "info")->Position();
        engine::Input::SimulateMouse({target.x, target.y});
        StepSeconds(0.3f);
        Screenshot("quick_menu");
        Hold(KeyCode::Q, false);
        StepSeconds(0.3f);
        EXPECT_EQ(Shown(), isPointing ? PanelType::PlayersGuide : PanelType::Game);
    }
    Screenshot("guide");
    EXPECT_TRUE(director->Saves()->settingsSave.isPlayersGuideRead);
}

TEST_F(Hud, QuickMenuSelectsTheSliceUnderThePointerForAnyItemCount) {
    Hold(KeyCode::Q);
    StepSeconds(0.8f);
    PieMenu& menu = *Scenes::Find<PieMenu>();
    const auto checkEachSlice = [&](int count) {
        ASSERT_EQ(menu.Tracker.PieMenuItems.Count(), count);
        for (int i = 0; i < count; ++i) {
            const engine::Vector3 to =
                menu.Tracker.PieMenuItems[i]->Icon()->Sceneling()->Position() - menu.Sceneling()->Position();
            EXPECT_EQ(SelectionCalculator::CalculateSelection(menu.Info, count, {to.x, to.y}, 0), i) << "of " << count;
        }
    };
    checkEachSlice(3);
    MenuItemsManager::Hide(menu, {0});
    checkEachSlice(2);
    MenuItemsManager::Hide(menu, {2});
    checkEachSlice(1);
    EXPECT_ANY_THROW(MenuItemsManager::Hide(menu, {1})); // the last one stays
    checkEachSlice(1);
    MenuItemsManager::Restore(menu, {});
    checkEachSlice(3);
    EXPECT_EQ(menu.Tracker.PieMenuItems[0]->Id(), 0);
}

TEST_F(Hud, EachWayOfMovingHasItsScreen) {
    Press(KeyCode::X);
    Press(KeyCode::Space, 1);
    EXPECT_EQ(Shown(), PanelType::Flying);
    Screenshot("flying");
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Pause);
    PressAfterScreenChange(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Flying);
    PressAfterScreenChange(KeyCode::X);
    EXPECT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }));
}

TEST(CrosshairSpring, KicksAndSettlesAtRest) {
    for (const int distribution : {1, 5, 500}) {
        UI_Spring spring({1, 1}, 0);
        spring.AddDistributedForce({2, 0}, distribution);
        float furthest = 0;
        for (int step = 0; step < 300; ++step) {
            spring.PhysicsStep();
            spring.FrameStep(0.02f);
            furthest = std::max(furthest, spring.Position().x);
        }
        EXPECT_GT(furthest, 1.01f) << distribution;
        EXPECT_LT((spring.Position() - Vector2{1, 1}).Length(), 0.01f) << distribution;
    }
}
