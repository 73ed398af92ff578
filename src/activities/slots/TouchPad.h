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
    Vector3 wPos;                                    ///< on the pad's canvas, in the world

    Vector2 PriorAxe() const { return priorityAxe; }
    Vector2 DragDirection() const { return touchDeltaPosRaw; }
    Vector2 LastDragDirection() const { return lastDragDir; }
    Vector3 WorldPos() const { return wPos; }
    /// What the first target offers for dragging; may be null.
    Node GetIconDrag() const;
    static Vector2 GetPriorityOneDirAbs(Vector2 direction) {
        return std::abs(direction.x) > std::abs(direction.y) ? Vector2{1, 0} : Vector2{0, 1};
    }
};
using TouchEvent = Event<const TouchPadEventArgs&>;

/// Receives the touch pad's messages within its rectangle. A button on the same object lets keys and gamepads tap it.
class TouchPadMessageTarget : public engine::Component {
    ENGINE_TYPE(TouchPadMessageTarget)
public:
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool isInteractable);
    const Node& GetDataIcon() const { return dataIcon; }

    void PointerDown(const TouchPadEventArgs& touch) { PointerDownEvent.Raise(touch); }
    void DragBegin(const TouchPadEventArgs& touch) { DragBeginEvent.Raise(touch); }
    void DragEnter(const TouchPadEventArgs& touch) { DragEnterEvent.Raise(touch); }
    void Drag(const TouchPadEventArgs& touch) { DragEvent.Raise(touch); }
    void DragExit(const TouchPadEventArgs& touch) { DragExitEvent.Raise(touch); }
    void DragDrop(const TouchPadEventArgs& touch) { DragDropEvent.Raise(touch); }
    void PointerUp(const TouchPadEventArgs& touch) { PointerUpEvent.Raise(touch); }

    TouchEvent PointerDownEvent, DragBeginEvent, DragEnterEvent, DragExitEvent, DragDropEvent, PointerUpEvent,
        DragEvent;

protected:
    void OnObjectCreated() override;

    bool interactable = true;
    Node dataIcon; ///< may be missing
};

/// A two-picture push button or toggle. It clicks on the release of the touch that pressed it.
class SceneButton final : public TouchPadMessageTarget {
    ENGINE_TYPE(SceneButton)
public:
    bool Pressed() const { return m_Pressed; }
    /// Without a click.
    void SetPressed(bool isPressed);
    void Release();

    Event<> clickEvent;
    Event<Ref<SceneButton>> clickEventAction;

private:
    void OnObjectCreated() override;
    void OnDown();
    void OnUp();
    void Show(bool isPressed);

    SpriteAsset normalSprite, pressedSprite;
    bool canFixed = false; ///< stays pressed
    bool pDown = false, m_Pressed = false;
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
    bool IsActive() const { return m_IsActive; }
    bool IsTouched() const { return m_IsTouched; }
    Vector2 ScreenTouchPos() const { return tpea.touchPos; }
    Vector2 ScreenDragDirection() const { return tpea.touchDeltaPosRaw; }
    Vector3 WorldTouchPos() const { return tpea.wPos; }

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
    void Send(const Ref<TouchPadMessageTarget>& target,
              void (TouchPadMessageTarget::*message)(const TouchPadEventArgs&));

    bool m_IsActive = true, m_IsTouched = false;
    int pointerID = 0;
    TouchPadEventArgs tpea;
    List<Ref<TouchPadMessageTarget>> hitList; ///< under the pointer at the last message
};

struct TouchManager {
    static bool IsMobileDevice();
};

}
