/*
 * Takes four hints, each with its own rule for leaving, through use, time-out, clearing, locked
 * input and being set aside. The same list serves throughout and each step builds on what the last
 * one left on the bottom bar, so the order and the waits matter. The manager's own answer is
 * checked first, and later also the number of InputHelper elements under the bar.
 */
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
    // Gives one letter per hint in the order of the list, not of the bar, so "SIR" means that only
    // Jump is missing.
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
    StepSeconds(0.15f);
    EXPECT_EQ(captions(), 3) << "what shows stays";
    bars->RemoveHint(TargetHintBar::Bottom, hints[0]);
    bars->AddHint(TargetHintBar::Bottom, hints[0]);
    // With the 0.15 s before, this stays below Sprint's limit of 1 s, so the two captions left are
    // Sprint and Rope.
    StepSeconds(0.6f);
    EXPECT_EQ(captions(), 2) << "a locked one does not come";
    locks->UnlockActions({"Jump"});
    bars->AddHint(TargetHintBar::Top, hints[0]);
    bars->AddHint(TargetHintBar::Bottom, hints[0]);
    StepFrames(2);
    EXPECT_EQ(captions(), 3) << "the other bar may show the same";

    bars->ClearHints(TargetHintBar::Bottom, true);
    bars->AddHints(TargetHintBar::Bottom, hints, 1.5f);
    bars->SetHintsAside(TargetHintBar::Bottom, true);
    EXPECT_EQ(shown(), "R");
    StepSeconds(0.5f);
    bars->SetHintsAside(TargetHintBar::Bottom, false);
    EXPECT_EQ(shown(), "JSR");
    bars->SetHintsAside(TargetHintBar::Bottom, true);
    // 0.5 s and 1.2 s make 1.7 s, which is past the 1.5 s given here and Sprint's own 1 s,
    // although most of it was spent aside.
    StepSeconds(1.2f);
    bars->SetHintsAside(TargetHintBar::Bottom, false);
    EXPECT_EQ(shown(), "R") << "their time has run on";
}
