/*
 * Turns pointer positions and navigation moves into the value of a slider or scrollbar, and that
 * value back into the anchors of its fill and handle. A pointer is measured by PartAlong as a part
 * of the track, converted to a value and given to SetValue, which limits it and stops there if
 * nothing changed. Otherwise the parts are placed before the events are raised, m_Bound first and
 * then m_Changed, so listeners find the widget up to date.
 */
#include "engine/ui/Slider.h"
#include "engine/ui/Canvas.h"

ENGINE_DESCRIBE_ENUM(engine::SlideDirection) {
    type.values = {{"LeftToRight", 0}, {"RightToLeft", 1}, {"BottomToTop", 2}, {"TopToBottom", 3}};
}
ENGINE_DESCRIBE(engine::Slider) {
    ENGINE_FIELD(m_Fill);
    ENGINE_FIELD(m_Handle);
    ENGINE_FIELD(m_Min);
    ENGINE_FIELD(m_Max);
    ENGINE_FIELD(m_Value);
    ENGINE_FIELD(m_IsWhole);
    ENGINE_FIELD(m_Direction);
    type.Event("Changed", &Slider::m_Bound);
    type.Operation("SetValue", &Slider::SetValue);
}
ENGINE_DESCRIBE(engine::Scrollbar) {
    ENGINE_FIELD(m_Handle);
    ENGINE_FIELD(m_Value);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Direction);
    type.Event("Changed", &Scrollbar::m_Bound);
    type.Operation("SetValue", &Scrollbar::SetValue);
}

