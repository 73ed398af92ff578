#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

class TouchPadMessageTarget;

/// One touch, from its press to its release.
struct TouchPadEventArgs {
    Ref<TouchPadMessageTarget> firstSelected;
    List<Ref<TouchPadMessageTarget>> hits;           ///< under the pointer now
    Vector2 touchPos, touchDeltaPosRaw, lastDragDir; ///< pixels
    Vector2 priorityAxe;                             ///< (1, 0) or (0, 1) by the last movement; zero before any
};
using TouchEvent = Event<const TouchPadEventArgs&>;

/// Receives the touch pad's messages within its rectangle. A button on the same object lets keys and gamepads tap it.
class TouchPadMessageTarget : public engine::Component {
    ENGINE_TYPE(TouchPadMessageTarget)
public:
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool isInteractable);

    TouchEvent PointerDownEvent, DragBeginEvent, DragEnterEvent, DragExitEvent, DragDropEvent, PointerUpEvent,
        DragEvent;

protected:
    void OnObjectCreated() override;

    bool interactable = true;
};

/// A two-picture push button or toggle. It clicks on the release of the touch that pressed it.
class SceneButton final : public TouchPadMessageTarget {
    ENGINE_TYPE(SceneButton)
public:
    void Release();

    bool Pressed = false;
    Event<> clickEvent;
    Event<Ref<SceneButton>> clickEventAction;

private:
    void OnFirstFrame() override;
    void OnDown();
    void OnUp();
    void Show(bool isPressed);

    SpriteAsset normalSprite, pressedSprite;
    bool canFixed = false; ///< stays pressed
    bool pDown = false;
};

/// Covers the screen and relays one pointer at a time to every target under it.
class TouchPad final : public engine::Component,
                       public OnePerScene<TouchPad>,
                       public engine::IPointerDown,
                       public engine::IPointerUp,
                       public engine::IPointerExit,
                       public engine::IDragBegin,
                       public engine::IDrag {
    ENGINE_TYPE(TouchPad)
public:
    void SetTouchActivity(bool isActive) { m_IsActive = isActive; }
    bool IsTouched() const { return m_IsTouched; }

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDragBegin(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnPointerExit(const engine::PointerEvent& event) override { EndTouch(event); }

    TouchEvent ScreenDragEvent, ScreenPointerDownEvent, ScreenPointerUpEvent;

private:
    void OnObjectCreated() override { Claim(this); }
    void OnObjectDisabled() override { m_IsTouched = false; }
    bool Tracks(const engine::PointerEvent& event) const { return m_IsActive && event.pointer == pointerID; }
    void SetTouch(Vector2 point, bool hasMoved);
    bool EndTouch(const engine::PointerEvent& event);
    void Send(const Ref<TouchPadMessageTarget>& target, TouchEvent TouchPadMessageTarget::* message);

    bool m_IsActive = true, m_IsTouched = false;
    int pointerID = 0;
    TouchPadEventArgs tpea;
    List<Ref<TouchPadMessageTarget>> hitList; ///< under the pointer at the last message
};

}
