/*
 * Lays out UI elements one axis at a time. A pass walks the tree from the top for widths and then
 * again for heights; at each object fitters set its size, controllers then give slots to its
 * children, and only then are those children visited, so a group divides a size that is already
 * settled. Measuring runs the other way: an object asks its components, and groups among them ask
 * their children. Slots end up in RectTransform::Arrange, which turns them into anchors, size and
 * position. Listeners hear of new sizes after both walks.
 */
#include "engine/ui/Layout.h"
#include "engine/core/Describe.h"
#include "engine/ui/CanvasTree.h"

// The numbers are the values of SizeFitter::Fit and must change together with it.
ENGINE_DESCRIBE_ENUM(engine::SizeFitter::Fit) { type.values = {{"None", 0}, {"Min", 1}, {"Preferred", 2}}; }
ENGINE_DESCRIBE(engine::LayoutElement) {
    ENGINE_FIELD(m_Min);
    ENGINE_FIELD(m_Preferred);
    ENGINE_FIELD(m_Flexible);
    ENGINE_FIELD(m_IsIgnored);
}
ENGINE_DESCRIBE(engine::LayoutGroup) {
    ENGINE_FIELD(m_Padding);
    ENGINE_FIELD(m_Alignment);
}
ENGINE_DESCRIBE(engine::LineLayoutGroup) {
    ENGINE_FIELD(m_Spacing);
    ENGINE_FIELD(m_ExpandsWidth);
    ENGINE_FIELD(m_ExpandsHeight);
    ENGINE_FIELD(m_ControlsWidth);
    ENGINE_FIELD(m_ControlsHeight);
}
ENGINE_DESCRIBE(engine::HorizontalLayoutGroup) {}
ENGINE_DESCRIBE(engine::VerticalLayoutGroup) {}
ENGINE_DESCRIBE(engine::GridLayoutGroup) {
    ENGINE_FIELD(m_CellSize);
    ENGINE_FIELD(m_Spacing);
    ENGINE_FIELD(m_Columns);
}
ENGINE_DESCRIBE(engine::SizeFitter) {
    ENGINE_FIELD(m_Width);
    ENGINE_FIELD(m_Height);
}