namespace engine {
namespace {

// Relies on the order of the enumerators: both vertical directions come after the horizontal ones.
bool IsVertical(SlideDirection direction) { return direction >= SlideDirection::BottomToTop; }
bool IsBackwards(SlideDirection direction) {
    return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

/// Anchors a child to the part of its parent between two places along a direction.
void Span(const Ref<RectTransform>& rect, SlideDirection direction, float from, float to) {
    if (!rect) return;
    // Mirrors the span and swaps its ends so that from stays the lower one: 0 to 0.3 becomes 0.7
    // to 1.
    if (IsBackwards(direction)) std::tie(from, to) = std::pair(1 - to, 1 - from);
    Vector2 min = rect->AnchorMin(), max = rect->AnchorMax();
    (IsVertical(direction) ? min.y : min.x) = from;
    (IsVertical(direction) ? max.y : max.x) = to;
    rect->SetAnchors(min, max);
}

/// Whether a move goes along the direction: 1, against it: -1, or aside: 0.
int Along(MoveDirection move, SlideDirection direction) {
    const bool isVertical = move == MoveDirection::Up || move == MoveDirection::Down;
    // Zero lets OnMove hand a sideways move to Selectable instead of changing the value.
    if (isVertical != IsVertical(direction)) return 0;
    const int towards = move == MoveDirection::Right || move == MoveDirection::Up ? 1 : -1;
    return IsBackwards(direction) ? -towards : towards;
}

}

std::optional<float> PartAlong(const RectTransform& rect, Vector2 point, SlideDirection direction) {
    const Ref<Canvas> canvas = Canvas::Of(rect.Sceneling());
    const std::optional<Ray> ray = canvas ? canvas->RayAt(point) : std::nullopt;
    const std::optional<Vector2> local = ray ? rect.LocalPoint(*ray) : std::nullopt;
    if (!local) return {};
    const Rect r = rect.LocalRect();
    const float length = IsVertical(direction) ? r.height : r.width;
    if (length <= 0) return {};
    // With r.x at -50 and a width of 200, a local x of 0 gives 0.25, or 0.75 when backwards.
    // Nothing is limited here, so a pointer past the end gives more than 1.
    const float part = (IsVertical(direction) ? local->y - r.y : local->x - r.x) / length;
    return IsBackwards(direction) ? 1 - part : part;
}

// --- Slider

void Slider::SetValue(float value) {
    // NaN equals nothing, not even itself, so it would pass the test for a change below.
    if (!std::isfinite(value)) return;
    if (m_IsWhole) value = Round(value);
    // The ends are sorted first because m_Min may be the greater one.
    value = Clamp(value, std::min(m_Min, m_Max), std::max(m_Min, m_Max));
    if (value == m_Value) return;
    m_Value = value;
    Show();
    // A listener of m_Bound may destroy this slider, so the reference is tested before m_Changed
    // is touched.
    const Ref<Slider> self = this;
    m_Bound.Raise(value);
    if (self) m_Changed.Raise(value);
}

void Slider::SetRange(float min, float max) {
    m_Min = min;
    m_Max = max;
    SetValue(m_Value);
    // SetValue returns early when the value still fits, yet its place has moved: 5 lies at 0.5 in
    // 0 to 10 but at 0.25 in 0 to 20.
    Show();
}

void Slider::SetWholeNumbers(bool areWhole) {
    m_IsWhole = areWhole;
    SetValue(m_Value);
}

void Slider::SetParts(const Ref<RectTransform>& fill, const Ref<RectTransform>& handle) {
    m_Fill = fill;
    m_Handle = handle;
    Show();
}

void Slider::Show() {
    const float part = InverseLerp(m_Min, m_Max, m_Value);
    Span(m_Fill, m_Direction, 0, part);
    // Both anchors meet at one point, so the value moves the handle without stretching it.
    Span(m_Handle, m_Direction, part, part);
}

void Slider::Follow(const PointerEvent& event) {
    if (event.button != PointerButton::Left || !IsInteractable()) return;
    // The parts themselves move with the value, so the pointer is measured against their parent,
    // which stays put.
    const Ref<RectTransform> track = m_Handle ? m_Handle->Parent()
                                     : m_Fill ? m_Fill->Parent()
                                              : FindComponent<RectTransform>();
    if (const std::optional<float> part = PartAlong(*track, event.position, m_Direction))
        SetValue(Lerp(m_Min, m_Max, *part));
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) { Follow(event); }

void Slider::OnMove(MoveDirection direction) {
    if (const int along = Along(direction, m_Direction))
        SetValue(m_Value + float(along) * (m_IsWhole ? 1 : (m_Max - m_Min) / 10));
    else
        Selectable::OnMove(direction);
}

void Slider::OnObjectEnabled() {
    Selectable::OnObjectEnabled();
    Show();
}

// --- Scrollbar

void Scrollbar::SetValue(float value) {
    value = std::isfinite(value) ? Clamp01(value) : 0;
    if (value == m_Value) return;
    m_Value = value;
    Show();
    const Ref<Scrollbar> self = this;
    m_Bound.Raise(value);
    if (self) m_Changed.Raise(value);
}

void Scrollbar::SetSize(float size) {
    size = Clamp01(size);
    if (size == std::exchange(m_Size, size)) return;
    Show();
}

void Scrollbar::SetDirection(SlideDirection direction) {
    m_Direction = direction;
    Show();
}

void Scrollbar::Show() {
    // The handle travels only over the room it leaves free: value 0.5 and size 0.2 span 0.4 to
    // 0.6, and value 1 ends exactly at 1.
    const float from = m_Value * (1 - m_Size);
    Span(m_Handle, m_Direction, from, from + m_Size);
}

void Scrollbar::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (event.button != PointerButton::Left || !IsInteractable() || !m_Handle) return;
    const std::optional<float> part = PartAlong(*m_Handle->Parent(), event.position, m_Direction);
    if (!part) return;
    const float from = m_Value * (1 - m_Size);
    // A press on the handle only remembers where it was gripped, so the value does not jump: part
    // 0.45 on a handle from 0.4 gives 0.05.
    m_Grip = *part - from;
    if (m_Grip >= 0 && m_Grip <= m_Size) return;
    m_Grip = m_Size / 2; // beside the handle: it jumps there
    // A handle as long as the track has no room to travel, and the division would be by zero.
    if (m_Size < 1) SetValue((*part - m_Grip) / (1 - m_Size));
}

void Scrollbar::OnDrag(const PointerEvent& event) {
    if (!IsInteractable() || !m_Handle || m_Size >= 1) return;
    // Inverts the formula in Show: part 0.65 with grip 0.05 and size 0.2 gives 0.6 / 0.8 = 0.75.
    if (const std::optional<float> part = PartAlong(*m_Handle->Parent(), event.position, m_Direction))
        SetValue((*part - m_Grip) / (1 - m_Size));
}

void Scrollbar::OnMove(MoveDirection direction) {
    if (const int along = Along(direction, m_Direction))
        SetValue(m_Value + float(along) * 0.1f);
    else
        Selectable::OnMove(direction);
}

void Scrollbar::OnObjectEnabled() {
    Selectable::OnObjectEnabled();
    Show();
}

}
