/*
 * Opens the skills screen of a levelled hero and drives it by simulated keys, touches and gamepad.
 * Each test starts with that screen open, so one that needs the game view has to close it first.
 * The expected results are read from the widgets, from the hero's ability slots and from the live
 * save, which must agree after every purchase or pick. The selection of abilities is reached from
 * a slot and leads back to the skills screen once something is picked. Input needs pauses between
 * steps, and the helpers below add them.
 */
#include "activities/shop/screens/SkillsView.h"
#include "engine/input/InputAxis.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "support/Devices.h"
#include "support/ProvingGround.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/player/progression/SkillsManager.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref;

class SkillScreens : public ProvingGround {
protected:
    // Level 4 comes before the screen is opened, so the tests find skill points to spend. The view
    // is looked up last, because it is kept for the whole test.
    SkillScreens() {
        hero->ExperienceManager()->AddExperienceToReachLevel(4);
        StepSeconds(0.5f);
        Tap(KeyCode::K);
        view = engine::Scenes::Find<SkillsView>();
    }
    /// Screens ignore buttons for half a second after a change.
    static void Tap(KeyCode key) {
        Press(key);
        StepSeconds(0.6f);
    }
    // Both phases happen at the same point, which makes a tap and not a swipe. The position is
    // read only after a frame has passed, as the layout may have moved the element.
    static void Touch(const Ref<engine::Sceneling>& element) {
        StepFrames(); // lays the screen out again after a screenshot
        const engine::Vector2 at{element->Position().x, element->Position().y};
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
            engine::Input::SimulateTouch(1, phase, at);
            StepFrames(2);
        }
        StepSeconds(0.6f);
    }
    static bool IsShown(PanelType screen) { return ServiceLocator::Get<ViewsManager>()->CompareActiveViewType(screen); }
    template <class T>
    static engine::List<Ref<T>> Rows(const Ref<engine::Component>& screen) {
        engine::List<Ref<T>> rows;
        screen->Sceneling()->FindAllInChildren(rows);
        return rows;
    }
    // Needs a selected row: the result of the search is dereferenced at once.
    Ref<SkillItemControl> Marked() const {
        return *Rows<SkillItemControl>(view).Find([](const auto& row) { return row->IsSelected(); });
    }
    /// It has the frame of the focus and is not scrolled away.
    bool IsMarkedSeen() const {
        const auto row = Marked()->Sceneling();
        const auto list = row->FindInParents<engine::ScrollView>();
        // The centre of the row decides, so a row that is cut off by less than half at the edge of
        // the list still counts as seen.
        return engine::EventSystem::Selected() == row &&
               engine::RectTransform::Of(list->Sceneling())
                   ->WorldRect()
                   .Contains(engine::RectTransform::Of(row)->WorldRect().Center());
    }
    // An empty slot gives an empty string, so slots can be compared with IDs without a check for
    // null.
    std::string InSlot(int index) const {
        const auto ability = hero->AbilityManager()->ActiveAbilities()[index];
        return ability ? ability->Settings()->ID() : "";
    }
    PlayerSaveEntity& Save() const { return director->Saves()->playerSave; }

    Ref<SkillsView> view;
};

