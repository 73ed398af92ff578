/*
 * Checks where rectangles end up on the screen: from anchors, pivots and parents alone, after the
 * window changes size, and inside a layout group. The tests place boxes in the fixture's frame,
 * change one thing at a time and compare the world rectangle with numbers worked out by hand.
 * World places count in pixels from the lower left corner of a screen of 1280 by 720. Groups need
 * ForceLayout or a step before their results can be read; plain rectangles do not.
 */
#include "Fixture.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

using Rectangles = CanvasTest;

// x and y are the lower left corner, whatever the pivot is. A tenth of a pixel is allowed for
// rounding.
void ExpectRect(const Ref<RectTransform>& rect, float x, float y, float width, float height) {
    const Rect r = rect->WorldRect();
    EXPECT_NEAR(r.x, x, 0.1f);
    EXPECT_NEAR(r.y, y, 0.1f);
    EXPECT_NEAR(r.width, width, 0.1f);
    EXPECT_NEAR(r.height, height, 0.1f);
}

}

TEST_F(Rectangles, AreRightBeforeAnyLayout) {
    const Ref<RectTransform> panel = Box({400, 300}, frame), inner = Box({0, 0}, panel);
    // Centred: (1280 - 400) / 2 = 440 and (720 - 300) / 2 = 210.
    ExpectRect(panel, 440, 210, 400, 300);
    // The margins are left, bottom, right, top: 440 + 10, 210 + 20, 400 - 10 - 30 and 300 - 20 -
    // 40.
    inner->Fill(10, 20, 30, 40);
    ExpectRect(inner, 450, 230, 360, 240);
    panel->SetSizeDelta({500, 300}); // what hangs on it follows
    ExpectRect(inner, 400, 230, 460, 240);
    inner->SetAnchors({1, 1}, {1, 1});
    inner->SetPivot({1, 1});
    inner->SetSizeDelta({50, 20});
    inner->SetAnchoredPosition({0, 0});
    // Anchor and pivot are both the upper right corner. The panel's is at (890, 510), so the box
    // starts at 890 - 50 and 510 - 20.
    ExpectRect(inner, 840, 490, 50, 20);
    inner->Sceneling()->SetPosition({100, 100, 0}); // on this canvas places are pixels
    ExpectRect(inner, 50, 80, 50, 20);
    EXPECT_NEAR(inner->AnchoredPosition().x, 100 - 890, 0.1f);

    // Local places count from the panel's middle, which puts the pivot at (650, 380), that is -240
    // and -130 from the anchor. In the frame the anchor is (1280, 720), so the twin's pivot comes
    // to (1040, 590).
    inner->Sceneling()->SetLocalPosition({10, 20, 0});
    const Ref<Sceneling> twin = inner->Sceneling()->Clone(frame->Sceneling()); // keeps its distance from the anchors
    ExpectRect(RectTransform::Of(twin), 1280 - 890 + 650 - 50, 720 - 510 + 380 - 20, 50, 20);

    const Ref<Sceneling> copy = Sceneling::Create("late");
    const Ref<RectTransform> moved = copy->AddComponent<RectTransform>();
    moved->Fill();
    copy->SetParent(panel->Sceneling(), false); // takes the new parent's space
    ExpectRect(moved, 390, 210, 500, 300);
    moved->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    moved->SetSizeDelta({10, 10});
    copy->SetParent(frame->Sceneling()); // stays where it is
    ExpectRect(moved, 635, 355, 10, 10);
    // Counted from the frame's middle now, no longer from the panel's: 360 + 5 - 5 = 360.
    copy->SetLocalPosition({0, 5, 0});
    ExpectRect(moved, 635, 360, 10, 10);
}

TEST_F(Rectangles, ScaleWithTheScreen) {
    const Ref<RectTransform> corner = Box({100, 50}, frame);
    corner->SetAnchors({1, 1}, {1, 1});
    corner->SetAnchoredPosition({-50, -25});
    const struct {
        int width, height;
        // A match of 0 follows the width, 1024 / 1280 = 0.8, and 1 the height, 1440 / 720 = 2.
        // Halfway the factors 1 and 2 meet at the root of 2, not at 1.5.
        float match, scale;
    } cases[] = {{2560, 1440, 0.5f, 2}, {1024, 768, 0, 0.8f}, {1280, 1440, 1, 2}, {1280, 1440, 0.5f, 1.41421f}};
    for (const auto& c : cases) {
        canvas->FindComponent<CanvasScaler>()->SetMatch(c.match);
        Window::SetSize(c.width, c.height);
        // The scale is read after a step, when the canvas has taken up the new window size.
        Step();
        EXPECT_NEAR(canvas->ScaleFactor(), c.scale, 0.001f);
        ExpectRect(corner, float(c.width) - 100 * c.scale, float(c.height) - 50 * c.scale, 100 * c.scale, 50 * c.scale);
    }
}

TEST_F(Rectangles, AreArrangedByGroups) {
    const Ref<RectTransform> list = Box({300, 400}, frame);
    const Ref<VerticalLayoutGroup> column = list->Sceneling()->AddComponent<VerticalLayoutGroup>();
    column->SetSpacing(10);
    column->SetPadding(5);
    const Ref<RectTransform> a = Box({50, 40}, list), b = Box({60, 40}, list), c = Box({70, 40}, list);
    b->Sceneling()->AddComponent<LayoutElement>()->SetFlexible({1, 1});
    list->ForceLayout();
    // The list spans 490 to 790 and 160 to 560. Inside the padding of 5 the first box starts at
    // 560 - 5 - 40 = 515 and keeps its own width.
    ExpectRect(a, 495, 515, 50, 40);
    ExpectRect(c, 495, 165, 70, 40);
    // 400 less 10 padding, 20 spacing and twice 40 leaves 290 in height; the width is 300 - 10.
    ExpectRect(b, 495, 215, 290, 290); // the rest is its own
    b->Sceneling()->SetActive(false);
    list->ForceLayout();
    ExpectRect(c, 495, 465, 70, 40);
    list->Sceneling()->AddComponent<SizeFitter>();
    list->ForceLayout();
    // Two boxes of 40, one gap of 10 and 10 padding. The list shrinks around its middle and now
    // spans 310 to 410.
    EXPECT_NEAR(list->Height(), 100, 0.1f);
    c->SetAnchoredPosition({0, 0}); // code may move it until its slot changes
    Step();
    EXPECT_EQ(c->AnchoredPosition(), Vector2());
    // A new order is a change of slot, so c is put back in place, now on top: 410 - 5 - 40 = 365.
    c->Sceneling()->SetSiblingIndex(0);
    Step();
    ExpectRect(c, 495, 365, 70, 40);
}
