#pragma once
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/scene/Component.h"
#include "foundation/input/touch/TouchInputs.h"

namespace App {

/// All buttons of one name. A second finger on another of them is no new press while the first is held.
class ButtonHandler final : public engine::Object, public IButtonTouchInput {
public:
    bool BypassActionConditions = false;

    void AddButton(const engine::Ref<IButtonTouchInput>& button) { buttons.AddUnique(button); }
    void RemoveButton(const engine::Ref<IButtonTouchInput>& button) { buttons.Remove(button); }

    bool GetButton(bool inPhysicsStep) const override;
    bool GetButtonDown() const override;
    bool GetButtonUp(bool& isPointerAbove) const override;

private:
    engine::List<engine::Ref<IButtonTouchInput>> buttons;
};

/// All single axes of one name: the first that is moved counts.
class AxisHandler final : public engine::Object, public IAxisTouchInput {
public:
    void AddAxes(const engine::Ref<IAxisTouchInput>& axis) { m_axisGroup.AddUnique(axis); }
    void RemoveAxes(const engine::Ref<IAxisTouchInput>& axis) { m_axisGroup.Remove(axis); }

    float GetAxis() const override;

private:
    engine::List<engine::Ref<IAxisTouchInput>> m_axisGroup;
};

/// All sticks and pads of one name: the first that is touched counts.
class Axes2Handler final : public engine::Object, public IAxes2TouchInput {
public:
    void AddAxes(const engine::Ref<IAxes2TouchInput>& axes) { axes2group.AddUnique(axes); }
    void RemoveAxes(const engine::Ref<IAxes2TouchInput>& axes) { axes2group.Remove(axes); }

    void Drag(engine::Vector2 by) { path += by; }

    engine::Vector2 GetAxes() const override;
    bool Touched() const override;
    engine::Vector2 Path() const override { return path; }

private:
    engine::List<engine::Ref<IAxes2TouchInput>> axes2group;
    engine::Vector2 path;
};

/// The scene's controls by name: actions keep the handler of their name and never meet the controls themselves, which
/// come and go.
class TouchInputContainer final : public engine::Component {
    ENGINE_TYPE(TouchInputContainer)
public:
    /// One shared handler per name; without a name, a new one each time.
    engine::Ref<ButtonHandler> GetButtonHandler(const std::string& name) { return Handler(m_buttonHandlers, name); }
    engine::Ref<AxisHandler> GetAxisHandler(const std::string& name) { return Handler(m_axisHandlers, name); }
    engine::Ref<Axes2Handler> GetAxes2Handler(const std::string& name) { return Handler(m_axes2Handlers, name); }

private:
    template <class T>
    using Handlers = engine::Map<std::string, std::shared_ptr<T>>;

    template <class T>
    engine::Ref<T> Handler(Handlers<T>& handlers, const std::string& name) {
        if (name.empty()) return static_cast<T*>(m_nameless.emplace_back(std::make_shared<T>()).get());
        std::shared_ptr<T>& known = handlers[name];
        if (!known) known = std::make_shared<T>();
        return known.get();
    }

    Handlers<ButtonHandler> m_buttonHandlers;
    Handlers<AxisHandler> m_axisHandlers;
    Handlers<Axes2Handler> m_axes2Handlers;
    std::vector<std::shared_ptr<engine::Object>>
        m_nameless; ///< controls without a name hold on to them, no action does
};

}
