/*
 * Stacks the enabled TopCentreItems downwards from the upper edge of the screen and keeps them
 * clear of the enabled TopCornerItems. Components enter and leave two shared lists as they are
 * enabled and disabled. Arrange sorts the items, asks each for the height it needs, finds it a
 * place and carries the remaining top on to the next. Positions are in pixels with y growing
 * upwards.
 */
#include "foundation/gui/TopCentreItem.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::TopCornerItem) {}
ENGINE_DESCRIBE(App::TopCentreItem) { ENGINE_FIELD(m_Order); }

namespace App {

using engine::Ref, engine::RectTransform, engine::Vector2;

static engine::List<Ref<TopCentreItem>> s_Shown;
static engine::List<Ref<TopCornerItem>> s_InCorners;

void TopCornerItem::OnObjectEnabled() { s_InCorners.AddUnique(this); }
void TopCornerItem::OnObjectDisabled() { s_InCorners.Remove(this); }

void TopCentreItem::OnObjectEnabled() { s_Shown.AddUnique(this); }
void TopCentreItem::OnObjectDisabled() { s_Shown.Remove(this); }

// Also switches the plate, so it has to run for empty items too. With a height of 30 and something
// visible on it, the result is 36.
float TopCentreItem::NeededHeight() const {
    const auto object = Sceneling();
    const auto isSeen = [](const Ref<engine::Sceneling>& child) {
        const auto text = child->FindComponent<engine::Text>();
        // A child that is an item itself gets its own place in the stack and must not keep its
        // parent open.
        const bool hasOwnPlace{child->FindComponent<TopCentreItem>()};
        return child->IsActiveSelf() && !hasOwnPlace && (!text || !text->GetText().empty());
    };
    // An item without children, such as a plain text, counts as filled.
    bool isEmpty = object->ChildCount() > 0;
    for (int i = 0; i < object->ChildCount(); ++i) isEmpty &= !isSeen(object->Child(i));
    if (const auto plate = FindComponent<engine::Image>()) plate->SetEnabled(!isEmpty);
    return isEmpty ? 0 : RectTransform::Of(object)->Height() + Gap;
}

/// Where the middle of an item's upper edge goes, in pixels. It stands in the middle of the screen at that height, or
/// between what the corners hold there, or below the first of this that ends.
static Vector2 PlaceBetweenCorners(Vector2 size, float top, float gap) {
    const float middle = engine::Canvas::ScreenSize().x / 2;
    // Ends because a rect counts only if its lower edge is below top: end is then lower still, and
    // each new round starts further down.
    for (;;) {
        float left = 0, right = 2 * middle, end = 0;
        for (const auto& item : s_InCorners) {
            const engine::Rect rect = RectTransform::Of(item->Sceneling())->WorldRect();
            const bool isHidden = rect.width == 0; // a locked button has no size
            // Skips what lies wholly above or below the strip from top - size.y to top.
            if (isHidden || rect.y >= top || rect.y + rect.height <= top - size.y) continue;
            if (rect.Center().x < middle)
                left = std::max(left, rect.x + rect.width + gap);
            else
                right = std::min(right, rect.x - gap);
            end = std::max(end, rect.y - gap);
        }
        if (end == 0) return {middle, top};
        // With a screen 1000 wide, an item of 200 and a left limit of 450, the middle moves from
        // 500 to 550.
        if (size.x <= right - left) return {engine::Clamp(middle, left + size.x / 2, right - size.x / 2), top};
        top = end;
    }
}

void TopCentreItem::Arrange(float scale) {
    const auto order = [](const auto& item) { return item->m_Order; };
    // The stable sort leaves items of equal order in the order in which they were enabled.
    if (!std::ranges::is_sorted(s_Shown, {}, order)) std::ranges::stable_sort(s_Shown, {}, order); // it asks for memory
    const Vector2 screen = engine::Canvas::ScreenSize();
    float top = screen.y - engine::SafeArea::Margins().w - Margin * scale;
    for (const auto& item : s_Shown) {
        const auto rect = RectTransform::Of(item->Sceneling());
        const Vector2 pivot = rect->Pivot(), size = rect->Size() * scale;
        const float height = item->NeededHeight() * scale;
        Vector2 place{screen.x / 2, top};
        if (height > 0 && !item->FindComponent<engine::Text>()) // which is narrower than its frame
            place = PlaceBetweenCorners({size.x, height}, top, Gap * scale);
        // An empty item has height 0, so the next one takes the same top.
        top = place.y - height;
        // Goes from the middle of the upper edge to the pivot: for a size of 200 by 40 and a pivot
        // of (0.5, 0.5) that is 20 pixels down.
        place += {(pivot.x - 0.5f) * size.x, (pivot.y - 1) * size.y};
        item->Sceneling()->SetPosition(engine::Canvas::Of(item->Sceneling())->PointAt(place));
    }
}

}
