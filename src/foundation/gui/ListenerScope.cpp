/*
 * Each function adds a listener to a widget or an input action and stores a closure that will
 * remove that same listener. Widgets share the template, while actions register directly through
 * their own add and remove calls. `Clear` then runs the stored closures.
 */
#include "foundation/gui/ListenerScope.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "foundation/input/Axes2Action.h"
#include "foundation/input/ButtonAction.h"

namespace App {

template <class Widget, class Event, class Call>
void ListenerScope::Listen(const engine::Ref<Widget>& widget, Event& (Widget::*event)(), Call call) {
    if (!widget || !call) return;
    // One listener value serves both `Add` and `Remove`, so the removal names exactly what was
    // added.
    const typename Event::Handler listener(m_Owner, std::move(call));
    (widget.Get()->*event)().Add(listener);
    // The reference is copied and tested again, since the widget may be gone by the time of
    // `Clear`.
    m_Removers.push_back([=] {
        if (widget) (widget.Get()->*event)().Remove(listener);
    });
}

void ListenerScope::OnClick(const engine::Ref<engine::Button>& button, std::function<void()> call) {
    Listen(button, &engine::Button::Clicked, std::move(call));
}

void ListenerScope::OnChange(const engine::Ref<engine::Slider>& slider, std::function<void(float)> call) {
    Listen(slider, &engine::Slider::Changed, std::move(call));
}

void ListenerScope::OnChange(const engine::Ref<engine::Toggle>& toggle, std::function<void(bool)> call) {
    Listen(toggle, &engine::Toggle::Changed, std::move(call));
}

void ListenerScope::OnClick(ButtonAction& action, std::function<void()> call) {
    if (!call) return;
    const engine::Listener<> listener(m_Owner, std::move(call));
    action.AddOnClickListener(listener);
    m_Removers.push_back([action = engine::Ref(&action), listener] {
        if (action) action->RemoveOnClickListener(listener);
    });
}

void ListenerScope::OnClick(ButtonAction& action, const engine::Ref<engine::Button>& button) {
    if (button)
        OnClick(action, [button] {
            if (button) button->Click();
        });
}

void ListenerScope::OnStick(Axes2Action& action, Axes2UsedDirection direction, std::function<void()> call) {
    const engine::Listener<> listener(m_Owner, std::move(call));
    action.AddOnStickClickListener(listener, direction);
    m_Removers.push_back([action = engine::Ref(&action), listener, direction] {
        if (action) action->RemoveOnStickClickListener(listener, direction);
    });
}

void ListenerScope::Clear() {
    // The list is emptied before the first removal runs, so a second `Clear` does nothing and a
    // listener added meanwhile waits for the next one.
    for (const auto& remove : std::exchange(m_Removers, {})) remove();
}

}
