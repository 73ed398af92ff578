/*
 * Moves a content rectangle inside a viewport by changing its anchored position. Drags, the wheel,
 * the bars and calls from code all end in a displacement, which Overshoot corrects so that no gap
 * opens at an end; only an elastic drag leaves part of the gap. The late frame measures the
 * velocity during a drag and afterwards spends it on inertia or on the way back. It then compares
 * the position with the one last told, raises the events and updates the bars.
 */
#include "engine/ui/ScrollView.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"

ENGINE_DESCRIBE(engine::ScrollView) {
    ENGINE_FIELD(m_Viewport);
    ENGINE_FIELD(m_Content);
    ENGINE_FIELD(m_HorizontalBar);
    ENGINE_FIELD(m_VerticalBar);
    ENGINE_FIELD(m_IsHorizontal);
    ENGINE_FIELD(m_IsVertical);
    ENGINE_FIELD(m_IsElastic);
    ENGINE_FIELD(m_Slowing);
    ENGINE_FIELD(m_WheelStep);
    type.Event("Changed", &ScrollView::m_Bound);
    type.Operation("SetVerticalPosition", &ScrollView::SetVerticalPosition);
    type.Operation("SetHorizontalPosition", &ScrollView::SetHorizontalPosition);
}

namespace engine {
namespace {

/// A content beyond its end follows the finger less and less.
float Stretch(float over, float size) {
    // The result approaches the size but never reaches it: 100 beyond the end of a view of 100
    // shows as 1 - 1 / 1.55 of it, about 35.5.
    return (1 - 1 / (std::abs(over) * 0.55f / std::max(size, 1.0f) + 1)) * size * (over < 0 ? -1.0f : 1.0f);
}

}

// Valid only for a direct child of the viewport: scale and place are applied, a rotation is not.
Rect ScrollView::ContentInView() const {
    Rect rect = m_Content->LocalRect();
    const Vector3 place = m_Content->Sceneling()->LocalPosition(), scale = m_Content->Sceneling()->LocalScale();
    return {rect.x * scale.x + place.x, rect.y * scale.y + place.y, rect.width * scale.x, rect.height * scale.y};
}

Vector2 ScrollView::Overshoot(Vector2 moved) const {
    if (!m_Content) return {};
    const Rect view = Viewport()->LocalRect(), content = ContentInView();
    Vector2 back;
    if (m_IsHorizontal) {
        // Both are gaps, negative where content reaches past the edge. A content 500 wide that
        // starts 250 left of a view 300 wide leaves 300 + 250 - 500 = 50 at the right, so it has
        // to move 50 back. Content that fits is held at the left, and vertically at the top.
        const float left = content.x + moved.x - view.x, right = view.width - left - content.width;
        if (left > 0 || content.width <= view.width)
            back.x = -left;
        else if (right > 0)
            back.x = right;
    }
    if (m_IsVertical) {
        const float bottom = content.y + moved.y - view.y, top = view.height - bottom - content.height;
        if (top > 0 || content.height <= view.height)
            back.y = top;
        else if (bottom > 0)
            back.y = -bottom;
    }
    return back;
}

void ScrollView::MoveContent(Vector2 by) {
    if (by.x != 0 || by.y != 0) m_Content->SetAnchoredPosition(m_Content->AnchoredPosition() + by);
}

Vector2 ScrollView::Position() const {
    if (!m_Content) return {0, 1};
    const Rect view = Viewport()->LocalRect(), content = ContentInView();
    const float wide = content.width - view.width, high = content.height - view.height;
    return {wide > 0.01f ? Clamp01((view.x - content.x) / wide) : 0,
            high > 0.01f ? Clamp01((view.y - content.y) / high) : 1};
}

void ScrollView::SetPosition(Vector2 position) {
    if (!m_Content) return;
    const Rect view = Viewport()->LocalRect(), content = ContentInView();
    const float wide = content.width - view.width, high = content.height - view.height;
    Vector2 by;
    // The inverse of Position: at 1 the content starts its whole surplus before the view, so the
    // far ends meet.
    if (m_IsHorizontal && wide > 0.01f) by.x = view.x - position.x * wide - content.x;
    if (m_IsVertical && high > 0.01f) by.y = view.y - position.y * high - content.y;
    m_Velocity = {};
    MoveContent(by);
    // A position outside 0 to 1 is brought back here.
    MoveContent(Overshoot());
    // Otherwise a drag in progress would take this jump for speed.
    m_LastPlace = m_Content->AnchoredPosition();
}

void ScrollView::KeepInside() {
    if (m_Content) MoveContent(Overshoot());
}

void ScrollView::ReturnToStart() {
    StopMovement();
    if (m_Content) m_Content->SetAnchoredPosition({});
}

void ScrollView::Reveal(const Ref<RectTransform>& element) {
    if (!m_Content || !element) return;
    const Ref<RectTransform> viewport = Viewport();
    const Rect view = viewport->LocalRect();
    Bounds box;
    for (const Vector3& corner : element->WorldCorners()) box.Add(viewport->Sceneling()->PointToLocal(corner));
    Vector2 by;
    // An element at 350 to 400 in a view from 0 to 300 gives max(-350, min(0, -100)) = -100, and
    // one already inside gives 0. Of an element larger than the view, the left edge is shown, and
    // below the top one.
    if (m_IsHorizontal) by.x = std::max(view.x - box.min.x, std::min(0.0f, view.x + view.width - box.max.x));
    if (m_IsVertical) by.y = std::min(view.y + view.height - box.max.y, std::max(0.0f, view.y - box.min.y));
    m_Velocity = {};
    MoveContent(by);
    MoveContent(Overshoot());
}

std::optional<Vector2> ScrollView::PointAt(Vector2 point) const {
    const Ref<Canvas> canvas = Canvas::Of(Sceneling());
    const std::optional<Ray> ray = canvas ? canvas->RayAt(point) : std::nullopt;
    return ray ? Viewport()->LocalPoint(*ray) : std::nullopt;
}

void ScrollView::OnDragBegin(const PointerEvent& event) {
    const std::optional<Vector2> grip = PointAt(event.position - event.delta); // this frame's movement counts
    if (!m_Content || !grip || event.button != PointerButton::Left) return;
    m_IsDragged = true;
    m_Grip = *grip;
    m_Start = m_LastPlace = m_Content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    const std::optional<Vector2> now = PointAt(event.position);
    if (!m_IsDragged || !m_Content || !now) return;
    Vector2 moved = *now - m_Grip;
    if (!m_IsHorizontal) moved.x = 0;
    if (!m_IsVertical) moved.y = 0;
    // Measured from where the drag began, not from the last event, so corrections do not add up
    // and the gripped point stays under the pointer. The full correction goes in first; an elastic
    // view then gives back the stretched part of it.
    const Vector2 by = m_Start + moved - m_Content->AnchoredPosition(), back = Overshoot(by), size = Viewport()->Size();
    Vector2 to = by + back;
    if (m_IsElastic) to -= Vector2{Stretch(back.x, size.x), Stretch(back.y, size.y)};
    MoveContent(to);
}

void ScrollView::OnScroll(const PointerEvent& event) {
    if (!m_Content) return;
    Vector2 by;
    if (m_IsVertical)
        by.y = -event.scroll.y * m_WheelStep;
    else if (m_IsHorizontal)
        by.x = (event.scroll.y + event.scroll.x) * m_WheelStep;
    m_Velocity = {};
    MoveContent(by + Overshoot(by));
}

void ScrollView::OnLateFrame(float) {
    if (!m_Content) return;
    const float delta = std::min(Time::UnscaledDelta(), 0.1f);
    if (m_IsDragged) {
        const Vector2 place = m_Content->AnchoredPosition(), speed = (place - m_LastPlace) / std::max(delta, 0.001f);
        // Smoothed, so one uneven frame does not decide the throw: a frame of 0.02 s takes over a
        // fifth of the difference.
        m_Velocity = m_Velocity + (speed - m_Velocity) * Clamp01(delta * 10);
        m_LastPlace = place;
    } else {
        const Vector2 back = Overshoot();
        const auto roll = [&](float& speed, float toGo) {
            if (std::abs(toGo) > 0.01f) { // back to the end, without overshooting
                // The damping works on the same speed as the inertia, so a throw past the end
                // turns round smoothly. The last tenth of a unit is jumped, which ends the motion.
                const float step = m_IsElastic ? SmoothDamp(0, toGo, speed, 0.1f, delta) : toGo;
                if (std::abs(toGo - step) > 0.1f) return step;
                speed = 0;
                return toGo;
            }
            speed *= std::pow(m_Slowing, delta);
            if (std::abs(speed) < 10) speed = 0;
            return speed * delta;
        };
        MoveContent({roll(m_Velocity.x, back.x), roll(m_Velocity.y, back.y)});
    }
    ShowBars();
}

void ScrollView::ShowBars() {
    const Vector2 position = Position();
    if (!(position == m_Told)) {
        // The told position starts at -1, which Position cannot return, so the first call only
        // records it and raises nothing.
        const bool isFirst = m_Told.x < 0;
        m_Told = position;
        if (!isFirst) {
            m_Bound.Raise(position);
            m_Changed.Raise(position);
        }
    }
    // While this is set FollowBar ignores the bars; their echo would go through SetPosition and
    // wipe out the velocity.
    m_IsShowingBars = true;
    const Rect view = Viewport()->LocalRect(), content = m_Content ? ContentInView() : view;
    const auto show = [](const Ref<Scrollbar>& bar, float value, float seen, float whole) {
        if (!bar) return;
        bar->SetSize(whole > 0 ? std::max(seen / whole, 0.06f) : 1);
        bar->SetValue(bar->Direction() == SlideDirection::TopToBottom ? 1 - value
                                                                      : value); // it counts from its own start
        // The half unit keeps a bar from appearing over a rounding difference.
        if (const bool isNeeded = whole > seen + 0.5f; bar->Sceneling()->IsActiveSelf() != isNeeded)
            bar->Sceneling()->SetActive(isNeeded);
    };
    show(m_HorizontalBar, position.x, view.width, content.width);
    show(m_VerticalBar, position.y, view.height, content.height);
    m_IsShowingBars = false;
}

void ScrollView::FollowBar(int axis, float value) {
    if (m_IsShowingBars) return;
    if (axis)
        SetVerticalPosition(m_VerticalBar->Direction() == SlideDirection::TopToBottom ? 1 - value : value);
    else
        SetHorizontalPosition(value);
}

void ScrollView::SetBars(const Ref<Scrollbar>& horizontal, const Ref<Scrollbar>& vertical) {
    // Removing the listeners first lets the same bars be set again, as on each enabling, without
    // being heard twice.
    for (const Ref<Scrollbar>& old : {m_HorizontalBar, m_VerticalBar})
        if (old) old->Changed().RemoveAll(this);
    m_HorizontalBar = horizontal;
    m_VerticalBar = vertical;
    if (horizontal) horizontal->Changed().Add(this, [this](float value) { FollowBar(0, value); });
    if (vertical) vertical->Changed().Add(this, [this](float value) { FollowBar(1, value); });
}

void ScrollView::OnObjectEnabled() {
    m_IsDragged = false;
    m_Velocity = {};
    SetBars(m_HorizontalBar, m_VerticalBar);
}

}