TEST_F(SkillScreens, KeysUpgradeSwitchTabsAndClose) {
    ASSERT_TRUE(IsShown(PanelType::Skills));
    const auto powers = Rows<SkillItemControl>(view);
    EXPECT_TRUE(std::ranges::all_of(powers, [](const auto& row) { return row->Settings()->IsAbility(); }));
    EXPECT_EQ(Marked(), powers.First());
    // One step up from the first row wraps round to the last, which the list must scroll to.
    Tap(KeyCode::W);
    EXPECT_EQ(Marked(), powers.Last());
    EXPECT_TRUE(IsMarkedSeen());
    Tap(KeyCode::S);

    // Both are read before the purchase, which must cost one point and add one level. The view and
    // the save are then checked separately, since the screen could show a new number that was
    // never stored.
    const int points = Save().SkillPoints.Value(), level = Marked()->Level();
    Tap(KeyCode::JoystickButton0);
    Screenshot("skills", 1280, 720);
    EXPECT_EQ(Marked()->Level(), level + 1);
    EXPECT_EQ(view->SkillPoints.Value(), points - 1);
    EXPECT_EQ(Save().SkillPoints.Value(), points - 1);

    Tap(KeyCode::E);
    EXPECT_FALSE(Marked()->Settings()->IsAbility());
    EXPECT_TRUE(IsMarkedSeen()) << "the other tab was scrolled down";
    // The text is compared to the letter, line ends included. Health rises from 10% to 35%, and
    // the resistance stands only under the next level because the current one does not have it.
    EXPECT_EQ(view->AttributesDescription.Value(),
              "<color=#F7B342>Current level</color>\nHealth  +10%\n\r\n"
              "<color=#F7B342>Next level</color>\nHealth  +35%\n\rResistance to punches  +10%\n\r");
    for (int step = 0; step < 5; ++step) Tap(KeyCode::S);
    EXPECT_TRUE(IsMarkedSeen());
    Tap(KeyCode::JoystickButton0);
    Screenshot("skills.general", 1280, 720); // the longest description
    Tap(KeyCode::JoystickButton1);
    EXPECT_TRUE(IsShown(PanelType::Game));

    // The language changes while the screen is closed. Opened again, the row and the description
    // must both show the newly loaded name.
    LocalizationManager::Instance().Load("fr");
    Tap(KeyCode::K);
    EXPECT_EQ(Marked()->Sceneling()->FindInChildren<engine::Text>()->GetText(), view->Name.Value());
    // The manager is a shared instance, and the description compared above is in English.
    LocalizationManager::Instance().Load("en");
}

TEST_F(SkillScreens, OpensFromTheLevelBadgeAndTheGamepadsQuickMenu) {
    Tap(KeyCode::JoystickButton1);
    Touch(engine::Scenes::FindByName("badge"));
    EXPECT_TRUE(IsShown(PanelType::Skills));

    Tap(KeyCode::JoystickButton1);
    Hold(KeyCode::JoystickButton1);
    StepSeconds(0.8f);
    ASSERT_TRUE(IsShown(PanelType::HotMenuView));
    // The direction is measured between two objects of the menu, so the test still works if the
    // icons are arranged differently.
    const engine::Vector3 way =
        (engine::Scenes::FindByName("skillsIcon")->Position() - engine::Scenes::FindByName("info")->Position()).Unit();
    engine::Input::SimulateStick(engine::AxisSource::LeftStickX, way.x);
    engine::Input::SimulateStick(engine::AxisSource::LeftStickY, way.y);
    StepSeconds(0.3f);
    // The button is let go while the stick still points at the icon, and that makes the choice.
    // The stick returns to the middle two frames later.
    Hold(KeyCode::JoystickButton1, false);
    StepFrames(2);
    for (const auto axis : {engine::AxisSource::LeftStickX, engine::AxisSource::LeftStickY})
        engine::Input::SimulateStick(axis, 0);
    StepSeconds(0.3f);
    EXPECT_TRUE(IsShown(PanelType::Skills));
}

