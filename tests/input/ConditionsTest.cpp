/*
 * Checks which input conditions hold while the running game moves between its menu, the city and
 * several views. Held tries a list of conditions one by one and joins the names of those that
 * match, so a single comparison also shows what should be absent. The tests steer the game by
 * clicks, keys, messages and views, and wait for a scene with Arrives before they ask.
 */
#include "engine/input/Input.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputConditionsSolver.h"
#include "support/Journey.h"
#include "support/Steps.h"

using namespace App;
using engine::Ref;

/// In the game itself: the answers depend on its scenes and screens.
class Conditions : public Journey {
protected:
    // Looked up anew for each call, so no solver of an earlier scene is asked.
    static Ref<InputConditionsSolver> Solver() { return engine::Scenes::Find<InputConditionsSolver>(); }
    static std::string Held() {
        // These two conditions carry lists of their own and cannot be made from the type alone, as
        // plain is below.
        static ByPanelTypeCondition byPanel;
        static BySceneTypeCondition byScene;
        byPanel.PanelTypes = {PanelType::Map, PanelType::Drone};
        byScene.SceneTypes = {SceneType::Game};
        std::string held;
        using enum InputCondition;
        for (InputCondition type :
             {CursorLocked, CursorNotLocked, IsGameScene, NotGameScene, IsGameplayView, NotGameplayView, ByPanelType,
              BySceneType, IsUsingDrone, IsNotUsingDrone, IsPrisonFightIntroRunning, IsNotPrisonFightIntroRunning,
              AxisHigherThanZero, AxisLowerThanZero}) {
            SavedInputCondition plain(type);
            // A reference keeps the derived object whole; a copy into the base type would cut off
            // its panels or scenes.
            SavedInputCondition& condition = type == ByPanelType ? byPanel : type == BySceneType ? byScene : plain;
            if (Solver()->Match({&condition})) held += condition.ToString() + ' ';
        }
        return held;
    }
};

TEST_F(Conditions, FollowScenesAndScreens) {
    EXPECT_EQ(Held(), "CursorNotLocked NotGameScene IsGameplayView IsNotUsingDrone IsNotPrisonFightIntroRunning ");
    engine::Scenes::FindByName("PlayGameButton")->FindComponent<engine::Button>()->Click();
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    // The axis conditions judge this value, so it is set by hand: 0.1 brings AxisHigherThanZero,
    // -0.1 AxisLowerThanZero. Neither held in the menu.
    Solver()->CurAxisValue = 0.1f;
    EXPECT_EQ(Held(), "CursorLocked IsGameScene IsGameplayView BySceneType IsNotUsingDrone "
                      "IsNotPrisonFightIntroRunning AxisHigherThanZero ");
    Solver()->CurAxisValue = -0.1f;
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::IntroStarted, nullptr);
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::Map);
    EXPECT_EQ(Held(), "CursorNotLocked IsGameScene NotGameplayView ByPanelType BySceneType IsNotUsingDrone "
                      "IsPrisonFightIntroRunning AxisLowerThanZero ");
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::EntranceDone, nullptr);
    // The drone view frees what the map had closed: the cursor is locked and the gameplay view
    // holds again, while ByPanelType still matches because both panels are on its list.
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::Drone);
    EXPECT_EQ(Held(), "CursorLocked IsGameScene IsGameplayView ByPanelType BySceneType IsUsingDrone "
                      "IsNotPrisonFightIntroRunning AxisLowerThanZero ");

    SavedInputCondition unknown(InputCondition(4));
    EXPECT_FALSE(Solver()->Match({&unknown}));
    // With no conditions to fail, an empty list matches.
    EXPECT_TRUE(Solver()->Match({}));
}

TEST_F(Conditions, HoldAgainInTheNextScene) {
    const auto press = [](engine::KeyCode key) {
        support::StepFrames(40); // a screen that closes keeps the buttons quiet for a moment
        support::Press(key);
    };
    // The second round shows that nothing left from the first game spoils the conditions or the
    // keys.
    for (int round = 0; round < 2; ++round) {
        press(engine::KeyCode::Enter);
        ASSERT_TRUE(Arrives("SmallCity (Simple)")) << round;
        press(engine::KeyCode::Escape);
        EXPECT_TRUE(ServiceLocator::Get<ViewsManager>()->CompareActiveViewType(PanelType::Pause));
        ServiceLocator::SendMessage(MessageID::InputSignal::MenuSceneClicked, nullptr);
        ASSERT_TRUE(Arrives("Menu_Universal")) << round;
        // Only the first 31 characters count: 15 and a space, 12 and a space, then "Is". Which of
        // the later conditions hold is left open.
        EXPECT_EQ(Held().substr(0, 31), "CursorNotLocked NotGameScene Is");
    }
}
