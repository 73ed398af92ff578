#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/hints/HintsBar.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/hints/InputHelper.h"
#include "support/ProvingGround.h"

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

TEST_F(ProvingGround, AHintFadesOnceHeKnowsItsKeyAndIsBackAfterAMenu) {
    const auto bars = ServiceLocator::Get<HintsBarManager>();
    const auto shows = [&](const std::string& action) {
        engine::List<engine::Ref<InputHelper>> elements;
        bars->Bar(TargetHintBar::Bottom)->Sceneling()->FindAllInChildren(elements);
        return bool(elements.Find([&](const auto& element) { return element->ActionName()->GetText() == action; }));
    };
    StepSeconds(9);
    EXPECT_TRUE(shows("Jump")) << "he has never used it";
    for (int i = 0; i < 8; ++i) {
        Press(engine::KeyCode::Space);
        StepSeconds(0.4f);
    }
    EXPECT_TRUE(shows("Jump"));
    StepSeconds(9);
    EXPECT_FALSE(shows("Jump"));
    EXPECT_TRUE(shows("Rope"));
    for (int i = 0; i < 2; ++i) {
        Press(engine::KeyCode::Escape);
        StepSeconds(0.8f);
    }
    EXPECT_TRUE(shows("Jump"));
}