TEST_F(SkillScreens, SlotOpensTheSelectionAndTakesThePick) {
    Touch(view->AbilitySlots[2]->Sceneling());
    ASSERT_TRUE(IsShown(PanelType::AbilitySelection));
    Screenshot("ability-selection", 1280, 720);
    // These rows are used again further down, after the dialog has closed and opened anew, so the
    // dialog must keep the same row objects.
    const auto offer = Rows<AbilityItemControl>(engine::Scenes::Find<AbilitySelectionView>());
    const std::string picked = offer[4]->Data().AbilityID;
    Touch(offer[4]->Sceneling());
    ASSERT_TRUE(IsShown(PanelType::Skills));
    EXPECT_EQ(InSlot(2), picked);
    EXPECT_EQ(view->AbilitySlots[2]->Icon(), offer[4]->Data().Icon);

    // By keys into the first slot: the two swap.
    const std::string first = InSlot(0);
    // Four steps down lead from row 0 to row 4, the power that already sits in the third slot.
    // Picking it for the first slot must therefore move the old power of that slot to the third.
    for (const KeyCode key : {KeyCode::D, KeyCode::JoystickButton0, KeyCode::S, KeyCode::S, KeyCode::S, KeyCode::S,
                              KeyCode::JoystickButton0})
        Tap(key);
    EXPECT_EQ(InSlot(0), picked);
    EXPECT_EQ(InSlot(2), first);
    EXPECT_TRUE(IsMarkedSeen()) << "the dialog has taken the focus";

    // The tentacles' power is refused without them.
    Touch(view->AbilitySlots[1]->Sceneling());
    (*offer.Find([](const auto& row) { return !row->Data().CanSelect; }))->Button()->Click();
    StepFrames(3);
    EXPECT_TRUE(IsShown(PanelType::AbilitySelection));
}

TEST_F(SkillScreens, TheGamepadsPadOpensTheSelectionOfASlotAndANewPowerTakesNoFullOne) {
    // All three slots are filled, so the power learned next finds none free.
    for (const auto& [id, slot] : {std::pair("Ability.Shark", 0), {"Ability.LaserBeam", 1}, {"Ability.Meteor", 2}})
        hero->AbilityManager()->SetAbility(id, slot, true);
    // With exactly one point, a balance of 0 proves that the skill was really bought. Otherwise
    // unchanged slots would prove nothing.
    Save().SkillPoints.SetValue(1);
    (*Rows<SkillItemControl>(view).Find([](const auto& row) { return row->ID() == "Skill.Dragon"; }))
        ->UpgradeButton()
        ->Click();
    EXPECT_EQ(Save().SkillPoints.Value(), 0);
    for (const auto way : {Pad::Right, Pad::Left, Pad::Down}) {
        Tap(way);
        ASSERT_TRUE(IsShown(PanelType::AbilitySelection));
        Tap(Pad::B);
    }
    EXPECT_EQ(InSlot(0) + InSlot(1) + InSlot(2), "Ability.SharkAbility.LaserBeamAbility.Meteor");

    // The same pad chooses there, and each of its quick taps counts.
    Tap(Pad::Down);
    const auto offer = Rows<AbilityItemControl>(engine::Scenes::Find<AbilitySelectionView>());
    EXPECT_EQ(engine::EventSystem::Selected(), offer[0]->Sceneling());
    // A tap and its pause take 0.2 seconds, far less than the usual wait. Three of them must lead
    // from row 0 to row 3, so none may be swallowed.
    for (int tap = 0; tap < 3; ++tap) {
        Press(Pad::Down, 0.08f);
        StepSeconds(0.12f);
    }
    Tap(Pad::A);
    EXPECT_EQ(InSlot(2), offer[3]->Data().AbilityID);
}

TEST_F(SkillScreens, ResetCostsMoreEachTimeAndLearningFillsAFreeSlot) {
    // The first reset is not allowed yet and must not be counted, or the next one would cost more.
    Tap(KeyCode::T);
    EXPECT_FALSE(view->CanResetSkills.Value());
    EXPECT_EQ(Save().SkillResetHistory.Value(), 0);

    hero->AbilityManager()->SetAbility("Ability.Shark", 1, true);
    // The first reset costs 100, which leaves 150 of 250, and the next one is priced at 200.
    Save().Score.SetValue(250);
    Tap(KeyCode::T);
    EXPECT_EQ(Save().Score.Value(), 150);
    EXPECT_EQ(view->ResetCost.Value(), 200);
    EXPECT_NE(InSlot(1), "Ability.Shark");

    (*Rows<SkillItemControl>(view).Find([](const auto& row) { return row->ID() == "Skill.Dragon"; }))
        ->UpgradeButton()
        ->Click();
    // The reset has emptied the slot of the shark, but another slot may be free before it, so
    // either is accepted.
    EXPECT_TRUE(InSlot(0) == "Ability.Dragon" || InSlot(1) == "Ability.Dragon");
}

}
