#pragma once
#include "engine/core/Event.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Slider.h"

namespace engine {

/// Scrolls content by drag, wheel or scrollbars, in unscaled time.
class ScrollView final : public Builtin,
                         public IPointerDown,
                         public IDragBegin,
                         public IDrag,
                         public IDragEnd,
                         public IScroll {
    ENGINE_TYPE(ScrollView)
public:
    /// The viewport; its own rectangle unless set.
    Ref<RectTransform> Viewport() const { return m_Viewport ? m_Viewport : FindComponent<RectTransform>(); }
    void SetViewport(const Ref<RectTransform>& viewport) { m_Viewport = viewport; }
    /// A child of the viewport.
    const Ref<RectTransform>& Content() const { return m_Content; }
    void SetContent(const Ref<RectTransform>& content) { m_Content = content; }
    void SetBars(const Ref<Scrollbar>& horizontal, const Ref<Scrollbar>& vertical);
    void SetAxes(bool horizontal, bool vertical) {
        m_IsHorizontal = horizontal;
        m_IsVertical = vertical;
    }

    /// 0 at the left and the bottom, 1 at the right and the top.
    Vector2 Position() const;
    void SetPosition(Vector2 position);
    float VerticalPosition() const { return Position().y; }
    void SetVerticalPosition(float position) { SetPosition({Position().x, position}); }
    void SetHorizontalPosition(float position) { SetPosition({position, Position().y}); }
    /// Brings an element below the content into view by the shortest way.
    void Reveal(const Ref<RectTransform>& element);
    /// Immediately clamps content that has shrunk.
    void KeepInside();
    void StopMovement() { m_Velocity = {}; }
    /// Shows where the content begins, also when that has just changed.
    void ReturnToStart();
    Event<Vector2>& Changed() { return m_Changed; }

    void OnObjectEnabled() override;
    void OnLateFrame(float) override;
    void OnPointerDown(const PointerEvent&) override {} // nothing behind it is pressed
    bool OnGrip() override { return std::exchange(m_Velocity, {}) != Vector2(); }
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override { m_IsDragged = false; }
    void OnScroll(const PointerEvent& event) override;

private:
    Rect ContentInView() const;                  ///< in the window's space
    Vector2 Overshoot(Vector2 moved = {}) const; ///< how far the content would have to move back
    std::optional<Vector2> PointAt(Vector2 screenPoint) const;
    void MoveContent(Vector2 by);
    void ShowBars();
    void FollowBar(int axis, float value);

    Ref<RectTransform> m_Viewport, m_Content;
    Ref<Scrollbar> m_HorizontalBar, m_VerticalBar;
    bool m_IsHorizontal = false, m_IsVertical = true;
    bool m_IsElastic = true; ///< may be pulled beyond its ends, and comes back
    float m_Slowing = 0.1f;  ///< fraction of the velocity left after one second of inertia
    float m_WheelStep = 80;  ///< canvas units for each notch
    Event<Vector2> m_Bound, m_Changed;

    bool m_IsDragged = false, m_IsShowingBars = false;
    Vector2 m_Velocity;      ///< canvas units per second
    Vector2 m_Grip, m_Start; ///< pointer and content when the drag began
    Vector2 m_LastPlace, m_Told{-1, -1};
};

}
