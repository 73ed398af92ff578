#include "engine/physics/Collider.h"
#include "engine/ui/Text.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/hints/HintsBar.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/hints/InputHelper.h"
#include "support/Devices.h"
#include "support/ProvingGround.h"
#include "world/player/ClimbController.h"

using namespace App;
using namespace support;

TEST_F(ProvingGround, HintsLeaveWhenUsedTimedOutOrClearedUnlessTheyArePinned) {
    const auto bars = ServiceLocator::Get<HintsBarManager>();
    engine::List<HintDefinition> hints{{}, {}, {}, {}};
    hints[0].InputActionName = "Jump", hints[0].DissapearWhenUsed = true;
    hints[1].InputActionName = "Sprint", hints[1].AutoDissapearIn = 1;
    hints[2].InputActionName = "Interact", hints[2].MaxHintCount = 1;
    hints[3].InputActionName = "Rope", hints[3].DontClear = true;
    const auto shown = [&] {
        std::string initials;
        for (const auto& hint : hints)
            if (bars->HasHint(TargetHintBar::Bottom, hint)) initials += hint.InputActionName[0];
        return initials;
    };
    bars->ClearHints(TargetHintBar::Bottom, true); // the HUD shows its own
    bars->AddHints(TargetHintBar::Bottom, hints, -1);
    StepSeconds(0.5f);
    Screenshot("hints");
    EXPECT_EQ(shown(), "JSIR");
    Press(engine::KeyCode::Space);
    EXPECT_EQ(shown(), "SIR");
    StepSeconds(1.3f);
    EXPECT_EQ(shown(), "IR");
    bars->ClearHints(TargetHintBar::Bottom, false);
    EXPECT_EQ(shown(), "R");
    bars->AddHints(TargetHintBar::Bottom, hints, -1);
    EXPECT_EQ(shown(), "JSR"); // the limited one has had its turn

    const auto captions = [&] {
        engine::List<engine::Ref<InputHelper>> elements;
        bars->Bar(TargetHintBar::Bottom)->Sceneling()->FindAllInChildren(elements);
        return elements.Count();
    };
    const auto locks = director->GetManager<InputLockerManager>();
    locks->LockActions({"Jump"});
    StepSeconds(0.3f);
    EXPECT_EQ(captions(), 2);
    locks->UnlockActions({"Jump"});
    StepSeconds(0.3f);
    EXPECT_EQ(captions(), 3);
}

TEST_F(ProvingGround, OtherHintsCountOnAWall) {
    const auto bars = ServiceLocator::Get<HintsBarManager>();
    const auto shows = [&](const std::string& action) {
        engine::List<engine::Ref<InputHelper>> elements;
        bars->Bar(TargetHintBar::Bottom)->Sceneling()->FindAllInChildren(elements);
        return bool(elements.Find([&](const auto& element) { return element->ActionName()->GetText() == action; }));
    };
    StepSeconds(0.5f);
    EXPECT_TRUE(shows("Jump"));

    const auto wall = engine::Sceneling::Create("wall");
    wall->SetLayer(Layers::Climbable);
    wall->SetPosition(hero->Position() + hero->Sceneling()->Forward() * 3 + engine::Vector3::Up * 4);
    wall->AddComponent<engine::BoxCollider>()->SetSize({8, 8, 2});
    Hold(engine::KeyCode::W);
    ASSERT_TRUE(StepUntil([&] { return hero->ClimbController()->Running(); }, 6));
    Hold(engine::KeyCode::W, false);
    EXPECT_TRUE(StepUntil([&] { return !shows("Jump"); }, 2)) << "on a wall other keys count";
    wall->Destroy();
    ASSERT_TRUE(StepUntil([&] { return !hero->ClimbController()->Running(); }, 6));
    StepSeconds(0.5f);
    EXPECT_TRUE(shows("Jump"));
}
