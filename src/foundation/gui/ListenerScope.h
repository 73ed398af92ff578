#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Button;
class Slider;
class Toggle;
}

namespace App {

class Axes2Action;
class ButtonAction;
enum class Axes2UsedDirection : int32_t;

/// The listeners that a screen adds while it is shown, so that one `Clear` removes them all. Missing widgets are
/// skipped.
class ListenerScope {
public:
    explicit ListenerScope(engine::Object* owner) : m_Owner(owner) {}

    void OnClick(const engine::Ref<engine::Button>& button, std::function<void()> call);
    void OnClick(ButtonAction& action, std::function<void()> call);
    /// The key presses the button, so that it looks and sounds the same.
    void OnClick(ButtonAction& action, const engine::Ref<engine::Button>& button);
    void OnStick(Axes2Action& action, Axes2UsedDirection direction, std::function<void()> call);
    void OnChange(const engine::Ref<engine::Slider>& slider, std::function<void(float)> call);
    void OnChange(const engine::Ref<engine::Toggle>& toggle, std::function<void(bool)> call);
    void Clear();

private:
    template <class Widget, class Event, class Call>
    void Listen(const engine::Ref<Widget>& widget, Event& (Widget::*event)(), Call call);

    engine::Object* m_Owner; ///< the object that this scope is a member of
    std::vector<std::function<void()>> m_Removers;
};

}
