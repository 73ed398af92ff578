#pragma once
#include "engine/scene/Sceneling.h"

namespace engine {

enum class PointerButton : uint8_t { Left, Right, Middle };
enum class MoveDirection : uint8_t { Left, Up, Right, Down };

/// What lies under a point of the screen.
struct PointerHit {
    Ref<Sceneling> object;
    Vector3 point;      ///< in the world; pixels on an overlay canvas
    float distance = 0; ///< from the camera, 0 on an overlay canvas
    bool isOnCanvas = false;
};

/// One finger or the mouse, as its events see it.
struct PointerEvent {
    static constexpr int Mouse = -1;

    int pointer = Mouse; ///< number of the finger, or the mouse
    PointerButton button = PointerButton::Left;
    Vector2 position, delta; ///< pixels of the screen, from the lower left; movement since the last frame
    Vector2 pressPosition;
    Vector2 scroll;     ///< notches of the wheel
    int clickCount = 0; ///< 2 for the second click of a double one
    int64_t frame = 0;
    PointerHit hit;         ///< what lies under it now
    Ref<Sceneling> pressed; ///< who got the press
    Ref<Sceneling> dragged; ///< who gets the drag
    bool isDragging = false;
};

/// What a selection, submit or cancel is about.
struct SelectionEvent {
    Ref<Sceneling> object;
};

// Implement these interfaces in a component, on canvases and on 3D and 2D colliders alike. An unhandled event bubbles
// up to the nearest ancestor that handles it. Disabled components receive nothing.

struct IPointerEnter {
    virtual ~IPointerEnter() = default;
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
};
struct IPointerExit {
    virtual ~IPointerExit() = default;
    virtual void OnPointerExit(const PointerEvent& event) = 0;
};
struct IPointerDown {
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
};
struct IPointerUp {
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const PointerEvent& event) = 0;
};
struct IPointerClick {
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};
struct IDragBegin {
    virtual ~IDragBegin() = default;
    virtual void OnDragBegin(const PointerEvent& event) = 0;
};
struct IDrag {
    virtual ~IDrag() = default;
    /// A press that may become a drag, also where an element on it takes the press. True when it stops what was in
    /// motion: then it does nothing else.
    virtual bool OnGrip() { return false; }
    virtual void OnDrag(const PointerEvent& event) = 0;
};
struct IDragEnd {
    virtual ~IDragEnd() = default;
    virtual void OnDragEnd(const PointerEvent& event) = 0;
};
struct IScroll {
    virtual ~IScroll() = default;
    virtual void OnScroll(const PointerEvent& event) = 0;
};
struct ISelect {
    virtual ~ISelect() = default;
    virtual void OnSelect(const SelectionEvent& event) = 0;
};
struct IDeselect {
    virtual ~IDeselect() = default;
    virtual void OnDeselect(const SelectionEvent& event) = 0;
};
struct ISubmit {
    virtual ~ISubmit() = default;
    virtual void OnSubmit(const SelectionEvent& event) = 0;
};
struct ICancel {
    virtual ~ICancel() = default;
    virtual void OnCancel(const SelectionEvent& event) = 0;
};
/// Sent only to the selected object, which ignores unhandled directions.
struct IMove {
    virtual ~IMove() = default;
    virtual void OnMove(MoveDirection direction) = 0;
};

/// An extra hit test for points inside an element's rectangle.
struct IHitFilter {
    virtual ~IHitFilter() = default;
    virtual bool IsHit(Vector2 screenPoint) const = 0;
};

}
