#pragma once
#include "engine/core/Event.h"
#include "engine/math/Vector.h"
#include "foundation/input/InputCondition.h"

namespace App {

class InteractiveActionData;
struct InputActionInfo;

/// A named action: everything that the player can do with a key, a stick or a finger. Polls return false or 0 while all
/// input is delayed, while the action is locked, and while its conditions fail.
class IInputAction {
public:
    virtual ~IInputAction() = default;
    virtual const std::string& GetName() const = 0;
    virtual const InputConditions& GetActionConditions() const = 0;
    virtual void SetActionConditions(InputConditions conditions) = 0;
    /// What hints show; nothing for an action without a definition.
    virtual std::shared_ptr<InputActionInfo> GetInfo() const = 0;
    virtual bool IsLocked() const = 0;
};

class IButtonAction {
public:
    using Interaction = engine::Ref<InteractiveActionData>;

    virtual ~IButtonAction() = default;
    virtual bool GetButton() const = 0;
    /// True in one frame, and in one physics step.
    virtual bool GetButtonDown() const = 0;
    virtual bool GetButtonUp() const = 0;
    /// Keys click when they go down, controls on the screen when the finger leaves them from above.
    virtual bool GetClick() const = 0;

    // Listeners are told once a frame, before other components see it.
    virtual void AddOnClickListener(const engine::Listener<>& listener) = 0;
    virtual void AddOnClickListener(const engine::Listener<Interaction>& listener, const Interaction& data) = 0;
    virtual void RemoveOnClickListener(const engine::Listener<>& listener) = 0;
    virtual void RemoveOnClickListener(const engine::Listener<Interaction>& listener) = 0;
    /// Except the one through which yes and no reach the selected element.
    virtual void RemoveAllOnClickListeners() = 0;
    template <class T, class F>
    void AddOnClickListener(T* owner, F function) {
        AddOnClickListener(engine::Listener<>(owner, function));
    }
    template <class T, class F>
    void RemoveOnClickListener(T* owner, F function) {
        RemoveOnClickListener(engine::Listener<>(owner, function));
    }

    /// As if it had been pressed for a moment. False while it cannot be.
    virtual bool TryInvokeAction() = 0;

    // For buttons on the screen that stay down until they are pressed again.
    virtual void SetSwitchedState(bool isOn) = 0;
    virtual bool GetSwitchedState() const = 0;
    virtual void SetSwitchedDownState() = 0;
    virtual void SetSwitchedUpState() = 0;
    virtual void ResetSwitchedStates() = 0;
};

class IAxisAction {
public:
    virtual ~IAxisAction() = default;
    /// -1..1, or what the device says.
    virtual float GetAxis() const = 0;
    virtual void ResetVirtualAxis() = 0;
};

/// Where a stick is pushed when that counts as a click.
enum class Axes2UsedDirection : int32_t { Right, Left, Up, Down };

/// A stick, or a finger that drags.
class IAxes2Action {
public:
    virtual ~IAxes2Action() = default;
    /// Of a stick how far it is pushed, of a finger the pixels of this frame.
    virtual engine::Vector2 GetAxes() const = 0;
    virtual bool Touched() const = 0;
    virtual void ResetVirtualAxis() = 0;
    virtual void AddOnStickClickListener(const engine::Listener<>& listener, Axes2UsedDirection direction) = 0;
    virtual void RemoveOnStickClickListener(const engine::Listener<>& listener, Axes2UsedDirection direction) = 0;
    virtual void RemoveAllOnStickClickListeners(Axes2UsedDirection direction) = 0;
};

class IButtonAndAxisAction : public IButtonAction, public IAxisAction {};

}