namespace engine {
namespace {

float Of(Vector2 v, int axis) { return axis ? v.y : v.x; }

// Set by ArrangeBelow for the length of a pass and read by RectTransform::Arrange, because the
// controllers between them have no parameter to hand it on.
bool s_IsForced = false;

// Measuring and arranging both choose children through this, so their counts and sums agree.
// Children without a rectangle and ignored ones are passed over.
template <class F>
void EachArranged(const Sceneling& object, F&& visit) {
    CanvasTree::EachChild(object, [&](Sceneling& child) {
        RectTransform* rect = CanvasTree::RectOf(child);
        const LayoutElement* element = CanvasTree::PartOf<LayoutElement>(child);
        if (rect && !(element && element->IsIgnored())) visit(child, *rect);
    });
}

/// The size that a child prefers.
LayoutSize Wish(const Sceneling& child, const RectTransform& rect, int axis, bool isControlled) {
    // Without control nothing is measured, so the present size becomes the preferred one: a child
    // 80 wide yields min 0, preferred 80, flexible 0. The lines below also guarantee 0 <= min <=
    // preferred, which the shrinking in LineLayoutGroup::Arrange relies on.
    LayoutSize size = isControlled ? MeasureObject(child, axis) : LayoutSize{};
    if (size.preferred < 0) size.preferred = Of(rect.Size(), axis);
    size.min = std::max(size.min, 0.0f);
    size.preferred = std::max(size.preferred, size.min);
    size.flexible = std::max(size.flexible, 0.0f);
    return size;
}

// The order matters: a fitter must settle this object's size before its group divides it, and the
// children need their slots before they divide theirs.
void Arrange(const Sceneling& object, int axis) {
    CanvasTree::EachPart<SizeFitter>(object, [&](SizeFitter& fitter) { fitter.Apply(axis); });
    CanvasTree::EachListener<ILayoutController>(object, [&](Component& component, ILayoutController& controller) {
        Guarded(&component, "layout", [&] { controller.Arrange(axis); });
    });
    CanvasTree::EachChild(object, [&](const Sceneling& child) { Arrange(child, axis); });
}

}

// Layout elements are gathered apart from the rest so that they can also lower a value, which a
// common maximum would not allow. If a text wants min 10 and preferred 120 and the element says
// only preferred 50, the result is min 10, preferred 50. The preferred size can thus be below the
// minimum; callers raise it.
LayoutSize MeasureObject(const Sceneling& object, int axis) {
    LayoutSize size, own;
    CanvasTree::EachListener<ILayoutPart>(object, [&](Component& component, const ILayoutPart& part) {
        const LayoutSize wish = part.Measure(axis);
        LayoutSize& into = component.DescribedType().IsA(LayoutElement::StaticType()) ? own : size;
        into = {std::max(into.min, wish.min), std::max(into.preferred, wish.preferred),
                std::max(into.flexible, wish.flexible)};
    });
    return {own.min >= 0 ? own.min : size.min, own.preferred >= 0 ? own.preferred : size.preferred,
            own.flexible >= 0 ? own.flexible : size.flexible};
}

// The whole tree gets its widths before any height is set, since heights can depend on them, as
// the rows of a grid do. The earlier flag is put back so that a call inside another pass leaves
// that pass as it was.
void ArrangeBelow(const Sceneling& object, bool isForced) {
    const bool wasForced = std::exchange(s_IsForced, isForced);
    for (int axis : {0, 1}) Arrange(object, axis);
    s_IsForced = wasForced;
    RectTransform::NotifySizeChanges(object);
}

void RectTransform::NotifySizeChanges(const engine::Sceneling& object) {
    if (RectTransform* rect = CanvasTree::RectOf(object)) {
        const Vector2 size = rect->Size();
        if (std::abs(size.x - rect->m_ToldSize.x) > 0.01f || std::abs(size.y - rect->m_ToldSize.y) > 0.01f) {
            // Stored before the listeners run, so one that causes another round of notices is not
            // told the same size again. Children are visited even if this size stayed the same.
            rect->m_ToldSize = size;
            CanvasTree::EachListener<IRectChanged>(object, [](Component& component, IRectChanged& listener) {
                Guarded(&component, "rectangle changed", [&] { listener.OnRectChanged(); });
            });
        }
    }
    CanvasTree::EachChild(object, [](const engine::Sceneling& child) { NotifySizeChanges(child); });
}

// Remembers the slot of each axis, x being its start and y its size; a NaN start means that the
// axis has no slot. Both axes are written again from what is remembered, and an axis without a
// slot keeps its anchors, size and position.
void RectTransform::Arrange(int axis, float start, float size) {
    Vector2& arranged = m_Arranged[axis];
    const bool isSized = std::abs((axis ? Height() : Width()) - size) < 0.01f;
    if (!s_IsForced && isSized && arranged.x == start && arranged.y == size)
        return; // code may move it until its slot changes
    arranged = {start, size};
    Vector2 min = m_AnchorMin, max = m_AnchorMax, position = AnchoredPosition(), delta = m_SizeDelta;
    // Anchored to the left edge, the position is that of the pivot: left 10, width 100 and pivot
    // 0.5 give 60.
    if (const auto [left, width] = m_Arranged[0]; !std::isnan(left)) {
        min.x = max.x = 0;
        position.x = left + width * m_Pivot.x;
        delta.x = width;
    }
    // Slots count down from the top while y points up: top 20, height 40 and pivot 0.5 give -20 -
    // 20 = -40.
    if (const auto [top, height] = m_Arranged[1]; !std::isnan(top)) {
        min.y = max.y = 1;
        position.y = -top - height * (1 - m_Pivot.y);
        delta.y = height;
    }
    SetAnchors(min, max);
    SetSizeDelta(delta);
    SetAnchoredPosition(position);
}

LayoutSize LayoutElement::Measure(int axis) const {
    return {Of(m_Min, axis), Of(m_Preferred, axis), Of(m_Flexible, axis)};
}

// A minimum above the preferred size wins: 60 and 40 give 60. When no component specifies a size,
// the result stays negative and the rectangle is left alone.
void SizeFitter::Apply(int axis) {
    const Fit fit = axis ? m_Height : m_Width;
    if (fit == Fit::None) return;
    const engine::Sceneling& object = *CanvasTree::ObjectOf(*this);
    RectTransform* rect = CanvasTree::RectOf(object);
    const LayoutSize size = MeasureObject(object, axis);
    const float wanted = fit == Fit::Min ? size.min : std::max(size.min, size.preferred);
    if (rect && wanted >= 0 && std::abs(Of(rect->Size(), axis) - wanted) > 0.01f)
        axis ? rect->SetHeight(wanted) : rect->SetWidth(wanted);
}

// Adds sizes up along the main axis and takes the largest across it. Three children of 50 with
// spacing 10 and padding 5 on both sides want 150 + 20 + 10 = 180. It starts from 0, not -1, so an
// empty group still asks for its padding.
LayoutSize LineLayoutGroup::Measure(int axis) const {
    LayoutSize total{0, 0, 0};
    int count = 0;
    EachArranged(*CanvasTree::ObjectOf(*this), [&](const engine::Sceneling& child, const RectTransform& rect) {
        const LayoutSize size = Wish(child, rect, axis, Controls(axis));
        if (axis == MainAxis())
            total = {total.min + size.min, total.preferred + size.preferred, total.flexible + size.flexible};
        else
            total = {std::max(total.min, size.min), std::max(total.preferred, size.preferred),
                     std::max(total.flexible, size.flexible)};
        ++count;
    });
    const float extra = PaddingOf(axis) + (axis == MainAxis() ? m_Spacing * float(std::max(count - 1, 0)) : 0);
    return {total.min + extra, total.preferred + extra, total.flexible};
}

void LineLayoutGroup::Arrange(int axis) {
    struct Item {
        RectTransform* rect;
        LayoutSize size;
    };
    static std::vector<Item> items; // arranging never nests
    items.clear();
    const engine::Sceneling& object = *CanvasTree::ObjectOf(*this);
    const RectTransform* frame = CanvasTree::RectOf(object);
    if (!frame) return;
    EachArranged(object, [&](const engine::Sceneling& child, RectTransform& rect) {
        items.push_back({&rect, Wish(child, rect, axis, Controls(axis))});
    });

    const float room = Of(frame->Size(), axis) - PaddingOf(axis), before = PaddingBefore(axis),
                align = AlignmentOf(axis);
    // Across the line each child is fitted alone. With min 20 and preferred 50, a room of 80 gives
    // 50, 30 gives 30 and 10 gives 20; a stretched child takes the whole room. One larger than the
    // room sticks out according to the alignment.
    if (axis != MainAxis()) {
        for (const Item& item : items) {
            const bool isStretched = Controls(axis) && (Expands(axis) || item.size.flexible > 0);
            const float size = !Controls(axis) ? item.size.preferred
                               : isStretched   ? std::max(room, item.size.min)
                                               : Clamp(room, item.size.min, item.size.preferred);
            item.rect->Arrange(axis, before + (room - size) * align, size);
        }
        return;
    }
    float min = 0, preferred = 0, flexible = 0;
    for (Item& item : items) {
        // Expanding gives each child a weight of at least 1, so a child with flexible 3 still gets
        // three times the share of a plain one.
        if (Expands(axis)) item.size.flexible = std::max(item.size.flexible, 1.0f);
        min += item.size.min;
        preferred += item.size.preferred;
        flexible += item.size.flexible;
    }
    const float left = room - m_Spacing * float(std::max<int>(int(items.size()) - 1, 0));
    // Goes from 1, all at preferred size, to 0, all at minimum. Minimums of 20 and 20, preferred
    // sizes of 100 and 60 and 100 left give (100 - 40) / (160 - 40) = 0.5, hence sizes 60 and 40.
    // The comparison also avoids dividing by zero.
    const float shrink = Controls(axis) && preferred > min ? Clamp01((left - min) / (preferred - min)) : 1;
    const float spare = std::max(0.0f, left - preferred);
    // Flexible children use up the spare room, so alignment moves the line only when there are
    // none.
    float at = before + (flexible > 0 ? 0 : spare * align);
    for (const Item& item : items) {
        const float size = item.size.min + (item.size.preferred - item.size.min) * shrink;
        // A child that is not controlled keeps its size and is aligned inside its share: a share
        // of 30 at alignment 0.5 moves it by 15.
        const float share = flexible > 0 ? spare * item.size.flexible / flexible : 0;
        if (Controls(axis))
            item.rect->Arrange(axis, at, size + share);
        else
            item.rect->Arrange(axis, at + share * align, size);
        at += size + share + m_Spacing;
    }
}

int GridLayoutGroup::ColumnsFor(float width) const {
    if (m_Columns > 0) return m_Columns;
    // One spacing is added because n cells have n - 1 gaps: width 320, cells of 100 and spacing 10
    // give 330 / 110 = 3. The 0.01 keeps an exact fit from being rounded down, and the result is
    // at least 1, so callers may divide by it.
    return std::max(1, int((width - PaddingOf(0) + m_Spacing.x + 0.01f) / std::max(m_CellSize.x + m_Spacing.x, 0.01f)));
}

LayoutSize GridLayoutGroup::Measure(int axis) const {
    const engine::Sceneling& object = *CanvasTree::ObjectOf(*this);
    int count = 0;
    EachArranged(object, [&](const engine::Sceneling&, const RectTransform&) { ++count; });
    const RectTransform* frame = CanvasTree::RectOf(object);
    // The width is not settled while axis 0 is measured, so a free number of columns prefers all
    // children in one row and needs one column at least. The height uses the width found by then;
    // lines are rounded up, 7 children in 3 columns making 3.
    const int columns = axis == 0 && m_Columns <= 0 ? std::max(count, 1) : ColumnsFor(frame ? frame->Width() : 0);
    const int lines = axis ? (count + columns - 1) / columns : std::min(columns, std::max(count, 1));
    const float size =
        PaddingOf(axis) + float(lines) * Of(m_CellSize, axis) + float(std::max(lines - 1, 0)) * Of(m_Spacing, axis);
    return {axis || m_Columns > 0 ? size : PaddingOf(0) + m_CellSize.x, size, -1};
}

void GridLayoutGroup::Arrange(int axis) {
    const engine::Sceneling& object = *CanvasTree::ObjectOf(*this);
    const RectTransform* frame = CanvasTree::RectOf(object);
    if (!frame) return;
    int count = 0;
    EachArranged(object, [&](const engine::Sceneling&, const RectTransform&) { ++count; });
    const int columns = ColumnsFor(frame->Width()),
              lines = axis ? (count + columns - 1) / columns : std::min(columns, count);
    const float cell = Of(m_CellSize, axis), step = cell + Of(m_Spacing, axis);
    // The cells are aligned as one block, without a gap after the last. A row that is not full
    // therefore starts where the others do.
    const float room = Of(frame->Size(), axis) - PaddingOf(axis), used = float(lines) * step - Of(m_Spacing, axis);
    const float start = PaddingBefore(axis) + (room - used) * AlignmentOf(axis);
    int i = 0;
    EachArranged(object, [&](const engine::Sceneling&, RectTransform& rect) {
        // In 3 columns, child 4 goes to column 1 and row 1, counted from 0.
        rect.Arrange(axis, start + float(axis ? i / columns : i % columns) * step, cell);
        ++i;
    });
}

}
